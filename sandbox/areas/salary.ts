/*
 * Shows what workers have earned and are owed, and books payments, rewards and penalties. What a
 * cafe owes is never stored as a total: it is the sum of signed salary entries, in which payments
 * are negative. `listOf` gives one line per person for the list and for one's own profile, while
 * `placeOf` finds the cafe and person and checks rights for the detail and both bookings.
 * `periodTest` narrows what is shown in all views, but balances are always built from the complete
 * history.
 */
import type { Request, Response, Router } from 'express'
import { accountRecord, accountsOf, balanceOf } from '../accounts.ts'
import { bookPayment, salaryItem } from '../budget.ts'
import { textOf } from '../forms.ts'
import { fullName, personWith, roleIn, roleOf } from '../people.ts'
import { amountOf, caller, found, isSame, jobIn, may, money, refuse, timeText } from '../rules.ts'
import { bookedPay, bookSalary, entriesOf, workedShiftsOf, type SalaryEntry } from '../salaries.ts'
import { db, habit, now, type Cafe, type Id, type Person, type WorkerShift } from '../state.ts'
import { dayIn } from '../zones.ts'
import { sumOf } from './floor/money.ts'
import { workedMinutes } from './floor/wages.ts'
import { cafesWith } from './workers.ts'

/** Tells whether a moment lies in the period asked for; an empty end is open. */
function periodTest({ body }: Request, cafe: Cafe): (at: number | null) => boolean {
  const today = dayIn(cafe.timezone, now())
  // Only a missing end gets a default, from the first of January to today in the cafe's zone; an
  // empty text stays and leaves that end open.
  const { from = `${today.slice(0, 4)}-01-01`, to = today } = body as Record<string, string>
  return (at) => {
    const day = at === null ? '' : dayIn(cafe.timezone, at)
    // Days are compared as text, which works because year, month and day stand in this order with
    // leading zeros. Both ends belong to the period, and a null moment lies in none, even an open
    // one.
    return day !== '' && (!from || day >= from) && (!to || day <= to)
  }
}

const owedTo = (cafeId: Id, userId: Id) =>
  sumOf(entriesOf(cafeId, userId).map(({ amount }) => amount))

/** Everybody with a job there; who has gone, as long as he is owed something or the period knows him. */
function paidPeople(cafe: Cafe, isWithin: ReturnType<typeof periodTest>): Person[] {
  return db().people.filter(
    ({ id }) =>
      jobIn(id, cafe.id) ||
      owedTo(cafe.id, id) !== 0 ||
      workedShiftsOf(cafe.id, id).some(({ openedAt }) => isWithin(openedAt)) ||
      entriesOf(cafe.id, id).some(({ at }) => isWithin(at)),
  )
}

function namesOf({ id, lastName, firstName, middleName }: Person, cafe: Cafe) {
  const job = jobIn(id, cafe.id)
  // Somebody who has left has no job, so the role of the last shift in his list is shown instead.
  const role = job ? roleOf(job) : workedShiftsOf(cafe.id, id).at(-1)?.role
  return {
    userId: id,
    lastName,
    firstName,
    middleName,
    roleId: role?.id ?? 0,
    roleName: role?.name ?? '',
  }
}

