/*
 * Serves a cafe's budget page: its balances and items, the histories of payments and transfers,
 * and the requests that add or remove them. Each handler takes the cafe from the request, passes
 * what was typed through the helpers above the routes, and books through the functions of
 * budget.ts as its last step. The helpers end a request by calling refuse, which doesn't return,
 * so the code after them can rely on their results. Histories become rows of shown texts before
 * they are cut into pages, because the search reads those texts.
 */
import type { Request, Router } from 'express'
import { accountsOf, balanceOf } from '../accounts.ts'
import {
  addBudgetItem,
  bookPayment,
  bookTransfer,
  budgetItems,
  budgetPayments,
  budgetTransfers,
  deletePayment,
  isPaymentType,
  paymentKinds,
  salaryItem,
  signedAmount,
  type BudgetPayment,
  type PaymentType,
} from '../budget.ts'
import { textOf } from '../forms.ts'
import { personWith, shortName, staffOf } from '../people.ts'
import {
  amountOf,
  cafeOf,
  caller,
  found,
  isSame,
  may,
  money,
  needs,
  refuse,
  timeText,
} from '../rules.ts'
import type { Account, Id } from '../state.ts'

/**
 * The texts that the search reads. Payment rows name their target in where, transfer rows in to; a
 * row may carry more fields, and the page hands them on untouched.
 */
interface Row {
  from: string
  who: string
  where?: string
  to?: string
  comment?: string
  worker?: string
}

/** One page of a history; the search looks at the texts that its rows show. */
function pageOf({ body }: Request, rows: Row[]) {
  const { skip, limit, query } = (body ?? {}) as Record<string, unknown>
  const wanted = textOf(query).toLowerCase()
  const textsOf = ({ from, who, where, to, comment, worker }: Row) => [
    from,
    who,
    where,
    to,
    comment,
    worker,
  ]
  // An empty search text keeps every row, since any string includes the empty one and from is a
  // string in each row.
  const isWanted = (row: Row) => textsOf(row).some((text) => text?.toLowerCase().includes(wanted))
  // Missing or unreadable numbers become NaN, and || replaces them: skip by 0, limit by 50. A
  // limit of 0 also means 50. With skip 50 and limit 20 the page is slice(50, 70).
  const first = Number(skip) || 0
  return rows.filter(isWanted).slice(first, first + (Number(limit) || 50))
}

/**
 * Entries of the same moment are ordered by the higher id, so pages don't shift between requests.
 */
const latestFirst = (a: { at: number; id: Id }, b: typeof a) => b.at - a.at || b.id - a.id

const accountNamed = (cafeId: Id, accountId: Id) =>
  accountsOf(cafeId).find(({ id }) => id === accountId)?.accountName ?? ''

/** What a history calls the kinds of its rows; it comes back when one is removed. */
const typeNames: Record<PaymentType, string> = { inc: 'income', exp: 'expense' }

/** Money goes from a row's first name to its second. */
function paymentRow(payment: BudgetPayment) {
  const { id, cafeId, type, itemId, accountId, comment, isDeleted } = payment
  const { income, expenses } = budgetItems(cafeId)
  // Both sides are searched by id; an item found on neither leaves an empty name instead of
  // failing the whole history.
  const item = [...income, ...expenses].find((one) => one.id === itemId)?.name ?? ''
  const account = accountNamed(cafeId, accountId)
  const [from, where] = type === 'exp' ? [account, item] : [item, account]
  return {
    id,
    type: typeNames[type],
    date: timeText(payment.at),
    from,
    where,
    amount: signedAmount(payment),
    who: shortName(personWith(payment.createdBy)),
    // "Зарплата" alone doesn't say whose would be taken back.
    ...(payment.workerId && { worker: shortName(personWith(payment.workerId)) }),
    comment,
    isDeleted,
  }
}

/**
 * The test comes after money(), so the value checked is the one that gets booked. Zero, negative
 * amounts and NaN all fail the comparison and are refused.
 */
function sumFrom(value: unknown): number {
  const amount = money(amountOf(value))
  return amount > 0 ? amount : refuse(422, 'Укажите сумму')
}

/**
 * Looks only among this cafe's accounts, so an account id from another cafe is refused like an
 * unknown one.
 */
function accountFrom(cafeId: Id, value: unknown): Account {
  return accountsOf(cafeId).find(({ id }) => isSame(id, value)) ?? refuse(422, 'Выберите счёт')
}

/**
 * A balance equal to the amount is enough: 500 can be taken from 500, while 501 is refused.
 */
function requireMoney(account: Account, amount: number): void {
  if (balanceOf(account) < amount) refuse(422, 'На счёте недостаточно средств')
}

/** The chosen item, or the one that has the typed name; without an id it is new. */
function itemFrom(cafeId: Id, type: PaymentType, given: Record<string, unknown>) {
  const { budgetNameId, budgetName } = given
  const items = budgetItems(cafeId)[paymentKinds[type].side]
  // An id of 0 or 'new' means that a name was typed. Any other id has to match an item on the side
  // that belongs to this type, so an expense can't be booked on an income item.
  if (!isSame(budgetNameId, 0) && budgetNameId !== 'new') {
    return items.find(({ id }) => isSame(id, budgetNameId)) ?? refuse(422, 'Выберите статью')
  }
  const name = textOf(budgetName) || refuse(422, 'Введите название статьи')
  // Case is ignored, so typing "rent" when "Rent" exists takes the known item and adds no second
  // one.
  const known = items.find((item) => item.name.toLowerCase() === name.toLowerCase())
  return known ?? { id: undefined, name }
}

