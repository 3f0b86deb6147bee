/*
 * Serves the guest cards of a café over HTTP: paging, saving, deleting, deposits, export and the
 * merge of two cards into one. Routes check a right with needs first, and the deposit route picks
 * that right from the request body. Handlers that work on a stored card get it from clientOf and
 * pass it to the helpers of floor/clients.ts, which change or describe it. The merge itself is
 * done here on the live records of the shared state. Its log is a list that this module adds to
 * that state, and the main client route reads it back.
 */
import type { Request, Response, Router } from 'express'
import { accountRecord, accountsOf } from '../accounts.ts'
import { caller, cafeOf, isSame, may, needs, refuse, timeText } from '../rules.ts'
import { spreadsheet } from '../spreadsheet.ts'
import { db, now, type Client, type Id } from '../state.ts'
import { bookingRecords } from './floor/bookings.ts'
import {
  changeDeposit,
  clientFor,
  clientName,
  clientPage,
  clientReceipts,
  clientRecord,
  deleteClient,
  depositsOf,
  saveClient,
} from './floor/clients.ts'
import { couponsOf } from './floor/coupons.ts'
import { programsOf } from './floor/loyalty.ts'

/**
 * The names are kept as plain text, so an entry still reads the same after a card is renamed or
 * removed.
 */
interface ClientMerge {
  cafeId: Id
  at: number
  employee: string
  card1: string
  card2: string
}

declare module '../state.ts' {
  interface State {
    /**
     * Optional, because a state starts without it; merges() creates the list at the first use.
     */
    clientMerges?: ClientMerge[]
  }
}

const right = 'marketing_clients'
/**
 * Hands out the stored array itself, so an unshift on the result changes the state.
 */
const merges = () => (db().clientMerges ??= [])

/**
 * The card of the guests' app stays and takes over what hangs on the other one. What was written on
 * that goes with it.
 */
function mergeClients(venueCard: Client, appCard: Client): void {
  // A missing code counts as 0 here, so the venue's card must have no code and the app's card must
  // have one. The same card sent for both sides fails one of the two tests, whichever kind it is.
  if (Number(venueCard.qrCode) || !Number(appCard.qrCode)) {
    refuse(422, 'Выберите карточку заведения и карточку из приложения')
  }
  const { guests, bookings, coupons, deposits, receipts, movements } = db()
  appCard.numberOfVisits += venueCard.numberOfVisits
  appCard.averageBillSum += venueCard.averageBillSum
  appCard.loyaltyBillSum += venueCard.loyaltyBillSum
  appCard.bonusBalance += venueCard.bonusBalance
  // A card without visits counts as 0, so null and 500 give 500. When neither has a visit, the 0
  // turns back into null.
  appCard.lastVisitAt = Math.max(appCard.lastVisitAt ?? 0, venueCard.lastVisitAt ?? 0) || null
  const payments = receipts.flatMap(({ payment }) => payment ?? [])
  // These are the records themselves, gathered in a new array, so writing clientId below changes
  // the state. The deposits inside payments carry a clientId of their own and have to be listed
  // too.
  const owned = [
    ...[guests, bookings, coupons, deposits, payments].flat(),
    ...payments.flatMap((payment) => payment.deposits),
  ]
  for (const one of owned) if (one.clientId === venueCard.id) one.clientId = appCard.id
  // A movement points to its client through sourceId, and just for the kind "deposit". Without the
  // check on the kind, a movement of another kind with an equal number would be redirected as
  // well.
  for (const one of movements) {
    if (one.kind === 'deposit' && one.sourceId === venueCard.id) one.sourceId = appCard.id
  }
  for (const receipt of receipts) {
    // When both cards sat at one receipt, [501, 506] becomes [506, 506], and the Set leaves a
    // single 506.
    const ids = receipt.guestClientIds.map((id) => (id === venueCard.id ? appCard.id : id))
    receipt.guestClientIds = [...new Set(ids)]
  }
  // The card is marked and not taken out of the list, so the merge route can still read its name
  // for the log.
  venueCard.isRemoved = true
}

function exported(cafeId: Id): Buffer {
  // Names by id, so that each row needs one lookup. A client without a program looks up 0 and gets
  // an empty cell if there is no such program.
  const programs = new Map(programsOf(cafeId).map(({ id, name }) => [id, name]))
  const people = db().clients.filter((one) => one.cafeId === cafeId && !one.isRemoved)
  // The cells of a row follow the order of the headings, so a new column has to be added in both
  // places. The last one sums a client's deposits over all accounts: 10 and 25 give 35.
  return spreadsheet([
    ['Клиент', 'Телефон', 'E-mail', 'Программа', 'Посещений', 'Сумма', 'Бонусы', 'Депозит'],
    ...people.map((client) => [
      clientName(client),
      client.phone,
      client.email,
      programs.get(client.loyaltyProgramId ?? 0) ?? '',
      client.numberOfVisits,
      client.averageBillSum,
      client.bonusBalance,
      depositsOf(client.id).reduce((sum, one) => sum + one.depositBalance, 0),
    ]),
  ])
}

