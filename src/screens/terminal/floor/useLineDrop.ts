import type { Id } from '@/domain/terminal/records'
import { useTerminalStore } from '@/domain/terminal/store'
import { saleIdsOf } from '@/domain/terminal/sales'

/** Moves a line that was let go over a receipt or a guest; without a guest it becomes nobody's. */
export function useLineDrop() {
  const store = useTerminalStore()
  return async (id: string, receiptId: Id, customerUid: string | null) => {
    // An answer during the drag may have replaced the line.
    const line = store.selling.find((one) => one._id === id)
    if (!line) return
    await store.sellingReplace({
      saleId: id,
      receiptId,
      customerUid,
      mergedSaleIds: saleIdsOf([line]),
    })
  }
}