/** What lies on the cafe's accounts, and what was paid and moved by hand. */
export function budget(api: Router): void {
  const path = '/cafe/:cafeId/budget'

  api.get(path, needs('budget'), (req, res) => {
    const { id: cafeId } = cafeOf(req)
    const named = ({ id, name }: { id: Id; name: string }) => ({ id, budget_name: name })
    const { income, expenses } = budgetItems(cafeId)
    // The lists of operations and transactions go out empty here; the payment and transfer routes
    // below give those rows page by page.
    res.json({
      finance: accountsOf(cafeId).map((account) => ({
        id: account.id,
        accountName: account.accountName,
        accountBalance: balanceOf(account),
      })),
      getBudgetName: { income: income.map(named), expenses: expenses.map(named) },
      getBudgetOperations: [],
      getBudgetTransaction: { data: [] },
      getUserFromSalary: staffOf(cafeId).map(({ person }) => ({
        id: person.id,
        userId: person.id,
        firstName: person.firstName,
        middleName: person.middleName,
        lastName: person.lastName,
        initials: shortName(person),
      })),
    })
  })

  api.post(`${path}/payment`, needs('budget'), (req, res) => {
    const { id: cafeId } = cafeOf(req)
    // filter makes a new array, so sorting it leaves the stored payments in their order. Deleted
    // payments stay in the history and are marked by isDeleted.
    const rows = budgetPayments()
      .filter((payment) => payment.cafeId === cafeId)
      .sort(latestFirst)
      .map(paymentRow)
    res.json(pageOf(req, rows))
  })

  api.post(`${path}/payment/add`, needs('budget_income', 'budget_expenses'), (req, res) => {
    const { id: cafeId } = cafeOf(req)
    const given = ((req.body as Record<string, unknown>).payment ??
      refuse(422, 'Заполните операцию')) as Record<string, unknown>
    const { type } = given
    if (!isPaymentType(type)) refuse(422, 'Выберите доход или расход')
    const { right, sign } = paymentKinds[type]
    // Which right is needed depends on the type, so this check has to wait until the type is known
    // to be valid.
    if (!may(caller(res).id, cafeId, right)) refuse(403, 'Недостаточно прав')

    const item = itemFrom(cafeId, type, given)
    // No match leaves this undefined, which matters only for the salary item. A worker sent along
    // with any other item is dropped when the payment is booked.
    const worker = staffOf(cafeId).find(({ person }) => isSame(person.id, given.worker))?.person
    const isSalary = item.id === salaryItem
    if (isSalary && !worker) refuse(422, 'Выберите сотрудника')
    const account = accountFrom(cafeId, given.fromFinanceId)
    const amount = sumFrom(given.amount)
    // Only money that leaves the account has to be there already; income skips the check.
    if (sign < 0) requireMoney(account, amount)

    bookPayment({
      cafeId,
      type,
      // A refused payment leaves no new item behind.
      itemId: item.id ?? addBudgetItem(cafeId, type, item.name),
      workerId: isSalary ? worker!.id : null,
      accountId: account.id,
      amount,
      comment: textOf(given.comment),
      createdBy: caller(res).id,
    })
    res.json({})
  })

  api.post(`${path}/payment/delete`, needs('budget_exp_inc_delete'), (req, res) => {
    const { id: cafeId } = cafeOf(req)
    const { type, id } = req.body as Record<string, unknown>
    // The cafe is part of the search, so an id from another cafe matches nothing here.
    const payment = found(
      budgetPayments().find(
        (one) => one.cafeId === cafeId && typeNames[one.type] === type && isSame(one.id, id),
      ),
      'Операция не найдена',
    )
    // A deleted payment remains in the list, so a repeated request finds it again and must be
    // stopped here.
    if (payment.isDeleted) refuse(422, 'Операция уже удалена')
    deletePayment(payment)
    res.json({})
  })

  api.post(`${path}/transfer`, needs('budget'), (req, res) => {
    const { id: cafeId } = cafeOf(req)
    // A transfer is one row whose two accounts tell the direction, so its amount needs no sign.
    const rows = budgetTransfers()
      .filter((transfer) => transfer.cafeId === cafeId)
      .sort(latestFirst)
      .map(({ at, fromAccountId, toAccountId, amount, createdBy }) => ({
        // Times may come without seconds.
        date: timeText(at)!.slice(0, 'YYYY-MM-DD HH:mm'.length),
        from: accountNamed(cafeId, fromAccountId),
        to: accountNamed(cafeId, toAccountId),
        amount,
        who: shortName(personWith(createdBy)),
      }))
    res.json(pageOf(req, rows))
  })

  api.post(`${path}/transfer/add`, needs('budget_transfer'), (req, res) => {
    const { id: cafeId } = cafeOf(req)
    const { fromFinanceId, toFinanceId, amount: typed } = req.body as Record<string, unknown>
    const from = accountFrom(cafeId, fromFinanceId)
    const to = accountFrom(cafeId, toFinanceId)
    if (from === to) refuse(422, 'Выберите два разных счёта')
    // One amount is booked for both accounts, with no rate to convert it by.
    if (from.currencyCode !== to.currencyCode) refuse(422, 'Счета ведутся в разных валютах')
    const amount = sumFrom(typed)
    // Only the source account must cover the amount.
    requireMoney(from, amount)
    const accounts = { fromAccountId: from.id, toAccountId: to.id }
    bookTransfer({ cafeId, ...accounts, amount, createdBy: caller(res).id })
    res.json({})
  })
}
