import type { Ref } from 'vue'
import { ApplicationError } from '@/core/errors'
import { roundTo, sumOf } from '@/core/format/money'
import type { SaleMove } from './operations'
import { makeSaleLine, type MergedSale, type SaleLine } from './records'

/** Divides a line in two; each part keeps its own sales of the server. */
export function splitLine(line: SaleLine, split: readonly MergedSale[]): [SaleLine, SaleLine] {
  const gone = new Set(split.map((sale) => sale.saleId))
  const quantity = sumOf(split, (sale) => sale.quantity)
  const amount = roundTo(quantity * line.price)
  const rest = {
    ...line,
    quantity: roundTo(line.quantity - quantity),
    amount: roundTo(line.amount - amount),
    mergedWithQuantity: line.mergedWithQuantity.filter((sale) => !gone.has(sale.saleId)),
  }
  return [rest, makeSaleLine({ ...line, quantity, amount, mergedWithQuantity: [...split] })]
}

interface ChangedLines {
  selling: Ref<SaleLine[]>
  clearSelection(): void
  moveSales(move: SaleMove): Promise<void>
}

/** Changes that show before the server has them, or on this device alone until its next answer. */
export function useLocalChanges({ selling, clearSelection, moveSales }: ChangedLines) {
  /** Moves a line, found by its `_id`, and shows it there at once. */
  async function sellingReplace({ saleId, ...move }: SaleMove & { saleId: string }) {
    const line = selling.value.find((one) => one._id === saleId)
    const { receiptId, customerUid } = line ?? {}
    const target = { receiptId: move.receiptId, customerUid: move.customerUid }
    if (line) Object.assign(line, target)
    try {
      await moveSales(move)
    } catch (failure) {
      if (line) Object.assign(line, { receiptId, customerUid })
      throw failure
    }
  }

  function splitSelling(split: { saleId: number; mergedWithQuantity: MergedSale[] }) {
    // A part that was split off before has the same id; the sales tell which one is meant.
    const sales = split.mergedWithQuantity.map((sale) => sale.saleId)
    const line = selling.value.find(
      (one) =>
        one.id === split.saleId &&
        sales.every((id) => one.mergedWithQuantity.some((sale) => sale.saleId === id)),
    )
    if (!line) throw new ApplicationError('Not found selling')
    const [rest, part] = splitLine(line, split.mergedWithQuantity)
    Object.assign(line, rest)
    selling.value.push(part)
    clearSelection()
  }

  return { sellingReplace, splitSelling }
}
