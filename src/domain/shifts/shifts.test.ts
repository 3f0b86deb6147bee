/*
 * Checks that opening or closing a shift is judged by how the shift stands when its request gets
 * no answer. Only the terminal's state can be fetched here; any other request throws as a lost
 * connection does. The same deed is pressed twice for id 5: it must reject while the state is
 * unchanged and resolve once the state shows it done.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { closeCafeShift, closeUserShift, openCafeShift, openUserShift } from './shifts'

const cafe = (id: number, status: string) => ({ shiftCafe: { id, status }, shiftUser: [] })
const person = (id: number, openShift: string | null, closeShift: string | null = null) => ({
  shiftCafe: { id: 5, status: 'opened' },
  shiftUser: [{ id, userId: 2, fio: '', openShift, closeShift }],
})

beforeEach(() => void vi.useFakeTimers())
afterEach(() => vi.useRealTimers())

// In the third case shift 6 is open, so shift 5 counts as closed; in the fifth, record 5 has given
// way to 7, which counts as opened.
test.each([
  ['cafe opened', openCafeShift, cafe(4, 'closed'), cafe(5, 'opened')],
  ['cafe closed', closeCafeShift, cafe(5, 'opened'), cafe(5, 'closed')],
  ['cafe closed, and opened anew', closeCafeShift, cafe(5, 'opened'), cafe(6, 'opened')],
  ['own shift opened', openUserShift, person(5, null), person(5, '16:00')],
  ['own shift opened after an earlier one', openUserShift, person(5, '1', '2'), person(7, '3')],
  ['own shift closed', closeUserShift, person(5, '1'), person(5, '1', '2')],
])('%s without an answer: how the shift stands decides', async (_, deed, before, after) => {
  let shift: object = before
  vi.stubGlobal('fetch', async (path: string) => {
    if (path.endsWith('/terminal')) return new Response(JSON.stringify({ shift, booking: [] }))
    throw new TypeError('Failed to fetch')
  })
  // Handlers are attached before the clock moves, so a rejection during those ten seconds is
  // already caught.
  const press = async () => {
    const outcome = deed(1, 5).then(
      () => true,
      () => false,
    )
    await vi.advanceTimersByTimeAsync(10_000)
    return outcome
  }
  expect(await press()).toBe(false)
  shift = after
  expect(await press()).toBe(true)
})
