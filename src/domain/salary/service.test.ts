/*
 * Tests paying a salary against a pretended server that keeps a history and can lose an answer
 * after booking. `fate` decides what becomes of a write, `history` is what was really booked, and
 * `questions` collects what the user was asked, with `answer` as his reply. A test sets these,
 * presses, and then compares the balance and the length of the history. Time is faked, so waits
 * end only when the timers are run.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { answerQuestions, type Question } from '@/core/ask'
import { notify } from '@/core/device/notify'
import { DoneBefore } from '@/core/once'
import { useUserStore } from '@/core/session/user'
import { makeUserProfile } from '@/core/session/records'
import { bookSalary, isPaymentWanted, type SalaryDeed } from './service'
import { useSalaryStore } from './store'

const deed: SalaryDeed = {
  cafeId: 1,
  userId: 2,
  type: 'payment',
  amount: 617.25,
  withdrawFrom: 3,
  comment: '',
}

/** A server that books what reaches it; each write is answered, refused or lost on one of two ways. */
let history: { id: number; type: string; amount: number; comment: null; createdUserId: number }[]
let fate: 'answered' | 'refused' | 'lost before' | 'lost after' | 'gateway'
let isLineDown: boolean
/**
 * The debt starts at 3000 and payments are negative: after the first -617.25 it is 2382.75.
 */
const owed = () => history.reduce((debt, { amount }) => debt + amount, 3000)
/**
 * The newest entry comes first, so history[0] is the last one booked. User 1 is the one signed in;
 * another id makes it a colleague's payment.
 */
const book = (amount: number, createdUserId = 1) =>
  history.unshift({ id: history.length + 1, type: 'payment', amount, comment: null, createdUserId })

vi.stubGlobal('fetch', async (url: string, { body }: RequestInit) => {
  if (isLineDown) throw new TypeError('Failed to fetch')
  if (url.endsWith('/detail')) {
    // The last day asked for is over as it begins, by the clocks of the cafe.
    const { to } = JSON.parse(String(body)) as { to: string }
    // It is 04:00 on 6 March in that zone, so a period up to 6 March shows nothing and one up to 7
    // March shows all. The balance is told either way.
    const isShown = Date.parse(`${to}T00:00:00+10:00`) > Date.now()
    return Response.json({ salaryHistory: isShown ? history : [], salaryBalance: owed() })
  }
  if (fate === 'refused') return new Response('{}', { status: 422 })
  // A lost answer and a 504 come after the booking, so the sender sees a failure though the money
  // is in the history.
  if (fate !== 'lost before') book(-(JSON.parse(String(body)) as SalaryDeed).amount)
  if (fate === 'answered') return Response.json({})
  // Nobody can look for it either.
  isLineDown = true
  if (fate === 'gateway') return new Response('{}', { status: 504 })
  throw new TypeError('Failed to fetch')
})

let questions: Question[]
let answer: boolean
answerQuestions(async (question) => {
  questions.push(question)
  return answer
})

beforeEach(() => {
  // The evening in Moscow is the next morning in a cafe in Vladivostok.
  vi.useFakeTimers({ now: Date.UTC(2027, 2, 5, 18) })
  useUserStore().user = makeUserProfile({ id: 1, userId: 1 })
  history = []
  // The same sum was paid before: it mustn't be taken for the new payment.
  book(-617.25)
  fate = 'answered'
  isLineDown = false
  questions = []
  answer = true
})

/**
 * The failure is caught at once and returned as a value, so it isn't unhandled while the timers
 * run. The line is up again afterwards, ready for the next press.
 */
async function press(sent = deed, openedAt = 0, debt = 0) {
  const outcome = bookSalary(sent, { openedAt, debt }).catch((failure: unknown) => failure)
  await vi.runAllTimersAsync()
  isLineDown = false
  return outcome
}

test.each(['refused', 'lost before', 'lost after', 'gateway'] as const)(
  'a payment that was %s is booked once by the next press',
  async (first) => {
    fate = first
    expect(await press()).toBeInstanceOf(Error)
    fate = 'answered'
    // 3000 - 617.25 - 617.25, whether the first press had booked the payment or the second one
    // did.
    expect(await press()).toBe(1765.5)
    expect(history).toHaveLength(2)
    // Whoever pays the same sum again means it.
    await press()
    expect(history).toHaveLength(3)
    expect(questions).toEqual([])
  },
)

