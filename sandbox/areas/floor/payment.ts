/*
 * Closes a receipt against the money that a request names. The request is first read into a
 * payment and checked against the server's own sums, accounts, deposits, bonuses and the user's
 * rights, and only then are records changed. The discount goes onto the sales first, since the
 * client's bonus is worked out from what was paid for each sale. After that the receipt is closed,
 * money and deposits are booked, clients are rewarded, and wages, goods, guests and bookings
 * follow. The fiscal mark arrives separately, once a payment exists.
 */
import { accountsOf } from '../../accounts.ts'
import { listOf, rowOf, textOf } from '../../forms.ts'
import { amountOf, found, isSame, isYes, may, money, refuse } from '../../rules.ts'
import {
  db,
  nextId,
  now,
  type Client,
  type Id,
  type LoyaltyProgram,
  type Receipt,
  type Sale,
} from '../../state.ts'
import { endBookings } from './bookings.ts'
import { depositOn } from './clients.ts'
import { floorOf, groupBy, isMissing, isOpen, type Floor, type Values } from './floor.ts'
import { takeGoods } from './goods.ts'
import { clientsOn, leave } from './guests.ts'
import { bonusPercent, coverage, programsOf } from './loyalty.ts'
import { bookMoney, spread, sumOf } from './money.ts'
import { payLate } from './wages.ts'

/**
 * Adds a field to the Receipt type of state.ts. It is optional because rewardClients sets it only
 * when there is a paying client.
 */
declare module '../../state.ts' {
  interface Receipt {
    /** Bonus that the paying client got for it. */
    bonusReceived?: number
  }
}

/**
 * Taken from the receipt itself, so the two shapes can't drift apart.
 */
type Payment = NonNullable<Receipt['payment']>

/**
 * Bonuses spent are part of the discount, so they don't count as paid, while deposits do. A
 * receipt without a payment gives 0.
 */
export function paidSum(receipt: Receipt): number {
  return money((receipt.payment?.total ?? 0) - (receipt.payment?.discount ?? 0))
}

/** What was paid for a sale, its share of all discounts taken off. */
export function paidFor(sale: Sale): number {
  return money((sale.amount ?? 0) - sale.discount)
}

/**
 * The sums that a payment takes from the request pass through here, so none is negative. The total
 * isn't among them: it comes from the sales.
 */
function amountFrom(value: unknown): number {
  const amount = money(amountOf(value))
  return amount < 0 ? refuse(422, 'Сумма не может быть меньше нуля') : amount
}

/** The client who gets the visit's sums: the chosen guest's, else the first one there is. */
function payingClient(floor: Floor, receipt: Receipt, asked: Values): Client | null {
  const guests = floor.guestsOf(receipt)
  const { uid } = rowOf(asked.customerToPrecheck)
  // A guest named in the request must be on this receipt. If he has no client behind him the
  // result is null, even when another guest at the receipt has one.
  const payer = isMissing(uid)
    ? guests.find((guest) => guest.clientId !== null)
    : found(
        guests.find((guest) => isSame(guest.uid, uid)),
        'Гостя нет в этом чеке',
      )
  return db().clients.find((client) => client.id === payer?.clientId) ?? null
}

/** The money of a payment, checked against the receipt, its guests and their balances. */
function readPayment(floor: Floor, receipt: Receipt, asked: Values): Payment {
  const client = payingClient(floor, receipt, asked)
  // Naming no programme is fine, but a named one must belong to the receipt's cafe and not be
  // removed.
  const program = isMissing(rowOf(asked.loyaltyProgram).id)
    ? null
    : found(
        programsOf(receipt.cafeId).find((one) => isSame(one.id, rowOf(asked.loyaltyProgram).id)),
        'Программа лояльности не найдена',
      )
  // The total adds up the amounts fixed on the sales at precheck. Rows of zero are dropped, so an
  // account left empty on the screen is neither checked nor booked.
  const payment: Payment = {
    total: sumOf(floor.salesOf(receipt).map((sale) => sale.amount ?? 0)),
    discount: amountFrom(asked.discount),
    discountBonus: amountFrom(asked.discountPayedBonus),
    discountLoyalty: amountFrom(asked.discountLoyalty),
    discountReceipt: amountFrom(asked.discountReceipt),
    comment: textOf(asked.discountComment),
    accounts: listOf(asked.accounts)
      .map(rowOf)
      .map((row) => ({ accountId: Number(row.id), value: amountFrom(row.value) }))
      .filter((one) => one.value > 0),
    deposits: listOf(asked.depositAccounts)
      .map(rowOf)
      .map((row) => ({
        clientId: Number(row.clientId),
        accountId: Number(row.financeId),
        value: amountFrom(row.value),
      }))
      .filter((one) => one.value > 0),
    clientId: client?.id ?? null,
    loyaltyProgramId: program?.id ?? null,
    isFiscalPrinted: false,
    fiscalDocument: null,
  }
  const paid = sumOf([...payment.accounts, ...payment.deposits].map((one) => one.value))
  // Bonuses are already inside the discount and aren't added again. For a total of 1000 with a
  // discount of 150, 50 of it in bonuses, accounts of 600 and a deposit of 250 fit: 850 + 150 =
  // 1000.
  if (money(paid + payment.discount) !== payment.total) {
    refuse(422, 'Сумма оплаты не равна сумме чека')
  }
  if (payment.discountBonus > payment.discount) refuse(422, 'Бонусов больше, чем скидка')
  // Without a client the balance counts as 0, so bonuses can't be spent.
  if (payment.discountBonus > (client?.bonusBalance ?? 0)) refuse(422, 'Недостаточно бонусов')
  checkAccounts(receipt, payment)
  // A deposit may belong to a client other than the payer, as long as he is on this receipt.
  checkDeposits(clientsOn(floor, receipt), payment)
  return payment
}

