import { creatingOnce } from '@/core/creatingOnce'
import { campaignBody, type NewCampaign } from './records'
import { allTime, useAnalysisStore } from './store'

/** Makes a campaign once, also when the first answer was lost: nobody could remove the second. */
export function campaignOnce(cafeId: number) {
  const store = useAnalysisStore()
  // A form opened by its address finds no list yet, and couldn't tell an older campaign from its own.
  const listRead = store.period ?? store.getCohort(cafeId, allTime).catch(console.warn)
  let known = new Set<number>()

  async function create(campaign: NewCampaign) {
    await listRead
    known = new Set(store.cohorts.map(({ id }) => id))
    return store.addedCohort(cafeId, campaign)
  }

  return creatingOnce<NewCampaign, number>({
    create,
    async find(sent) {
      await store.getCohort(cafeId, allTime)
      const { name, duration, budget, description } = campaignBody(sent)
      return store.cohorts.find(
        (one) =>
          !known.has(one.id) &&
          one.name === name &&
          Number(one.duration) === duration &&
          Number(one.budget) === budget &&
          one.description === description,
      )?.id
    },
    // A campaign can't be changed either: what was typed since then is another one.
    change: (_, campaign) => create(campaign),
  })
}
