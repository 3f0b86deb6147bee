import dayjs from 'dayjs'
import { ask } from '@/core/ask'
import { money, roundTo } from '@/core/format/money'
import { serverDay } from '@/core/format/utc'
import { http, unreported } from '@/core/http/http'
import { serverNow } from '@/core/http/serverClock'
import { useMessages } from '@/core/i18n/messages'
import type { Catalogue } from '@/core/i18n/translator'
import { holds } from '@/core/mergeChanges'
import { moveOnce } from '@/core/once'
import type { Period } from '@/core/router/periodFromQuery'
import { useUserStore } from '@/core/session/user'
import { sameValue } from '@/core/values'
import type { WorkerProfile } from '@/domain/workers/records'
import { operationNames, type SalaryLine, type SalaryOperation, type SalaryShift } from './records'

const texts = {
  payMore: ['Выплатить {sum}?', 'Pay {sum}?'],
  debtNow: ['Долг по зарплате сейчас {debt}', 'The wage arrears are {debt} now'],
  pay: ['Выплатить', 'Pay'],
} satisfies Catalogue

export interface SalaryListAnswer {
  date?: Partial<Period>
  salary?: {
    cafeId: number
    cafeName: string
    cafeTimezone: string
    employees?: Partial<SalaryLine>[]
  }[]
}

/** One person in one cafe. */
export interface SalaryPlace {
  cafeId: number
  userId: number
}

export type SalaryQuery = SalaryPlace & Period

export interface SalaryDetailAnswer extends Partial<
  Pick<
    WorkerProfile,
    'userId' | 'firstName' | 'lastName' | 'middleName' | 'cafeName' | 'salaryBalance' | 'balance'
  >
> {
  roleId?: number
  roleName?: string
  shifts?: Partial<SalaryShift>[]
  salaryHistory?: Partial<SalaryOperation>[]
}

/** All people of all cafes over a year: the server takes its time. */
const wholeStaff = { timeout: 60_000 }

export const getSalarys = ({ from, to }: Period) =>
  http.ask<SalaryListAnswer>('/api/employees/salary', { from, to }, wholeStaff)

export const profileGet = ({ from, to }: Period) =>
  http.ask<SalaryListAnswer>('/api/profile/salary', { from, to })

const readDetail = ({ from, to, cafeId, userId }: SalaryQuery) =>
  http.ask<SalaryDetailAnswer>('/api/employees/salary/detail', { from, to, cafeId, userId })

/** What people are owed, as the pages show it. */
const shownDebts = new Map<string, number>()

export async function getDetail(query: SalaryQuery): Promise<SalaryDetailAnswer> {
  const answer = await readDetail(query)
  shownDebts.set(placeOf(query), Number(answer.salaryBalance ?? 0))
  return answer
}

/** What a person is owed now. */
export async function getDebt(place: SalaryPlace): Promise<number> {
  const today = dayjs.utc(serverNow()).format(serverDay)
  return Number((await readDetail({ ...place, from: today, to: today })).salaryBalance ?? 0)
}

/** A payment names the account that it is drawn from. */
export interface SalaryDeed extends SalaryPlace {
  type: 'payment' | 'reward' | 'penalty'
  amount: number
  withdrawFrom?: number
  comment: string
}

const placeOf = ({ cafeId, userId }: SalaryPlace) => `${cafeId}/${userId}`

/** What people are owed, as each look at their history finds it. */
const debts = new Map<string, number>()

/** The person's history since a moment, whatever zone the server counts its days in. */
async function historySince({ cafeId, userId }: SalaryPlace, moment: number) {
  const { salaryHistory = [], salaryBalance = 0 } = await readDetail({
    cafeId,
    userId,
    from: dayjs.utc(moment).subtract(1, 'day').format(serverDay),
    to: dayjs.utc(serverNow()).add(1, 'day').format(serverDay),
  })
  debts.set(placeOf({ cafeId, userId }), Number(salaryBalance))
  return salaryHistory
}

function isMeant(amount: number, debt: number): Promise<boolean> {
  const { t } = useMessages(texts)
  return ask({
    title: t('payMore', { sum: money(amount) }),
    text: t('debtNow', { debt: money(debt) }),
    yes: t('pay'),
    no: t('cancel'),
  })
}

/** Somebody else may have paid the same debt, or a part of it, since the form was opened. */
async function isWanted(deed: SalaryDeed, debt: number): Promise<boolean> {
  const { type, amount } = deed
  const hasShrunk = debt < (shownDebts.get(placeOf(deed)) ?? debt)
  return type !== 'payment' || (amount <= debt && !hasShrunk) || isMeant(amount, debt)
}

/** Salaries are paid from the budget as well: beyond the debt, whoever may see it is asked there, too. */
export async function isPaymentWanted(place: SalaryPlace, amount: number): Promise<boolean> {
  const debt = await unreported(() => getDebt(place)).catch(() => undefined)
  return debt === undefined || amount <= debt || isMeant(amount, debt)
}

/** What an operation adds to the debt. */
const changeBy = ({ type, amount }: SalaryDeed) => (type === 'reward' ? amount : -amount)

/**
 * Pays a salary, or books a bonus or a fine. Resolves with what the person is owed after it, or with
 * false when the user has given it up. The same sum typed into a form that was opened later is
 * another operation.
 */
export const bookSalary = moveOnce(
  'salary',
  async (deed: SalaryDeed, _formOpenedAt: number): Promise<number | false> => {
    const debt = debts.get(placeOf(deed)) ?? 0
    if (!(await isWanted(deed, debt))) return false
    const { type, cafeId, userId, amount, withdrawFrom, comment } = deed
    const place = { cafeId, userId }
    await unreported(() =>
      type === 'payment'
        ? http.post('/api/employees/salary/payment', { ...place, amount, withdrawFrom, comment })
        : http.post('/api/employees/employees/salary', {
            ...place,
            salary: { type, amount },
            comment,
          }),
    )
    const rest = roundTo(debt + changeBy(deed))
    shownDebts.set(placeOf(deed), rest)
    return rest
  },
  {
    rows: historySince,
    isLike(row, deed) {
      const { type, comment } = deed
      const isAlike = holds(row, { type, amount: changeBy(deed), comment })
      if (!isAlike || !row.createdUserId) return isAlike && 'perhaps'
      return sameValue(row.createdUserId, useUserStore().user?.userId)
    },
    called: ({ type, amount }) => `${operationNames[type]}, ${money(amount)}`,
    place: placeOf,
    answer: (_row, deed) => debts.get(placeOf(deed)) ?? 0,
  },
)
