import { idsOf, textOf } from '../../forms.ts'
import { amountOf, money, refuse } from '../../rules.ts'
import {
  db,
  habit,
  nextId,
  now,
  type Coupon,
  type Guest,
  type Id,
  type MenuPosition,
  type Receipt,
  type Sale,
} from '../../state.ts'
import { endBookings } from './bookings.ts'
import {
  departmentAt,
  floorOf,
  guestOn,
  idOf,
  isMissing,
  notInPayment,
  openShift,
  receiptOn,
  salesOn,
  startReceipt,
  type Floor,
  type Values,
} from './floor.ts'
import { positionOnSale } from './priceList.ts'
import { tariffOf, timePrice, type Tariff } from './timePrice.ts'

declare module '../../state.ts' {
  interface Sale {
    /** As it was sold: an edit of the price list doesn't reach it. */
    name: string
    /** The price without a coupon. */
    listPrice: number
    /** null for a fixed price. */
    tariff: Tariff | null
  }
}

export function amountNow(sale: Sale): number {
  if (sale.amount !== null || !sale.tariff) return sale.amount ?? 0
  return timePrice(sale.tariff, sale.soldAt, sale.prepayAt ?? now())
}

interface Place {
  receipt: Receipt | null
  guest: Guest | null
  tileId: Id | null
}

export function placeIn(floor: Floor, body: Values): Place {
  const tileId = idOf(body.tileId)
  const receipt = isMissing(body.receiptId) ? null : receiptOn(floor, body.receiptId)
  const guest = isMissing(body.customerUid) ? null : guestOn(floor, body.customerUid)
  if (receipt && guest && !guest.receiptIds.includes(receipt.id)) {
    refuse(422, 'Гостя нет в этом чеке')
  }
  if (!receipt && !guest && tileId === null) refuse(422, 'Выберите плитку, гостя или чек')
  if (tileId !== null) departmentAt(floor.cafeId, tileId)
  return { receipt, guest, tileId }
}

/**
 * The receipt that takes a new sale. It sells for one legal entity: goods of another one go to a
 * second receipt of the same guests. Without an entity any open receipt of theirs will do.
 */
export function receiptFor(
  floor: Floor,
  userId: Id,
  place: Place,
  legalEntityId: Id | null,
): Receipt {
  const { receipt, guest } = place
  if (receipt) notInPayment(receipt)
  const near = receipt ?? (guest && floor.receiptsOf(guest).find((one) => !one.readyToPay))
  const party = near ? floor.guestsOf(near) : guest ? [guest] : []
  const tileId = near ? near.tileId : guest ? guest.tileId : place.tileId
  const isParty = (guests: Guest[]) =>
    guests.length === party.length && guests.every((one) => party.includes(one))
  const neighbours = floor.receipts.filter(
    (one) => one.tileId === tileId && isParty(floor.guestsOf(one)),
  )
  const sellsIt = (one: Receipt) =>
    one.legalEntityId === null || legalEntityId === null || one.legalEntityId === legalEntityId
  const fitting = (near ? [near, ...neighbours] : neighbours).find(
    (one) => !one.readyToPay && sellsIt(one),
  )
  return fitting ?? startReceipt(floor.cafeId, userId, tileId, party)
}

export interface Order {
  position: MenuPosition
  guest: Guest | null
  userId: Id
  pieces?: number
  /** How much of a piece each sale is, or how many; time is always sold whole. */
  share?: number
  coupon?: { coupon: Coupon; price: number }
}

export function sell(receipt: Receipt, order: Order): Sale[] {
  const { position, guest, userId, pieces = 1, share = 1, coupon } = order
  const isTimed = position.priceTypeId === 2
  const price = coupon ? coupon.price : position.price
  const quantity = isTimed ? 1 : share
  receipt.legalEntityId ??= position.legalEntityId
  const sales = Array.from({ length: pieces }, (): Sale => ({
    id: nextId('sales'),
    cafeId: receipt.cafeId,
    receiptId: receipt.id,
    menuId: position.id,
    name: position.name,
    customerUid: guest?.uid ?? null,
    userId,
    soldAt: now(),
    prepayAt: null,
    price,
    listPrice: position.price,
    tariff: isTimed ? tariffOf(position) : null,
    quantity,
    amount: isTimed ? null : money(price * quantity),
    discount: 0,
    isFiscal: false,
    isPrinted: false,
    couponId: coupon?.coupon.id ?? null,
    removedAt: null,
    removedBy: null,
    removeComment: '',
  }))
  db().sales.push(...sales)
  return sales
}

