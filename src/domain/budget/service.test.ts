/*
 * Presses payments, transfers and deletions against a played server whose answers get lost, and
 * checks what is booked, what the user is told and how often he is asked. Each write takes the
 * next entry of `fates` and, unless it never arrived, adds a row to `history`; reads return that
 * history. Time is faked, so work that waits between attempts only ends when `press` moves the
 * clock.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { answerQuestions } from '@/core/ask'
import { useDeviceStore } from '@/core/device/store'
import { makeUserProfile } from '@/core/session/records'
import { useUserStore } from '@/core/session/user'
import { makeBudgetPayment, type BudgetForm } from './records'
import { deletePayment, paymentAdd, transferAdd } from './service'

const me = 'Орлова М. С.'
const colleague = 'Громов П. А.'
const form = (from: string, to: string, openedAt = 1): BudgetForm => ({ from, to, openedAt })

const salary = {
  ...makeBudgetPayment('exp'),
  budgetNameId: 2,
  worker: 3,
  fromFinanceId: 5,
  amount: 617.25,
}
const transfer = { fromFinanceId: 1, toFinanceId: 5, amount: 617.25 }

/** Both movements with the row that their history shows. */
const deeds = {
  payment: {
    // Without an argument `form` falls back to 1, so repeated presses come from the same opened
    // form.
    book: (openedAt?: number) => paymentAdd(1, salary, form('Зарплата', 'Сейф', openedAt)),
    row: { type: 'exp', from: 'Зарплата', where: 'Сейф', amount: -617.25, comment: '' },
  },
  transfer: {
    book: (openedAt?: number) => transferAdd(1, transfer, form('Касса', 'Сейф', openedAt)),
    row: { from: 'Касса', to: 'Сейф', amount: 617.25 },
  },
}
type Deed = keyof typeof deeds

let history: object[]
/** How the server words a payment's row. */
let wording: object
/** How the server writes my name. */
let spelling: string
/**
 * One entry is used up per write; once the list is empty, writes are answered. `lost` and
 * `gateway` book the row before they fail, `never arrived` doesn't.
 */
let fates: ('lost' | 'never arrived' | 'gateway')[]

/**
 * `spelling` is read at each call, so a test may change it after the setup. Two equal transfers
 * get equal rows here, which `getTransfers` tells apart by counting them.
 */
function write(deed: Deed, who = spelling) {
  const number = history.length + 1
  // Transfers have no id: their time tells them apart.
  // A transfer has no id, and its time may lack seconds.
  const mark = deed === 'transfer' ? { date: '2027-03-05 16:00' } : { id: number, ...wording }
  // `mark` is spread after the deed's row, so that `wording` can replace its sides and type.
  history = [{ ...deeds[deed].row, ...mark, who }, ...history]
}

beforeEach(() => {
  vi.useFakeTimers()
  history = []
  wording = {}
  fates = []
  spelling = me
  // `isMine` compares a row's `who` with this user.
  useUserStore().user = makeUserProfile({
    id: 1,
    firstName: 'Марина',
    lastName: 'Орлова',
    middleName: 'Сергеевна',
    initials: me,
  })
  vi.stubGlobal('fetch', async (url: string) => {
    if (!url.endsWith('/add')) return new Response(JSON.stringify(history))
    const fate = fates.shift()
    if (fate !== 'never arrived') write(url.includes('transfer') ? 'transfer' : 'payment')
    if (fate === 'gateway') return new Response('{}', { status: 504 })
    if (fate) throw new TypeError('Failed to fetch')
    return new Response('{}')
  })
})
afterEach(() => vi.useRealTimers())

/** Whether it is told as booked, however long the press stays busy. */
async function press(work: Promise<unknown>): Promise<boolean> {
  // Both handlers are attached before the clock moves, so a failure on the way becomes `false`
  // instead of an unhandled rejection.
  const outcome = work.then(
    () => true,
    () => false,
  )
  await vi.advanceTimersByTimeAsync(40_000)
  return outcome
}

const each = Object.keys(deeds) as Deed[]

