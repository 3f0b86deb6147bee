/*
 * Connects the operations of a venue's floor to HTTP routes: it checks rights, finds the cafe and
 * the caller, and leaves the work to the floor modules. Operations that change guests, sales and
 * receipts stand in a table, and one loop registers them, runs the deed and answers with the new
 * picture. Bookings and client cards have routes of their own, as they answer with their own
 * records. In each changing route the answer is built after the deed, so it already shows the
 * change.
 */
import type { RequestHandler, Response, Router } from 'express'
import { caller, cafeOf, may, needs } from '../rules.ts'
import { db, type Cafe, type Id } from '../state.ts'
import {
  addBooking,
  bookingRecords,
  bookingWith,
  confirmBooking,
  deleteBooking,
  updateBooking,
} from './floor/bookings.ts'
import {
  changeDeposit,
  clientFor,
  clientPage,
  clientReceipts,
  clientRecord,
  deleteClient,
  saveClient,
} from './floor/clients.ts'
import { couponPositions, couponsOf, useCoupon } from './floor/coupons.ts'
import type { Values } from './floor/floor.ts'
import {
  addGuest,
  deleteReceipt,
  forgetClient,
  identify,
  putBraceletOn,
  relocateGuest,
  removeGuest,
  takeBraceletOff,
} from './floor/guests.ts'
import { keepFiscalMark, pay } from './floor/payment.ts'
import { snapshotRecord, updateRecord } from './floor/picture.ts'
import {
  cancelPrecheck,
  precheckGuests,
  precheckReceipts,
  precheckSales,
  precheckTile,
} from './floor/precheck.ts'
import { addPosition, markPrinted, moveSales, removeSales } from './floor/sales.ts'
import { seatBooking } from './floor/seating.ts'

const path = '/cafe/:cafeId/terminal'
const operation = 'terminal_operation'
/**
 * The slugs of rights are put together from these beginnings: with '_sale_delete' this one gives
 * 'terminal_operation_dangerous_receipt_sale_delete'. Changing one here changes each right built
 * on it.
 */
const dangerous = 'terminal_operation_dangerous_receipt'
const tab = 'terminal_tab_clients'

/** Changes the floor of a cafe or refuses to. */
type Deed = (cafeId: Id, body: Values, userId: Id) => unknown

/** The operations that answer with the new picture: path, rights (one is enough), deed. */
const deeds: [path: string, slugs: string[], deed: Deed][] = [
  ['/menu/add', [`${operation}_price_add`], addPosition],
  ['/menu/delete', [`${dangerous}_sale_delete`], removeSales],
  ['/menu/print', [operation], markPrinted],
  ['/menu/coupon', [`${operation}_coupons_withdraw`], useCoupon],
  ['/move/sale', [`${operation}_sale_move`], moveSales],
  [
    '/move/customer',
    [`${operation}_customer_move`, `${operation}_customer_move_to_reception`],
    relocateGuest,
  ],
  [
    '/customer/add',
    [`${operation}_client_add`, `${operation}_customer_identification_nfc`],
    addGuest,
  ],
  ['/customer/delete', [`${dangerous}_customer_delete`], removeGuest],
  ['/customer/identification', [operation], identify],
  ['/customer/unidentification', [operation], forgetClient],
  ['/customer/identification/nfc', [`${operation}_customer_identification_nfc`], putBraceletOn],
  [
    '/customer/unidentification/nfc',
    [`${operation}_customer_unidentification_nfc`],
    takeBraceletOff,
  ],
  ['/receipt/delete', [`${dangerous}_delete`], deleteReceipt],
  ['/prepay/tile', [`${operation}_receipt_pay`], precheckTile],
  ['/prepay/receipt', [`${operation}_receipt_pay`], precheckReceipts],
  ['/prepay/customer', [`${operation}_receipt_pay`], precheckGuests],
  ['/prepay/position', [`${operation}_receipt_pay`], precheckSales],
  ['/prepay/receipt/cancel', [`${operation}_receipt_pay`], cancelPrecheck],
  ['/pay/receipt/start', [`${operation}_receipt_pay`], pay],
]

function bookings(api: Router): void {
  // Reads the bookings afresh, so it must run after the change. If the id isn't among them,
  // changed is undefined and JSON leaves the key out.
  const answer = (res: Response, cafe: Cafe, id: Id) => {
    const all = bookingRecords(cafe.id)
    res.json({ all, changed: all.find((booking) => booking.id === id) })
  }
  api.post(`${path}/booking/add`, needs('terminal_booking_update'), (req, res) => {
    const cafe = cafeOf(req)
    // The booking is added while the arguments are worked out, before answer reads the list, which
    // therefore contains it.
    answer(res, cafe, addBooking(cafe.id, req.body, caller(res).id).id)
  })
  api.post(`${path}/booking/update`, needs('terminal_booking_update'), (req, res) => {
    const cafe = cafeOf(req)
    answer(res, cafe, updateBooking(cafe.id, req.body, caller(res).id).id)
  })
  // These three answer with the bare list, not with the pair of all and changed. Deleting is
  // wrapped because deleteBooking takes the booking itself, which is first looked up in the cafe
  // by its id.
  const changes: [path: string, slug: string, deed: Deed][] = [
    ['confirm', 'terminal_booking_confirm', confirmBooking],
    [
      'delete',
      'terminal_booking_delete',
      (cafeId, body) => deleteBooking(bookingWith(cafeId, body.id)),
    ],
    ['sit', operation, seatBooking],
  ]
  for (const [name, slug, deed] of changes) {
    api.post(`${path}/booking/${name}`, needs(slug), (req, res) => {
      const { id } = cafeOf(req)
      deed(id, req.body, caller(res).id)
      res.json(bookingRecords(id))
    })
  }
}

