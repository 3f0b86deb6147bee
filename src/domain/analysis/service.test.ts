/*
 * Sends a campaign through the store to a server that stores it but never answers the post, so its
 * id can come from the list alone.
 */
import { expect, test, vi } from 'vitest'
import { makeNewCampaign } from './records'
import { useAnalysisStore } from './store'

test('a campaign without a day, whose answer was lost, is found in the list and made once', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout'] })
  // An older one of the same content is not the one that was sent.
  const stored: object[] = [{ id: 3, name: 'Радио', duration: 0, budget: 15_000, description: '' }]
  vi.stubGlobal('fetch', async (path: string, { body }: { body: string }) => {
    if (path.endsWith('/cohort')) {
      return new Response(JSON.stringify({ conversion_of_sources: stored }))
    }
    // The server's own date comes last and replaces the empty one that was sent.
    stored.push({ id: 4, ...JSON.parse(body), date_start: '2027-03-05' })
    throw new TypeError('Failed to fetch')
  })
  const store = useAnalysisStore()
  const campaign = { ...makeNewCampaign(), name: 'Радио', budget: '15 000' }
  // Not awaited yet: the faked timeouts stand still until they are run below.
  const creating = store.addedCohort(1, campaign)
  await vi.runAllTimersAsync()
  expect(await creating).toBe(4)
  // The older campaign and one new one: the post went out once.
  expect(stored).toHaveLength(2)
  expect(store.getCohortItemById('4')).toMatchObject({ budget: 15_000 })
  vi.useRealTimers()
})
