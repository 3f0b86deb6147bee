import { computed, watch } from 'vue'
import { momentOf } from '@/core/format/utc'
import { sameValue } from '@/core/values'
import type { Receipt } from '@/domain/terminal/records'
import { useTerminalStore } from '@/domain/terminal/store'
import { linesToPay } from '@/domain/terminal/toPay'
import type { PanelScope } from './panel'

/** The guests and receipts that a panel lists, in the floor's order, and what is selected there. */
export function usePanelScope(scope: Readonly<PanelScope>) {
  const store = useTerminalStore()

  const customers = computed(() =>
    store.shownCustomers.filter((customer) => {
      if (scope.mode === 'CLIENT') return customer.uid === scope.customerUid
      if (scope.mode === 'TILE') return sameValue(customer.tileId, scope.tileId)
      return customer.receiptId.some((id) => sameValue(id, scope.receiptId))
    }),
  )
  const receipts = computed(() =>
    store.shownReceipts.filter((receipt) => {
      if (scope.mode === 'CLIENT') return receipt.customerUid.includes(scope.customerUid ?? '')
      if (scope.mode === 'TILE') return sameValue(receipt.tileId, scope.tileId)
      return sameValue(receipt.id, scope.receiptId)
    }),
  )
  /** Guests' cards don't show these lines, but the bill does. */
  const nobodysReceipts = computed(() =>
    receipts.value.filter(({ id }) => store.linesOfReceipt(id).some((line) => !line.customerUid)),
  )

  /** Also those that the server hasn't told of yet. */
  const lines = computed(() => [...store.selling, ...store.waitingLines])
  const selectedLines = computed(() => {
    const selected = new Set(store.selectedSelling)
    return selected.size ? lines.value.filter((line) => selected.has(line.uid)) : []
  })
  const lastSelectedLine = computed(() =>
    selectedLines.value.find((line) => line.uid === store.selectedSelling.at(-1)),
  )

  const toPay = computed(() => {
    const open = receipts.value.map((receipt) => ({
      ...receipt,
      lines: store.linesOfReceipt(receipt.id),
    }))
    const { payingCustomers, selectedReceiptCardId, selectedSelling } = store
    return linesToPay(open, {
      selectedCustomers: payingCustomers,
      selectedReceiptCardId,
      selectedSelling,
    })
  })
  /** A receipt without anything on it can't be paid, and holds back those that are paid with it. */
  const emptyReceipt = computed(() => {
    if (receipts.value.some(comesOfMove)) return undefined
    return receipts.value.filter(isToBePaid).find(({ id }) => !store.linesOfReceipt(id).length)
  })

  /** A party that changes tables gets a bill each, also those who have had nothing yet. */
  function comesOfMove({ customerUid, receiptOpenedAt }: Receipt) {
    const opened = momentOf(receiptOpenedAt)
    return customers.value.some(
      (one) => customerUid.includes(one.uid) && opened - momentOf(one.customerStartedAt) > 5000,
    )
  }

  function isToBePaid({ id, customerUid }: Receipt) {
    if (store.selectedReceiptCard) return sameValue(store.selectedReceiptCardId, id)
    if (store.payingCustomers.length) {
      return customerUid.some((uid) => store.payingCustomers.includes(uid))
    }
    return !selectedLines.value.length
  }

  // Another till may have taken away what is selected here; deeds would go to nobody or fail.
  watch(
    [lines, customers, receipts],
    () => {
      if (store.selectedSelling.length) store.keepSelected(lines.value)
      const isHere = (uid: string) => customers.value.some((customer) => customer.uid === uid)
      for (const uid of store.selectedCustomers) {
        if (!isHere(uid)) store.unselectCustomerCard({ customer: { uid } })
      }
      if (store.orderingCustomerUid && !isHere(store.orderingCustomerUid)) store.letOrder()
      const card = store.selectedReceiptCard
      if (card && !receipts.value.some(({ id }) => sameValue(id, card.id))) {
        store.unselectReceiptCard()
      }
    },
    { immediate: true },
  )

  return {
    customers,
    receipts,
    nobodysReceipts,
    selectedLines,
    lastSelectedLine,
    toPay,
    emptyReceipt,
  }
}
