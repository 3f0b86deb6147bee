/*
 * Plays a server that stores a campaign but loses its answer, and creates the same campaign twice
 * through one `campaignOnce`. The second call has to take the stored one from the list.
 */
import { expect, test, vi } from 'vitest'
import { campaignOnce } from './campaignOnce'
import { makeNewCampaign } from './records'
import { useAnalysisStore } from './store'

test('a campaign whose answer was lost is found in the list instead of being made twice', async () => {
  // An older one of the same content is not the one that was sent.
  const stored: object[] = [{ id: 3, name: 'Радио', duration: 0, budget: 15_000, description: '' }]
  let isLost = true
  vi.stubGlobal('fetch', async (path: string, { body }: { body: string }) => {
    if (path.endsWith('/cohort')) {
      return new Response(JSON.stringify({ conversion_of_sources: stored }))
    }
    // The id is worked out before the push, so the first campaign sent gets 4 and a second one
    // would get 5.
    stored.push({ id: stored.length + 3, ...JSON.parse(body) })
    if (isLost) throw new TypeError('Failed to fetch')
    return new Response(JSON.stringify(stored.at(-1)))
  })
  const create = campaignOnce(1)
  const campaign = { ...makeNewCampaign(), name: 'Радио', budget: '15 000' }
  await expect(create(campaign)).rejects.toThrow()
  // From here a repeated post would succeed, so 4 and a list of two prove that none was sent.
  isLost = false
  expect(await create(campaign)).toBe(4)
  expect(stored).toHaveLength(2)
  expect(useAnalysisStore().getCohortItemById('4')).toMatchObject({ budget: 15_000 })
})
