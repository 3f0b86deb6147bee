/*
 * Fills the database with thirty days of trade by calling the floor functions themselves, with the
 * clock set to the moment of each step. Every visit is worked out from the day number and its
 * index, without chance, so each run gives the same receipts. Days are lived from the oldest to
 * yesterday, and each day hosts its visits by time of arrival before wages are reckoned. The menu,
 * clients and worker shifts must be in the database beforehand. The clock and the receipt counter
 * are shared state that these functions move and do not put back.
 */
import { startReceipt } from '../areas/floor/floor.ts'
import { deleteReceipt, leave, seat } from '../areas/floor/guests.ts'
import { sumOf } from '../areas/floor/money.ts'
import { closeReceipt } from '../areas/floor/payment.ts'
import { amountNow, sell, takeBack } from '../areas/floor/sales.ts'
import { payOf } from '../areas/floor/wages.ts'
import { found } from '../rules.ts'
import { db, type Client, type Id, type MenuPosition, type Sale } from '../state.ts'
import { at, day, hour, minute } from './moments.ts'

const cafeId = 1
const espresso = 105
const americano = 106
const gameConsole = 127

interface Visit {
  /**
   * The id the receipt has to get; host winds the counter to just before it.
   */
  receiptId: Id
  /** Counted from the start of the open shift. */
  from: number
  tileId: Id
  userId: Id
  /**
   * Null for a guest who is not a known client.
   */
  clientId: Id | null
  lines: [menuId: Id, pieces: number][]
  accountId: Id
}

function positionWith(id: Id): MenuPosition {
  return found(db().menuPositions.find((position) => position.id === id))
}

/**
 * The amounts must be set on the sales beforehand: a missing one counts as 0 and would lower the
 * bill.
 */
function fullPayment(sales: Sale[], accountId: Id, client: Client | null) {
  const total = sumOf(sales.map((sale) => sale.amount ?? 0))
  const program = db().loyaltyPrograms.find((one) => one.id === client?.loyaltyProgramId)
  // Everybody has paid the full price, so nobody has used a program that lowers it.
  const isSaving = program?.values.loyaltyType === 'accumulative'
  return {
    total,
    discount: 0,
    discountBonus: 0,
    discountLoyalty: 0,
    discountReceipt: 0,
    comment: '',
    accounts: [{ accountId, value: total }],
    deposits: [],
    clientId: client?.id ?? null,
    loyaltyProgramId: isSaving ? program.id : null,
    isFiscalPrinted: false,
    fiscalDocument: null,
  }
}

/** A guest comes, gets his bill after an hour and pays it a quarter of an hour later. */
function host({ receiptId, from, tileId, userId, clientId, lines, accountId }: Visit): void {
  const client = db().clients.find((one) => one.id === clientId) ?? null
  // Visits start by time, not by id: a massage has the highest id of its day but begins in the
  // third hour, so the counter has to jump forth and back.
  db().lastIds.receipts = receiptId - 1
  const { guest, receipt, sales } = at(from, () => {
    const guest = seat(cafeId, { tileId, client })
    const receipt = startReceipt(cafeId, userId, tileId, [guest])
    const sales = lines.flatMap(([menuId, pieces]) =>
      sell(receipt, { position: positionWith(menuId), guest, userId, pieces }),
    )
    return { guest, receipt, sales }
  })
  for (const sale of sales) {
    // To the millisecond: a price by time must not depend on how long this takes.
    sale.prepayAt = sale.soldAt + hour
    // Has to follow prepayAt, which ends the timed hour, and precede fullPayment, which adds the
    // amounts up.
    sale.amount = amountNow(sale)
  }
  at(from + 75 * minute, () => {
    const payment = fullPayment(sales, accountId, client)
    closeReceipt(receipt, userId, { payment, sales, clientIds: client ? [client.id] : [] })
    leave([guest])
  })
}

/**
 * The receipt must exist, so this runs after the visits, though its clock goes back to five
 * minutes after the first guest came.
 */
