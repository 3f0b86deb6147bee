import { computed, watch } from 'vue'
import { sameValue } from '@/core/values'
import { useTerminalStore } from '@/domain/terminal/store'
import type { PanelScope } from './panel'

/** The guests and receipts that a panel lists, in the floor's order, and what is selected there. */
export function usePanelScope(scope: Readonly<PanelScope>) {
  const store = useTerminalStore()

  const customers = computed(() =>
    store.customers.filter((customer) => {
      if (scope.mode === 'CLIENT') return customer.uid === scope.customerUid
      if (scope.mode === 'TILE') return sameValue(customer.tileId, scope.tileId)
      return customer.receiptId.some((id) => sameValue(id, scope.receiptId))
    }),
  )
  const receipts = computed(() =>
    store.receipts.filter((receipt) => {
      if (scope.mode === 'CLIENT') return receipt.customerUid.includes(scope.customerUid ?? '')
      if (scope.mode === 'TILE') return sameValue(receipt.tileId, scope.tileId)
      return sameValue(receipt.id, scope.receiptId)
    }),
  )
  /** Guests' cards don't show these lines, but the bill does. */
  const nobodysReceipts = computed(() =>
    receipts.value.filter(({ id }) => store.linesOfReceipt(id).some((line) => !line.customerUid)),
  )

  const selectedLines = computed(() => {
    const selected = new Set(store.selectedSelling)
    return selected.size ? store.selling.filter((line) => selected.has(line.uid)) : []
  })
  const lastSelectedLine = computed(() =>
    selectedLines.value.find((line) => line.uid === store.selectedSelling.at(-1)),
  )

  /** What a pre-check would take: every receipt needs something on it. */
  const canPrecheck = computed(() => {
    const wanted = receipts.value.filter(isToBePaid)
    return wanted.length > 0 && wanted.every(({ id }) => store.linesOfReceipt(id).length > 0)
  })

  function isToBePaid({ id, customerUid }: { id: number | string; customerUid: string[] }) {
    if (store.selectedReceiptCard) return sameValue(store.selectedReceiptCardId, id)
    if (store.selectedReceipts.length) return store.selectedReceipts.includes(id)
    const selected = store.selectedCustomers
    return !selected.length || customerUid.some((uid) => selected.includes(uid))
  }

  // Another till may have taken away what is selected here; deeds would go to nobody or fail.
  watch(
    [() => store.selling, customers, receipts],
    () => {
      if (store.selectedSelling.length) store.keepSelected(store.selling)
      for (const uid of store.selectedCustomers) {
        const isHere = customers.value.some((customer) => customer.uid === uid)
        if (!isHere) store.unselectCustomerCard({ customer: { uid } })
      }
      const card = store.selectedReceiptCard
      if (card && !receipts.value.some(({ id }) => sameValue(id, card.id))) {
        store.unselectReceiptCard()
      }
    },
    { immediate: true },
  )

  return { customers, receipts, nobodysReceipts, selectedLines, lastSelectedLine, canPrecheck }
}
