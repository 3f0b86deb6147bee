import { apiPath } from '@/core/http/apiPath'
import { http } from '@/core/http/http'
import type { Period } from '@/core/router/periodFromQuery'
import {
  campaignBody,
  campaignsOf,
  makeAbcXyzRow,
  makeRfmClient,
  type AbcXyzAnswer,
  type CampaignAnswer,
  type CohortAnswer,
  type NewCampaign,
  type RfmAnswer,
} from './records'

export async function getAbc(cafeId: number) {
  const path = apiPath`/api/cafe/${cafeId}/analysis/abcxyz`
  return (await http.get<{ array: AbcXyzAnswer[] }>(path)).array.map(makeAbcXyzRow)
}

export async function getRfm(cafeId: number) {
  return (await http.get<RfmAnswer[]>(apiPath`/api/cafe/${cafeId}/analysis/rfm`)).map(makeRfmClient)
}

/** Both ends empty: all that was ever paid. */
export async function getCohort(cafeId: number, { from, to }: Period) {
  const path = apiPath`/api/cafe/${cafeId}/analysis/cohort`
  return campaignsOf(await http.ask<CohortAnswer>(path, { from, to }))
}

export const addedCohort = (cafeId: number, campaign: NewCampaign) =>
  http.post<CampaignAnswer>(
    apiPath`/api/cafe/${cafeId}/analysis/conversion/created`,
    campaignBody(campaign),
  )
