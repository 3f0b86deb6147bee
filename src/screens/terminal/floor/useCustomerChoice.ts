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

  function toggle() {
    if (isSelected.value) return store.unselectCustomerCard({ customer: customer() })
    // A receipt that stayed selected would get what is sold to the guest.
    if (store.selectedReceiptCard) store.unselectReceiptCard()
    store.selectCustomerCard({ customer: customer(), viewUid, receiptId: receiptId() })
  }

  /** The name chooses him as well; a second press lets him go. */
  function openDetails() {
    const wasCurrent = isCurrent.value
    toggle()
    if (!wasCurrent) showDetails(customer())
  }

  return { isSelected, isCurrent, toggle, openDetails }
}
