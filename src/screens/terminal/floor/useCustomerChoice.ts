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
  const isChosen = () => store.selectedCustomers.includes(customer().uid)
  const isLastChosen = () => store.selectedCustomerCardUid === customer().uid
  /** By his bracelet; chosen lines are charged in his place. */
  const isOrdering = () =>
    store.orderingCustomerUid === customer().uid && !store.selectedSelling.length

  const letGo = () => store.unselectCustomerCard({ customer: customer() })

  function choose() {
    // A receipt that stayed selected would get what is sold to the guest, and lines that did would
    // look as if they went with him.
    if (store.selectedReceiptCard || store.selectedSelling.length) store.clearSelection()
    store.selectCustomerCard({ customer: customer(), viewUid, receiptId: receiptId() })
  }

  /** Whom his bracelet has brought up isn't let go by the hand that means him. */
  const toggle = () => (isChosen() ? letGo() : choose())

  /** The name makes him the current guest and opens him; of several chosen ones none is let go. */
  function openDetails() {
    if (isChosen() && !isLastChosen()) letGo()
    if (!isLastChosen()) choose()
    showDetails(customer())
  }

  return {
    /** Whoever is lit is charged. */
    isSelected: computed(() => store.payingCustomers.includes(customer().uid)),
    isCurrent: computed(() => isLastChosen() || isOrdering()),
    toggle,
    openDetails,
  }
}
