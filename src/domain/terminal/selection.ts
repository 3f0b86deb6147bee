import { computed, ref, shallowRef, type Ref } from 'vue'
import { sameValue, toggleValue } from '@/core/values'
import type { Id, MergedSale, Receipt, SaleLine, TerminalCustomer } from './records'
import { splitLine } from './localChanges'
import { groupOf, type SellingGroupBy } from './saleLines'

/** What there is to be selected. */
interface Selectable {
  selling: Ref<SaleLine[]>
  customers: Ref<TerminalCustomer[]>
}

interface PickedCustomer {
  customer: Pick<TerminalCustomer, 'uid'>
  /** Which shown copy of the guest's card was picked, and under which receipt. */
  viewUid?: string | null
  receiptId?: Id | null
}

/**
 * What is selected on the floor: sale lines by their `uid`, guests, receipts, and the one card of
 * a guest or of a receipt that actions work on.
 */
export function useSelection({ selling, customers }: Selectable) {
  const selectedSelling = ref<string[]>([])
  const selectedReceipts = ref<Id[]>([])
  const selectedCustomers = ref<string[]>([])
  const selectedCustomerCardUid = ref<string | null>(null)
  const selectedCustomerViewUid = ref<string | null>(null)
  const selectedCustomerReceiptId = ref<Id | null>(null)
  const selectedReceiptCard = shallowRef<Receipt | null>(null)
  const selectedReceiptViewUid = ref<string | null>(null)
  /** He has laid his bracelet down: he orders and pays next, until a hand chooses anew. */
  const orderingCustomerUid = ref<string | null>(null)
  /** The guest under whose card the receipt was picked. */
  const receiptParentCustomerUid = ref<string | null>(null)
  /** The guest or the receipt whose lines are selected. */
  let selectedGroup = ''
  /** Under which receipt each selected guest was picked. */
  const receiptOfPicked = new Map<string, Id | null>()

  const selectedCustomerCard = computed(() =>
    customers.value.find((customer) => customer.uid === selectedCustomerCardUid.value),
  )
  const selectedReceiptCardId = computed(() => selectedReceiptCard.value?.id)

  /**
   * Who is charged, the wearer first; nobody in particular: all. A bill that he shares with others
   * stays whole.
   */
  const payingCustomers = computed(() => {
    const wearer = customers.value.find(({ uid }) => uid === orderingCustomerUid.value)
    if (!wearer || selectedSelling.value.length) return selectedCustomers.value
    const isHis = (id: Id) => wearer.receiptId.some((own) => sameValue(own, id))
    // Who has a bill of his own as well would be charged for that, too.
    const isOnHisAlone = ({ receiptId }: TerminalCustomer) =>
      receiptId.length > 0 && receiptId.every(isHis)
    const others = customers.value.filter((one) => one !== wearer && isOnHisAlone(one))
    return [wearer, ...others].map(({ uid }) => uid)
  })

  function clearSelection() {
    selectedSelling.value = []
    selectedReceipts.value = []
    selectedCustomers.value = []
    selectedCustomerCardUid.value = null
    selectedReceiptCard.value = null
    receiptParentCustomerUid.value = null
    receiptOfPicked.clear()
  }

  /**
   * The panel marks him alone, so nothing else stays chosen. He isn't chosen himself: a client who is
   * picked or a free bracelet goes to whom a hand has chosen.
   */
  function letOrder(customer?: Pick<TerminalCustomer, 'uid'>) {
    if (customer) clearSelection()
    orderingCustomerUid.value = customer?.uid ?? null
  }

  /** Selected lines belong to one guest or to one receipt, as the panel groups them. */
  function selectSelling({ item, groupBy }: { item: SaleLine; groupBy?: SellingGroupBy }) {
    if (groupBy) {
      const group = groupOf(item, groupBy)
      if (!selectedSelling.value.length || group !== selectedGroup) clearSelection()
      selectedGroup = group
    }
    selectedSelling.value = toggleValue(selectedSelling.value, item.uid)
  }

  /** Forgets selected lines that an answer has rebuilt: they name none of the lines on screen. */
  function keepSelected(lines: readonly SaleLine[]) {
    const shown = new Set(lines.map((line) => line.uid))
    const kept = selectedSelling.value.filter((uid) => shown.has(uid))
    if (kept.length < selectedSelling.value.length) selectedSelling.value = kept
  }

  /**
   * Takes in an answer that ends no choice: chosen lines stay chosen, and what was split off here
   * stays apart, however often others change the floor meanwhile.
   */
  function keepingChoice(take: () => void) {
    const chosen = selectedSelling.value.map((uid) => ({
      uid,
      sales: selling.value.find((line) => line.uid === uid)?.mergedWithQuantity,
    }))
    const parts = splitOff(selling.value)
    take()
    for (const part of parts) splitAgain(part)
    if (!chosen.length) return
    const uids = chosen.flatMap(({ uid, sales }) => {
      // The server hasn't told of a line that was sold just now.
      if (!sales) return uid
      const isOfIt = ({ saleId }: MergedSale) => sales.some((sale) => sale.saleId === saleId)
      return selling.value.find((line) => line.mergedWithQuantity.some(isOfIt))?.uid ?? []
    })
    selectedSelling.value = [...new Set(uids)]
  }

  function splitAgain(part: ReadonlySet<number>) {
    const isPart = ({ saleId }: MergedSale) => part.has(saleId)
    const line = selling.value.find((one) => one.mergedWithQuantity.some(isPart))
    // In payment a line is charged whole.
    if (!line || line.sellingPrepayAt || line.mergedWithQuantity.every(isPart)) return
    const [rest, apart] = splitLine(line, line.mergedWithQuantity.filter(isPart))
    Object.assign(line, rest)
    selling.value.push(apart)
  }

  function selectReceipt(receipt: Pick<Receipt, 'id'>) {
    selectedReceipts.value = toggleValue(selectedReceipts.value, receipt.id)
  }

  function selectCustomer(customer: Pick<TerminalCustomer, 'uid'>) {
    selectedCustomers.value = toggleValue(selectedCustomers.value, customer.uid)
  }

  /** Makes the guest the current one, who is always among the selected. */
  function selectCustomerCard({ customer, viewUid = null, receiptId = null }: PickedCustomer) {
    if (!selectedCustomers.value.includes(customer.uid)) selectCustomer(customer)
    receiptOfPicked.set(customer.uid, receiptId)
    letOrder()
    selectedCustomerCardUid.value = customer.uid
    selectedCustomerViewUid.value = viewUid
    selectedCustomerReceiptId.value = receiptId
  }

  /** The guest selected last among the others becomes the current one. */
  function unselectCustomerCard({ customer }: PickedCustomer) {
    if (selectedCustomers.value.includes(customer.uid)) selectCustomer(customer)
    if (selectedCustomerCardUid.value === customer.uid) selectedCustomerViewUid.value = null
    const current = selectedCustomers.value.at(-1) ?? null
    selectedCustomerCardUid.value = current
    // New positions go to this receipt; the former guest's would bill somebody else.
    selectedCustomerReceiptId.value = receiptOfPicked.get(current ?? '') ?? null
  }

  function selectReceiptCard({ receipt, viewUid }: { receipt: Receipt; viewUid?: string }) {
    clearSelection()
    letOrder()
    selectedReceiptCard.value = receipt
    selectedReceiptViewUid.value = viewUid ?? null
  }

  function unselectReceiptCard() {
    clearSelection()
    selectedReceiptViewUid.value = null
  }

  /** What was selected before the server had told of it has got the server's id. */
  function renameSelected(id: Id, serverId: Id) {
    const named = <T extends Id | null>(one: T) => (one === id ? (serverId as T) : one)
    selectedCustomers.value = selectedCustomers.value.map(named)
    selectedReceipts.value = selectedReceipts.value.map(named)
    selectedCustomerCardUid.value = named(selectedCustomerCardUid.value)
    selectedCustomerReceiptId.value = named(selectedCustomerReceiptId.value)
    receiptParentCustomerUid.value = named(receiptParentCustomerUid.value)
    const card = selectedReceiptCard.value
    if (card?.id === id) selectedReceiptCard.value = { ...card, id: serverId }
    if (selectedGroup === String(id)) selectedGroup = String(serverId)
    const picked = [...receiptOfPicked]
    receiptOfPicked.clear()
    for (const [uid, receiptId] of picked) receiptOfPicked.set(named(uid), named(receiptId))
  }

  const setReceiptParentCustomerUid = (uid: string | null) =>
    void (receiptParentCustomerUid.value = uid)

  return {
    selectedSelling,
    selectedReceipts,
    selectedCustomers,
    selectedCustomerCardUid,
    selectedCustomerViewUid,
    selectedCustomerReceiptId,
    selectedReceiptCard,
    selectedReceiptViewUid,
    orderingCustomerUid,
    receiptParentCustomerUid,
    selectedCustomerCard,
    selectedReceiptCardId,
    payingCustomers,
    clearSelection,
    letOrder,
    selectSelling,
    keepSelected,
    keepingChoice,
    selectReceipt,
    selectCustomer,
    selectCustomerCard,
    unselectCustomerCard,
    selectReceiptCard,
    unselectReceiptCard,
    renameSelected,
    setReceiptParentCustomerUid,
  }
}

/** The sales of each part that was split off a line; it stands behind the rest and shares its id. */
function splitOff(lines: readonly SaleLine[]): ReadonlySet<number>[] {
  const rests = new Map(lines.toReversed().map((line) => [line.id, line]))
  return lines
    .filter((line) => rests.get(line.id) !== line)
    .map((line) => new Set(line.mergedWithQuantity.map((sale) => sale.saleId)))
}
