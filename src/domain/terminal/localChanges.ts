import type { Ref } from 'vue'
import { ApplicationError } from '@/core/errors'
import { roundTo, sumOf } from '@/core/format/money'
import { formatFullName } from '@/core/format/text'
import type { AddPositionRequest, SaleMove } from './operations'
import {
  makeCustomer,
  makeReceipt,
  makeSaleLine,
  type FloorClient,
  type MergedSale,
  type Receipt,
  type SaleLine,
  type TerminalCustomer,
} from './records'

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

interface Floor {
  selling: Ref<SaleLine[]>
  customers: Ref<TerminalCustomer[]>
  receipts: Ref<Receipt[]>
  clearSelection(): void
  addPosition(sale: AddPositionRequest): Promise<void>
  moveSales(move: SaleMove): Promise<void>
}

/** Changes that show before the server has them, or on this device alone until its next answer. */
export function useLocalChanges(floor: Floor) {
  const { selling, customers, receipts, clearSelection, addPosition, moveSales } = floor
  const lineWith = (id: number) => selling.value.find((line) => line.id === id)

  /** `quantity` is what is added; a refusal leaves the line as it was and goes no further. */
  async function sellingChangeQuantity(
    change: AddPositionRequest & { saleId: number; oldValue: number },
  ) {
    const line = lineWith(change.saleId)
    try {
      await addPosition(change)
    } catch {
      // On the record as it was then: an answer that came meanwhile knows better.
      if (line) line.quantity = change.oldValue
    }
  }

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

  function changeAmountSelling({ saleId, quantity }: { saleId: number; quantity: number }) {
    const line = lineWith(saleId)
    if (line) Object.assign(line, { quantity, amount: roundTo(line.price * quantity) })
  }

  function sellingSetPrinterAmount({ saleId }: { saleId: number }) {
    const line = lineWith(saleId)
    if (line) line.printAmount = line.quantity
  }

  /** A guest with a receipt of his own. */
  function addCustomerToTile({ tileId, client }: { tileId: number; client?: FloorClient }) {
    const customer = makeCustomer({
      tileId,
      clientId: client?.id,
      fio: client ? formatFullName(client.firstName, client.middleName, client.lastName) : 'Клиент',
    })
    const receipt = makeReceipt({ tileId, customerUid: [customer.uid] })
    customer.receiptId = [receipt.id]
    receipts.value = [...receipts.value, receipt]
    customers.value.push(customer)
  }

  return {
    sellingChangeQuantity,
    sellingReplace,
    splitSelling,
    changeAmountSelling,
    sellingSetPrinterAmount,
    addCustomerToTile,
  }
}
