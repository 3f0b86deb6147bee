import { money } from '@/core/format/money'
import { apiPath } from '@/core/http/apiPath'
import { isRefusal } from '@/core/http/exchange'
import { http, unreported } from '@/core/http/http'
import { holds } from '@/core/mergeChanges'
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

const getTransfers = (cafeId: number) =>
  http.list<BudgetTransferRecord>(transfersPath(cafeId), pageFrom(0))

const pageFrom = (skip: number) => ({ skip, limit: pageSize, query: '', type: [] })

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
      // A new item gets the spelling of one that is there.
      const shown = { ...row, from: row.from.toLowerCase(), amount: Math.abs(row.amount) }
      const sent = { type, from: from.toLowerCase().trim(), where: to, amount, comment }
      return holds(shown, sent) && namesMe(row.who)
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
      holds(row, { from, to, amount }) && namesMe(row.who),
    called: (_, { amount }, { from, to }) => `${from} → ${to}, ${money(amount)}`,
    // Transfers have no id, and two people may make one within a second.
    mark: ({ date, who }) => `${date} ${who}`,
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
