/*
 * Builds the sales, money and visitor reports of a cafe shift and serves them over HTTP. Requests
 * resolve to a shift first, the current or last one at the till and a named one in the back
 * office, and the same report functions then run on it. Receipts are sorted by factsOf into closed
 * and deleted, and the money totals of a shift rest on the closed ones. Reports are worked out
 * afresh from the shared state on each call and write nothing back. The shift list reuses the
 * totals of the full reports, so both show the same sums.
 */
import type { Request, Response, Router } from 'express'
import { accountsOf, balanceOf } from '../accounts.ts'
import { units } from '../data/lookups.ts'
import { fullName, personWith, roleIn } from '../people.ts'
import { textOf } from '../forms.ts'
import { cafeOf, found, isSame, money, needs, readTime, timeText } from '../rules.ts'
import {
  db,
  now,
  type Cafe,
  type CafeShift,
  type Client,
  type Deposit,
  type Guest,
  type Id,
  type Receipt,
  type Sale,
} from '../state.ts'
import { dayIn } from '../zones.ts'
import { clientName } from './floor/clients.ts'
import { groupBy } from './floor/floor.ts'
import { sumOf } from './floor/money.ts'
import { paidFor, paidSum } from './floor/payment.ts'
import { menuFoldersOf } from './floor/priceList.ts'
import { amountNow } from './floor/sales.ts'
import { payOf, workedIn, workedMinutes } from './floor/wages.ts'
import { currentShift } from './shifts.ts'

/** What happened in a cafe shift: receipts by their fate, and what still stands on them. */
function factsOf(shift: CafeShift) {
  // A receipt that is still open lands in neither closed nor deleted, so it stays out of the
  // totals built on them. Sales are grouped once over the whole state, and salesOf then looks them
  // up by receipt and gives an empty list when none are left.
  const receipts = db().receipts.filter((one) => one.cafeShiftId === shift.id)
  const sales = groupBy(
    db().sales.filter((sale) => sale.removedAt === null),
    (sale) => sale.receiptId,
  )
  return {
    closed: receipts.filter((receipt) => receipt.closedAt !== null),
    deleted: receipts.filter((receipt) => receipt.deletedAt !== null),
    salesOf: (receipt: Receipt): Sale[] => sales.get(receipt.id) ?? [],
  }
}

/**
 * Null gives a blank, so a receipt that nobody has ended yet needs no case of its own in the rows.
 */
function fioOf(userId: Id | null): string {
  return userId === null ? '' : fullName(personWith(userId))
}

function clientWith(id: Id | null): Client | undefined {
  return id === null ? undefined : db().clients.find((client) => client.id === id)
}

/** Deposits that moved while the shift was open. */
function depositsIn(shift: CafeShift): Deposit[] {
  // A shift that is still open has no end, and Infinity keeps the upper comparison true for it.
  // Both ends count as inside the shift.
  const end = shift.endedAt ?? Infinity
  return db().deposits.filter(
    (one) => one.cafeId === shift.cafeId && one.at >= shift.startedAt && one.at <= end,
  )
}

