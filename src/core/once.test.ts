/*
 * Drives `makeOnce`, `moveOnce` and `gone` against a small server in memory. A deed built by
 * `create` goes through `request`, which takes the next fate from `fates` and decides whether a
 * row is written and what the caller hears; the looks before and after it read `rows`, or `list`
 * where a test sets one. Time is faked, so a press ends only as `press` or the test itself moves
 * the clock. Tests judge by three things: the outcome, the rows left at the server and the notices
 * shown.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { answerQuestions } from './ask'
import { useDeviceStore } from './device/store'
import { HttpFailure } from './http/exchange'
import { holds } from './mergeChanges'
import { gone, makeOnce, moveOnce } from './once'
import { wait } from './sure'

interface Row {
  id: number
  name: string
  price?: number
  by?: string
  /** Which opening of the form it comes from. */
  form?: number
}

/** What the server holds, and what becomes of the next answers. */
let rows: Row[]
/**
 * Used up from the front, one for each request; an empty queue means "ok". "lost" and 502 write
 * the row and then fail, "late" fails at once and writes 13 s afterwards, 422 writes nothing.
 */
let fates: ('ok' | 'lost' | 'never arrived' | 'late' | 'sent twice' | 502 | 422)[]
/**
 * Counts up and is never reset: `once.ts` keeps open requests in a map of the module, so under a
 * shared name a test would recall what a former one left unanswered.
 */
let nextKind = 0
/** What the list answers; without it, all rows. */
let list: (() => Promise<Row[]>) | undefined

/**
 * Returns the new length, which is also the new row's id as long as ids run from 1 without gaps;
 * `create` picks the row by it.
 */
const books = (row: Omit<Row, 'id'>) => rows.push({ id: rows.length + 1, ...row })

async function request<T>(work: () => T): Promise<T> {
  const fate = fates.shift() ?? 'ok'
  if (fate === 422) throw new HttpFailure('Имя занято', 422)
  if (fate === 'sent twice') {
    work()
    await wait(1500)
    return work()
  }
  if (fate === 'late') setTimeout(work, 13_000)
  else if (fate !== 'never arrived') {
    const answer = work()
    if (fate === 'ok') return answer
  }
  if (fate === 502) throw new HttpFailure('Произошла ошибка', 502)
  throw new HttpFailure('Нет соединения', undefined, { hasTimedOut: fate === 'late' })
}

/**
 * A deed without a price matches a row of any price, since `holds` passes over what is undefined.
 * `form` isn't compared at all, so rows from two openings of a form look alike.
 */
const create = (isMovement = false) =>
  (isMovement ? moveOnce : makeOnce)(
    `kind ${nextKind++}`,
    (_cafe: number, sent: Omit<Row, 'id'>) => request(() => rows[books(sent) - 1]!),
    {
      rows: async () => list?.() ?? [...rows],
      isLike: (row, _, sent) =>
        holds(row, { name: sent.name, price: sent.price }) &&
        (!isMovement || (row.by ? row.by === 'me' : 'perhaps')),
      called: (_, { name }) => name,
      answer: (row) => row,
    },
  )

beforeEach(() => {
  vi.useFakeTimers()
  // Whatever else the server is asked.
  vi.stubGlobal('fetch', async () => Response.json({ id: 1 }))
  rows = []
  fates = []
  list = undefined
})
afterEach(() => {
  vi.useRealTimers()
  vi.unstubAllGlobals()
})

/** The outcome, however long the press stays busy. */
async function press<T>(work: Promise<T>): Promise<T | Error> {
  // Caught before the clock moves, or a failure on the way would count as an unhandled rejection.
  const outcome = work.catch((failure: Error) => failure)
  // Outlasts the 20 s after which `nameTwins` looks for doubles, so that its notice is there when
  // a test reads them.
  await vi.advanceTimersByTimeAsync(40_000)
  return outcome
}
const notices = () => useDeviceStore().notifications.map(({ text }) => text)

