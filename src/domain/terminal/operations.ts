import { promiseTimeout, useEventListener } from '@vueuse/core'
import { watch, type Ref } from 'vue'
import { apiPath } from '@/core/http/apiPath'
import { isRefusal } from '@/core/http/exchange'
import { http, tellFailure, telling, type CallOptions } from '@/core/http/http'
import { onSessionEnd } from '@/core/session/session'
import { sure } from '@/core/sure'
import type { Department } from '@/domain/departments/departments'
import type { MenuPosition } from '@/domain/menu/priceList'
import type { LoyaltyProgram } from '@/domain/payment/loyalty'
import type { PrecheckReceipt } from '@/domain/payment/precheck'
import type { FloorUpdate } from './picture'
import { proofs } from './proofs'
import type { Id, Receipt, SaleLine, TerminalCustomer } from './records'
import { useSelling } from './selling/selling'
import type { TerminalShift, TerminalSnapshot, TerminalUpdate } from './snapshot'
import type { TileAnswer } from './tiles'
import { startVisit, type Visit } from './selling/visit'

/** The picture of the floor, and what takes it in. */
interface ShownFloor {
  cafeId: Ref<number>
  receipts: Ref<Receipt[]>
  customers: Ref<TerminalCustomer[]>
  selling: Ref<SaleLine[]>
  menuPosition: Ref<MenuPosition[]>
  departments: Ref<Department<TileAnswer>[]>
  shift: Ref<TerminalShift>
  loyaltyPrograms: Ref<LoyaltyProgram[]>
  selectedSelling: Ref<string[]>
  clearSelection(): void
  keepingChoice(take: () => void): void
  renameSelected(id: Id, serverId: Id): void
  setState(snapshot: TerminalSnapshot): void
  applyPicture(update: FloorUpdate): void
}

interface Effect {
  /** What was selected was meant for this operation: the selection ends with the answer. */
  endsSelection?: true
  /** What is selected, lines as well, is meant for something else. */
  keepsSelection?: true
  /** The caller tells how it has ended. */
  isQuiet?: true
  /** Gets the picture that shows what has come of it; none when it was never sent. */
  onPicture?(picture?: TerminalUpdate): void
}

type SendOperation = (path: string, body: object, effect?: Effect) => Promise<void>

export interface SaleMove {
  mergedSaleIds: number[]
  receiptId: Id
  /** Null: the sales belong to nobody any more. */
  customerUid: string | null
}

/** Whoever removes or prints looks first whether it was done after all. */
const lookedAfter: Effect = { endsSelection: true, isQuiet: true }
const unnoticed: Effect = { keepsSelection: true, isQuiet: true }

