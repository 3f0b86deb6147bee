/*
 * Checks that a pre-check for one selected part of a split line asks to bill only the sales of
 * that part.
 */
import { expect, it, vi } from 'vitest'
import { ref } from 'vue'
import { makeSaleLine } from '@/domain/terminal/records'
import { usePrecheckRequest } from './precheckRequest'

it('bills one part of a split line without the other', async () => {
  const part = (uid: string, ...saleIds: number[]) => {
    const mergedWithQuantity = saleIds.map((saleId) => ({
      saleId,
      quantity: 1,
      isPrinted: 0 as const,
    }))
    // Both parts name all three sales in merged, so only mergedWithQuantity tells them apart: the
    // rest holds 1 and 2, which leaves 3 for the selected part.
    return { ...makeSaleLine({ id: 1, mergedWithQuantity }), uid, merged: [1, 2, 3] }
  }
  const precheckSelling = vi.fn(async () => {})
  const nothing = { selectedCustomers: ref([]), selectedReceipts: ref([]) }
  const { precheck } = usePrecheckRequest({
    ...nothing,
    selectedCustomerCardUid: ref(null),
    selectedReceiptCard: ref(null),
    selectedSelling: ref(['part']),
    selling: ref([part('rest', 1, 2), part('part', 3)]),
    precheckSelling,
  } as never)
  await precheck({ tileId: 1 })
  expect(precheckSelling).toHaveBeenCalledExactlyOnceWith([3])
})
