import { defineStore } from 'pinia'
import { shallowRef } from 'vue'
import { latest } from '@/core/http/latest'
import type { Period } from '@/core/router/periodFromQuery'
import { sameValue } from '@/core/values'
import type { Campaign, NewCampaign } from './records'
import * as service from './service'

/** The open cafe's advertising campaigns, with what they brought in the period asked for last. */
export const useAnalysisStore = defineStore(
  'analysis',
  () => {
    const cohorts = shallowRef<readonly Campaign[]>([])
    /** The period that `cohorts` counts; none before the first answer. */
    const period = shallowRef<Period>()

    const getCohortItemById = (id: unknown) => cohorts.value.find((one) => sameValue(one.id, id))

    const getCohort = latest(service.getCohort, (campaigns, _, asked) => {
      cohorts.value = campaigns
      period.value = asked
    })

    /** Resolves with the new campaign's id, as far as it is known, once the list has been read anew. */
    async function addedCohort(cafeId: number, campaign: NewCampaign): Promise<number | undefined> {
      const created: { id: number } | undefined = await service.addedCohort(cafeId, campaign)
      // The campaign stands, whether or not the list can be read now.
      await getCohort(cafeId, service.allTime).catch(console.warn)
      return created?.id
    }

    return { cohorts, period, getCohortItemById, getCohort, addedCohort }
  },
  { scope: 'cafe' },
)