test('a payment that stands in the history without its sign is booked once', async () => {
  fate = 'lost after'
  await press()
  history[0]!.amount *= -1
  fate = 'answered'
  await press()
  expect(history).toHaveLength(2)
})

// A new sum or a later opening makes it another payment. The first try only reports the earlier
// one and books nothing; the next try books.
test.each([
  ['another sum', { ...deed, amount: 900 }, 0],
  ['the same sum in a form that was opened later', deed, 1000],
])('after a lost answer %s is paid once the user knows of the first', async (_name, next, at) => {
  fate = 'lost after'
  await press()
  fate = 'answered'
  expect(await press(next, at)).toBeInstanceOf(DoneBefore)
  expect(history).toHaveLength(2)
  await press(next, at)
  expect(history).toHaveLength(3)
})

test('what a colleague has paid doesn’t count as mine, and a paid debt is asked about', async () => {
  history = []
  const whole = { ...deed, amount: 3000 }
  fate = 'lost before'
  await press(whole)
  book(-3000, 5)
  fate = 'answered'
  answer = false
  // The colleague's 3000 has brought the debt to 0, so the press asks, and the refusal leaves one
  // entry.
  expect(await press(whole)).toBe(false)
  expect(history).toHaveLength(1)
  expect(questions).toMatchObject([
    { title: expect.stringMatching(/3\s000,00/), text: expect.stringMatching(/ 0,00/) },
  ])
  answer = true
  expect(await press(whole)).toBe(-3000)
  expect(await press({ ...whole, amount: 500 })).toBe(-3500)
  // The balance was -3000 before these 500; the text names it as the employee's own debt, without
  // the minus.
  expect(questions.at(-1)?.text).toMatch(/^Долг сотрудника сейчас 3\s000,00/)
  // A fine is no payment.
  expect(await press({ ...whole, type: 'penalty' })).toBe(-6500)
  // One question was refused and two were agreed to; the fine added none.
  expect(questions).toHaveLength(3)
})

test('asks when somebody else has paid a part of the debt since it was shown', async () => {
  history = []
  const half = { ...deed, amount: 1500 }
  book(-1500, 2)
  answer = false
  // A failed press doesn't count as having seen it.
  fate = 'refused'
  await press(half, 0, 3000)
  fate = 'answered'
  // 1500 isn't beyond the debt that is left. What calls for the question is that the form showed
  // 3000.
  expect(await press(half, 0, 3000)).toBe(false)
  expect(questions.at(-1)).toMatchObject({ text: expect.stringMatching(/1\s500,00/) })
  questions = []
  // He has seen it now.
  expect(await press(half, 0, 1500)).toBe(0)
  expect(questions).toEqual([])
})

test('two who pay in the same moment both learn that it was twice', async () => {
  const whole = { ...deed, amount: owed() }
  const danger = vi.spyOn(notify, 'danger')
  const paying = useSalaryStore().book(whole, { openedAt: 0, debt: 0 })
  // Booked before the timers run, while the first payment is still on its way. Both together leave
  // 2382.75 - 2 * 2382.75 = -2382.75, the sum in the warning.
  book(-whole.amount, 2)
  await vi.runAllTimersAsync()
  expect(await paying).toBe(true)
  expect(danger.mock.calls.flat().join()).toMatch(/2\s382,75/)
  danger.mockClear()
  // Who has meant to pay more isn't told of himself.
  await Promise.all([
    useSalaryStore().book(whole, { openedAt: 1, debt: 0 }),
    vi.runAllTimersAsync(),
  ])
  expect(danger).not.toHaveBeenCalled()
})

test('the budget pays beyond a debt only when that is meant, or nobody can tell', async () => {
  const place = { cafeId: 1, userId: 2 }
  answer = false
  expect(await isPaymentWanted(place, 2382.75)).toBe(true)
  // One hundredth above the debt is enough to ask, and the answer is no.
  expect(await isPaymentWanted(place, 2382.76)).toBe(false)
  isLineDown = true
  // The answer is still set to no, so true shows that it didn't depend on a question.
  expect(await isPaymentWanted(place, 5000)).toBe(true)
})
