import { defineStore } from 'pinia'
import { moneyOnce } from '@/core/moneyOnce'
import type {
  BudgetOperation,
  BudgetPayment,
  BudgetTransfer,
  BudgetTransferRecord,
  PaymentType,
} from './records'
import { getPayments, getTransfers, paymentAdd, transferAdd } from './service'

/** One form of a cafe's budget. */
interface BudgetForm {
  cafeId: number
  type: PaymentType | 'transfer'
}

/** What a form sends, and the row by which its history will show it. */
export type BudgetDeed = { cafeId: number } & (
  | {
      type: PaymentType
      body: BudgetPayment
      row: Pick<BudgetOperation, 'from' | 'where' | 'amount' | 'comment'>
    }
  | {
      type: 'transfer'
      body: BudgetTransfer
      row: Pick<BudgetTransferRecord, 'from' | 'to' | 'amount'>
    }
)

const send = (deed: BudgetDeed) =>
  deed.type === 'transfer'
    ? transferAdd(deed.cafeId, deed.body)
    : paymentAdd(deed.cafeId, deed.body)

/** The server may trim a text, and gives a new item the spelling of one that it has. */
const plain = (value: unknown) =>
  String(value ?? '')
    .trim()
    .toLowerCase()

/** Marks of the history's rows that look like this deed. */
async function rowsLike({ cafeId, type, row }: BudgetDeed): Promise<string[]> {
  const history: Partial<BudgetOperation & BudgetTransferRecord>[] =
    type === 'transfer' ? await getTransfers(cafeId) : await getPayments(cafeId)
  const shown = Object.entries(row) as [keyof BudgetOperation, unknown][]
  return history
    .filter((one) => shown.every(([field, value]) => plain(one[field]) === plain(value)))
    .map(({ id, date }) => String(id ?? date))
}

/** Books what each form of the budget sends once. */
export const useBudgetBooking = defineStore(
  'budgetBooking',
  () =>
    moneyOnce<BudgetForm, BudgetDeed>({
      keyOf: ({ cafeId, type }) => `${cafeId}/${type}`,
      send,
      rowsLike,
    }),
  { scope: 'user', persist: ['unanswered'] },
)