export function shiftReport(shift: CafeShift) {
  // Account and deposit payments are put in one list because both carry an accountId and a value,
  // which is all the sum by account needs. A closed receipt without a payment adds nothing.
  const paid = factsOf(shift).closed.flatMap(({ payment }) =>
    payment ? [...payment.accounts, ...payment.deposits] : [],
  )
  const deposits = depositsIn(shift)
  // The balance before opening is asked for one millisecond before the start, since a deposit made
  // at the very start already belongs to the shift in depositsIn. An open shift has its closing
  // balance asked for with no upper limit.
  const finance = accountsOf(shift.cafeId).map((account) => {
    const isHere = (one: { accountId: Id }) => one.accountId === account.id
    return {
      financeId: account.id,
      accountName: account.accountName,
      balanceBeforeOpen: balanceOf(account, shift.startedAt - 1),
      balanceAfterClose: balanceOf(account, shift.endedAt ?? Infinity),
      balance: sumOf(paid.filter(isHere).map((one) => one.value)),
      depositAmountSum: sumOf(deposits.filter(isHere).map((one) => one.amount)),
    }
  })
  // The cafe may stay open over two shifts of a person.
  const people = groupBy(workedIn(shift.id), ({ userId }) => userId)
  // There is one row per person, not per stretch of work: minutes and pay are added up, while the
  // role comes from the last stretch. A group exists only because an entry was put in it, so that
  // last one is there.
  const employee = [...people].map(([userId, own]) => ({
    userId,
    userFio: fioOf(userId),
    roleName: roleIn(own.at(-1)!)?.name ?? '',
    workedMinutes: own.reduce((sum, worked) => sum + workedMinutes(worked), 0),
    // The report shows one sum for the shift: pay and reward.
    salaryAmountReward: sumOf(
      own.map(payOf).flatMap((pay) => [pay.salaryAmount, pay.salaryAmountReward]),
    ),
  }))
  return { report: { finance, employee } }
}

/**
 * Makes the row shared by closed receipts, deleted ones and the detail view. The caller passes the
 * sales and has to leave out the removed ones, because without a payment the amount is summed from
 * just what is passed.
 */
function receiptRow(receipt: Receipt, sales: Sale[]) {
  const tile = db()
    .departments.flatMap((department) => department.tiles)
    .find((one) => one.id === receipt.tileId)
  const { payment } = receipt
  // Whoever closed the receipt goes before whoever deleted it, so the closer stays named on a
  // receipt that carries both. With neither, the id is null and the name blank.
  const endedBy = receipt.closedBy ?? receipt.deletedBy
  // The amount is what was paid once there is a payment, and until then the present price of the
  // sales. The part of a discount covered by bonuses is taken out of discountSum: a discount of
  // 150 with 50 in bonuses shows as 100.
  return {
    receiptId: receipt.id,
    receiptOpenedAt: timeText(receipt.openedAt),
    receiptClosedAt: timeText(receipt.closedAt),
    tileName: tile ? tile.value || fioOf(tile.userId) : '',
    tileNumber: tile?.tileNumber ?? null,
    receiptAddedUserId: receipt.openedBy,
    receiptAddedUserFio: fioOf(receipt.openedBy),
    receiptClosedUserId: endedBy,
    receiptClosedUserFio: fioOf(endedBy),
    payedAmount: payment ? paidSum(receipt) : sumOf(sales.map(amountNow)),
    comment: receipt.deleteComment,
    discountSum: payment ? money(payment.discount - payment.discountBonus) : 0,
  }
}

/**
 * The sum, the average and the count come from the closed rows alone. Deleted receipts are listed
 * beside them with the same fields and a time of deletion. A shift without closed receipts has an
 * average of 0, which avoids dividing by zero.
 */
export function shiftReceipts(shift: CafeShift) {
  const { closed, deleted, salesOf } = factsOf(shift)
  const receipts = closed.map((receipt) => receiptRow(receipt, salesOf(receipt)))
  const totalSum = sumOf(receipts.map((row) => row.payedAmount))
  return {
    receipts: {
      totalSum,
      totalDiscountSum: sumOf(receipts.map((row) => row.discountSum)),
      receiptAverageSum: receipts.length ? money(totalSum / receipts.length) : 0,
      totalReceipts: receipts.length,
      receipts,
    },
    receiptsDeleted: deleted.map((receipt) => ({
      ...receiptRow(receipt, salesOf(receipt)),
      deletedAt: timeText(receipt.deletedAt),
    })),
  }
}

function unitNameOf(unitId: Id): string {
  return units.find((unit) => unit.id === unitId)?.unitName ?? ''
}

