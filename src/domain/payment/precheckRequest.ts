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
  type Change = (owner: PrecheckOwner) => Promise<unknown>
  const waitingChanges = new Set<Change>()

  /**
   * Announces a change that still waits for more of its kind. A pre-check sends it first, so that
   * nothing is missing on the bill; it learns whose receipts are to be paid. Returns what takes the
   * announcement back.
   */
  function sendBeforePrecheck(send: Change): () => void {
    waitingChanges.add(send)
    return () => void waitingChanges.delete(send)
  }

  async function precheck(owner: PrecheckOwner = {}): Promise<void> {
    // Who pays is settled first: the answers to the changes may end the selection.
    const send = chosenRequest(owner)
    await Promise.all([...waitingChanges].map((change) => change(owner)))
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
    const before = salesOf(uids)
    return () => {
      // Pieces sold just before stand in the selection by now, unless an answer has ended it.
      const sales = salesOf(floor.selectedSelling.value)
      return floor.precheckSelling(sales.length ? sales : before)
    }
  }

  /** The parts of a split line both name all of its sales: those of the other part stay. */
  function salesOf(uids: readonly string[]): number[] {
    const { selling } = floor
    const chosen = selling.value.filter(({ uid }) => uids.includes(uid))
    const others = selling.value.filter((line) => !chosen.includes(line))
    const left = new Set(
      others.flatMap(({ mergedWithQuantity }) => mergedWithQuantity.map(({ saleId }) => saleId)),
    )
    return [...new Set(chosen.flatMap(({ merged }) => merged))].filter((id) => !left.has(id))
  }

  return { precheck, sendBeforePrecheck }
}
