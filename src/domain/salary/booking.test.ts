import { beforeEach, expect, test, vi } from 'vitest'
import { useSalaryBooking } from './booking'
import type { SalaryDeed } from './service'

const deed: SalaryDeed = {
  cafeId: 1,
  userId: 2,
  type: 'payment',
  amount: 617.25,
  withdrawFrom: 3,
  comment: '',
}

/** A server that books what reaches it; each write is answered, refused or lost on one of two ways. */
let history: { id: number; type: string; amount: number }[]
let fate: 'answered' | 'refused' | 'lost before' | 'lost after' | 'gateway'

vi.stubGlobal('fetch', async (url: string, { body }: RequestInit) => {
  if (url.endsWith('/detail')) return new Response(JSON.stringify({ salaryHistory: history }))
  if (fate === 'refused') return new Response('{}', { status: 422 })
  if (fate === 'lost before') throw new TypeError('Failed to fetch')
  const { amount } = JSON.parse(String(body)) as { amount: number }
  history = [{ id: history.length + 1, type: 'payment', amount: -amount }, ...history]
  if (fate === 'gateway') return new Response('{}', { status: 504 })
  if (fate === 'lost after') throw new TypeError('Failed to fetch')
  return new Response('{}')
})

beforeEach(() => {
  // The same sum was paid before: it mustn't be taken for the new payment.
  history = [{ id: 1, type: 'payment', amount: -617.25 }]
})

test.each(['refused', 'lost before', 'lost after', 'gateway'] as const)(
  'a payment that was %s is booked once by the next press',
  async (first) => {
    const { book } = useSalaryBooking()
    fate = first
    await expect(book(deed)).rejects.toThrow()
    fate = 'answered'
    expect(await book(deed)).toEqual(deed)
    expect(history).toHaveLength(2)
    // Whoever pays the same sum again means it.
    await book(deed)
    expect(history).toHaveLength(3)
  },
)

test('after a lost answer another sum is sent only once the user knows of the first', async () => {
  const { book, findBooked } = useSalaryBooking()
  fate = 'lost after'
  await expect(book(deed)).rejects.toThrow()
  fate = 'answered'
  expect(await book({ ...deed, amount: 900 })).toEqual(deed)
  expect(history).toHaveLength(2)
  expect(await findBooked(deed)).toBeUndefined()
  expect(await book({ ...deed, amount: 900 })).toMatchObject({ amount: 900 })
  expect(history).toHaveLength(3)
})