/** Pieces, or the minutes of a price by time, with the name of that unit. */
function quantityOf(sales: Sale[], unitId: Id) {
  // One sale with a tariff makes the whole group count in minutes, so callers should pass sales of
  // a single menu position. A timed sale without prepayAt runs on until now.
  const isTimed = sales.some((sale) => sale.tariff)
  const minutes = sales.map((sale) => ((sale.prepayAt ?? now()) - sale.soldAt) / 60_000)
  // Minutes are rounded after they are summed: two stays of 10.4 minutes give 20.8 and so 21,
  // where rounding each first would give 20.
  return {
    quantity: isTimed
      ? Math.round(minutes.reduce((sum, one) => sum + one, 0))
      : sumOf(sales.map((sale) => sale.quantity)),
    unitName: isTimed ? 'мин' : unitNameOf(unitId),
  }
}

/**
 * Gives one row for each mix of menu position, price and legal entity among the closed receipts.
 * The same drink sold at 200 and at 250 therefore makes two rows, and so does one sold at one
 * price for two entities.
 */
export function shiftSales(shift: CafeShift) {
  const { closed, salesOf } = factsOf(shift)
  const entities = new Map(closed.map((receipt) => [receipt.id, receipt.legalEntityId]))
  const positions = new Map(db().menuPositions.map((position) => [position.id, position]))
  const kinds = groupBy(closed.flatMap(salesOf), (sale) =>
    [sale.menuId, sale.price, entities.get(sale.receiptId)].join(' '),
  )
  // The first sale of a group stands for it in the id, name and price. A group whose menu position
  // can't be found is dropped here, and as the total is summed from these rows, its money is
  // missing there too.
  const sales = [...kinds.values()].flatMap((pieces) => {
    const first = pieces[0]
    const position = positions.get(first?.menuId ?? 0)
    if (!first || !position) return []
    return {
      id: first.id,
      saleId: first.id,
      priceId: first.menuId,
      menuGroupId: position.parentFolderId,
      legalEntityId: entities.get(first.receiptId) ?? null,
      priceName: first.name,
      priceMenu: first.price,
      priceTypeId: first.tariff ? 2 : 1,
      unitId: position.unitId,
      ...quantityOf(pieces, position.unitId),
      payedSum: sumOf(pieces.map(paidFor)),
    }
  })
  // Only legal entities that occur in the rows are listed. A null from a receipt without one may
  // sit in the set, but it matches no entity.
  const soldFor = new Set(sales.map((row) => row.legalEntityId))
  return {
    legalEntity: db()
      .legalEntities.filter((entity) => soldFor.has(entity.id))
      .map(({ id, name }) => ({ id, name })),
    priceFolder: menuFoldersOf(shift.cafeId).map((folder) => ({
      id: folder.id,
      menuGroupId: folder.parentFolderId,
      menuGroupName: folder.name,
    })),
    sales,
    totalPayedSum: sumOf(sales.map((row) => row.payedSum)),
  }
}

/** What each guest has paid; sales of nobody count for the payer, or for the first guest. */
function paidByGuest(receipts: Receipt[], guests: Guest[], salesOf: (one: Receipt) => Sale[]) {
  // Turns the guests' lists of receipts round into a list of guests per receipt. A guest with
  // several receipts is in several parties.
  const parties = groupBy(
    guests.flatMap((guest) => guest.receiptIds.map((receiptId) => ({ receiptId, guest }))),
    ({ receiptId }) => receiptId,
  )
  const sums = new Map<Guest, number>()
  for (const receipt of receipts) {
    const party = (parties.get(receipt.id) ?? []).map(({ guest }) => guest)
    // The payer is the guest whose client is named in the payment, else the first of the party.
    // For a party of A and B where B's client paid, a sale marked for A goes to A and an unmarked
    // one to B. If the party is empty, the sale is counted for nobody.
    const payer = party.find((guest) => guest.clientId === receipt.payment?.clientId) ?? party[0]
    for (const sale of salesOf(receipt)) {
      const guest = party.find((one) => one.uid === sale.customerUid) ?? payer
      // The sums are keyed by the guest object itself, so shiftClients must look them up with the
      // same objects it passed in. Rounding at each step keeps fractions from piling up.
      if (guest) sums.set(guest, money((sums.get(guest) ?? 0) + paidFor(sale)))
    }
  }
  return sums
}

