/*
 * Builds a cafe's cash flow report and the pages behind it: the rows of each category, one day of
 * sales, one receipt, and the totals as a spreadsheet. The request's bounds become a test for
 * moments, which is passed with the cafe to the function that gathers the rows. The totals are
 * summed from the same selections that the detail pages show, so a change to a filter moves both
 * together. Everything is worked out anew from the stored state on each request, and nothing here
 * writes to it.
 */
import type { Request, Router } from 'express'
import { accountsOf } from '../accounts.ts'
import { budgetItems, budgetPayments, paymentKinds } from '../budget.ts'
import { goodsDocuments, documentSum, lineSum } from '../goods.ts'
import { fullName, personWith, shortName } from '../people.ts'
import { cafeOf, money, needs, timeText } from '../rules.ts'
import { salaryOperations } from '../salaries.ts'
import { spreadsheet } from '../spreadsheet.ts'
import { db, type Cafe, type CafeShift, type Id, type Receipt, type Sale } from '../state.ts'
import { stockFolders } from '../stock.ts'
import { supplierName, suppliersOf } from '../suppliers.ts'
import { dayIn } from '../zones.ts'
import { groupBy } from './floor/floor.ts'
import { stockPositions } from './floor/goods.ts'
import { sumOf } from './floor/money.ts'
import { folderRecord, folderTest } from './floor/priceList.ts'
import { amountNow } from './floor/sales.ts'
import {
  boundsTest,
  guestsWhoPaid,
  readBound,
  receiptDetail,
  receiptWith,
  shiftClients,
  shiftReceipts,
  shiftReport,
  shiftSales,
} from './statistics.ts'

/** Tells whether a moment lies in the period asked for. */
type Period = (at: number) => boolean

const periodOf = ({ body }: Request): Period => boundsTest(body.from, body.to)

// ---- sales: each belongs to the day on which its shift opened

/** The cafe's shifts by their days, the latest first. */
function shiftDays(cafe: Cafe, isWithin: Period): [day: string, shifts: CafeShift[]][] {
  // The period is tested against the opening alone, so a shift that runs past the end of the
  // period still counts in full.
  const shifts = db().cafeShifts.filter(
    (shift) => shift.cafeId === cafe.id && isWithin(shift.startedAt),
  )
  // The cafe's time zone decides the day: a shift opened at 21:30 UTC on 18 May belongs to 19 May
  // in Moscow. Days are written year first, so comparing them as text orders them by date.
  return [...groupBy(shifts, ({ startedAt }) => dayIn(cafe.timezone, startedAt))].sort(([a], [b]) =>
    b.localeCompare(a),
  )
}

/**
 * Receipts that are still open are left out, so a day's count and average rest on closed ones.
 */
const closedIn = (shifts: CafeShift[]): Receipt[] =>
  db().receipts.filter(
    ({ cafeShiftId, closedAt }) =>
      closedAt !== null && shifts.some((shift) => shift.id === cafeShiftId),
  )

function salesByDay(cafe: Cafe, period: Period) {
  // Accounts of the type cash tell which part of each payment was made in cash.
  const cashIds = accountsOf(cafe.id)
    .filter(({ type }) => type === 'cash')
    .map(({ id }) => id)
  return shiftDays(cafe, period).flatMap(([date, shifts]) => {
    const receipts = closedIn(shifts)
    // A day without closed receipts gets no row, which also keeps the average below from dividing
    // by zero.
    if (!receipts.length) return []
    const sum = sumOf(shifts.map((shift) => shiftReceipts(shift).receipts.totalSum))
    const cash = sumOf(
      receipts
        .flatMap(({ payment }) => payment?.accounts ?? [])
        .filter(({ accountId }) => cashIds.includes(accountId))
        .map(({ value }) => value),
    )
    // nonCash is the remainder and not a sum of its own, so the two parts make up the whole: a sum
    // of 1000 with 400 in cash leaves 600, whatever other way that was paid.
    return {
      date,
      sum,
      cash,
      nonCash: money(sum - cash),
      clientAmount: shifts.flatMap(guestsWhoPaid).length,
      newClient: sumOf(shifts.map((shift) => shiftClients(shift).totalNewClient)),
      averageCheck: money(sum / receipts.length),
      transactionAmount: receipts.length,
    }
  })
}