export function addPosition(cafeId: Id, body: Values, userId: Id): void {
  openShift(cafeId)
  const floor = floorOf(cafeId)
  const position = positionOnSale(cafeId, body.menuId)
  const pieces = amountOf(body.quantity, 'Неверное количество')
  const share = amountOf(body.quantityInPercent ?? 100, 'Неверное количество') / 100
  if (!Number.isInteger(pieces) || pieces < 1 || pieces > 1000 || share < 0.1 || share > 1) {
    refuse(422, 'Неверное количество')
  }
  const place = placeIn(floor, body)
  const receipt = receiptFor(floor, userId, place, position.legalEntityId)
  // What one request sells is one sale, and runs on one clock. The habit `sales: 'pieces'` makes one
  // of each piece, so that it can be printed, moved and removed by itself.
  const sold = habit('sales') === 'pieces' ? { pieces, share } : { share: money(pieces * share) }
  sell(receipt, { position, guest: place.guest, userId, ...sold })
}

/** The sales go, but the statistics still know them; a coupon among them can be used again. */
export function takeBack(sales: Sale[], userId: Id, comment: string): void {
  for (const sale of sales) {
    sale.amount = amountNow(sale)
    Object.assign(sale, { removedAt: now(), removedBy: userId, removeComment: comment })
    freeCoupon(sale)
  }
}

export function freeCoupon(sale: Sale): void {
  const coupon = db().coupons.find((one) => one.id === sale.couponId)
  if (coupon) {
    Object.assign(coupon, { writtenOffAt: null, writtenOffBy: null, receiptId: null, menuId: null })
  }
}

export function removeSales(cafeId: Id, body: Values, userId: Id): void {
  const floor = floorOf(cafeId)
  const sales = salesOn(floor, idsOf(body.mergedSaleIds))
  for (const sale of sales) notInPayment(receiptOn(floor, sale.receiptId))
  takeBack(sales, userId, textOf(body.comment))
  sweepReceipts(cafeId, userId)
}

export function markPrinted(cafeId: Id, body: Values): void {
  for (const sale of salesOn(floorOf(cafeId), idsOf(body.mergedSaleIds))) sale.isPrinted = true
}

export function putOn(receipt: Receipt, sale: Sale): void {
  const coupon = db().coupons.find((one) => one.id === sale.couponId)
  if (coupon) coupon.receiptId = receipt.id
  sale.receiptId = receipt.id
}

export function moveSales(cafeId: Id, body: Values, userId: Id): void {
  const floor = floorOf(cafeId)
  const sales = salesOn(floor, idsOf(body.mergedSaleIds))
  const { receipt, guest } = placeIn(floor, body)
  if (!receipt) refuse(422, 'Выберите чек')
  const sources = new Set(sales.map((sale) => receiptOn(floor, sale.receiptId)))
  for (const one of [receipt, ...sources]) notInPayment(one)
  const sellers = new Set([receipt, ...sources].map((one) => one.legalEntityId))
  sellers.delete(null)
  if (sellers.size > 1) refuse(422, 'Чек другого юр. лица')
  receipt.legalEntityId = [...sellers][0] ?? null
  for (const sale of sales) {
    putOn(receipt, sale)
    sale.customerUid = guest?.uid ?? null
  }
  sweepReceipts(cafeId, userId)
}

/**
 * After sales or guests have gone: a receipt without both disappears. Where something had been
 * sold on it, it stays known as deleted, so that removed sales keep their receipt.
 */
export function sweepReceipts(cafeId: Id, userId: Id): void {
  const floor = floorOf(cafeId)
  const soldOn = new Set(db().sales.map((sale) => sale.receiptId))
  const forgotten = new Set<Receipt>()
  for (const receipt of floor.receipts.filter((one) => !floor.salesOf(one).length)) {
    if (floor.guestsOf(receipt).length) {
      receipt.legalEntityId = null
      continue
    }
    Object.assign(receipt, { deletedAt: now(), deletedBy: userId })
    endBookings(receipt)
    if (!soldOn.has(receipt.id)) forgotten.add(receipt)
  }
  if (forgotten.size) db().receipts = db().receipts.filter((receipt) => !forgotten.has(receipt))
}
