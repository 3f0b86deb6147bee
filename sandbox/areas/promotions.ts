/*
 * Registers the routes through which a cafe's promotions are listed, edited, switched and removed,
 * and their coupons searched, shown and written off. Forms pass through `changes`, which turns
 * days into moments in the cafe's zone; `promotionRecord` turns them back into days for the page.
 * Adding, updating and writing off answer with the complete fresh list from `answer`, while
 * switching and removing answer with an empty object. The routes share the state behind `db()`,
 * and each looks up its promotion or coupon within the cafe of the path.
 */
import type { Router } from 'express'
import { keepPicture } from '../files.ts'
import { idsOf, textOf, Upload } from '../forms.ts'
import { awaitModeration } from '../moderation.ts'
import {
  amountOf,
  caller,
  cafeOf,
  found,
  isSame,
  isYes,
  needs,
  readTime,
  refuse,
  timeText,
} from '../rules.ts'
import { db, nextId, type Cafe, type Coupon, type Id, type Promotion } from '../state.ts'
import { dayIn, endOfDay, zoneOffset } from '../zones.ts'
import { priceWithCoupon, promotionOf, writeOffCoupon } from './floor/coupons.ts'
import type { Values } from './floor/floor.ts'
import { priceList } from './floor/priceList.ts'

/**
 * Removed promotions stay in the state and are only hidden here, so this is the list to start from
 * wherever a page or a form picks a promotion.
 */
const promotionsOf = (cafeId: Id) =>
  db().promotions.filter((one) => one.cafeId === cafeId && !one.isRemoved)

/**
 * The order of the spread matters: defaults fill what `values` lacks, `values` overrides them, and
 * the promotion's own fields come last so that no stored value can replace its id, name or dates.
 */
function promotionRecord(promotion: Promotion, timezone: string): Values {
  const dayOf = (moment: number | null) => (moment === null ? '' : dayIn(timezone, moment))
  return {
    internalName: '',
    description: '',
    photo: null,
    promotionTimeStart: '',
    promotionTimeEnd: '',
    enshrined: 'receipt',
    typeId: 0,
    guestRewardId: 0,
    typeName: '',
    ...promotion.values,
    id: promotion.id,
    name: promotion.name,
    dateStart: dayOf(promotion.startsAt),
    dateEnd: dayOf(promotion.endsAt),
    promotionPriceIds: promotion.menuPositionIds,
    promotionFolderIds: promotion.menuFolderIds,
    discountAmount: promotion.discountAmount,
    partnerReward: promotion.partnerRewardAmount,
    isActive: promotion.isActive,
  }
}

function answer({ id, timezone }: Cafe) {
  const promotion = promotionsOf(id)
    .toSorted((a, b) => b.id - a.id)
    .map((one) => promotionRecord(one, timezone))
  return { promotion, ...priceList(id) }
}

/** First and last moment of a day in the cafe's zone. */
function boundsOf(day: unknown, timezone: string) {
  // Without a day the bound is open on both sides, which is stored as null.
  if (!textOf(day)) return { start: null, end: null }
  // Noon keeps clear of both midnights. The offset is looked up for the unshifted moment, so near
  // a clock change it may be an hour off, and the result still falls on the right day.
  const noon = readTime(`${textOf(day)} 12:00`)
  const within = noon - zoneOffset(timezone, noon)
  // The day starts one millisecond after the previous day's end. Going back 24 hours from noon
  // lands at about 11:00 or 13:00 when the clocks change, still within the previous day, so days
  // of 23 or 25 hours get the right start too.
  return {
    start: endOfDay(timezone, within - 24 * 60 * 60_000) + 1,
    end: endOfDay(timezone, within),
  }
}

/** What a form may change at any time; discount and contents are fixed with the creation. */
function changes(form: Values, timezone: string, photo: unknown) {
  // This wins over `dateEnd`: an unlimited promotion has no end even if the form still carries a
  // day.
  const isUnlimited = isYes(form.isUnlimited)
  // An uploaded photo replaces the old one; otherwise the `photo` argument stays, which is null on
  // creation and the present photo on an update. Type and reward ids that are no numbers become 0.
  return {
    name: textOf(form.name) || refuse(422, 'Укажите наименование акции'),
    partnerRewardAmount: amountOf(form.partnerReward),
    startsAt: boundsOf(form.dateStart, timezone).start,
    endsAt: isUnlimited ? null : boundsOf(form.dateEnd, timezone).end,
    isActive: isYes(form.isActive),
    values: {
      internalName: textOf(form.internalName),
      description: textOf(form.description),
      photo: form.photo instanceof Upload ? keepPicture(form.photo) : (photo ?? null),
      enshrined: textOf(form.enshrined) || 'receipt',
      typeId: Number(form.typeId) || 0,
      guestRewardId: Number(form.guestRewardId) || 0,
      typeName: textOf(form.typeName),
      isUnlimited,
    },
  }
}

/**
 * A coupon whose client isn't found is still listed, with empty names. A null `dateWriteOff`
 * becomes an empty text, so the search and the page get a string.
 */
function couponRow(coupon: Coupon): Values {
  const client = db().clients.find((one) => one.id === coupon.clientId)
  return {
    uid: coupon.uid,
    promotionId: coupon.promotionId,
    name: promotionOf(coupon).name,
    clientId: coupon.clientId,
    firstName: client?.firstName ?? '',
    lastName: client?.lastName ?? '',
    dateStart: timeText(coupon.givenAt),
    dateWriteOff: timeText(coupon.writtenOffAt) ?? '',
    checkNumber: coupon.receiptId,
    receiptIdWriteOff: coupon.receiptId,
  }
}