/** What was taken off a receipt, or went with it. */
function removedLines(receipt: Receipt) {
  // A sale counts as removed if it was taken off itself or if its whole receipt was deleted.
  const removed = db().sales.filter(
    (sale) =>
      sale.receiptId === receipt.id && (sale.removedAt !== null || receipt.deletedAt !== null),
  )
  if (!removed.length) return []
  const { tileNumber, tileName } = receiptDetail(receipt)
  // A sale with a tariff has its amount worked out by time; the others have a fixed price.
  const priceOf = (sale: Sale) => (sale.tariff ? amountNow(sale) : sale.price)
  // Pieces of one item with the same price and the same moments of sale and removal make one line.
  // Two coffees sold together but taken off at different times stay two lines.
  const lines = groupBy(removed, (sale) =>
    [sale.menuId, priceOf(sale), sale.soldAt, sale.removedAt].join(' '),
  )
  return [...lines.values()].flatMap((pieces) => {
    const first = pieces[0]
    if (!first) return []
    // A line that was taken off by itself keeps its own person, time and comment, even if the
    // receipt was deleted as well.
    const wentAlone = first.removedAt !== null
    return {
      checkId: receipt.id,
      tableNumber: tileNumber,
      tableName: tileName,
      dateOpen: timeText(first.soldAt),
      dateClose: timeText(first.removedAt ?? receipt.deletedAt),
      selling: {
        positionName: first.name,
        amount: sumOf(pieces.map(({ quantity }) => quantity)),
        sum: priceOf(first),
      },
      fio: fullName(personWith((wentAlone ? first.removedBy : receipt.deletedBy) ?? 0)),
      comment: wentAlone ? first.removeComment : receipt.deleteComment,
    }
  })
}

/**
 * A short row for the day's list. delSelling only tells that something was removed, as true or
 * null; the lines themselves come with the receipt's own page.
 */
function checkRow(receipt: Receipt) {
  const detail = receiptDetail(receipt)
  return {
    id: receipt.id,
    checkId: receipt.id,
    tableNumber: detail.tileNumber,
    tableName: detail.tileName,
    dateOpenCheck: detail.receiptOpenedAt,
    dateCloseCheck: detail.receiptClosedAt,
    numberOfGuests: detail.totalCustomer,
    sum: detail.payedAmount,
    fio: detail.receiptClosedUserFio,
    delSelling: detail.salesDeleted.length ? true : null,
    discountComment: detail.discountComment,
  }
}

function soldOn(cafe: Cafe, shifts: CafeShift[], receipts: Receipt[]) {
  const receiptIds = new Set(receipts.map(({ id }) => id))
  // Counts different customers and not sales. A sale without a customer counts by its own id: two
  // sales for one guest and one for nobody make 2.
  const guestsOf = (menuId: Id) => {
    const sales = db().sales.filter(
      (sale) => sale.menuId === menuId && sale.removedAt === null && receiptIds.has(sale.receiptId),
    )
    return new Set(sales.map(({ customerUid, id }) => customerUid ?? id)).size
  }
  const sales = shifts.flatMap((shift) => shiftSales(shift).sales)
  const isTimed = ({ priceTypeId }: (typeof sales)[number]) => priceTypeId === 2
  const timed = groupBy(sales.filter(isTimed), ({ priceId }) => priceId)
  // The price is part of the key, so an item sold at 150 and later at 170 gives two rows, each
  // with its own price.
  const fixed = groupBy(
    sales.filter((sale) => !isTimed(sale)),
    ({ priceId, priceMenu }) => `${priceId} ${priceMenu}`,
  )
  // Quantities of timed sales are minutes: 90 of them are shown as 1.5 hours.
  const guests = [...timed].map(([priceId, lines]) => {
    const amountMin = sumOf(lines.map(({ quantity }) => quantity))
    return {
      guestTotal: guestsOf(priceId),
      amountHour: money(amountMin / 60),
      amountMin,
      sum: sumOf(lines.map(({ payedSum }) => payedSum)),
    }
  })
  const menu = [...fixed.values()].flatMap((lines) => {
    const first = lines[0]
    if (!first) return []
    return {
      positionName: first.priceName,
      amount: sumOf(lines.map(({ quantity }) => quantity)),
      priceMenu: first.priceMenu,
      sum: sumOf(lines.map(({ payedSum }) => payedSum)),
      parentFolderId: first.menuGroupId,
    }
  })
  // Removed folders too: what was sold from them keeps its place.
  const menuFolder = db()
    .menuFolders.filter((folder) => {
      // Keeps only the folders that hold something sold on the day; the rest of the menu is left
      // out.
      const holds = folderTest(cafe.id, [folder.id])
      return folder.cafeId === cafe.id && menu.some(({ parentFolderId }) => holds(parentFolderId))
    })
    .map(folderRecord)
    .map(({ id, parentFolderId, folderName, photo }) => ({ id, parentFolderId, folderName, photo }))
  return { selling: { guests, menu }, menuFolder }
}

