import { defineStore } from 'pinia'
import { computed, ref } from 'vue'
import { useLastingNotices } from '@/core/device/lastingNotices'
import { money } from '@/core/format/money'
import { isKnownZone } from '@/core/format/zone'
import { unreported } from '@/core/http/http'
import { latest } from '@/core/http/latest'
import { useMessages } from '@/core/i18n/messages'
import type { Catalogue } from '@/core/i18n/translator'
import { isEqual } from '@/core/mergeChanges'
import type { Period } from '@/core/router/periodFromQuery'
import { makeWorkerProfile, type WorkerProfile } from '@/domain/workers/records'
import {
  makeSalaryLine,
  makeSalaryOperation,
  makeSalaryShift,
  type SalaryLine,
  type SalaryOperation,
  type SalaryShift,
} from './records'
import * as service from './service'
import type { SalaryDeed, SalaryForm, SalaryPlace, SalaryQuery } from './service'

const texts = {
  paidTwice: [
    'В ту же минуту провёл операцию кто-то ещё. Теперь сотрудник должен {sum}: проверьте историю',
    'Somebody else has booked at the same moment. The employee owes {sum} now: look at the history',
  ],
} satisfies Catalogue

interface SalaryDetail {
  query: SalaryQuery
  worker: WorkerProfile
  shifts: SalaryShift[]
  payments: SalaryOperation[]
}

/** One line for each person in each cafe, as the server groups them. */
function linesOf({ salary }: service.SalaryListAnswer): SalaryLine[] {
  return (salary ?? []).flatMap(({ cafeId, cafeName, employees }) =>
    (employees ?? []).map((employee) => makeSalaryLine({ cafeId, cafeName, ...employee })),
  )
}

export const useSalaryStore = defineStore(
  'salary',
  () => {
    /** The period of `items`. */
    const date = ref<Period>()
    const items = ref<SalaryLine[]>([])
    const timezoneByCafeId = ref<Record<number, string>>({})
    const detail = ref<SalaryDetail>()

    const worker = computed(() => detail.value?.worker)
    const shifts = computed(() => detail.value?.shifts ?? [])
    const payments = computed(() => detail.value?.payments ?? [])

    function keepZones({ salary }: service.SalaryListAnswer) {
      for (const { cafeId, cafeTimezone } of salary ?? []) {
        // An unknown zone would break every time on the page.
        if (isKnownZone(cafeTimezone)) timezoneByCafeId.value[cafeId] = cafeTimezone
      }
    }

    const getSalarys = latest(service.getSalarys, (answer, period) => {
      keepZones(answer)
      items.value = linesOf(answer)
      date.value = { from: period.from, to: period.to }
    })

    /** None while the lines of another period are here. */
    const linesIn = ({ from, to }: Period) => (isEqual(date.value, { from, to }) ? items.value : [])

    /** The user's own lines; the list of his employees stays as it is. */
    async function profileGet(period: Period) {
      const answer = await service.profileGet(period)
      keepZones(answer)
      return { items: linesOf(answer), date: { ...period, ...answer.date } }
    }

    /** What the user is owed now, by cafe; the lines of a period don't tell. */
    async function ownDebts(lines: readonly SalaryLine[]): Promise<Map<number, number>> {
      const debts = lines.map(
        async ({ cafeId, userId }) => [cafeId, await service.getDebt({ cafeId, userId })] as const,
      )
      return new Map(await Promise.all(debts))
    }

    const readDetail = latest(service.getDetailUpToNow, (answer, query) => {
      const { roleId: id, roleName: name, cafeName } = answer
      const { cafeId } = query
      detail.value = {
        query,
        worker: makeWorkerProfile({ ...answer, jobs: [{ id, name }] }),
        shifts: (answer.shifts ?? []).map((one) => makeSalaryShift({ cafeId, cafeName, ...one })),
        payments: (answer.salaryHistory ?? []).map(makeSalaryOperation),
      }
    })

    async function fetchSalaryDetail(query: SalaryQuery) {
      // Nothing of another person, cafe or period shows while this one loads.
      if (!isEqual(detail.value?.query, query)) detail.value = undefined
      await readDetail(query)
    }

    /** Resolves with whether it is booked: the user may have given it up. */
    async function book(deed: SalaryDeed, form: SalaryForm): Promise<boolean> {
      const debt = await service.bookSalary(deed, form)
      if (debt === false) return false
      if (worker.value && isOpen(deed)) worker.value.salaryBalance = Number(debt)
      void nameTwin(deed, Number(debt))
      return true
    }

    let newestBooking = 0
    /** A colleague who presses in the same moment pays as well: nobody can prevent it, but both learn of it. */
    async function nameTwin(deed: SalaryDeed, expected: number) {
      const mine = ++newestBooking
      await new Promise((resolve) => setTimeout(resolve, 4000))
      const debt = await unreported(() => service.getDebt(deed)).catch(() => expected)
      // What the user has booked since is no surprise to him.
      if (mine !== newestBooking || debt >= Math.min(expected, 0)) return
      useLastingNotices().tell(useMessages(texts).t('paidTwice', { sum: money(-debt) }))
      if (isOpen(deed)) await renew()
    }

    const isOpen = ({ cafeId, userId }: SalaryPlace) =>
      detail.value?.query.cafeId === cafeId && detail.value.query.userId === userId

    /** Everything that an operation has changed, for the periods that are shown. */
    async function renew() {
      await Promise.all([
        detail.value && readDetail(detail.value.query),
        date.value && getSalarys(date.value),
      ])
    }

    return {
      date,
      items,
      timezoneByCafeId,
      detail,
      worker,
      shifts,
      payments,
      getSalarys,
      linesIn,
      profileGet,
      ownDebts,
      fetchSalaryDetail,
      book,
      renew,
    }
  },
  { scope: 'user' },
)
