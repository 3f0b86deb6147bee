import { creatingOnce } from '@/core/creatingOnce'
import { campaignBody, type NewCampaign } from './records'
import { allTime, useAnalysisStore } from './store'

/** Makes a campaign once, also when the first answer was lost: nobody could remove the second. */
export function campaignOnce(cafeId: number) {
  const store = useAnalysisStore()
  const known = new Set(store.cohorts.map(({ id }) => id))
  const create = (campaign: NewCampaign) => store.addedCohort(cafeId, campaign)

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