function takeBackEspresso(receiptId: Id, from: number, userId: Id): void {
  const receipt = found(db().receipts.find((one) => one.id === receiptId))
  at(from, () => {
    const sales = sell(receipt, { position: positionWith(espresso), guest: null, userId })
    takeBack(sales, userId, 'Ошибка официанта')
  })
}

/**
 * The low id set here does not reach later visits, because host sets the counter again for each.
 */
function loseGuest(receiptId: Id, from: number, userId: Id): void {
  db().lastIds.receipts = receiptId - 1
  at(from, () => {
    const receipt = startReceipt(cafeId, userId, 1, [])
    sell(receipt, { position: positionWith(americano), guest: null, userId })
  })
  at(from + 20 * minute, () => {
    deleteReceipt(cafeId, { receiptId, comment: 'Гость ушёл' }, userId)
  })
}

/** The visits of a shift, numbered from this receipt on. */
function visitsOf(daysAgo: number, firstId: Id, waiter: Id, masseur?: Id): Visit[] {
  const start = -daysAgo * day
  const visits = Array.from({ length: 6 + (daysAgo % 4) }, (_, index): Visit => {
    // Steps of 9 within 25 positions keep the three lines different. One day ago, the first visit
    // takes 108, 117 and 101, in 1, 2 and 1 pieces.
    const lines = [0, 1, 2].map((place): [Id, number] => [
      101 + ((7 * daysAgo + 4 * index + 9 * place) % 25),
      1 + ((index + place) % 2),
    ])
    return {
      receiptId: firstId + index,
      from: start + (index + 1) * hour,
      tileId: 1 + ((daysAgo + index) % 8),
      userId: waiter,
      clientId: (daysAgo + index) % 3 ? 501 + ((7 * daysAgo + 11 * index) % 60) : null,
      lines: index === 1 ? [...lines, [gameConsole, 1]] : lines,
      accountId: index % 2 ? 1 : 2,
    }
  })
  if (!masseur) return visits
  // Numbered after the other visits, so the masseur's absence leaves no gap in the ids.
  const massage: Visit = {
    receiptId: firstId + visits.length,
    from: start + 3 * hour,
    tileId: masseur === 7 ? 18 : 19,
    userId: masseur,
    clientId: 513 + daysAgo,
    lines: [[130 + (daysAgo % 3), 1]],
    accountId: daysAgo % 2 ? 5 : 4,
  }
  return [...visits, massage]
}

/** Gives the number of receipts that were paid. */
function liveThrough(daysAgo: number, firstId: Id): number {
  const start = -daysAgo * day
  const crew = db().workerShifts.filter((one) => one.cafeShiftId === 431 - daysAgo)
  // The order of the ids is the order of preference.
  const firstOf = (userIds: Id[]) => userIds.find((id) => crew.some((one) => one.userId === id))
  const waiter = found(firstOf([2, 3, 4, 5]))
  const visits = visitsOf(daysAgo, firstId, waiter, firstOf([7, 8]))

  if (daysAgo % 10 === 5) loseGuest(900 + daysAgo, start + 30 * minute, waiter)
  for (const visit of visits.toSorted((a, b) => a.from - b.from)) host(visit)
  if (daysAgo % 7 === 0) takeBackEspresso(firstId, start + 65 * minute, waiter)
  // Comes last, since a share of sales can only be reckoned once the day's sales exist.
  for (const worked of crew) worked.pay = payOf(worked)
  return visits.length
}

/** What the first cafe has sold in the last thirty days; its stock is given as it is today. */
export function fillPast(): void {
  let nextId = 1001
  // The count moves the numbering on: thirty days ago has 8 visits and a massage, ids 1001 to
  // 1009, so the next day starts at 1010.
  for (let daysAgo = 30; daysAgo > 0; daysAgo -= 1) nextId += liveThrough(daysAgo, nextId)
}