export function shiftClients(shift: CafeShift) {
  const { closed, deleted, salesOf } = factsOf(shift)
  const end = shift.endedAt ?? Infinity
  // Guests belong to the shift in which they arrived. Someone who came before the start isn't
  // listed, even if the receipt was closed in this shift.
  const guests = db().guests.filter(
    (one) =>
      one.cafeId === shift.cafeId && one.startedAt >= shift.startedAt && one.startedAt <= end,
  )
  const sums = paidByGuest(closed, guests, salesOf)
  const deletedIds = new Set(deleted.map((receipt) => receipt.id))
  const clients = guests.map((guest) => {
    const client = clientWith(guest.clientId)
    return {
      clientId: guest.clientId,
      // The screen leaves out the rows whose name is a blank.
      clientFio: client ? clientName(client) : ' ',
      customerStartedAt: timeText(guest.startedAt),
      customerEndedAt: timeText(guest.leftAt),
      payedAmount: sums.get(guest) ?? 0,
      receiptIds: guest.receiptIds.filter((id) => !deletedIds.has(id)),
    }
  })
  // Guests without a client vanish here, because flatMap unfolds the empty list to nothing. The
  // set counts a client who came twice once, while totalVisits counts both visits.
  const clientIds = new Set(guests.flatMap((guest) => guest.clientId ?? []))
  // Closed receipts are taken from the shift's start up to now, not to its end, because they are
  // compared with numberOfVisits as it stands today. Receipts still open fall back to 0 and drop
  // out.
  const visitsSince = db()
    .receipts.filter((receipt) => (receipt.closedAt ?? 0) >= shift.startedAt)
    .flatMap((receipt) => receipt.guestClientIds)
  // A client is new if no visit is older than the shift: 2 visits in total and 2 since the start
  // means new, 5 in total and 1 since means not. An id without a client record is never new.
  const isNew = (id: Id) =>
    clientWith(id)?.numberOfVisits === visitsSince.filter((one) => one === id).length
  return {
    totalClient: clientIds.size,
    totalNewClient: [...clientIds].filter(isNew).length,
    totalVisits: guests.length,
    clients,
  }
}

/** Who still sits is in none of the sums. */
export function guestsWhoPaid(shift: CafeShift) {
  // One closed receipt is enough for a guest to count, even if another is still open. The rows
  // come from shiftClients, so the arrival rule there holds here too.
  const paidIds = new Set(factsOf(shift).closed.map(({ id }) => id))
  return shiftClients(shift).clients.filter(({ receiptIds }) =>
    receiptIds.some((id) => paidIds.has(id)),
  )
}

function shiftDeposits(shift: CafeShift) {
  // The sign of a deposit moves into the operation: an amount of -500 becomes a withdraw of 500.
  return {
    deposits: depositsIn(shift).map((one) => {
      const client = clientWith(one.clientId)
      const account = db().accounts.find((account) => account.id === one.accountId)
      return {
        clientId: one.clientId,
        clientFio: client ? clientName(client) : '',
        financeId: one.accountId,
        accountName: account?.accountName ?? '',
        receiptId: one.receiptId ?? '',
        createdUserId: one.userId,
        createdUserFio: fioOf(one.userId),
        operation: one.amount > 0 ? 'replenishment' : 'withdraw',
        depositAmount: Math.abs(one.amount),
        createdAt: timeText(one.at),
      }
    }),
  }
}

/**
 * Works for a receipt in any state: without a payment, the fields drawn from it fall back to empty
 * lists, zeros, blanks or null.
 */
