/*
 * Gives promotion coupons to clients, lists them, prices positions with them and uses them up. A
 * coupon holds little more than its owner and a promotion id; discount, dates and positions are
 * read from the promotion each time. Two paths spend a coupon: a sale on the floor and a write-off
 * without one. Both go through checkCoupon first and markUsed last, and the time that markUsed
 * writes is what makes the next checkCoupon refuse.
 */
import { listOf, textOf } from '../../forms.ts'
import { found, isSame, money, refuse, timeText } from '../../rules.ts'
import {
  db,
  nextId,
  now,
  type Coupon,
  type Id,
  type MenuPosition,
  type Promotion,
} from '../../state.ts'
import { dayIn } from '../../zones.ts'
import { floorOf, guestOn, openShift, type Values } from './floor.ts'
import { menuPositionsOf, positionOnSale } from './priceList.ts'
import { placeIn, receiptFor, sell } from './sales.ts'

/**
 * This merges a field into the Coupon of state.ts for the whole program. Code that builds a Coupon
 * must therefore set givenAt, as giveCoupon does, or it won't compile.
 */
declare module '../../state.ts' {
  interface Coupon {
    /** When the client got it. */
    givenAt: number
  }
}

/**
 * As nothing is copied from the promotion, a change to its discount or dates also applies to
 * coupons already given.
 */
export function promotionOf(coupon: Coupon): Promotion {
  return found(
    db().promotions.find((one) => one.id === coupon.promotionId),
    'Акция не найдена',
  )
}

/** A day of the cafe's, without a time. */
function lastDayOf({ cafeId, endsAt }: Promotion): string {
  // The same moment can fall on different days in different zones, so the day is taken in the time
  // zone of the promotion's cafe. A promotion without an end gives an empty string.
  const { timezone } = found(db().cafes.find(({ id }) => id === cafeId))
  return endsAt === null ? '' : dayIn(timezone, endsAt)
}

export function couponRecord(coupon: Coupon): Values {
  const promotion = promotionOf(coupon)
  // These come from the promotion's loose values and may be absent, hence the fallbacks in the
  // record; internalName falls back to the public name.
  const { internalName, description, photo } = promotion.values
  return {
    id: coupon.id,
    uid: coupon.uid,
    clientId: coupon.clientId,
    name: promotion.name,
    internalName: internalName ?? promotion.name,
    description: description ?? '',
    photo: photo ?? null,
    promotionId: promotion.id,
    dateStart: timeText(coupon.givenAt),
    dateEnd: lastDayOf(promotion),
    dateWriteOff: timeText(coupon.writtenOffAt) ?? '',
    receiptIdWriteOff: coupon.receiptId,
    discountAmount: promotion.discountAmount,
    partnerRewardAmountShare: coupon.partnerRewardAmountShare,
  }
}

export function couponsOf(clientId: Id): Values[] {
  return db()
    .coupons.filter((one) => one.clientId === clientId)
    .map(couponRecord)
}

/**
 * The percentage comes off first, then the fixed share: a price of 300 with 20 percent and a share
 * of 50 gives 300 - 60 - 50 = 190. If the two exceed the price, the result stops at 0.
 */
export function priceWithCoupon(coupon: Coupon, price: number): number {
  const { discountAmount } = promotionOf(coupon)
  return Math.max(
    0,
    money(price - (price * discountAmount) / 100 - coupon.partnerRewardAmountShare),
  )
}

/** Tells whether the coupon can be used for a position; a folder may be named for one thing in it. */
function couponTest(coupon: Coupon): (position: MenuPosition) => boolean {
  // The set is built once per coupon, and the returned test is then run over a whole price list.
  const positionIds = new Set(promotionOf(coupon).menuPositionIds)
  return (position) => position.priceTypeId === 1 && positionIds.has(position.id)
}

/**
 * The search is bound to the cafe, so a coupon id from another cafe counts as not found.
 */
function couponWith(cafeId: Id, id: unknown): Coupon {
  return found(
    db().coupons.find((one) => one.cafeId === cafeId && isSame(one.id, id)),
    'Купон не найден',
  )
}

/**
 * Lists what the coupon can buy, using the same test as checkCoupon, so the list offers no
 * position that the sale would refuse as not covered. Dates and earlier use aren't checked here. A
 * search may hit any part of a name in either case, but a barcode has to match in full.
 */
