import { sameValue } from '@/core/values'
import type { Id, Receipt, SaleLine } from './records'

interface OpenReceipt extends Pick<Receipt, 'id' | 'customerUid'> {
  lines: readonly SaleLine[]
}

/** What is selected, as the terminal's store holds it. */
interface Selected {
  selectedCustomers: readonly string[]
  selectedReceiptCardId?: Id
  /** By their `uid`: the parts of a split line share an id. */
  selectedSelling: readonly string[]
}

/** The lines that a pre-check charges: of the selected guests, else receipt, else lines, else all. */
export function linesToPay(receipts: readonly OpenReceipt[], selected: Selected): SaleLine[] {
  const { selectedCustomers: payers, selectedReceiptCardId, selectedSelling } = selected
  return receipts.flatMap(({ id, customerUid, lines }) => {
    if (payers.length) {
      // Who shares a receipt with others pays his own lines; those of nobody stay with them.
      const isWhole = customerUid.length > 0 && customerUid.every((uid) => payers.includes(uid))
      return lines.filter((line) => isWhole || payers.includes(line.customerUid ?? ''))
    }
    if (selectedReceiptCardId !== undefined)
      return sameValue(id, selectedReceiptCardId) ? lines : []
    return lines.filter((line) => !selectedSelling.length || selectedSelling.includes(line.uid))
  })
}