/** Programmes and bonuses are the guest's; what else is taken off needs a right. */
function checkDiscount(payment: Payment, cafeId: Id, userId: Id): void {
  const { total, discount, discountBonus, discountLoyalty } = payment
  // Of a discount of 150 with 50 in bonuses and 60 from the programme, 40 is given by hand.
  const byHand = money(discount - discountBonus - discountLoyalty)
  const right = 'terminal_operation_dangerous_receipt'
  // The second right is enough only when the discount by hand covers the whole total, so that
  // nothing is left to pay.
  const isAllowed =
    may(userId, cafeId, `${right}_self_discount`) ||
    (byHand === total && may(userId, cafeId, `${right}_close_without_pay`))
  if (byHand > 0 && !isAllowed) refuse(403, 'У вас нет права давать скидку')
}

function checkAccounts(receipt: Receipt, { accounts, deposits }: Payment): void {
  // An account has to be shown at the register and belong to the receipt's legal entity; the same
  // holds for the accounts that deposits lie on.
  const allowed = accountsOf(receipt.cafeId).filter(
    (account) => account.showInPos && account.legalEntityId === receipt.legalEntityId,
  )
  const allowedIds = new Set(allowed.map((account) => account.id))
  if ([...accounts, ...deposits].some((one) => !allowedIds.has(one.accountId))) {
    refuse(422, 'Счёт не подходит для этого чека')
  }
}

function checkDeposits(clientIds: Id[], { deposits }: Payment): void {
  // Rows of one client and account are added up before the comparison. Two rows of 300 would each
  // fit a deposit of 500, but together they ask for 600 and are refused.
  const spent = groupBy(deposits, (one) => `${one.clientId} ${one.accountId}`)
  for (const [first, ...more] of spent.values()) {
    if (!first) continue
    if (!clientIds.includes(first.clientId)) refuse(422, 'Депозит не гостя этого чека')
    const value = sumOf([first, ...more].map((one) => one.value))
    if (value > depositOn(first.clientId, first.accountId)) {
      refuse(422, 'На депозите недостаточно средств')
    }
  }
}

/**
 * Puts the discount on the sales. The cashier's client has already spread it over the lines; where
 * its lines don't fit the receipt, every sale carries its share.
 */
function spreadDiscount(sales: Sale[], discount: number, lines: Values[]): void {
  const byId = new Map(sales.map((sale) => [sale.id, sale]))
  const wanted = new Map<Sale, number>()
  for (const line of lines) {
    // Ids that aren't among this receipt's sales are ignored.
    const behind = listOf(line.merged).flatMap((id) => byId.get(Number(id)) ?? [])
    const whole = sumOf(behind.map((sale) => sale.amount ?? 0))
    for (const sale of behind) {
      // The fiscal mark stays even if the discounts of the lines are dropped below. A sale that no
      // line names keeps the mark it had.
      sale.isFiscal = isYes(line.isFiscal)
      // A line's discount is shared by amount: 30 over pieces of 200 and 100 gives 20 and 10. A
      // line worth nothing gives shares of 0 and avoids dividing by zero.
      const share = whole > 0 ? (sale.amount ?? 0) / whole : 0
      wanted.set(sale, (Number(line.discount) || 0) * share)
    }
  }
  const weights = sales.map((sale) => wanted.get(sale) ?? 0)
  const amounts = sales.map((sale) => sale.amount ?? 0)
  // The lines count only if they add up to the checked discount and no sale gets less than 0 or
  // more than its amount. The tiny allowance absorbs floating-point error from the shares.
  const isSound =
    sumOf(weights) === discount &&
    weights.every((weight, index) => weight >= 0 && weight <= (amounts[index] ?? 0) + 1e-6)
  // Sharing by amount leaves no kopeck over: 100 on three sales of 100 becomes 33.33, 33.34 and
  // 33.33, as each part is the difference of rounded running sums.
  const parts = spread(discount, isSound ? weights : amounts)
  for (const [index, sale] of sales.entries()) sale.discount = parts[index] ?? 0
}