it.each(['lost', 502, 'late'] as const)(
  'takes a deed for done that is there, though its answer was "%s"',
  async (fate) => {
    fates = [fate]
    expect(await press(create()(1, { name: 'Чай' }))).toEqual({ id: 1, name: 'Чай' })
    expect(rows).toHaveLength(1)
    expect(notices()).toEqual([])
  },
)

it('sends again what never arrived, with the next press', async () => {
  const deed = create()
  fates = ['never arrived']
  expect(await press(deed(1, { name: 'Чай' }))).toMatchObject({ message: 'Нет соединения' })
  expect(notices()).toEqual(['Нет соединения'])
  await press(deed(1, { name: 'Чай' }))
  expect(rows).toHaveLength(1)
})

it('sends what was typed anew after a refusal', async () => {
  const deed = create()
  fates = [422]
  expect(await press(deed(1, { name: 'Чай' }))).toMatchObject({ status: 422 })
  await press(deed(1, { name: 'Кофе' }))
  expect(rows).toEqual([{ id: 1, name: 'Кофе' }])
})

// The first row is ruled out by its mark, the second by its price of 3. So the lost request has
// left nothing, and the next press adds the third row.
it('takes none for its own that was there before or holds something else', async () => {
  books({ name: 'Весна', price: 10 })
  const deed = create()
  fates = ['never arrived']
  const first = deed(1, { name: 'Весна', price: 10 })
  books({ name: 'Весна', price: 3 })
  expect(await press(first)).toBeInstanceOf(HttpFailure)
  await press(deed(1, { name: 'Весна', price: 10 }))
  expect(rows.map(({ price }) => price)).toEqual([10, 3, 10])
})

it('sends nothing over a record that turns out to be there, if its form was changed since', async () => {
  const deed = create()
  fates = ['late']
  const first = deed(1, { name: 'Чай' }).catch(() => {})
  // The server gets to it when nobody looks any more.
  rows.push = () => 0
  await vi.advanceTimersByTimeAsync(30_000)
  await first
  // A fresh array has its own `push` again. Id 5 wasn't among the marks before the first request,
  // so the row counts as what that one left; the changed name then makes it `DoneBefore` instead
  // of an answer.
  rows = [{ id: 5, name: 'Чай' }]
  expect(await press(deed(1, { name: 'Чай чёрный' }))).toMatchObject({
    name: 'DoneBefore',
    row: { id: 5 },
  })
  expect(notices().at(-1)).toContain('Чай')
  expect(rows).toHaveLength(1)
})

it.each([
  ['mine', 'me', { id: 1 }],
  ["a colleague's", 'somebody', { message: 'Нет соединения' }],
])('takes a like movement for done only when it is %s', async (_, by, outcome) => {
  fates = ['never arrived']
  const first = create(true)(1, { name: 'Выплата' })
  // Lets the look before the request see an empty list. Booked any sooner, the row would be known
  // already and never be taken for the deed.
  await vi.advanceTimersByTimeAsync(0)
  books({ name: 'Выплата', by })
  expect(await press(first)).toMatchObject(outcome)
})

// The row bears no `by`, so `isLike` says "perhaps". A yes forgets the request and runs the deed
// anew, which makes two rows; a no resolves without an answer and leaves one.
it.each([
  [true, 2],
  [false, 1],
])('asks once where the server names nobody; "again" is %s', async (isAgain, count) => {
  const asked = vi.fn(async () => isAgain)
  answerQuestions(asked)
  fates = ['lost']
  await press(create(true)(1, { name: 'Депозит' }))
  expect(asked).toHaveBeenCalledOnce()
  expect(rows).toHaveLength(count)
})