export function receiptDetail(receipt: Receipt) {
  const { payment } = receipt
  const ownSales = db().sales.filter((sale) => sale.receiptId === receipt.id)
  const sales = ownSales.filter((sale) => sale.removedAt === null)
  const guests = db().guests.filter((guest) => guest.receiptIds.includes(receipt.id))
  const unitIds = new Map(db().menuPositions.map((position) => [position.id, position.unitId]))
  const accounts = new Map(db().accounts.map((account) => [account.id, account.accountName]))
  const program = db().loyaltyPrograms.find((one) => one.id === payment?.loyaltyProgramId)
  // A sale that belongs to no guest, or to a guest without a client, gives undefined, and its line
  // then shows a null id and a blank name.
  const clientOf = (uid: string | null) =>
    clientWith(guests.find((guest) => guest.uid === uid)?.clientId ?? null)
  const coupons = sales.filter((sale) => sale.couponId !== null)
  // The guest is part of the key, so two people who ordered the same dish at the same price get a
  // line each.
  const lines = groupBy(sales, (sale) => [sale.menuId, sale.price, sale.customerUid].join(' '))
  // Pieces of one position removed at the same moment make one row. Its comment and the name of
  // the remover are read from the first piece.
  const removals = groupBy(
    ownSales.filter((sale) => sale.removedAt !== null),
    (sale) => [sale.menuId, sale.removedAt].join(' '),
  )
  return {
    ...receiptRow(receipt, sales),
    finance: (payment?.accounts ?? []).map(({ accountId, value }) => ({
      financeId: accountId,
      accountName: accounts.get(accountId) ?? '',
      payedAmount: value,
    })),
    discountPayedBonus: payment?.discountBonus ?? 0,
    depositAmount: sumOf((payment?.deposits ?? []).map((one) => one.value)),
    legalEntityId: receipt.legalEntityId,
    legalEntityName: db().legalEntities.find((one) => one.id === receipt.legalEntityId)?.name ?? '',
    discountComment: payment?.comment ?? '',
    loyaltyId: program?.id ?? null,
    loyaltyName: program?.name ?? null,
    customer: guests.flatMap((guest) => {
      // Guests without a client are left out of this list but still count in totalCustomer, so the
      // two may differ.
      const client = clientWith(guest.clientId)
      return client ? { clientId: client.id, fio: clientName(client) } : []
    }),
    totalCustomer: guests.length,
    bonusReceived: receipt.bonusReceived ?? 0,
    totalCoupons: coupons.length,
    totalCouponsSum: sumOf(coupons.map((sale) => sale.listPrice)),
    sales: [...lines.values()].flatMap((pieces) => {
      const first = pieces[0]
      if (!first) return []
      const client = clientOf(first.customerUid)
      return {
        priceId: first.menuId,
        priceName: first.name,
        clientId: client?.id ?? null,
        clientFio: client ? clientName(client) : '',
        priceMenu: first.price,
        ...quantityOf(pieces, unitIds.get(first.menuId) ?? 1),
        payedSum: sumOf(pieces.map((sale) => money(amountNow(sale) - sale.discount))),
      }
    }),
    salesDeleted: [...removals.values()].flatMap((pieces) => {
      const first = pieces[0]
      if (!first) return []
      return {
        priceId: first.menuId,
        priceName: first.name,
        quantity: sumOf(pieces.map((sale) => sale.quantity)),
        sellingDeletedUserFio: fioOf(first.removedBy),
        comment: first.removeComment,
        deletedAt: timeText(first.removedAt),
      }
    }),
  }
}

/**
 * The search is bound to the cafe, so the id of another cafe's receipt isn't found.
 */
export function receiptWith(cafeId: Id, id: unknown): Receipt {
  return found(
    db().receipts.find((one) => one.cafeId === cafeId && isSame(one.id, id)),
    'Чек не найден',
  )
}

/** A bound of a period is a time to the letter: a bare day is the midnight at which it begins in UTC. */
export const readBound = (text: unknown) =>
  readTime(/^\d{4}-\d\d-\d\d$/.test(textOf(text)) ? `${text} 00:00` : text)

export function boundsTest(from: unknown, to: unknown) {
  // Both bounds are read once, before the test is used on many moments, and both belong to the
  // period. With a bare day as the upper end, a shift that starts at noon on that day is already
  // outside.
  const [first, last] = [readBound(from), readBound(to)]
  return (at: number) => at >= first && at <= last
}