test.each(each.flatMap((deed) => (['lost', 'gateway'] as const).map((fate) => [deed, fate])))(
  'a %s whose answer is "%s" is booked once, by one press',
  async (deed, fate) => {
    // The same was booked before: it mustn't be taken for the new one.
    write(deed as Deed)
    fates = [fate as 'lost']
    // The one press resolves although its answer failed: the new row is found in the history.
    expect(await press(deeds[deed as Deed].book())).toBe(true)
    expect(history).toHaveLength(2)
    // Whoever sends the same again means it.
    await press(deeds[deed as Deed].book())
    expect(history).toHaveLength(3)
  },
)

// Swapped sides need no question, since `isLike` compares the names sorted. A person in place of
// the item matches no longer, and the row is only `perhaps` mine.
test.each([
  ['the account first', { type: 'expense', from: 'Сейф', where: 'Зарплата' }, 0],
  ['the person paid', { from: 'Сейф', where: 'Громов П. А.' }, 1],
])('an expense whose row names %s is booked once', async (_, row, questions) => {
  const asked = vi.fn(async () => false)
  answerQuestions(asked)
  wording = row
  fates = ['lost']
  expect(await press(deeds.payment.book())).toBe(true)
  expect(history).toHaveLength(1)
  expect(asked).toHaveBeenCalledTimes(questions)
})

test.each(['Орлова Марина Сергеевна', 'Марина Орлова'])(
  'an income whose answer is lost is found under the name "%s"',
  async (name) => {
    const asked = vi.fn(async () => false)
    answerQuestions(asked)
    spelling = name
    fates = ['lost']
    expect(await press(deeds.payment.book())).toBe(true)
    expect(history).toHaveLength(1)
    // The full name is recognised without asking; without the middle name the user is asked once.
    expect(asked).toHaveBeenCalledTimes(name === 'Марина Орлова' ? 1 : 0)
  },
)

test.each(each)("a colleague's %s isn't mine, though it is like it", async (deed) => {
  fates = ['never arrived']
  const first = deeds[deed].book()
  // Moves no time but lets pending promise steps run, so that the colleague's row appears after
  // the press has begun.
  await vi.advanceTimersByTimeAsync(0)
  write(deed, colleague)
  expect(await press(first)).toBe(false)
  expect(await press(deeds[deed].book())).toBe(true)
  // Newest first: the second press booked mine after the colleague's.
  expect(history).toMatchObject([{ who: me }, { who: colleague }])
})

test('the same sum in a form that was opened later is another one, and the first is named', async () => {
  fates = ['never arrived']
  await press(deeds.transfer.book())
  // It was slow, not lost.
  write('transfer')
  // The form opened later doesn't pass the first transfer off as its own: this press fails and
  // names it, and the next one books.
  expect(await press(deeds.transfer.book(2))).toBe(false)
  expect(useDeviceStore().notifications.at(-1)?.text).toMatch(/Касса → Сейф, 617,25/)
  expect(await press(deeds.transfer.book(2))).toBe(true)
  expect(history).toHaveLength(2)
})

test.each([
  ['was taken back already', true, true],
  ["can't be taken back", false, false],
])('a payment that %s', async (_, isDeleted, isDone) => {
  const payment = { id: 70, type: 'exp', isDeleted: false } as never
  // Ids 130 to 71 fill the first page of 50 and ten places of the second, so payment 70 is found
  // only if `isTakenBack` reads on.
  const newer = Array.from({ length: 60 }, (_, index) => ({ id: 130 - index, type: 'exp' }))
  const rows = [...newer, { id: 70, type: 'exp', isDeleted }]
  vi.stubGlobal('fetch', async (url: string, { body }: RequestInit) => {
    // The deletion is refused in both cases; the row's `isDeleted` alone decides the outcome.
    if (url.endsWith('/delete')) return new Response('{}', { status: 422 })
    const { skip, limit } = JSON.parse(String(body)) as { skip: number; limit: number }
    return new Response(JSON.stringify(rows.slice(skip, skip + limit)))
  })
  expect(await press(deletePayment(1, payment))).toBe(isDone)
})