it('takes no other deed for done by a "no" to the former one', async () => {
  const deed = create(true)
  answerQuestions(async () => false)
  fates = ['never arrived']
  await press(deed(1, { name: 'Депозит, 500' }))
  books({ name: 'Депозит, 500' })
  // The question names the deed of 500, so the no settles only that one. The press for 300 fails
  // as not sent, and the one after it finds nothing open and books.
  expect(await press(deed(1, { name: 'Депозит, 300' }))).toBeInstanceOf(Error)
  await press(deed(1, { name: 'Депозит, 300' }))
  expect(rows.map(({ name }) => name)).toEqual(['Депозит, 500', 'Депозит, 300'])
})

it('remembers a movement over a reload, and other deeds for as long as the page stands', async () => {
  const deed = create(true)
  fates = ['never arrived']
  await press(deed(1, { name: 'Выплата', by: 'me' }))
  expect(Object.keys(localStorage).filter((key) => key.startsWith('kept/'))).toHaveLength(1)
  await press(deed(1, { name: 'Выплата', by: 'me' }))
  expect(Object.keys(localStorage).filter((key) => key.startsWith('kept/'))).toHaveLength(0)
})

it('names what a slow server has done twice', async () => {
  const deed = create()
  fates = ['never arrived']
  await press(deed(1, { name: 'Чай' }))
  const second = deed(1, { name: 'Чай' })
  await vi.advanceTimersByTimeAsync(0)
  // Plays the first request, reaching the server after the second press has looked. Two like rows
  // then stand against one press that was done.
  books({ name: 'Чай' })
  await press(second)
  expect(notices().at(-1)).toContain('дважды')
})

it('names what a browser has sent twice by itself', async () => {
  fates = ['sent twice']
  await press(create(true)(1, { name: 'Выплата', by: 'me' }))
  expect(notices().at(-1)).toContain('дважды')
})

// Both go to one cafe, so the second waits for the first. Outside of movements a "perhaps" doesn't
// count as a twin, or two different pictures would be reported as one done twice.
it('takes no picture for the twin of another one, which nobody can compare', async () => {
  const send = async (_cafe: number, name: string) => {
    books({ name })
    await wait(1500)
  }
  const add = makeOnce('picture', send, {
    rows: async () => [...rows],
    isLike: () => 'perhaps',
    called: (_, name) => name,
  })
  await Promise.all([add(1, 'hall.png'), press(add(1, 'bar.png'))])
  expect(rows).toHaveLength(2)
  expect(notices()).toEqual([])
})

it.each([
  ['answers 500', () => Promise.reject(new HttpFailure('Произошла ошибка', 500))],
  ['never answers', () => new Promise<Row[]>(() => {})],
])('books while the list %s, and asks before it books again', async (_, answer) => {
  const asked = vi.fn(async () => false)
  answerQuestions(asked)
  list = answer
  const deed = create(true)
  const first = deed(1, { name: 'Депозит' })
  // As long as `marksBefore` waits for a list before it asks whether there is a line at all; the
  // deed must be out by then, though no marks were read.
  await vi.advanceTimersByTimeAsync(3000)
  expect(rows).toHaveLength(1)
  await press(first)
  fates = ['lost']
  // The row was written, but neither the answer nor the list can show it. The press fails without
  // a question, and only the next one, finding the request still open, asks.
  expect(await press(deed(1, { name: 'Депозит' }))).toBeInstanceOf(HttpFailure)
  expect(asked).not.toHaveBeenCalled()
  await press(deed(1, { name: 'Депозит' }))
  expect(asked).toHaveBeenCalledOnce()
  expect(rows).toHaveLength(2)
})

// The failure has no status, as without a line, but the profile still answers through the stubbed
// `fetch`. That lets the deed go out with no marks known.
it('books while the list alone breaks off', async () => {
  list = async () => Promise.reject(new HttpFailure('Нет соединения'))
  await press(create(true)(1, { name: 'Депозит' }))
  expect(rows).toHaveLength(1)
})

const failing = (after: number, failure: Error) => async () => {
  await wait(after)
  throw failure
}

