/*
 * Adds routes that let a caller play the part of guests, the booking app and the venue's machines.
 * Each handler finds the records that the body names, then hands over to the same functions that
 * bookings, coupons and devices are built on, and answers with JSON.
 */
import type { Router } from 'express'
import { addBooking, confirmBooking } from './areas/floor/bookings.ts'
import { couponRecord, giveCoupon } from './areas/floor/coupons.ts'
import { fillLargeFloor } from './data/floor.ts'
import { textOf } from './forms.ts'
import { found, isSame, isYes, refuse, timeText } from './rules.ts'
import { db } from './state.ts'
import { deviceWith, readBracelet } from './venue.ts'

function cafeWith(id: unknown) {
  return found(
    db().cafes.find((cafe) => isSame(cafe.id, id)),
    'Заведение не найдено',
  )
}

/** What the venue's guests, app and machines do of their own accord. */
export function registerFloorControls(router: Router): void {
  router.post('/booking', (req, res) => {
    const cafe = cafeWith(req.body.cafeId)
    const booking = addBooking(cafe.id, req.body, cafe.ownerId, 'app')
    // A booking is confirmed in a second step, after it has been added and has an id.
    if (isSame(req.body.status, 1)) confirmBooking(cafe.id, { id: booking.id, status: 1 })
    res.json({ id: booking.id })
  })

  router.post('/coupon', (req, res) => {
    const { cafeId, clientId, promotionId } = req.body
    const { id } = cafeWith(cafeId)
    // Client and promotion are both sought within the cafe, so an id that belongs to another cafe
    // counts as not found.
    const client = found(
      db().clients.find((one) => one.cafeId === id && isSame(one.id, clientId)),
      'Клиент не найден',
    )
    const promotion = found(
      db().promotions.find((one) => one.cafeId === id && isSame(one.id, promotionId)),
      'Акция не найдена',
    )
    res.json(couponRecord(giveCoupon(id, client.id, promotion)))
  })

  router.get('/documents', (_req, res) => {
    res.json(db().documents.map(({ at, ...rest }) => ({ at: timeText(at), ...rest })))
  })

  router.post('/device', (req, res) => {
    const device = deviceWith(req.body.id)
    // A field that is left out keeps its present value. An empty refuse becomes null and so ends
    // an earlier refusal.
    if (req.body.on !== undefined) device.isOn = isYes(req.body.on)
    if (req.body.refuse !== undefined) device.refusal = textOf(req.body.refuse) || null
    res.json(device)
  })

  router.post('/nfc', (req, res) => {
    // textOf trims, so a uid of blanks is refused as well; a number is taken as its digits.
    const uid = textOf(req.body.uid) || refuse(422, 'Нужен uid браслета')
    readBracelet(uid)
    res.json({})
  })

  router.post('/large-floor', (_req, res) => {
    fillLargeFloor()
    res.json({})
  })
}