/** Tells whether a moment lies within whole days of the cafe's calendar; an empty end is open. */
export function periodTest(cafe: Cafe, { from, to }: { from?: unknown; to?: unknown }) {
  // Days are compared as text, which gives the right order only while the year comes first and
  // months and days are padded with zeros. An empty start needs no check, since any text sorts at
  // or after it, but an empty end would shut out each day.
  const [first, last] = [textOf(from), textOf(to)]
  return (at: number) => {
    const day = dayIn(cafe.timezone, at)
    return day >= first && (!last || day <= last)
  }
}

function shiftSummary(shift: CafeShift) {
  const { totalSum, receiptAverageSum } = shiftReceipts(shift).receipts
  return {
    changeId: shift.id,
    changeOpen: timeText(shift.startedAt),
    changeClose: timeText(shift.endedAt),
    customerAmount: guestsWhoPaid(shift).length,
    receiptAverageSum,
    totalSum,
  }
}

/** A cafe that has never been open has empty statistics. */
function shiftAsked(req: Request): CafeShift {
  // The shift made up here is not stored. It begins and ends at the present moment, so the reports
  // can run on it without a case for a cafe that has no shifts.
  const { id: cafeId } = cafeOf(req)
  const never = { id: 0, cafeId, startedAt: now(), endedAt: now(), openedBy: 0 }
  return currentShift(cafeId) ?? never
}

function shiftNamed(req: Request): CafeShift {
  const { id: cafeId } = cafeOf(req)
  // The cafe is part of the search, so a shift can't be read through the address of another cafe.
  return found(
    db().cafeShifts.find((one) => one.cafeId === cafeId && isSame(one.id, req.params.shiftId)),
    'Смена не найдена',
  )
}

/** At the till that of the shift that is on, or was last; in the back office that of any shift. */
export function statistics(api: Router): void {
  const till = '/cafe/:cafeId/terminal/statistics'
  const office = '/cafe/:cafeId/finance/statistics'
  // The name goes into the address and the slug into the name of the right. They differ for the
  // first tab, which is served under shift but needs terminal_tab_statistics_report.
  const tabs: [name: string, slug: string, report: (shift: CafeShift) => object][] = [
    ['shift', 'report', shiftReport],
    ['receipts', 'receipts', shiftReceipts],
    ['sales', 'sales', shiftSales],
    ['clients', 'clients', shiftClients],
    ['deposits', 'deposits', shiftDeposits],
  ]
  for (const [name, slug, report] of tabs) {
    api.get(`${till}/${name}`, needs(`terminal_tab_statistics_${slug}`), (req, res) => {
      res.json(report(shiftAsked(req)))
    })
    // The shift report has no ending of its own in the back office: it sits at shift/12, while the
    // sales are at shift/12/sales.
    const path = `${office}/shift/:shiftId${name === 'shift' ? '' : `/${name}`}`
    api.get(path, needs('finance_view'), (req, res) => {
      res.json(report(shiftNamed(req)))
    })
  }

  // Both routes give the same detail and differ only in the right they ask for.
  const readReceipt = (req: Request, res: Response) => {
    res.json(receiptDetail(receiptWith(cafeOf(req).id, req.params.receiptId)))
  }
  api.get(`${till}/receipt/:receiptId`, needs('terminal'), readReceipt)
  api.get(`${office}/receipt/:receiptId`, needs('finance_view'), readReceipt)

  api.post(office, needs('finance_view'), (req, res) => {
    const cafe = cafeOf(req)
    const isWithin = boundsTest(req.body.from, req.body.to)
    // The filter has already made a new array, so sorting it, newest first, leaves the stored
    // shifts in their order.
    res.json(
      db()
        .cafeShifts.filter((shift) => shift.cafeId === cafe.id && isWithin(shift.startedAt))
        .sort((a, b) => b.startedAt - a.startedAt)
        .map(shiftSummary),
    )
  })
}
