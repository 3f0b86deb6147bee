import { watch, type Ref } from 'vue'
import { apiPath } from '@/core/http/apiPath'
import { logged } from '@/core/errors'
import { http, type CallOptions } from '@/core/http/http'
import type { FloorUpdate } from './picture'
import type { PrecheckReceipt } from '@/domain/payment/precheck'
import type { Id } from './records'
import type { TerminalSnapshot, TerminalUpdate } from './snapshot'
import { makeTurns } from './turns'

interface Floor {
  cafeId: Ref<number>
  clearSelection(): void
  setState(snapshot: TerminalSnapshot): void
  updateState(update: FloorUpdate): void
}

interface Effect {
  /** What was selected was meant for this operation: the selection ends with the answer. */
  endsSelection?: true
  /** The price-list position that is sold. */
  printSellingId?: number
}

type SendOperation = (path: string, body: object, effect?: Effect) => Promise<void>

/** What is sold to whom; the server finds a receipt when none is named. */
export interface AddPositionRequest {
  receiptId?: Id | null
  customerUid?: string | null
  tileId?: Id | null
  menuId: number
  quantity: number
  quantityInPercent?: number
}

export interface SaleMove {
  mergedSaleIds: number[]
  receiptId: Id
  /** Null: the sales belong to nobody any more. */
  customerUid: string | null
}

/** The operations of the floor: where each goes and what it carries. */
const operations = (send: SendOperation) => ({
  addPosition: ({
    receiptId = null,
    customerUid = null,
    tileId = null,
    menuId,
    quantity,
    quantityInPercent = 100,
  }: AddPositionRequest) => {
    const sale = { receiptId, customerUid, tileId, menuId, quantity, quantityInPercent }
    return send('menu/add', sale, { printSellingId: menuId })
  },
  sellingRemove: ({ mergedSaleIds, comment = '' }: { mergedSaleIds: number[]; comment?: string }) =>
    send('menu/delete', { mergedSaleIds, comment }, { endsSelection: true }),
  sellingPrintUpdate: (mergedSaleIds: number[]) =>
    send('menu/print', { mergedSaleIds }, { endsSelection: true }),
  moveSales: ({ mergedSaleIds, receiptId, customerUid }: SaleMove) =>
    send('move/sale', { mergedSaleIds, receiptId, customerUid }),
  couponWriteOff: ({ customerUid, couponId, menuId, receiptId = null }: CouponWriteOff) =>
    send('menu/coupon', { customerUid, couponId, menuId, receiptId }),

  addCustomer: ({ receiptId = null, clientId = null, tileId = null, nfcUid = null }: NewCustomer) =>
    send('customer/add', { receiptId, clientId, tileId, nfcUid }),
  removeCustomer: ({ customerUid, comment }: { customerUid: string; comment: string }) =>
    send('customer/delete', { customerUid, comment }, { endsSelection: true }),
  customerIdent: ({ customerUid, clientId }: { customerUid: string; clientId: Id }) =>
    send('customer/identification', { customerUid, clientId }),
  customerDeident: (customerUid: string) => send('customer/unidentification', { customerUid }),
  customerSetNfc: ({ customerUid, nfcUid }: { customerUid: string; nfcUid: string }) =>
    send('customer/identification/nfc', { customerUid, nfcUid }),
  customerUnsetNfc: (customerUid: string) => send('customer/unidentification/nfc', { customerUid }),
  customerRelocate: ({ customerUid, tileId }: { customerUid: string; tileId: Id }) =>
    send('move/customer', { customerUid, tileId }, { endsSelection: true }),
  /** The guest goes to the reception. */
  customerDetachFromTile: ({ customerUid }: { customerUid: string }) =>
    send('move/customer', { customerUid, tileId: null }, { endsSelection: true }),

  receiptRemove: ({ receiptId, comment }: { receiptId: Id; comment: string }) =>
    send('receipt/delete', { receiptId, comment }, { endsSelection: true }),
  precheckTile: (tileId: Id) => send('prepay/tile', { tileId }, { endsSelection: true }),
  precheckReceipt: (receiptIds: Id[]) =>
    send('prepay/receipt', { receiptIds }, { endsSelection: true }),
  precheckSelling: (saleIds: number[]) =>
    send('prepay/position', { saleIds }, { endsSelection: true }),
  precheckCustomers: (customerUids: string[]) =>
    send('prepay/customer', { customerUids }, { endsSelection: true }),
  precheckCancel: (receiptIds: Id | Id[]) =>
    send('prepay/receipt/cancel', { receiptIds: [receiptIds].flat() }),
})

