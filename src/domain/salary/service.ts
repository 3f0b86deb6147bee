import dayjs from 'dayjs'
import { ask } from '@/core/ask'
import { money, roundTo } from '@/core/format/money'
import { localClock, serverDay } from '@/core/format/utc'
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
  owesNow: ['Долг сотрудника сейчас {debt}', 'The employee owes {debt} now'],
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

interface SalaryDetailAnswer extends Partial<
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

/**
 * What is booked now may be tomorrow's already, in a cafe further east or by the server's clock, and
 * a server may take a day for its first moment: a period up to today goes on beyond both.
 */
function upToNow({ from, to }: Period): Period {
  const today = localClock()
  const isUpToToday = to === today.format(serverDay)
  return { from, to: isUpToToday ? today.add(2, 'day').format(serverDay) : to }
}

export const getSalarys = (period: Period) =>
  http.ask<SalaryListAnswer>('/api/employees/salary', upToNow(period), wholeStaff)

/** The answer names its period, too: the page goes on with the one that it has asked for. */
export async function profileGet({ from, to }: Period): Promise<SalaryListAnswer> {
  const answer = await http.ask<SalaryListAnswer>('/api/profile/salary', upToNow({ from, to }))
  return { ...answer, date: { from, to } }
}

export const getDetail = ({ cafeId, userId, ...period }: SalaryQuery) =>
  http.ask<SalaryDetailAnswer>('/api/employees/salary/detail', {
    ...upToNow(period),
    cafeId,
    userId,
  })

/** What is paid for a period is mostly paid after it: the history goes on to now, the shifts don't. */
export async function getDetailUpToNow(query: SalaryQuery): Promise<SalaryDetailAnswer> {
  const today = localClock().format(serverDay)
  if (query.to >= today) return getDetail(query)
  const [answer, { salaryHistory }] = await Promise.all([
    getDetail(query),
    getDetail({ ...query, to: today }),
  ])
  return { ...answer, salaryHistory }
}

/** What a person is owed now. */
export async function getDebt(place: SalaryPlace): Promise<number> {
  const today = dayjs.utc(serverNow()).format(serverDay)
  return Number((await getDetail({ ...place, from: today, to: today })).salaryBalance ?? 0)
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

/** The person's history since a moment, wherever the server's days begin and end. */
async function historySince({ cafeId, userId }: SalaryPlace, moment: number) {
  debts.delete(placeOf({ cafeId, userId }))
  const { salaryHistory, salaryBalance } = await getDetail({
    cafeId,
    userId,
    from: dayjs.utc(moment).subtract(1, 'day').format(serverDay),
    to: dayjs.utc(serverNow()).add(2, 'day').format(serverDay),
  })
  debts.set(placeOf({ cafeId, userId }), Number(salaryBalance ?? 0))
  return salaryHistory ?? []
}

function isMeant(amount: number, debt: number): Promise<boolean> {
  const { t } = useMessages(texts)
  return ask({
    title: t('payMore', { sum: money(amount) }),
    text: t(debt < 0 ? 'owesNow' : 'debtNow', { debt: money(Math.abs(debt)) }),
    yes: t('pay'),
    no: t('cancel'),
  })
}

/** The form that an operation is typed into. */
export interface SalaryForm {
  openedAt: number
  /** What it has shown the person to be owed. */
  debt: number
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
 * false when the user has given it up: somebody else may have paid the same debt, or a part of it,
 * since the form was opened. The same sum typed into a form that was opened later is another operation.
 */
export const bookSalary = moveOnce(
  'salary',
  async (deed: SalaryDeed, form: SalaryForm): Promise<number | false> => {
    const { type, cafeId, userId, amount, withdrawFrom, comment } = deed
    // No history, no newer figure than the form's own.
    const debt = debts.get(placeOf(deed)) ?? form.debt
    const isDue = type !== 'payment' || (amount <= debt && debt >= form.debt)
    if (!isDue && !(await isMeant(amount, debt))) return false
    const place = { cafeId, userId }
    if (type === 'payment') {
      await http.post('/api/employees/salary/payment', { ...place, amount, withdrawFrom, comment })
    } else {
      const salary = { type, amount }
      await http.post('/api/employees/employees/salary', { ...place, salary, comment })
    }
    return roundTo(debt + changeBy(deed))
  },
  {
    rows: (deed: SalaryDeed, { openedAt }: SalaryForm) => historySince(deed, openedAt),
    isLike(row, deed) {
      const { type, amount, comment } = deed
      // What lowers the debt may stand there with its sign or without.
      const isAlike = holds(
        { ...row, amount: Math.abs(Number(row.amount)) },
        { type, amount, comment },
      )
      if (!isAlike || !row.createdUserId) return isAlike && 'perhaps'
      return sameValue(row.createdUserId, useUserStore().user?.userId)
    },
    called: ({ type, amount }) => `${operationNames[type]}, ${money(amount)}`,
    place: placeOf,
    answer: (_row, deed) => debts.get(placeOf(deed)) ?? 0,
  },
)