function bookPayment(receipt: Receipt, userId: Id, { accounts, deposits }: Payment): void {
  const { id: receiptId, cafeId } = receipt
  for (const { accountId, value } of accounts) {
    bookMoney({ cafeId, userId, accountId, amount: value, kind: 'receipt', sourceId: receiptId })
  }
  // A deposit's money came to the account when it was paid in.
  for (const { clientId, accountId, value } of deposits) {
    // Spending is a negative row tied to the receipt, and no money movement goes with it.
    const id = nextId('deposits')
    const owner = { cafeId, userId, clientId, accountId }
    db().deposits.push({ id, ...owner, amount: -value, at: now(), receiptId })
  }
}

function bonusFor(program: LoyaltyProgram, client: Client, sales: Sale[]): number {
  // The step is chosen by the sum the client had before this payment, because rewardClients raises
  // it only afterwards.
  const percent = bonusPercent(program, client.loyaltyBillSum)
  if (!percent) return 0
  const isCovered = coverage(program)
  const covered = sales.filter(({ menuId }) => {
    const position = db().menuPositions.find((one) => one.id === menuId)
    // A sale whose position no longer exists can't be tested and counts as covered.
    return !position || isCovered(position)
  })
  // Discounts are taken off first: 850 paid for covered sales at 5% gives 42.50.
  return money((sumOf(covered.map(paidFor)) * percent) / 100)
}

function rewardClients(receipt: Receipt, payment: Payment, sales: Sale[]): void {
  const payer = db().clients.find((client) => client.id === payment.clientId)
  const program = db().loyaltyPrograms.find((one) => one.id === payment.loyaltyProgramId)
  const paid = money(payment.total - payment.discount)
  if (payer) {
    const bonus = program ? bonusFor(program, payer, sales) : 0
    receipt.bonusReceived = bonus
    // Bonuses spent go off and new ones come on in one step. The sum that decides the programme's
    // step grows only when a programme was used, the general one with every payment.
    payer.bonusBalance = money(payer.bonusBalance - payment.discountBonus + bonus)
    payer.averageBillSum = money(payer.averageBillSum + paid)
    if (program) payer.loyaltyBillSum = money(payer.loyaltyBillSum + paid)
  }
  // Going through the clients rather than the guests counts one visit per client, even if his id
  // is listed twice.
  for (const client of db().clients) {
    if (!receipt.guestClientIds.includes(client.id)) continue
    client.numberOfVisits += 1
    client.lastVisitAt = receipt.closedAt
  }
}

/** The receipt is paid: accounts and clients get their due, and the statistics know it. */
export function closeReceipt(
  receipt: Receipt,
  userId: Id,
  { payment, sales, clientIds }: { payment: Payment; sales: Sale[]; clientIds: Id[] },
): void {
  // Has to come first, since rewardClients reads `guestClientIds` and `closedAt` from the receipt.
  Object.assign(receipt, {
    payment,
    closedAt: now(),
    closedBy: userId,
    readyToPay: false,
    guestClientIds: clientIds,
  })
  bookPayment(receipt, userId, payment)
  rewardClients(receipt, payment, sales)
}

/** Takes the payment of a receipt; the server goes by its own sums and balances. */
export function pay(cafeId: Id, body: Values, userId: Id): void {
  const asked = rowOf(body.precheckReceipt)
  const receipt = found(
    db().receipts.find((one) => one.cafeId === cafeId && isSame(one.id, asked.receiptId)),
    'Чек не найден',
  )
  // Only a receipt that went through precheck can be paid, as that is where its sums were fixed.
  if (!isOpen(receipt) || !receipt.readyToPay) refuse(409, 'Чек уже закрыт')
  const floor = floorOf(cafeId)
  // Both checks come before the first write, so a payment they refuse leaves the receipt and its
  // sales as they were.
  const payment = readPayment(floor, receipt, asked)
  checkDiscount(payment, cafeId, userId)
  const sales = floor.salesOf(receipt)
  const guests = floor.guestsOf(receipt)

  // Must precede closeReceipt, whose bonus is counted from the discounts on the sales.
  spreadDiscount(sales, payment.discount, listOf(asked.selling).map(rowOf))
  closeReceipt(receipt, userId, { payment, sales, clientIds: clientsOn(floor, receipt) })
  payLate(sales)
  takeGoods(receipt, sales)
  // A guest who has another receipt on the floor stays until that one is settled too.
  leave(guests.filter((guest) => floor.receiptsOf(guest).every((one) => one === receipt)))
  endBookings(receipt)
}

/** The register's answer comes after the payment and changes nothing but the mark. */
export function keepFiscalMark(cafeId: Id, body: Values): void {
  const { payment } = found(
    db().receipts.find((one) => one.cafeId === cafeId && isSame(one.id, body.receiptId)),
    'Чек не найден',
  )
  // A receipt that isn't paid yet gets the same answer as one that doesn't exist.
  if (!payment) refuse(404, 'Чек не найден')
  payment.isFiscalPrinted = isYes(body.fiscalPrinted)
  payment.fiscalDocument = body.fiscalAnswer ?? null
}