/** The operations of the floor: where each goes and what it carries. */
const operations = (send: SendOperation) => ({
  sellingRemove: ({ mergedSaleIds, comment = '' }: { mergedSaleIds: number[]; comment?: string }) =>
    send('menu/delete', { mergedSaleIds, comment }, lookedAfter),
  /** Late is what nobody waits for: others may have been chosen since. */
  sellingPrintUpdate: (mergedSaleIds: number[], isLate = false) =>
    send('menu/print', { mergedSaleIds }, isLate ? unnoticed : lookedAfter),
  moveSales: ({ mergedSaleIds, receiptId, customerUid }: SaleMove) =>
    send('move/sale', { mergedSaleIds, receiptId, customerUid }),
  couponWriteOff: ({ customerUid, couponId, menuId, receiptId = null }: CouponWriteOff) =>
    send('menu/coupon', { customerUid, couponId, menuId, receiptId }),

  removeCustomer: ({ customerUid, comment }: { customerUid: string; comment: string }) =>
    send('customer/delete', { customerUid, comment }, lookedAfter),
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
    send('receipt/delete', { receiptId, comment }, lookedAfter),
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

const quietly = { counted: false, silent: true }

/**
 * All that is done on the floor. What can't be done is told by a notice, and the floor is looked at
 * again: another till has changed it, or the answer was lost after the server had done it all.
 */
export function useOperations(floor: ShownFloor) {
  let visit = startVisit(floor.cafeId.value)
  let termsReadAt = Date.now()
  const paidIn = new Map<Id, number>()
  /** Many refusals in a row read the price list once. */
  let reloaded: Visit | undefined
  const pressing = useSelling(floor, {
    visit: () => visit,
    takeAnswer: (update) => keepingChoice(() => takeAnswer(update)),
    lookNext,
    reload(here) {
      if (here !== visit || here === reloaded) return
      reloaded = here
      getState(quietly)
        .catch(() => {})
        .finally(() => (reloaded = undefined))
    },
  })

  const { selling, seat, makeRoom, keepChosen, dropPresses, takeOverSales } = pressing
  const { expectGuest, greet, serverIdOf } = pressing.expected

  /** Cafes that were left may still have sales on their way. */
  let visits = [visit]
  // The cafe changes when another one opens, and at sign-out.
  watch(
    floor.cafeId,
    (cafeId) => {
      for (const one of visits) one.leave()
      visit = startVisit(cafeId)
      visits = [...visits.filter((one) => !one.queue.isIdle()), visit]
      dropPresses()
    },
    { flush: 'sync' },
  )
  onSessionEnd(() => {
    for (const one of visits) one.end()
  })
  useEventListener('online', () => visit.queue.run())

  function takeAnswer(update: FloorUpdate) {
    if (!visit.takes(update.data)) return
    makeRoom()
    floor.applyPicture(update)
    followPrograms(update.data)
  }

  function keepingChoice(take: () => void) {
    floor.keepingChoice(take)
    keepChosen()
  }

  function lookNext(here: Visit, onPicture?: Effect['onPicture']) {
    const look = async () => {
      const data = await here.see(quietly)
      onPicture?.(data)
      keepingChoice(() => takeAnswer({ data }))
    }
    here.queue.addNext(look).catch(() => {})
  }

  /** Sends an operation and takes over the answered picture. */
  function sendOperation(path: string, body: object, effect: Effect = {}): Promise<void> {
    const { endsSelection, keepsSelection, isQuiet, onPicture } = effect
    const here = visit
    async function send() {
      const sent = withServerIds(body)
      const isDone = proofs[path]
      // After a lost answer the floor tells.
      const look = async () => {
        const seen = await here.see(quietly)
        return isDone?.(seen, sent) ? seen : undefined
      }
      try {
        const data = await sure(() => here.post(path, sent), isDone && look)
        if (endsSelection && here === visit) floor.clearSelection()
        onPicture?.(data)
        if (keepsSelection) keepingChoice(() => takeAnswer({ data }))
        else takeAnswer({ data })
      } catch (failure) {
        lookNext(here, onPicture)
        if (!isQuiet) tellFailure(failure)
        throw failure
      }
    }
    return here.queue.add(send, { giveUp: () => onPicture?.() })
  }

  /** A guest or a receipt may have been chosen before the server had told of it. */
  function withServerIds(body: object): object {
    const serverId = (value: unknown) => serverIdOf(value as Id)
    return Object.fromEntries(
      Object.entries(body).map(([name, value]) => [
        name,
        Array.isArray(value) ? value.map(serverId) : serverId(value),
      ]),
    )
  }

  async function addCustomer(request: NewCustomer): Promise<void> {
    const { receiptId = null, clientId = null, tileId = null, nfcUid = null } = request
    // Who gets a bracelet stands before the cashier, and waits for no line.
    if (!nfcUid) return seat({ receiptId, tileId }, clientId)
    const newcomer = expectGuest({ receiptId, tileId }, clientId)
    const body = { receiptId, clientId, tileId, nfcUid }
    await sendOperation('customer/add', body, {
      onPicture: (picture) => greet(newcomer, picture),
    })
  }

  async function getState(options?: CallOptions): Promise<void> {
    const here = visit
    const snapshot = await here.look<TerminalSnapshot>('', options)
    if (here !== visit) return
    // A deed has overtaken it, and its answer holds no price list.
    if (!snapshot) return getState(options)
    keepingChoice(() => takeSnapshot(snapshot))
  }

  function takeSnapshot(snapshot: TerminalSnapshot) {
    if (!visit.takes(snapshot)) return
    makeRoom()
    floor.setState(snapshot)
    termsReadAt = Date.now()
    for (const { client } of snapshot.customers) foreignPrograms.add(client?.loyaltyId)
    takeOverSales()
  }

  async function getStateReceipts(): Promise<void> {
    const data = await visit.look<TerminalUpdate>('/receipts')
    if (data) keepingChoice(() => takeAnswer({ data }))
  }

  /**
   * Reads prices, accounts, loyalty programs and all else that the floor's answers lack, once what is
   * known of them is older than that. It holds nobody up, and never fails.
   */
  async function followTerms(age = 60_000): Promise<void> {
    // The clock may have been put back.
    if (Math.abs(Date.now() - termsReadAt) < age) return
    const readBefore = termsReadAt
    termsReadAt = Date.now()
    const here = visit
    const snapshot = await here.look<TerminalSnapshot>('', quietly).catch(() => undefined)
    if (snapshot) keepingChoice(() => takeSnapshot(snapshot))
    else if (here === visit) termsReadAt = readBefore
  }

  /** Programs of guests that no reading tells more of: those of the owner's other cafes are among them. */
  const foreignPrograms = new Set<unknown>()

  /** Somebody has come into a program that was made since the terms were read. */
  function followPrograms({ customers }: TerminalUpdate) {
    const known = new Set<unknown>(floor.loyaltyPrograms.value.map(({ id }) => id))
    const unknown = customers
      .map(({ client }) => client?.loyaltyId)
      .filter((id) => id && !known.has(id) && !foreignPrograms.has(id))
    if (!unknown.length) return
    for (const id of unknown) foreignPrograms.add(id)
    void followTerms(0)
  }

  /** The same for looks that nobody has asked for: they give way to whatever is being done. */
  async function followReceipts(): Promise<void> {
    if (!visit.queue.isIdle()) return
    const data = await visit.look<TerminalUpdate>('/receipts', quietly)
    if (data) keepingChoice(() => takeAnswer({ data }))
  }

  /** Books the payment. The caller applies the answer with `takeAnswer` when its work is done. */
  function precheckPayStart({ precheckReceipt, billFiscal }: PaymentStart) {
    // As it stands now: the receipt can be edited while the request waits for its turn.
    const body = JSON.parse(JSON.stringify({ precheckReceipt, billFiscal }))
    const here = visit
    paidIn.set(precheckReceipt.receiptId, floor.cafeId.value)
    return here.queue.add(() => telling(here.post('pay/receipt/start', body)))
  }

  /**
   * Tells what became of the fiscal document, as soon as there are a connection and a sign-in; another
   * cafe may be open by then.
   */
  async function precheckPayFinish({ receiptId, fiscalAnswer, fiscalPrinted }: PaymentFinish) {
    const cafe = paidIn.get(receiptId) ?? floor.cafeId.value
    const path = apiPath`/api/cafe/${cafe}/terminal/pay/receipt/finish`
    const body = { receiptId, fiscalAnswer, fiscalPrinted }
    for (let pause = 3000; ; pause = Math.min(2 * pause, 60_000)) {
      try {
        return void (await http.post(path, body, quietly))
      } catch (failure) {
        if (isRefusal(failure) && failure.status !== 401) throw failure
      }
      await promiseTimeout(pause)
    }
  }

  return {
    ...operations(sendOperation),
    ...selling,
    addCustomer,
    takeAnswer,
    getState,
    getStateReceipts,
    /** Resolves when the floor has been seen again, however long there is no connection. */
    whenSeen: () => visit.queue.add(async () => {}, { lasts: true }),
    followReceipts,
    followTerms,
    /** The cafe's profile as it is now. */
    readProfile: () => visit.readProfile(0),
    precheckPayStart,
    precheckPayFinish,
  }
}
