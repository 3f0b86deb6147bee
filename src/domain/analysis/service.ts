/*
 * Asks the server for a cafe's analyses and turns the answers into the records of `./records`. The
 * cohort request serves twice: `getCohort` builds campaigns from it, and `addedCohort` searches
 * its raw rows for a campaign that was sent.
 */
import { apiPath } from '@/core/http/apiPath'
import { http } from '@/core/http/http'
import { holds } from '@/core/mergeChanges'
import { makeOnce } from '@/core/once'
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
  // An answer without `array` gives an empty list.
  const { array } = await http.get<{ array?: AbcXyzAnswer[] }>(path)
  return (array ?? []).map(makeAbcXyzRow)
}

export async function getRfm(cafeId: number) {
  return (await http.list<RfmAnswer>(apiPath`/api/cafe/${cafeId}/analysis/rfm`)).map(makeRfmClient)
}

/** Both ends empty: all that was ever paid. */
export const allTime = { from: '', to: '' }

/**
 * Hands the answer on as it came, because `addedCohort` compares rows under the server's field
 * names.
 */
const askCohort = (cafeId: number, { from, to }: Period) =>
  http.ask<CohortAnswer>(apiPath`/api/cafe/${cafeId}/analysis/cohort`, { from, to })

export const getCohort = async (cafeId: number, period: Period) =>
  campaignsOf(await askCohort(cafeId, period))

/** Nobody could remove a second one. */
export const addedCohort = makeOnce(
  'campaign',
  (cafeId: number, campaign: NewCampaign) =>
    http.post<CampaignAnswer>(
      apiPath`/api/cafe/${cafeId}/analysis/conversion/created`,
      campaignBody(campaign),
    ),
  {
    // Asks for all time, so that no chosen period narrows the rows compared.
    rows: async (cafeId: number) => (await askCohort(cafeId, allTime)).conversion_of_sources ?? [],
    // Compares with the body as it was sent, not as typed: "15 000" is looked for as 15000.
    isLike(row, _, campaign) {
      const { date_start: day, ...sent } = campaignBody(campaign)
      // Without a day it begins on the day it was made.
      return holds(row, { ...sent, date_start: day || undefined })
    },
    called: (_, { name }) => name || '?',
    // A row has the same type as the post's answer, so it can stand in for it unchanged.
    answer: (row) => row,
  },
)
