import { apiPath } from '@/core/http/apiPath'
import { http } from '@/core/http/http'
import type {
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

const newest = { skip: 0, limit: 50, query: '', type: [] }

/** The newest page; the histories' tables read on by themselves. */
export const getPayments = (cafeId: number) =>
  http.ask<BudgetOperation[]>(paymentsPath(cafeId), newest)

export const getTransfers = (cafeId: number) =>
  http.ask<BudgetTransferRecord[]>(transfersPath(cafeId), newest)

/** The server expects these beside the payment itself. */
const defaults = { type: '', budgetNameId: null, worker: 0, amount: null, comment: '' }

export const paymentAdd = (cafeId: number, payment: BudgetPayment) =>
  http.post(apiPath`/api/cafe/${cafeId}/budget/payment/add`, { payment: { ...payment, defaults } })

export const deletePayment = (cafeId: number, { type, id }: BudgetOperation) =>
  http.post(apiPath`/api/cafe/${cafeId}/budget/payment/delete`, { type, id })

export const transferAdd = (cafeId: number, transfer: BudgetTransfer) =>
  http.post(apiPath`/api/cafe/${cafeId}/budget/transfer/add`, transfer)
