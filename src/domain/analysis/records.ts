import { roundTo, sumOf } from '@/core/format/money'
import { parseDecimal } from '@/core/format/numbers'
import { formatFullName } from '@/core/format/text'

type AbcClass = 'A' | 'B' | 'C'

/** What one price-list position has sold. */
export interface AbcXyzRow {
  id: number
  priceTypeId: number
  positionName: string
  priceMenu: number
  count: number
  payedSum: number
  /** Percent of all revenue. */
  revenueShare: number
  revenueShareTotal: number
  /** By turnover. */
  abcTotal: AbcClass
  /** By quantity. */
  abcAmount: AbcClass
}

/** As the server names its fields. */
export interface AbcXyzAnswer {
  id: number
  price_type_id: number
  position_name: string
  price_menu: number
  count: number
  payed_sum: number
  revenue_share: number
  revenue_share_total: number
  abc_total: AbcClass
  abc_amount: AbcClass
}

export const makeAbcXyzRow = (answer: AbcXyzAnswer): AbcXyzRow => ({
  id: answer.id,
  // Figures may come as texts.
  priceTypeId: Number(answer.price_type_id),
  positionName: answer.position_name,
  priceMenu: Number(answer.price_menu),
  count: Number(answer.count),
  payedSum: Number(answer.payed_sum),
  revenueShare: Number(answer.revenue_share),
  revenueShareTotal: Number(answer.revenue_share_total),
  abcTotal: answer.abc_total,
  abcAmount: answer.abc_amount,
})

/** How lately, how often and for how much a client has come; the scores go from 1, the best, to 3. */
export interface RfmClient {
  id: number
  fullName: string
  lastVisitAt: string
  /** None for visits of which only the number is known. */
  daysAfterLastVisit: number | null
  numberOfVisits: number
  /** All that the client has paid. */
  averageBillSum: number
  R: number
  F: number
  M: number
  rfm: string
}

export interface RfmAnswer {
  id: number
  first_name: string
  middle_name: string
  last_name: string
  last_visit_at: string
  days_after_last_visit: number | null
  number_of_visits: number
  average_bill_sum: number
  r: number
  f: number
  m: number
  rfm: string
}

export const makeRfmClient = (answer: RfmAnswer): RfmClient => ({
  id: answer.id,
  fullName: formatFullName(answer.first_name, answer.middle_name, answer.last_name).trim(),
  lastVisitAt: answer.last_visit_at,
  daysAfterLastVisit: parseDecimal(answer.days_after_last_visit),
  numberOfVisits: Number(answer.number_of_visits),
  averageBillSum: Number(answer.average_bill_sum),
  R: Number(answer.r),
  F: Number(answer.f),
  M: Number(answer.m),
  rfm: answer.rfm,
})

/** An advertising campaign, and what the clients whom it brought have paid. */
export interface Campaign {
  id: number
  name: string
  dateStart: string
  /** Months. */
  duration: number
  budget: number
  description: string
  /** Sums by the title of their column, in the server's order. */
  stats: ReadonlyMap<string, number>
  totalAmount: number
}

export interface CampaignAnswer {
  id: number
  name: string
  date_start: string
  duration: number
  budget: number
  description: string
}

export interface CohortAnswer {
  conversion_of_sources?: CampaignAnswer[]
  cohort_stats?: { conversion_id: number; cohort?: CohortSum[] }[]
}

interface CohortSum {
  date?: string | null
  sum: number | string
}

/** The campaigns by id, each with its sums. */
export function campaignsOf(answer: CohortAnswer): Campaign[] {
  const { conversion_of_sources: sources, cohort_stats: stats } = answer
  const byId = new Map((sources ?? []).map((source) => [Number(source.id), source]))
  return [...byId.values()]
    .sort((a, b) => a.id - b.id)
    .map((source) => {
      const sums: CohortSum[] = []
      for (const { conversion_id: id, cohort } of stats ?? []) {
        // Of several lists for one campaign those after the first dated one don't count.
        const isComplete = sums.some(({ date }) => date)
        if (Number(id) === Number(source.id) && !isComplete) sums.push(...(cohort ?? []))
      }
      return makeCampaign(source, sums)
    })
}

const makeCampaign = (source: CampaignAnswer, sums: CohortSum[]): Campaign => ({
  id: Number(source.id),
  name: source.name,
  dateStart: source.date_start,
  duration: source.duration,
  budget: source.budget,
  description: source.description,
  stats: new Map(sums.flatMap(({ date, sum }) => (date ? [[date, Number(sum)] as const] : []))),
  // What has no date has a place in no column, but was paid all the same.
  totalAmount: sumOf(sums, ({ sum }) => Number(sum)),
})

/** The titles of the list's columns: the last six dates of the campaign that has the most. */
export function columnsHeaders(campaigns: readonly Campaign[]): string[] {
  const longest = campaigns.reduce<Campaign | undefined>(
    (most, one) => (one.stats.size > (most?.stats.size ?? 0) ? one : most),
    undefined,
  )
  return [...(longest?.stats.keys() ?? [])].slice(-6)
}

/** What the campaign brought under a title of `columnsHeaders`, without kopecks. */
export const getAmountByIndex = ({ stats }: Campaign, date: string) =>
  roundTo(stats.get(date) ?? 0, 0)

/** What is typed into the form of a new campaign. */
export interface NewCampaign {
  name: string
  date_start: string
  duration: string
  budget: string
  description: string
}

export const makeNewCampaign = (): NewCampaign => ({
  name: '',
  date_start: '',
  duration: '',
  budget: '',
  description: '',
})

/** The whole number that a text begins with: "3 months" is 3, "15 000" fifteen thousand. */
export function wholeNumber(text: string | number): number {
  const [digits = ''] = /^\s*[+-]?\d(\s*\d)*/.exec(String(text)) ?? []
  return Number(digits.replace(/\s/g, ''))
}

export const campaignBody = (typed: NewCampaign) => ({
  ...typed,
  duration: wholeNumber(typed.duration),
  budget: wholeNumber(typed.budget),
})