function dayOfSales(cafe: Cafe, day: string) {
  // A day serves as a period like any other, which lets shiftDays do the selection here too.
  const isOnDay = (at: number) => dayIn(cafe.timezone, at) === day
  const shifts = shiftDays(cafe, isOnDay).flatMap(([, own]) => own)
  const receipts = closedIn(shifts)
  const totals = shifts.map((shift) => shiftReceipts(shift).receipts)
  const workers = shifts.flatMap((shift) => shiftReport(shift).report.employee)
  // Names go through a Set, so someone who worked in several shifts of the day is listed once.
  // Removed lines are looked for on all receipts of these shifts, closed or not, while the checks
  // are closed receipts only.
  return {
    discountPayedBonus: sumOf(receipts.map(({ payment }) => payment?.discountBonus ?? 0)),
    discountSum: sumOf(totals.map(({ totalDiscountSum }) => totalDiscountSum)),
    sum: sumOf(totals.map(({ totalSum }) => totalSum)),
    workers: [...new Set(workers.map(({ userFio }) => userFio))].map((fio) => ({ fio })),
    checks: receipts.map(checkRow),
    delSelling: db()
      .receipts.filter(({ cafeShiftId }) => shifts.some(({ id }) => id === cafeShiftId))
      .flatMap(removedLines),
    ...soldOn(cafe, shifts, receipts),
  }
}

/** What was sold on a receipt, whoever had it. */
function soldLines(receipt: Receipt, lines: ReturnType<typeof receiptDetail>['sales']) {
  const sales = db().sales.filter(
    (sale) => sale.receiptId === receipt.id && sale.removedAt === null,
  )
  // The receipt's lines may be split between guests, so those of the same item and price are
  // joined again.
  const kinds = groupBy(lines, ({ priceId, priceMenu }) => `${priceId} ${priceMenu}`)
  return [...kinds.values()].flatMap((parts) => {
    // The stored sales behind a line supply what the line lacks: an id, the name and the tariff.
    const pieces = sales.filter(
      ({ menuId, price }) => menuId === parts[0]?.priceId && price === parts[0].priceMenu,
    )
    const [first] = pieces
    if (!first) return []
    // For a timed item this is minutes. If the pieces come to 600 for 60 minutes, the price shown
    // is 10; with no minutes yet, the divisor is 1 instead of 0.
    const amount = sumOf(parts.map(({ quantity }) => quantity))
    return {
      id: first.id,
      positionName: first.name,
      amount,
      // A price by time is told by the minute, as its amount is.
      sum: first.tariff ? money(sumOf(pieces.map(amountNow)) / (amount || 1)) : first.price,
      payedSum: sumOf(parts.map(({ payedSum }) => payedSum)),
    }
  })
}

/**
 * sum is what was actually paid, so it has to match the payedSum of the sold lines added together.
 */
function checkDetail(receipt: Receipt) {
  const detail = receiptDetail(receipt)
  return {
    discountPayedBonus: detail.discountPayedBonus,
    discountSum: detail.discountSum,
    sum: detail.payedAmount,
    fio: detail.receiptClosedUserFio,
    loyalty: detail.loyaltyName ? { title: detail.loyaltyName } : null,
    discountComment: detail.discountComment,
    selling: soldLines(receipt, detail.sales),
    delSelling: removedLines(receipt),
  }
}

// ---- payments: each belongs to the day on which it was made

