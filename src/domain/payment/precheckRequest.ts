import type { useOperations } from '@/domain/terminal/operations'
import type { usePicture } from '@/domain/terminal/picture'
import type { PrecheckOwner } from './precheck'
import type { useSelection } from '@/domain/terminal/selection'

type FloorParts = Pick<ReturnType<typeof usePicture>, 'selling'> &
  ReturnType<typeof useSelection> &
  Pick<
    ReturnType<typeof useOperations>,
    'precheckCustomers' | 'precheckReceipt' | 'precheckSelling' | 'precheckTile'
  >

/** Puts into payment what is selected on the floor, else all of a tile or a guest. */
export function usePrecheckRequest(floor: FloorParts) {
  const waitingChanges = new Set<() => Promise<unknown>>()

  /**
   * Announces a change that still waits for more of its kind. A pre-check sends it first, so that
   * nothing is missing on the bill. Returns what takes the announcement back.
   */
  function sendBeforePrecheck(send: () => Promise<unknown>): () => void {
    waitingChanges.add(send)
    return () => void waitingChanges.delete(send)
  }

  async function precheck(owner: PrecheckOwner = {}): Promise<void> {
    // Who pays is settled first: the answers to the changes may end the selection.
    const send = chosenRequest(owner)
    await Promise.all([...waitingChanges].map((change) => change()))
    await send?.()
  }

  function chosenRequest({ tileId, customerUid }: PrecheckOwner) {
    const customers = floor.selectedCustomers.value
    const customer = floor.selectedCustomerCardUid.value
    const receipts = floor.selectedReceipts.value
    const receipt = floor.selectedReceiptCard.value
    if (customers.length) return () => floor.precheckCustomers(customers)
    if (customer) return () => floor.precheckCustomers([customer])
    if (receipts.length) return () => floor.precheckReceipt(receipts)
    if (receipt) return () => floor.precheckReceipt([receipt.id])
    if (floor.selectedSelling.value.length) return requestForLines(floor.selectedSelling.value)
    if (tileId) return () => floor.precheckTile(tileId)
    return customerUid ? () => floor.precheckCustomers([customerUid]) : undefined
  }

  function requestForLines(uids: readonly string[]) {
    const selected = floor.selling.value.filter((line) => uids.includes(line.uid))
    const ids = new Set(selected.map((line) => line.id))
    return () => {
      // By their ids as they are now: both parts of a split line, and pieces added just before.
      const lines = floor.selling.value.filter((line) => ids.has(line.id))
      return floor.precheckSelling(lines.flatMap((line) => line.merged))
    }
  }

  return { precheck, sendBeforePrecheck }
}