/** A card without an id is a new one: another right than a change. */
const maySaveClient: RequestHandler = (req, res, next) => {
  // A missing id, 0 and text that isn't a number all count as a new card. The route below decides
  // with the same test, and the two must stay alike, or a card could be changed under the right
  // for creating one.
  needs(Number(req.body.id) ? `${tab}_update_delete` : `${tab}_create`)(req, res, next)
}

function clients(api: Router): void {
  const cards = `${path}/customer/client`
  // Both the caller and the cafe go into the lookup, so each route that names a client finds him
  // on the same terms.
  const clientOf = (res: Response, cafe: Cafe, id: unknown) =>
    clientFor(caller(res).id, cafe.id, id)

  api.post(`${cards}/list`, needs('terminal'), (req, res) => {
    res.json(clientPage(caller(res).id, cafeOf(req).id, 'terminal', req.body))
  })
  // Has to be registered before the route with :clientId, which would otherwise take 'cohort' for
  // the id of a client.
  api.get(`${cards}/cohort`, needs('terminal'), (req, res) => {
    const { id: cafeId } = cafeOf(req)
    const campaigns = db().campaigns.filter((one) => one.cafeId === cafeId)
    res.json(campaigns.map(({ id, name }) => ({ id, name })))
  })
  api.post(`${cards}/add`, maySaveClient, (req, res) => {
    const cafe = cafeOf(req)
    // Null tells saveClient that there is no stored card to change.
    const stored = Number(req.body.id) ? clientOf(res, cafe, req.body.id) : null
    // Lacking the right to set bonuses doesn't refuse the request here; it is handed on as a flag,
    // and saving goes ahead with it.
    const maySetBonus = may(caller(res).id, cafe.id, `${tab}_bonus_update`)
    res.json({ insertData: clientRecord(saveClient(cafe.id, stored, req.body, maySetBonus)) })
  })
  api.post(`${cards}/delete`, needs(`${tab}_update_delete`), (req, res) => {
    deleteClient(clientOf(res, cafeOf(req), req.body.id))
    res.json({})
  })
  api.post(`${cards}/deposit`, needs(`${tab}_deposit_update`), (req, res) => {
    const cafe = cafeOf(req)
    const client = clientOf(res, cafe, req.body.clientId)
    changeDeposit(cafe.id, caller(res).id, client, req.body)
    // The record is made from the same client object after the deposit has changed, so it shows
    // the new balance. The client gets it as a list of one.
    res.json([clientRecord(client)])
  })
  api.get(`${cards}/:clientId`, needs('terminal'), (req, res) => {
    res.json({ client: clientRecord(clientOf(res, cafeOf(req), req.params.clientId)) })
  })
  api.get(`${cards}/:clientId/coupon`, needs(`${operation}_coupons_view`), (req, res) => {
    res.json(couponsOf(clientOf(res, cafeOf(req), req.params.clientId).id))
  })
  api.get(`${cards}/:clientId/booking`, needs('terminal'), (req, res) => {
    const cafe = cafeOf(req)
    const { id } = clientOf(res, cafe, req.params.clientId)
    // Compares with the id of the client found, not with the one in the path: that is text, and a
    // strict comparison with a number would never match.
    res.json(bookingRecords(cafe.id, (booking) => booking.clientId === id))
  })
  api.post(`${cards}/:clientId/receipt`, needs(`${tab}_view`), (req, res) => {
    res.json(clientReceipts(clientOf(res, cafeOf(req), req.params.clientId), req.body))
  })
}

/** Everything that people do at the venue's floor. */
export function terminal(api: Router): void {
  api.get(path, needs('terminal'), (req, res) => {
    res.json(snapshotRecord(cafeOf(req)))
  })
  api.get(`${path}/receipts`, needs('terminal'), (req, res) => {
    res.json(updateRecord(cafeOf(req).id))
  })
  // What a deed returns is dropped: the picture is read again for the whole cafe, so a deed
  // needn't report what it has touched.
  for (const [name, slugs, deed] of deeds) {
    api.post(path + name, needs(...slugs), (req, res) => {
      const { id } = cafeOf(req)
      deed(id, req.body, caller(res).id)
      res.json(updateRecord(id))
    })
  }
  api.post(`${path}/menu/coupon/list`, needs(`${operation}_coupons_view`), (req, res) => {
    res.json(couponPositions(cafeOf(req).id, req.body))
  })
  // Stands outside the table because it answers with an empty object and not with the new picture.
  api.post(`${path}/pay/receipt/finish`, needs(`${operation}_receipt_pay`), (req, res) => {
    keepFiscalMark(cafeOf(req).id, req.body)
    res.json({})
  })
  bookings(api)
  clients(api)
}
