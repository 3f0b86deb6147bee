import { money } from '@/core/format/money'
import { apiPath } from '@/core/http/apiPath'
import { isRefusal } from '@/core/http/exchange'
import { http, unreported } from '@/core/http/http'
import { holds, isEqual } from '@/core/mergeChanges'
import { gone, moveOnce } from '@/core/once'
import { asMeant } from '@/core/records'
import { namesMe } from '@/core/session/user'
import { sameValue } from '@/core/values'
import type {
  BudgetForm,
  BudgetOperation,
  BudgetPayment,
  BudgetSummary,
  BudgetTransfer,
  BudgetTransferRecord,
} from './records'

export const getBudget = (cafeId: number) =>
  http.get<BudgetSummary>(apiPath`/api/cafe/${cafeId}/budget`)

export const paymentsPath = (cafeId: number) => apiPath`/api/cafe/${cafeId}/budget/payment`
export const transfersPath = (cafeId: number) => apiPath`/api/cafe/${cafeId}/budget/transfer`

const pageSize = 50

/** A page of a history, newest first; its table reads on by itself. */
const getPayments = async (cafeId: number, skip = 0) =>
  readPayments(await http.list<BudgetOperation>(paymentsPath(cafeId), pageFrom(skip)))

export const readPayments = (rows: readonly BudgetOperation[]) =>
  rows.map((row) => asMeant(row, { amount: 0, isDeleted: false }))

/** They have no id, and two equal ones may be made within the minute that their time names. */
async function getTransfers(cafeId: number) {
  const counts = new Map<string, number>()
  const rows = await http.list<BudgetTransferRecord>(transfersPath(cafeId), pageFrom(0))
  // The newest come first, and move the others on.
  return rows.toReversed().map((row) => {
    const text = JSON.stringify(row)
    counts.set(text, (counts.get(text) ?? 0) + 1)
    return { ...row, id: `${counts.get(text)} ${text}` }
  })
}

const pageFrom = (skip: number) => ({ skip, limit: pageSize, query: '', type: [] })

/** A new item gets the spelling of one that is there. */
const namesIn = (...names: (string | null)[]) =>
  names.map((name) => (name ?? '').trim().toLowerCase()).toSorted()

/** A server may name a row's sides in its own way: then only the user knows whether it is his. */
function isMine({ who }: { who: string }, isNamed: boolean): boolean | 'perhaps' {
  const isByMe = namesMe(who)
  return isByMe === true ? isNamed || 'perhaps' : isByMe
}

/** The server expects these beside the payment itself. */
const defaults = { type: '', budgetNameId: null, worker: 0, amount: null, comment: '' }

export const paymentAdd = moveOnce(
  'budget payment',
  (cafeId: number, payment: BudgetPayment, _form: BudgetForm) =>
    http.post(apiPath`/api/cafe/${cafeId}/budget/payment/add`, {
      payment: { ...payment, defaults },
    }),
  {
    rows: (cafeId: number) => getPayments(cafeId),
    isLike(row, _, { type, amount, comment }, { from, to }) {
      const signed = type === 'exp' ? -Number(amount) : amount
      if (!holds(row, { amount: signed, comment })) return false
      // Item and account stand in either order.
      return isMine(row, isEqual(namesIn(row.from, row.where), namesIn(from, to)))
    },
    called: (_, { amount }, { from }) => `${from}, ${money(amount)}`,
    place: (cafeId, { type }) => `${cafeId}/${type}`,
  },
)

export const transferAdd = moveOnce(
  'budget transfer',
  (cafeId: number, transfer: BudgetTransfer, _form: BudgetForm) =>
    http.post(apiPath`/api/cafe/${cafeId}/budget/transfer/add`, transfer),
  {
    rows: getTransfers,
    isLike: (row, _, { amount }, { from, to }) =>
      holds(row, { amount }) && isMine(row, holds(row, { from, to })),
    called: (_, { amount }, { from, to }) => `${from} → ${to}, ${money(amount)}`,
  },
)

async function isTakenBack(cafeId: number, payment: BudgetOperation): Promise<boolean> {
  for (let skip = 0; ; skip += pageSize) {
    const rows = await unreported(() => getPayments(cafeId, skip))
    const row = rows.find(({ id, type }) => sameValue(id, payment.id) && type === payment.type)
    if (row || rows.length < pageSize) return row?.isDeleted === true
  }
}

/** What was taken back stays in the history, and a second time is refused. */
export const deletePayment = gone(async (cafeId: number, payment: BudgetOperation) => {
  const { type, id } = payment
  try {
    await http.post(apiPath`/api/cafe/${cafeId}/budget/payment/delete`, { type, id })
  } catch (failure) {
    if (!isRefusal(failure) || !(await isTakenBack(cafeId, payment))) throw failure
  }
})