/**
 * Rows are built before they are filtered, because the search runs over names that the coupon
 * itself doesn't hold. `skip` and `limit` therefore count matches: a skip of 50 without a limit
 * gives matches 51 to 100. An empty query matches every row.
 */
function couponPage(cafeId: Id, body: Values): Values[] {
  const skip = Number(body.skip) || 0
  const query = textOf(body.query).toLowerCase()
  // The receipt number follows a "#", so "#12" finds receipts 12 and 120, but not 312.
  const shown = ({ uid, name, firstName, lastName, checkNumber }: Values) =>
    `${uid} ${name} ${firstName} ${lastName} #${checkNumber ?? ''}`.toLowerCase()
  // Coupons given at the same moment are ordered by id, so that pages neither repeat nor lose a
  // row between requests.
  return db()
    .coupons.filter((one) => one.cafeId === cafeId)
    .toSorted((a, b) => b.givenAt - a.givenAt || b.id - a.id)
    .map(couponRow)
    .filter((row) => shown(row).includes(query))
    .slice(skip, skip + (Number(body.limit) || 50))
}

function couponDetail(coupon: Coupon): Values {
  const { menuPositions, people, sales } = db()
  // A removed sale doesn't count, so a coupon that came back from one is priced from the menu
  // again.
  const sale = sales.find((one) => one.couponId === coupon.id && one.removedAt === null)
  const position = menuPositions.find((one) => one.id === coupon.menuId)
  const person = people.find((one) => one.id === coupon.writtenOffBy)
  // What was really sold goes first: the sale's name and price hold even if the menu has changed
  // since. Without a sale the price is worked out from the present menu, and without a position it
  // is null.
  return {
    ...couponRow(coupon),
    id: coupon.id,
    partnerRewardAmount: promotionOf(coupon).partnerRewardAmount,
    partnerRewardAmountShare: coupon.partnerRewardAmountShare,
    writeOffUserId: person?.id ?? null,
    writeOffFirstName: person?.firstName ?? null,
    writeOffLastName: person?.lastName ?? null,
    positionName: sale?.name ?? position?.name ?? null,
    pricePromotionCoupon:
      sale?.price ?? (position ? priceWithCoupon(coupon, position.price) : null),
  }
}

/** A cafe's promotions and the coupons that its clients hold. */
export function promotions(api: Router): void {
  const path = '/cafe/:cafeId/promotion'
  const right = 'marketing_promotions'

  // An id of another cafe or of a removed promotion is treated as not found.
  const promotionWith = (cafeId: Id, id: unknown) =>
    found(
      promotionsOf(cafeId).find((one) => isSame(one.id, id)),
      'Акция не найдена',
    )

  api.get(path, needs('marketing'), (req, res) => {
    res.json(answer(cafeOf(req)))
  })

  api.post(`${path}/add`, needs(`${right}_update`), (req, res) => {
    const cafe = cafeOf(req)
    const promotion: Promotion = {
      ...changes(req.body, cafe.timezone, null),
      id: nextId('promotions'),
      cafeId: cafe.id,
      discountAmount: amountOf(req.body.discountAmount, 'Неверная скидка'),
      menuPositionIds: idsOf(req.body.promotionPriceIds),
      menuFolderIds: idsOf(req.body.promotionFolderIds),
      isRemoved: false,
    }
    // The object is complete before it is stored, so a refused name, date or discount leaves no
    // promotion behind.
    db().promotions.push(promotion)
    awaitModeration(cafe.id, 'promotion', promotion.id, 'new')
    res.json(answer(cafe))
  })

  api.post(`${path}/update`, needs(`${right}_update`), (req, res) => {
    const cafe = cafeOf(req)
    const promotion = promotionWith(cafe.id, req.body.id)
    // `changes` finishes before anything is assigned, so a refused form leaves the promotion as it
    // was. `values` is replaced as a whole: a key that `changes` doesn't build is gone after the
    // first update.
    Object.assign(promotion, changes(req.body, cafe.timezone, promotion.values.photo))
    awaitModeration(cafe.id, 'promotion', promotion.id)
    res.json(answer(cafe))
  })

  api.post(`${path}/activate`, needs(`${right}_activate`), (req, res) => {
    promotionWith(cafeOf(req).id, req.body.id).isActive = isYes(req.body.isActive)
    res.json({})
  })

  api.post(`${path}/remove`, needs(`${right}_update`), (req, res) => {
    // The bare id is the body.
    const promotion = promotionWith(cafeOf(req).id, req.body)
    // A coupon is open until it is written off; written-off ones don't stand in the way of
    // removal.
    const isOpen = ({ promotionId, writtenOffAt }: Coupon) =>
      promotionId === promotion.id && writtenOffAt === null
    if (db().coupons.some(isOpen)) refuse(409, 'У клиентов есть несписанные купоны этой акции')
    // A coupon that comes back from a removed sale finds its promotion off.
    Object.assign(promotion, { isRemoved: true, isActive: false })
    res.json({})
  })

  api.post(`${path}/coupon`, needs(`${right}_coupon_view`), (req, res) => {
    res.json(couponPage(cafeOf(req).id, req.body))
  })

  api.post(`${path}/coupon/writeoff`, needs(`${right}_coupon_withdraw`), (req, res) => {
    const cafe = cafeOf(req)
    writeOffCoupon(cafe.id, req.body, caller(res).id)
    res.json(answer(cafe))
  })

  api.get(`${path}/coupon/:uid`, needs('marketing'), (req, res) => {
    const { id } = cafeOf(req)
    // The uid is looked up together with the cafe, so another cafe's coupon is not found here.
    const coupon = db().coupons.find((one) => one.cafeId === id && one.uid === req.params.uid)
    res.json(couponDetail(found(coupon, 'Купон не найден')))
  })
}