function listOf(req: Request, cafes: Cafe[], isShown: (person: Person) => boolean = () => true) {
  const lineOf = (person: Person, cafe: Cafe) => {
    // Made for each cafe, as the same moment may fall on different days in different zones.
    const isWithin = periodTest(req, cafe)
    // A shift belongs to the period in which it was opened, even if it was closed after the end.
    const worked = workedShiftsOf(cafe.id, person.id).filter(({ openedAt }) => isWithin(openedAt))
    const paid = entriesOf(cafe.id, person.id).filter(
      ({ type, at }) => type === 'payment' && isWithin(at),
    )
    // Entries of payments are negative, so they are turned round: a payment of 500.05 adds 500.05
    // to `sumSalaryHistoryAmount`.
    return {
      ...namesOf(person, cafe),
      sumWorkedMinutes: worked.reduce((sum, one) => sum + workedMinutes(one), 0),
      workedShifts: worked.length,
      sumSalaryAmount: sumOf(worked.map((one) => bookedPay(one).salaryAmount)),
      sumSalaryAmountReward: sumOf(worked.map((one) => bookedPay(one).salaryAmountReward)),
      sumSalaryHistoryAmount: sumOf(paid.map(({ amount }) => -amount)),
    }
  }
  const { from = '', to = '' } = req.body
  // A cafe without anybody to show is left out. In one's own profile, where `isShown` lets a
  // single person through, this keeps just the cafes that know him.
  return {
    date: { from, to },
    salary: cafes
      .map((cafe) => ({
        cafeId: cafe.id,
        cafeName: cafe.cafeName,
        cafeTimezone: cafe.timezone,
        employees: paidPeople(cafe, periodTest(req, cafe))
          .filter(isShown)
          .map((person) => lineOf(person, cafe)),
      }))
      .filter(({ employees }) => employees.length),
  }
}

function shiftRecord(worked: WorkerShift) {
  // A shift may have a role that is no longer found; it is then shown with id 0 and an empty name.
  const role = roleIn(worked)
  return {
    id: worked.id,
    roleId: role?.id ?? 0,
    roleName: role?.name ?? '',
    start: timeText(worked.plannedStart),
    end: timeText(worked.plannedEnd),
    changeId: worked.cafeShiftId,
    open: timeText(worked.openedAt),
    close: timeText(worked.closedAt),
    workedMinutes: workedMinutes(worked),
    ...bookedPay(worked),
  }
}

/** Newest first, each with what was owed after it. */
function historyOf(cafeId: Id, userId: Id) {
  const isUnsigned = habit('payments') === 'unsigned'
  const answer = (entry: SalaryEntry, balance: number) => ({
    id: entry.id,
    type: entry.type,
    // For some servers the type tells that a payment lowers the debt. Pages then show it as a gain, so
    // the demonstration doesn't.
    amount: isUnsigned && entry.type === 'payment' ? -entry.amount : entry.amount,
    withdrawFrom: accountsOf(cafeId).find(({ id }) => id === entry.accountId)?.accountName ?? null,
    comment: entry.comment,
    salaryUserBalanceAfterTransaction: balance,
    createdUserId: entry.createdBy,
    createdUserFio: fullName(personWith(entry.createdBy)),
    createdAt: timeText(entry.at),
  })
  // Runs from the oldest entry to the newest and is reversed only afterwards: 617.25 and then
  // -100.1 give 617.25 and 517.15. Filtering by period before this would start the balance from
  // zero, so callers filter the result. `at` travels beside the record for that, as the record
  // holds only a text.
  let balance = 0
  return entriesOf(cafeId, userId)
    .map((entry) => ({
      at: entry.at,
      record: answer(entry, (balance = money(balance + entry.amount))),
    }))
    .reverse()
}