/** Newest first, as far as the period reaches. */
function during<Entry extends { cafeId: Id; at: number }>(
  entries: Entry[],
  { id }: Cafe,
  isWithin: Period,
): Entry[] {
  // The filter makes a copy, so sorting it doesn't reorder the stored entries.
  return entries
    .filter(({ cafeId, at }) => cafeId === id && isWithin(at))
    .sort((a, b) => b.at - a.at)
}

/**
 * An id that is null or unknown gives an empty name, so the row is still shown.
 */
const accountName = (accountId: Id | null) =>
  db().accounts.find(({ id }) => id === accountId)?.accountName ?? ''
const nameOf = (userId: Id) => shortName(personWith(userId))

/** Money that moved between an account and a budget item; salaries are known as such. */
function paymentsOf(cafe: Cafe, period: Period, itemId: Id) {
  const { income, expenses } = budgetItems(cafe.id)
  const item = [...income, ...expenses].find(({ id }) => id === itemId)?.name ?? ''
  // Payments with a worker are left out because the salary category takes them from
  // salaryOperations; counted here as well, they would appear twice.
  const own = budgetPayments().filter(
    (one) => one.itemId === itemId && one.workerId === null && !one.isDeleted,
  )
  return during(own, cafe, period).map(({ type, at, accountId, amount, createdBy, comment }) => {
    const account = accountName(accountId)
    // The amount has no sign here, so the order of the names tells the direction: income goes from
    // the item to the account, an expense the other way.
    const [from, where] = paymentKinds[type].sign > 0 ? [item, account] : [account, item]
    return { createDate: timeText(at), from, where, amount, who: nameOf(createdBy), comment }
  })
}

function salaries(cafe: Cafe, period: Period) {
  const paid = salaryOperations().filter(({ type }) => type === 'payment')
  // The sign is turned round, so a payment kept as -5000 is shown as 5000 and adds up like the
  // other expenses.
  return during(paid, cafe, period).map((one) => ({
    createDate: timeText(one.at),
    from: accountName(one.accountId),
    where: nameOf(one.userId),
    amount: -one.amount,
    who: nameOf(one.createdBy),
    comment: one.comment,
  }))
}

function paidSupplies(cafe: Cafe, period: Period) {
  // Only supplies that name an account count as paid. The report's total and the supply page both
  // start from this list.
  const paid = goodsDocuments().filter(({ type, accountId }) => type === 'supply' && accountId)
  return during(paid, cafe, period)
}

function supplyLines(cafe: Cafe, period: Period) {
  // The maps are built once per request, so each supply line needs only quick lookups.
  const suppliers = new Map(suppliersOf(cafe.id).map((one) => [one.id, supplierName(one)]))
  const goods = new Map(stockPositions().map((one) => [one.id, one]))
  const folders = new Map(stockFolders().map((one) => [one.id, one.folderName]))
  return paidSupplies(cafe, period).flatMap((supply) =>
    supply.lines.map((line) => {
      // Goods, folders or suppliers that can't be found leave empty names, but the line stays, or
      // the page would no longer add up to the report.
      const position = goods.get(line.stockId)
      return {
        supplyDate: timeText(supply.at),
        suppliersName: suppliers.get(supply.supplierId ?? 0) ?? '',
        groupName: folders.get(position?.stockFolderId ?? 0) ?? '',
        name: position?.name ?? '',
        price: line.price,
        amount: line.amount,
        sum: lineSum(line),
        fio: nameOf(supply.userId),
        supplyComment: supply.comment,
      }
    }),
  )
}

// ---- the report

const rent = 4
/**
 * Item 7 becomes "item-7". byCode turns the code back into an id when its page is asked for, so
 * the two must change together.
 */
const codeOf = (itemId: Id) => (itemId === rent ? 'rent' : `item-${itemId}`)