interface PaymentStart {
  precheckReceipt: PrecheckReceipt
  /** The fiscal document to be printed, when something is paid fiscally. */
  billFiscal: object | null
}

interface PaymentFinish {
  receiptId: Id
  fiscalAnswer: object
  fiscalPrinted: boolean
}

interface NewCustomer {
  receiptId?: Id | null
  clientId?: Id | null
  tileId?: Id | null
  nfcUid?: string | null
}

interface CouponWriteOff {
  customerUid: string
  couponId: number
  menuId: number
  receiptId?: Id | null
}

/**
 * The way to everything that is answered with the floor's picture. Such requests wait for one
 * another: answered in another order, an older picture would hide what was sold last.
 */
export function useOperations(floor: Floor) {
  let turns = makeTurns()
  const askedIn = new WeakMap<object, typeof turns>()
  const paidIn = new Map<Id, number>()

  // The cafe changes when another one opens, and at sign-out.
  watch(
    floor.cafeId,
    () => {
      turns.release()
      turns = makeTurns()
    },
    { flush: 'sync' },
  )

  async function inTurn<T extends object>(send: (terminal: string) => Promise<T>): Promise<T> {
    const visit = turns
    const terminal = apiPath`/api/cafe/${floor.cafeId.value}/terminal`
    const answer = await visit.take(logged(() => send(terminal)))
    askedIn.set(answer, visit)
    return answer
  }

  /** The answer was asked for in a cafe that has been left since. */
  const isOutdated = (answer: object) => askedIn.has(answer) && askedIn.get(answer) !== turns

  function updateState(update: FloorUpdate) {
    if (!isOutdated(update.data)) floor.updateState(update)
  }

  /** Sends an operation and takes over the answered picture. */
  async function sendOperation(path: string, body: object, effect: Effect = {}): Promise<void> {
    const send = (terminal: string) => http.post<TerminalUpdate>(`${terminal}/${path}`, body)
    const data = await inTurn(send).catch((failure) => {
      // Another till has changed the floor, or the answer got lost after the server had done it all.
      loadReceipts({ silent: true }).catch(() => {})
      throw failure
    })
    if (effect.endsSelection && !isOutdated(data)) floor.clearSelection()
    updateState({ data, printSellingId: effect.printSellingId })
  }

  async function getState() {
    const snapshot = await inTurn((terminal) => http.get<TerminalSnapshot>(terminal))
    if (!isOutdated(snapshot)) floor.setState(snapshot)
  }

  async function loadReceipts(options?: CallOptions) {
    updateState({
      data: await inTurn((terminal) => http.get<TerminalUpdate>(`${terminal}/receipts`, options)),
    })
  }
  const getStateReceipts = () => loadReceipts()
  /** The same without a progress bar or a notice, for looks that nobody has asked for. */
  const followReceipts = () => loadReceipts({ counted: false, silent: true })

  /** Books the payment. The caller applies the answer with `updateState` when its work is done. */
  function precheckPayStart({ precheckReceipt, billFiscal }: PaymentStart) {
    // As it stands now: the receipt can be edited while the request waits for its turn.
    const body = JSON.parse(JSON.stringify({ precheckReceipt, billFiscal }))
    paidIn.set(precheckReceipt.receiptId, floor.cafeId.value)
    return inTurn((terminal) => http.post<TerminalUpdate>(`${terminal}/pay/receipt/start`, body))
  }

  /** Tells what became of the fiscal document; another cafe may be open by then. */
  async function precheckPayFinish({ receiptId, fiscalAnswer, fiscalPrinted }: PaymentFinish) {
    const cafe = paidIn.get(receiptId) ?? floor.cafeId.value
    const path = apiPath`/api/cafe/${cafe}/terminal/pay/receipt/finish`
    await http.post(path, { receiptId, fiscalAnswer, fiscalPrinted }, { counted: false })
  }

  return {
    ...operations(sendOperation),
    updateState,
    getState,
    getStateReceipts,
    followReceipts,
    precheckPayStart,
    precheckPayFinish,
  }
}
