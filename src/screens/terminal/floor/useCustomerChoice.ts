import { computed } from 'vue'
import { newUuid } from '@/core/uuid'
import type { Id, TerminalCustomer } from '@/domain/terminal/records'
import { useTerminalStore } from '@/domain/terminal/store'

/** Choosing a guest by one of his cards; of several the one chosen last is the current guest. */
export function useCustomerChoice(
  customer: () => TerminalCustomer,
  showDetails: (customer: TerminalCustomer) => void,
  receiptId: () => Id | null = () => null,
) {
  const store = useTerminalStore()
  const viewUid = newUuid()
  const isSelected = computed(() => store.selectedCustomers.includes(customer().uid))
  const isCurrent = computed(() => store.selectedCustomerCardUid === customer().uid)

  const letGo = () => store.unselectCustomerCard({ customer: customer() })

  function choose() {
    // A receipt that stayed selected would get what is sold to the guest, and lines that did would
    // look as if they went with him.
    if (store.selectedReceiptCard || store.selectedSelling.length) store.clearSelection()
    store.selectCustomerCard({ customer: customer(), viewUid, receiptId: receiptId() })
  }

  const toggle = () => (isSelected.value ? letGo() : choose())

  /** The name makes him the current guest and opens him; of several chosen ones none is let go. */
  function openDetails() {
    if (isSelected.value && !isCurrent.value) letGo()
    if (!isCurrent.value || store.orderingCustomerUid) choose()
    showDetails(customer())
  }

  return { isSelected, isCurrent, toggle, openDetails }
}