function report(cafe: Cafe, period: Period) {
  const items = budgetItems(cafe.id)
  const byHand = ({ id, name }: { id: Id; name: string }) => ({
    name,
    code: codeOf(id),
    sum: sumOf(paymentsOf(cafe, period, id).map(({ amount }) => amount)),
  })
  const section = (name: string, category: ReturnType<typeof byHand>[]) => {
    // Categories with a zero sum are hidden, apart from sales, which stay even at 0. Since the
    // hidden ones are zero, the section's total isn't affected.
    const shown = category.filter(({ code, sum }) => sum || code === 'sales')
    return { name, sum: sumOf(shown.map(({ sum }) => sum)), category: shown }
  }
  return {
    income: section('Поступления', [
      {
        name: 'Продажи',
        code: 'sales',
        sum: sumOf(salesByDay(cafe, period).map(({ sum }) => sum)),
      },
      ...items.income.map(byHand),
    ]),
    expenses: section('Платежи', [
      {
        name: 'Поставки товара',
        code: 'supply',
        sum: sumOf(paidSupplies(cafe, period).map(documentSum)),
      },
      {
        name: 'Заработная плата',
        code: 'salary',
        sum: sumOf(salaries(cafe, period).map(({ amount }) => amount)),
      },
      ...items.expenses.map(byHand),
    ]),
  }
}

function exported(cafe: Cafe, req: Request): Buffer {
  const { income, expenses } = report(cafe, periodOf(req))
  const { from, to } = req.body as Record<string, string>
  // Shows the bounds as days of the cafe and not as they were sent: 2026-05-18 21:00:00 is read as
  // UTC and appears as 19.05.2026 for a cafe in Moscow.
  const dayText = (time: string) =>
    dayIn(cafe.timezone, readBound(time)).split('-').reverse().join('.')
  // The sheet repeats the report from top to bottom, each section's total above its categories,
  // and ends with the balance: income 1000 and expenses 700 give 300.
  return spreadsheet([
    ['Период', [from!, to!].map(dayText).join(' - ')],
    ['Название', 'Сумма'],
    ...[income, expenses].flatMap(({ name, sum, category }) => [
      [name, sum],
      ...category.map((row) => [row.name, row.sum]),
    ]),
    ['Сальдо денежных потоков от текущих операций', money(income.sum - expenses.sum)],
  ])
}

/** What came in and what went out, from a period's totals down to one receipt. */
export function cashflow(api: Router): void {
  const path = '/cafe/:cafeId/odds'
  const mayView = needs('finance_odds_view')

  const byCode = (cafe: Cafe, period: Period, code: string) => {
    // "item-7" loses its first five characters and gives 7. A code like "item-x" gives NaN, which
    // equals no item id, so its list is empty.
    const itemId = code === codeOf(rent) ? rent : Number(code.slice('item-'.length))
    return { data: paymentsOf(cafe, period, itemId) }
  }
  // The order matters, because Express takes the first route that matches: after /income/:code,
  // the path /income/sales would be read as the code of an item.
  const readings: [path: string, read: (cafe: Cafe, period: Period, code: string) => object][] = [
    ['', report],
    ['/income/sales', (cafe, period) => ({ data: salesByDay(cafe, period) })],
    ['/expenses/supply', (cafe, period) => ({ data: supplyLines(cafe, period) })],
    ['/expenses/salary', (cafe, period) => ({ data: salaries(cafe, period) })],
    ['/income/:code', byCode],
    ['/expenses/:code', byCode],
  ]
  for (const [name, read] of readings) {
    api.post(path + name, mayView, (req, res) => {
      const cafe = cafeOf(req)
      // Routes without a code pass the text "undefined" here, which their readings ignore.
      res.json(read(cafe, periodOf(req), String(req.params.code)))
    })
  }
  // Exporting has a right of its own, so being allowed to view the report isn't enough.
  api.post(`${path}/export`, needs('finance_odds_export'), (req, res) => {
    const cafe = cafeOf(req)
    res
      .type('application/vnd.openxmlformats-officedocument.spreadsheetml.sheet')
      .set('Content-Disposition', 'attachment; filename="odds.xlsx"')
      .send(exported(cafe, req))
  })
  api.get(`${path}/income/sales/check/:receiptId`, mayView, (req, res) => {
    // The receipt is looked up together with the cafe from the path, and not by its id alone.
    const receipt = receiptWith(cafeOf(req).id, req.params.receiptId)
    res.json({ check: checkDetail(receipt) })
  })
  api.get(`${path}/income/sales/:date`, mayView, (req, res) => {
    // Turns 20.05.2026 into 2026-05-20, the form that dayIn gives, since dayOfSales compares days
    // as text.
    const day = String(req.params.date).split('.').reverse().join('-')
    res.json(dayOfSales(cafeOf(req), day))
  })
}
