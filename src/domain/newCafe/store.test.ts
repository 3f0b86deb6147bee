/*
 * Runs the wizard's store against a small server in memory, from the form through the request to
 * the cafes that are left behind. The server's state and the store's form are shared by the tests,
 * so both are put back before each one.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { makeNewCafeForm } from './records'
import { useNewCafeStore } from './store'

/** The service: founds what it is sent, and may lose its answer on the way. */
const server = { cafes: [{ id: 1, cafeName: 'Дом', ltd: 'Дом' }], posts: 0, fails: '' }
// The order counts: a refusal returns before the cafe is added, while a lost answer throws after
// it, so the cafe exists although the request fails.
vi.stubGlobal('fetch', async (url: string, { body }: { body?: string }) => {
  if (url.endsWith('/api/cafe')) return Response.json(server.cafes)
  if (url.endsWith('/api/cafe/new')) return Response.json({ userCompany: [{ id: 7, name: 'ИП' }] })
  server.posts++
  if (server.fails === 'refused') return Response.json({}, { status: 422 })
  const { cafeName, internalName } = JSON.parse(body!) as Record<string, string>
  server.cafes.push({ id: server.cafes.length + 1, cafeName: cafeName!, ltd: internalName! })
  if (server.fails === 'lost') throw new TypeError('Failed to fetch')
  return Response.json({})
})

const form = { legalEntityId: [7, 0], cafeName: 'Дом', internalName: 'Дом' }
beforeEach(() => {
  vi.useFakeTimers()
  // The cafe that stays has the same names as the form, so a matching name alone doesn't show that
  // the new one was founded.
  Object.assign(server, { cafes: server.cafes.slice(0, 1), posts: 0, fails: '' })
  useNewCafeStore().clearState()
  useNewCafeStore().cafe = makeNewCafeForm(form)
})

/** The outcome, however long the press stays busy. */
async function create(): Promise<unknown> {
  // The failure is caught before the clock moves, so a rejection meanwhile isn't left unhandled.
  const outcome = useNewCafeStore()
    .createNewCafe()
    .catch((failure: Error) => failure)
  await vi.advanceTimersByTimeAsync(5000)
  return outcome
}

test('a cafe whose answer was lost is founded once, though one of that name was there', async () => {
  server.fails = 'lost'
  expect(await create()).toBeUndefined()
  expect(server.cafes).toHaveLength(2)
  // The next wizard founds the next one.
  server.fails = ''
  await create()
  expect(server.cafes).toHaveLength(3)
})

test('a refused cafe is sent again', async () => {
  server.fails = 'refused'
  expect(await create()).toMatchObject({ status: 422 })
  server.fails = ''
  await create()
  expect([server.posts, server.cafes.length]).toEqual([2, 2])
})

test('the form outlives the way to a legal entity and back, but no other', async () => {
  const store = useNewCafeStore()
  // A remembered step makes begin keep the form and forget the step, so the second begin below
  // clears it.
  store.changeStep('cafe-new-entity')
  store.begin()
  store.cafe.legalEntityId = [7, 9]
  await store.getState()
  // 9 was removed on the way.
  expect(store.cafe).toMatchObject({ cafeName: 'Дом', legalEntityId: [7, 0] })
  expect(store.isChanged()).toBe(true)
  store.begin()
  expect(store.isChanged()).toBe(false)
})

test('the only legal entity is chosen at once, which nobody is asked about when he leaves', async () => {
  const store = useNewCafeStore()
  // The form from beforeEach already has 7. Cleared, it has one open row, [0], which getState
  // turns into [7] and then takes as the untouched state.
  store.clearState()
  await store.getState()
  expect([store.cafe.legalEntityId, store.isChanged()]).toEqual([[7], false])
})
