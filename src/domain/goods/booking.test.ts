/*
 * Drives `bookingOnce` against a stubbed server that keeps a journal and fails in the way `line`
 * names. Each test sends once over a bad line, repairs it and sends again, then counts the
 * journal's rows.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { bookingOnce } from './booking'
import { addReceipt, type SupplyDocument } from './service'

interface Entry {
  id: number
  type: string
  createdAt: string
  from: string
  to: string
}

/** How the line fails: before the server hears of the document, or after it has booked it. */
let line: 'up' | 'lost request' | 'lost answer' | 'refused' | 'gateway'
let journal: Entry[]
let book: ReturnType<typeof bookingOnce>['book']

const trace = { type: 'supply', createdAt: '2027-03-05 10:00:00', from: 'Сад', to: 'Бар' }
const entry = () => ({ ...trace, id: journal.length + 1 })

vi.stubGlobal('fetch', async (url: string) => {
  if (url.endsWith('/stock/receipt')) return Response.json({ history: journal })
  if (line === 'refused') return Response.json({}, { status: 422 })
  // The order decides what is booked: a refusal has returned before this, a lost request skips it,
  // and a lost answer or a 504 comes after the row is in.
  if (line !== 'lost request') journal.push(entry())
  if (line === 'gateway') return Response.json({}, { status: 504 })
  if (line !== 'up') throw new TypeError('Failed to fetch')
  return Response.json({})
})
beforeEach(() => {
  // The same goods came this morning: they are no sign of this document.
  journal = [{ ...trace, id: 1 }]
  // Made anew because it remembers the unanswered document between calls.
  book = bookingOnce(1).book
})

const send = (comment = '') => book(trace, { comment } as SupplyDocument, addReceipt)

test.each(['lost request', 'lost answer', 'refused', 'gateway'] as const)(
  'a document is booked once after a %s',
  async (failure) => {
    line = failure
    await expect(send()).rejects.toThrow()
    line = 'up'
    expect(await send()).toBe(true)
    expect(journal).toHaveLength(2)
  },
)

test('a change after a lost answer is told, not booked beside it', async () => {
  line = 'lost answer'
  await expect(send()).rejects.toThrow()
  line = 'up'
  // The trace carries no comment, so the row is found, but the document booked has an empty one:
  // hence false.
  expect(await send('ещё ящик')).toBe(false)
  expect(journal).toHaveLength(2)
})