// Here the profile fails along with the list, so `marksBefore` throws before anything is
// remembered or sent. Nothing is open when the line is back, and the third press books without a
// question.
it.each([
  ['breaks off', 0, new TypeError('Failed to fetch')],
  ['hangs', 15_000, new DOMException('', 'AbortError')],
])('asks about nothing that was pressed while the line %s', async (_, after, failure) => {
  if (after) vi.spyOn(AbortSignal, 'timeout').mockReturnValue(AbortSignal.abort())
  vi.stubGlobal('fetch', failing(after, failure))
  books({ name: 'Депозит' })
  const asked = vi.fn(async () => false)
  answerQuestions(asked)
  const deed = create(true)
  list = failing(after, new HttpFailure('Нет соединения', undefined, { hasTimedOut: after > 0 }))
  fates = ['never arrived']
  expect(await press(deed(1, { name: 'Депозит' }))).toBeInstanceOf(HttpFailure)
  expect(await press(deed(1, { name: 'Депозит' }))).toBeInstanceOf(HttpFailure)
  list = undefined
  fates = []
  await press(deed(1, { name: 'Депозит' }))
  expect(asked).not.toHaveBeenCalled()
  expect(rows).toHaveLength(2)
})

// The marks come after 5 s, past the 3 s of patience. The profile, asked only then, would answer
// at 8 s, so the marks still win and the deed is sent with them.
it('books with a server that takes 5 s for each answer', async () => {
  const slowly = async <T>(answer: T) => {
    await wait(5000)
    return answer
  }
  vi.stubGlobal('fetch', () => slowly(Response.json({ id: 1 })))
  list = () => slowly([...rows])
  await press(create(true)(1, { name: 'Депозит' }))
  expect(rows).toHaveLength(1)
})

it('takes no row for its own that may have been there before', async () => {
  books({ name: 'Чай' })
  const asked = vi.fn(async () => true)
  answerQuestions(asked)
  list = async () => Promise.reject(new HttpFailure('', 500))
  fates = ['never arrived']
  // Sent while the list fails, so its marks are unknown. The old row matches fully, yet without
  // marks that is only a "perhaps": the user is asked, and the yes books a second one.
  const work = create()(1, { name: 'Чай' })
  await vi.advanceTimersByTimeAsync(0)
  list = undefined
  await press(work)
  expect(asked).toHaveBeenCalledOnce()
  expect(rows).toHaveLength(2)
})

it.each([
  ['two equal ones that were both wanted', ['Чай', 'Чай']],
  ['another one after the first was given up', ['Кофе']],
])('says nothing of %s', async (_, wanted) => {
  const deed = create()
  fates = ['never arrived']
  await press(deed(1, { name: 'Чай' }))
  // Awaited without moving the clock, so that both presses fall within the 20 s of `nameTwins`. It
  // counts the second as done too: two like rows against two presses are no double.
  for (const [form, name] of wanted.entries()) await deed(1, { name, form })
  // Nothing is pressed here; it only lets the 40 s pass in which a notice could come.
  await press(Promise.resolve())
  expect(rows).toHaveLength(wanted.length)
  expect(notices().filter((text) => text.includes('дважды'))).toEqual([])
})

// Each attempt takes one failure off the list, and an empty list means success. A 404 ends it as
// done, a failure without a status is tried again, and a 409 is thrown after one attempt.
it.each([
  ['gone already', [new HttpFailure('Не найдено', 404)], undefined, 1],
  ['lost on its way', [new HttpFailure('Нет соединения')], undefined, 2],
  ['done, and its answer lost', [new HttpFailure(''), new HttpFailure('', 404)], undefined, 2],
  ['refused', [new HttpFailure('Занято', 409)], 'Занято', 1],
])('a removal that is %s', async (_, failures, message, times) => {
  const send = vi.fn(async () => {
    const failure = failures.shift()
    if (failure) throw failure
  })
  const outcome = await press(gone(send)())
  expect((outcome as Error | undefined)?.message).toBe(message)
  expect(send).toHaveBeenCalledTimes(times)
})