/** What people earn, and what they are given and paid. */
export function salary(api: Router): void {
  const path = '/employees/salary'
  /** There is no right of its own to see what others earn. */
  const anyRight = ['employees_salary_payment', 'employees_salary_reward']

  api.post(path, (req, res) => {
    res.json(listOf(req, cafesWith(res, ...anyRight)))
  })

  api.post('/profile/salary', (req, res) => {
    // Takes all cafes without asking for a right, since the filter leaves only the caller's own
    // lines.
    res.json(listOf(req, db().cafes, ({ id }) => id === caller(res).id))
  })

  function placeOf(req: Request, res: Response, slugs: string[], isForOneself = false) {
    const cafe = found(
      db().cafes.find(({ id }) => isSame(id, req.body.cafeId)),
      'Заведение не найдено',
    )
    // One's own salary needs no right, but only where the route allows it: the detail does, while
    // nobody pays or rewards himself without the right.
    const isOwn = isForOneself && isSame(caller(res).id, req.body.userId)
    if (!isOwn && !may(caller(res).id, cafe.id, ...slugs)) refuse(403, 'Недостаточно прав')
    const person = found(
      db().people.find(({ id }) => isSame(id, req.body.userId)),
      'Сотрудник не найден',
    )
    // With a test that is always true, any shift or entry ever booked makes a person known. So
    // somebody who left long ago can still be opened, while one with no tie to this cafe is not
    // found.
    const isKnown = paidPeople(cafe, () => true).includes(person)
    return isKnown ? { cafe, person } : refuse(404, 'Сотрудник не найден')
  }

  api.post(`${path}/detail`, (req, res) => {
    const { cafe, person } = placeOf(req, res, anyRight, true)
    const isWithin = periodTest(req, cafe)
    // What lies on the accounts is the business of those who pay from them.
    const canPay = may(caller(res).id, cafe.id, 'employees_salary_payment')
    // The period filter has dropped shifts with a null `openedAt`, so the sort can rely on it, and
    // it works on the filtered copy. `salaryBalance` ignores the period and tells what is owed
    // now.
    res.json({
      ...namesOf(person, cafe),
      cafeName: cafe.cafeName,
      salaryBalance: owedTo(cafe.id, person.id),
      balance: (canPay ? accountsOf(cafe.id) : [])
        .map(accountRecord)
        .map(({ id, accountName, accountBalance }) => ({ id, accountName, accountBalance })),
      shifts: workedShiftsOf(cafe.id, person.id)
        .filter(({ openedAt }) => isWithin(openedAt))
        .sort((a, b) => b.openedAt! - a.openedAt!)
        .map(shiftRecord),
      salaryHistory: historyOf(cafe.id, person.id)
        .filter(({ at }) => isWithin(at))
        .map(({ record }) => record),
    })
  })

  function sumFrom(value: unknown): number {
    // The check comes after `money`, so an amount that it brings down to zero is refused as well.
    // Negative amounts are refused too, which leaves the sign to the caller.
    const amount = money(amountOf(value))
    return amount > 0 ? amount : refuse(422, 'Укажите сумму')
  }

  api.post(`${path}/payment`, (req, res) => {
    const { cafe, person } = placeOf(req, res, ['employees_salary_payment'])
    const amount = sumFrom(req.body.amount)
    // Searched among this cafe's accounts only, so the id of another cafe's account is refused.
    const account =
      accountsOf(cafe.id).find(({ id }) => isSame(id, req.body.withdrawFrom)) ??
      refuse(422, 'Выберите источник списания')
    // An account may be emptied to zero, but not overdrawn.
    if (balanceOf(account) < amount)
      refuse(422, `На счёте «${account.accountName}» не хватает денег`)
    // The amount is positive, as for any expense. With `workerId` and the salary item this one
    // booking lowers both the account and the debt, and deleting it in the budget makes the sum
    // owed again; a separate `bookSalary` would count it twice.
    bookPayment({
      cafeId: cafe.id,
      type: 'exp',
      itemId: salaryItem,
      workerId: person.id,
      accountId: account.id,
      amount,
      comment: textOf(req.body.comment),
      createdBy: caller(res).id,
    })
    res.json({})
  })

  api.post('/employees/employees/salary', (req, res) => {
    const { cafe, person } = placeOf(req, res, ['employees_salary_reward'])
    // A body without `salary` gives an empty object, so it ends in the refusal below and not in an
    // error while unpacking.
    const { type, amount: typed } = (req.body.salary ?? {}) as Record<string, unknown>
    if (type !== 'reward' && type !== 'penalty') refuse(422, 'Выберите премию или штраф')
    // `sumFrom` lets only positive amounts through, so the type alone sets the sign: a penalty of
    // 100.1 is booked as -100.1.
    const amount = sumFrom(typed) * (type === 'reward' ? 1 : -1)
    // No account is named because no money moves yet: a reward or penalty changes only what is
    // owed, until a payment settles it.
    const given = { cafeId: cafe.id, userId: person.id, accountId: null }
    const comment = textOf(req.body.comment)
    bookSalary({ ...given, type, amount, comment, createdBy: caller(res).id }, now())
    res.json({})
  })
}
