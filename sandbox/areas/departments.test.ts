// @vitest-environment node
import { afterAll, beforeAll, expect, it } from 'vitest'
import { db } from '../state.ts'
import { startSandbox } from '../testing.ts'

/**
 * The sandbox runs on the same state that db() returns here, so the test can change records
 * directly between requests.
 */
let sandbox: Awaited<ReturnType<typeof startSandbox>>
beforeAll(async () => {
  sandbox = await startSandbox()
})
afterAll(() => sandbox.close())

it('keeps a department that something is made in, and a table that guests were promised', async () => {
  const owner = await sandbox.signIn('owner')
  const path = '/api/cafe/1/settings/terminal/department'
  // Gives the text of the refusal, or undefined when the request went through; the last check
  // relies on that.
  const refusal = async (deed: string, form: object) =>
    (await owner.post(`${path}/${deed}`, form)).body.error?.message
  const { department } = (await owner.get(path)).body
  const [hall, terrace] = department
  expect(await refusal('delete', { id: hall.id })).toContain('есть гости')
  // Table 7 is booked for the evening.
  const tiles = hall.tiles.filter(({ id }: { id: number }) => id !== 7)
  // A tile left out of the form counts as removed, so sending the hall without table 7 meets its
  // confirmed booking.
  expect(await refusal('update', { ...hall, tiles })).toContain('бронь: Румянцева')
  const menu = db().menuPositions.find(({ id }) => id === 101)!
  Object.assign(terrace, { name: 'Двор', tiles: [] })
  // Guests, bookings and receipts are checked before the menu, so they are cleared to let the menu
  // position be the reason.
  db().bookings = []
  db().guests = []
  db().receipts = []
  menu.departmentIds = [terrace.id]
  expect(await refusal('delete', { id: terrace.id })).toContain(menu.name)
  menu.departmentIds = []
  expect(await refusal('delete', { id: terrace.id })).toBeUndefined()
})
