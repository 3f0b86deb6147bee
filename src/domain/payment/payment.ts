import { computed, ref, type Ref } from 'vue'
import { sameValue } from '@/core/values'
import {
  preparePrecheck,
  type FinanceAccountAnswer,
  type PrecheckOwner,
  type PrecheckReceipt,
} from './precheck'
import type { Id, Receipt, SaleLine, TerminalCustomer } from '@/domain/terminal/records'
import { useUnsettledPayments } from './unsettled'

interface FloorRefs {
  receipts: Ref<Receipt[]>
  customers: Ref<TerminalCustomer[]>
  selling: Ref<SaleLine[]>
  finance: Ref<FinanceAccountAnswer[]>
}

/** The receipts that the payment screen works on, one after the other. */
export function usePayment({ receipts, customers, selling, finance }: FloorRefs) {
  // With the terminal begins the search for payments that the page before has left open.
  useUnsettledPayments()
  const precheckReceipts = ref<PrecheckReceipt[]>([])
  const activePrecheckReceiptId = ref<Id | null>(null)

  const receiptWith = (id: Id | null) =>
    precheckReceipts.value.find((receipt) => sameValue(receipt.receiptId, id))
  const activePrecheckReceipt = computed(() => receiptWith(activePrecheckReceiptId.value) ?? null)

  /** Builds the receipts to pay from what the terminal holds; nothing is asked for. */
  function precheckPrepare(owner: PrecheckOwner) {
    precheckReceipts.value = preparePrecheck(
      {
        receipts: receipts.value,
        customers: customers.value,
        selling: selling.value,
        finance: finance.value,
      },
      owner,
    )
  }

  function setActivePrecheckReceipt(id: Id | null) {
    activePrecheckReceiptId.value = id
  }

  function updatePrecheckReceipt(changes: Partial<PrecheckReceipt> & { receiptId: Id }) {
    const receipt = receiptWith(changes.receiptId)
    if (receipt) Object.assign(receipt, changes)
  }

  /** The receipt is paid, or closed by somebody else. */
  function removePrecheckReceipt(id: Id) {
    precheckReceipts.value = precheckReceipts.value.filter((one) => !sameValue(one.receiptId, id))
  }

  /** Guests who have left the floor leave the receipts too; the others are shown as they are now. */
  function followCustomers() {
    for (const receipt of precheckReceipts.value) {
      const present = new Set(receipt.customers.map((customer) => customer.id))
      receipt.customers = customers.value.filter((customer) => present.has(customer.id))
      const payer = receipt.customers.find(({ id }) => id === receipt.customerToPrecheck?.id)
      // The program was removed meanwhile, and no payment is taken with it. What the guest has been
      // told stays.
      if (payer && !payer.client?.loyaltyId) receipt.loyaltyProgram = null
    }
  }

  return {
    precheckReceipts,
    activePrecheckReceiptId,
    activePrecheckReceipt,
    precheckPrepare,
    setActivePrecheckReceipt,
    updatePrecheckReceipt,
    removePrecheckReceipt,
    followCustomers,
  }
}
