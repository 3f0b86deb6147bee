/*
 * Puts receipts into payment and takes them back. A request picks a tile, receipts, guests or
 * single sales, and each choice is turned into whole receipts and parts of receipts for
 * intoPayment. A part is first split off onto a receipt of its own, and then the sums of
 * everything chosen are fixed on the sales, where the payment later reads them. Taking a receipt
 * back releases it but doesn't join split receipts again.
 */
import { idsOf, listOf } from '../../forms.ts'
import { refuse } from '../../rules.ts'
import { now, type Guest, type Id, type Receipt, type Sale } from '../../state.ts'
import {
  floorOf,
  groupBy,
  guestOn,
  leaveReceipt,
  notInPayment,
  receiptOn,
  salesOn,
  startReceipt,
  type Floor,
  type Values,
} from './floor.ts'
import { amountNow, putOn, sweepReceipts } from './sales.ts'

/** Part of a receipt that is paid by itself. */
interface Part {
  receipt: Receipt
  sales: Sale[]
  guests: Guest[]
}

/** Sums and guests of these receipts stand still until they are paid or taken back. */
function intoPayment(floor: Floor, userId: Id, receipts: Receipt[], parts: Part[] = []): void {
  // Receipts without sales are passed over; it is refused only if nothing else was chosen.
  const filled = receipts.filter((receipt) => floor.salesOf(receipt).length)
  if (!filled.length && !parts.length) refuse(422, 'Нет позиций для расчёта')
  // All parts are checked before the first split, so a refusal here doesn't leave some of them
  // already moved.
  for (const part of parts) notInPayment(part.receipt)
  // Receipts already in payment keep the time and sums they got the first time.
  const waiting = filled.filter((receipt) => !receipt.readyToPay)
  const taken = parts.map((part) => ({ receipt: split(userId, floor, part), sales: part.sales }))
  const whole = waiting.map((receipt) => ({ receipt, sales: floor.salesOf(receipt) }))
  for (const { receipt, sales } of [...whole, ...taken]) {
    receipt.readyToPay = true
    for (const sale of sales) {
      sale.prepayAt = now()
      // The total of the payment is added up from this amount.
      sale.amount = amountNow(sale)
    }
  }
  sweepReceipts(floor.cafeId, userId)
}

/** Who keeps sales on the old receipt stays on it too. */
function split(userId: Id, floor: Floor, { receipt, sales, guests }: Part): Receipt {
  const part = startReceipt(floor.cafeId, userId, receipt.tileId, guests)
  // The accounts that may take the payment are chosen by legal entity, so the part needs the same
  // one.
  part.legalEntityId = receipt.legalEntityId
  for (const sale of sales) putOn(part, sale)
  // The sales just moved must not count as staying, so `receiptId` is checked again in case the
  // floor still lists them here.
  const buyers = new Set(
    floor
      .salesOf(receipt)
      .filter((sale) => sale.receiptId === receipt.id)
      .map((sale) => sale.customerUid),
  )
  // A guest with three sales, two of them on the part, is on both receipts; once all three have
  // moved he leaves the old one.
  for (const guest of guests) if (!buyers.has(guest.uid)) leaveReceipt(guest, receipt)
  return part
}

export function precheckTile(cafeId: Id, body: Values, userId: Id): void {
  const floor = floorOf(cafeId)
  const tileId = Number(body.tileId)
  const receipts = floor.receipts.filter((receipt) => receipt.tileId === tileId)
  intoPayment(floor, userId, receipts)
}

export function precheckReceipts(cafeId: Id, body: Values, userId: Id): void {
  const floor = floorOf(cafeId)
  const receipts = idsOf(body.receiptIds).map((id) => receiptOn(floor, id))
  intoPayment(floor, userId, receipts)
}

export function precheckGuests(cafeId: Id, body: Values, userId: Id): void {
  const floor = floorOf(cafeId)
  const payers = new Set(listOf(body.customerUids).map((uid) => guestOn(floor, uid)))
  const receipts = floor.receipts.filter((one) => floor.guestsOf(one).some((g) => payers.has(g)))
  // A receipt already in payment counts as whole, so intoPayment skips it instead of trying to
  // split it.
  const isWhole = (receipt: Receipt) =>
    receipt.readyToPay || floor.guestsOf(receipt).every((guest) => payers.has(guest))
  const parts = receipts
    .filter((receipt) => !isWhole(receipt))
    .map((receipt) => {
      const guests = floor.guestsOf(receipt).filter((guest) => payers.has(guest))
      const uids = new Set<string | null>(guests.map((guest) => guest.uid))
      // Sales that belong to no guest stay on the old receipt.
      const sales = floor.salesOf(receipt).filter((sale) => uids.has(sale.customerUid))
      return { receipt, sales, guests }
    })
  // Payers without sales on a shared receipt have nothing to split off, so their part is dropped.
  intoPayment(
    floor,
    userId,
    receipts.filter(isWhole),
    parts.filter((part) => part.sales.length),
  )
}

export function precheckSales(cafeId: Id, body: Values, userId: Id): void {
  const floor = floorOf(cafeId)
  const chosen = groupBy(salesOn(floor, idsOf(body.saleIds)), (sale) => sale.receiptId)
  const parts = [...chosen].map(([receiptId, sales]) => {
    const receipt = receiptOn(floor, receiptId)
    const buyers = new Set(sales.map((sale) => sale.customerUid))
    const guests = floor.guestsOf(receipt).filter((guest) => buyers.has(guest.uid))
    return { receipt, sales, guests }
  })
  // A receipt whose sales are all chosen goes into payment itself, with no new one made for it.
  const isWhole = ({ receipt, sales }: Part) => sales.length === floor.salesOf(receipt).length
  intoPayment(
    floor,
    userId,
    parts.filter(isWhole).map((part) => part.receipt),
    parts.filter((part) => !isWhole(part)),
  )
}

export function cancelPrecheck(cafeId: Id, body: Values): void {
  const floor = floorOf(cafeId)
  for (const receipt of idsOf(body.receiptIds).map((id) => receiptOn(floor, id))) {
    receipt.readyToPay = false
    for (const sale of floor.salesOf(receipt)) {
      sale.prepayAt = null
      // Time gives up its fixed sum and gets a new one at the next precheck. Other sales keep
      // theirs.
      if (sale.tariff) sale.amount = null
    }
  }
}