/** The client base as the back office keeps it. */
export function clients(api: Router): void {
  const path = '/cafe/:cafeId/client'
  // Looks up a card for the caller within the café of the URL. The id may come from the path as
  // text or from the body, hence unknown.
  const clientOf = (req: Request, res: Response, id: unknown) =>
    clientFor(caller(res).id, cafeOf(req).id, id, right)

  api.get(path, needs(right), (req, res) => {
    const { id: cafeId } = cafeOf(req)
    res.json({
      loyalty: programsOf(cafeId).map(({ id, name: title }) => ({ id, title })),
      getTimeRate: [],
      canMerge: may(caller(res).id, cafeId, `${right}_merge`),
      merge: merges()
        .filter((one) => one.cafeId === cafeId)
        .map(({ at, employee, card1, card2 }) => {
          // The time text has the date and the time parted by one space. The value is there for
          // certain, since the merge route fills it from now().
          const [date, time] = timeText(at)!.split(' ')
          return { date, time, employee, card1, card2 }
        }),
      cohort: db()
        .campaigns.filter((one) => one.cafeId === cafeId)
        .map(({ id, name }) => ({ id, name })),
    })
  })
  api.get(`${path}/deposit/finance/list`, needs(right), (req, res) => {
    // All of them, with flags as a database writes them: the client offers those that are meant for it.
    const accounts = accountsOf(cafeOf(req).id).map(accountRecord)
    // A flag goes out as text: true becomes 1 and then "1", false becomes "0".
    res.json(
      accounts.map(({ id, posName, isElectronic, useInDeposit, accountBalance }) => ({
        id,
        posName,
        isElectronic: String(Number(isElectronic)),
        useInDeposit: String(Number(useInDeposit)),
        accountBalance,
      })),
    )
  })
  api.get(`${path}/download/xlsx`, needs(`${right}_export`), (req, res) => {
    res
      .type('application/vnd.openxmlformats-officedocument.spreadsheetml.sheet')
      .set('Content-Disposition', 'attachment; filename="clients.xlsx"')
      .send(exported(cafeOf(req).id))
  })

  api.post(`${path}/list`, needs(right), (req, res) => {
    res.json(clientPage(caller(res).id, cafeOf(req).id, right, req.body))
  })
  // Shared by add and update: null for stored means a new card. The right to set bonuses doesn't
  // stop the request; it goes to saveClient as a flag, next to the form.
  const save = (req: Request, res: Response, stored: Client | null) => {
    const cafeId = cafeOf(req).id
    const maySetBonus = may(caller(res).id, cafeId, `${right}_bonus_update`)
    res.json({ insertData: clientRecord(saveClient(cafeId, stored, req.body, maySetBonus)) })
  }
  api.post(`${path}/add`, needs(`${right}_create`), (req, res) => save(req, res, null))
  api.post(`${path}/update`, needs(`${right}_update_delete`), (req, res) =>
    save(req, res, clientOf(req, res, req.body.id)),
  )
  api.post(`${path}/delete`, needs(`${right}_update_delete`), (req, res) => {
    deleteClient(clientOf(req, res, req.body.id))
    res.json({})
  })
  api.post(`${path}/merge/crm-to-mobile`, needs(`${right}_merge`), (req, res) => {
    // Both cards are looked up before mergeClients changes either, so a failed lookup leaves them
    // as they were. The log is written last and so records just the merges that went through.
    const venueCard = clientOf(req, res, req.body.crmClientId)
    const appCard = clientOf(req, res, req.body.mobileClientId)
    mergeClients(venueCard, appCard)
    const { lastName, firstName } = caller(res)
    merges().unshift({
      cafeId: cafeOf(req).id,
      at: now(),
      employee: `${lastName} ${firstName}`,
      card1: clientName(venueCard),
      card2: clientName(appCard),
    })
    res.json({})
  })
  api.post(
    `${path}/deposit`,
    (req, res, next) => {
      // The right depends on the body, so the check is built for each request. "withdraw" asks for
      // marketing_clients_deposit_withdraw; any other value, or none, asks for
      // marketing_clients_deposit_replenishment.
      const way = req.body.operation === 'withdraw' ? 'withdraw' : 'replenishment'
      needs(`${right}_deposit_${way}`)(req, res, next)
    },
    (req, res) => {
      const client = clientOf(req, res, req.body.clientId)
      changeDeposit(cafeOf(req).id, caller(res).id, client, req.body)
      // The record is written after the change, so it shows the new balance. It is wrapped in a
      // list, and callers read its first element.
      res.json([clientRecord(client)])
    },
  )

  api.get(`${path}/:clientId`, needs(right), (req, res) => {
    const { clientId } = req.params
    // A form for a new client asks for the client 0.
    res.json({ client: isSame(clientId, 0) ? null : clientRecord(clientOf(req, res, clientId)) })
  })
  api.get(`${path}/:clientId/coupon`, needs(right), (req, res) => {
    res.json(couponsOf(clientOf(req, res, req.params.clientId).id))
  })
  api.get(`${path}/:clientId/booking`, needs(right), (req, res) => {
    const { id } = clientOf(req, res, req.params.clientId)
    res.json(bookingRecords(cafeOf(req).id, (booking) => booking.clientId === id))
  })
  api.post(`${path}/:clientId/receipt`, needs(right), (req, res) => {
    res.json(clientReceipts(clientOf(req, res, req.params.clientId), req.body))
  })
}