export function couponPositions(cafeId: Id, body: Values): Values[] {
  const coupon = couponWith(cafeId, body.couponId)
  const search = textOf(body.search)
  const skip = Number(body.skip) || 0
  return menuPositionsOf(cafeId)
    .filter(couponTest(coupon))
    .filter(
      ({ name, barcodes }) =>
        name.toLowerCase().includes(search.toLowerCase()) || barcodes.includes(search),
    )
    .slice(skip, skip + (Number(body.limit) || 50))
    .map((position) => ({
      id: position.id,
      positionName: position.name,
      price: position.price,
      priceWithDiscount: priceWithCoupon(coupon, position.price),
      priceTypeId: position.priceTypeId,
      parentFolderId: position.parentFolderId,
      barcode: listOf(position.values.barcode),
    }))
}

/** Why a coupon isn't taken, at the till and in the back office alike. */
function checkCoupon(coupon: Coupon, position: MenuPosition): void {
  // The first reason that applies is the one shown. Both date limits are inclusive: a coupon still
  // works at the very moment of startsAt or endsAt.
  const { isActive, startsAt, endsAt } = promotionOf(coupon)
  if (coupon.writtenOffAt !== null) refuse(422, 'Купон уже списан')
  if (!isActive) refuse(422, 'Акция выключена')
  if (startsAt !== null && startsAt > now()) refuse(422, 'Акция ещё не началась')
  if (endsAt !== null && endsAt < now()) refuse(422, 'Срок купона истёк')
  if (!couponTest(coupon)(position)) refuse(422, 'Купон не действует на эту позицию')
}

/** Sells one piece at the coupon's price. */
export function useCoupon(cafeId: Id, body: Values, userId: Id): void {
  // Called for its refusal alone: in a closed cafe the work ends here.
  openShift(cafeId)
  const floor = floorOf(cafeId)
  const guest = guestOn(floor, body.customerUid)
  const coupon = couponWith(cafeId, body.couponId)
  const position = positionOnSale(cafeId, body.menuId)
  // Compared with the client of the guest, so a guest who hasn't been identified can't use a
  // client's coupon.
  if (coupon.clientId !== guest.clientId) refuse(422, 'Это купон другого клиента')
  // Has to come before the receipt is chosen and the sale made, so that a refused coupon leaves no
  // sale behind.
  checkCoupon(coupon, position)
  const receipt = receiptFor(floor, userId, placeIn(floor, body), position.legalEntityId)
  const price = priceWithCoupon(coupon, position.price)
  sell(receipt, { position, guest, userId, coupon: { coupon, price } })
  // Comes after the sale, as only then is there a receipt whose id the coupon can keep.
  markUsed(coupon, position, userId, receipt.id)
}

/** In the back office a coupon is written off without a sale. */
export function writeOffCoupon(cafeId: Id, body: Values, userId: Id): void {
  // There is no guest in this path, so the owner isn't compared, and no open shift is asked for.
  // The null receipt id sets such a write-off apart from a sale.
  const coupon = couponWith(cafeId, body.id)
  const position = positionOnSale(cafeId, body.writeOffPriceId)
  checkCoupon(coupon, position)
  markUsed(coupon, position, userId, null)
}

/**
 * Changes the stored coupon in place. It checks nothing itself, so callers must run checkCoupon
 * before it.
 */
function markUsed(coupon: Coupon, position: MenuPosition, userId: Id, receiptId: Id | null): void {
  Object.assign(coupon, {
    writtenOffAt: now(),
    writtenOffBy: userId,
    receiptId,
    menuId: position.id,
  })
}

/** A client's coupon, as his app would get it. */
export function giveCoupon(cafeId: Id, clientId: Id, promotion: Promotion): Coupon {
  // Taken first because the uid is built from it: id 7 gives "TM7".
  const id = nextId('coupons')
  const coupon: Coupon = {
    id,
    uid: `TM${id}`,
    cafeId,
    clientId,
    promotionId: promotion.id,
    givenAt: now(),
    writtenOffAt: null,
    writtenOffBy: null,
    receiptId: null,
    menuId: null,
    partnerRewardAmountShare: 0,
  }
  db().coupons.push(coupon)
  // This is the stored object itself, so later changes to it are changes to the store.
  return coupon
}
