import { asMeant, withDefaults } from '@/core/records'
import { newUuid } from '@/core/uuid'

export type AmountType = 'percent' | 'sum'

/** One row of the reward from sales: from this sum on the shift earns that much. */
export interface RewardStep {
  type: string
  fromSum: number | null
  amount: number | null
  amountType: AmountType
  _id: string
  _undeletable: boolean
  _isValid: boolean
  _new: boolean
}

export function makeRewardStep(source?: Partial<RewardStep>): RewardStep {
  return {
    type: 'shift',
    fromSum: null,
    amount: null,
    amountType: 'percent',
    _isValid: true,
    ...asMeant(source ?? {}, { fromSum: 0, amount: 0 }),
    _id: source?._id || newUuid(),
    // A role may do without any step.
    _undeletable: false,
    _new: false,
  }
}

export type RateType = 'per_hour' | 'per_shift'
export const rateTypes: readonly RateType[] = ['per_hour', 'per_shift']

/** How a role is paid. */
export interface RewardRule {
  fixedRateType: RateType | null
  fixedRateAmount: number | null
  reward: RewardStep[]
  /** Positions and folders whose sales earn nothing. */
  excludesMenu: number[]
  excludesMenuFolder: number[]
  /** The other folders, each with what its own positions earn besides. */
  includesMenuFolder: { id: number; amount: number | null; amountType: AmountType }[]
  fixedRate: boolean
  salesReward: boolean
}

export function makeRewardRule(source?: Partial<RewardRule> | null): RewardRule {
  const rule = withDefaults<RewardRule>(source, {
    fixedRateType: null,
    fixedRateAmount: null,
    reward: [],
    excludesMenu: [],
    excludesMenuFolder: [],
    includesMenuFolder: [],
    fixedRate: true,
    salesReward: true,
  })
  return { ...rule, reward: rule.reward.map(makeRewardStep) }
}

/** The most that an hour, a sale or a shift earns as a sum; a percentage ends at 100. */
export const mostOf = { percent: 100, sum: 10_000_000 } as const

export const rewardRules = (amountType: AmountType) => ({
  min_value: 0,
  max_value: mostOf[amountType],
})

const isInRange = ({ amount, amountType }: { amount: number | null; amountType: AmountType }) =>
  amount === null || (Number(amount) >= 0 && Number(amount) <= mostOf[amountType])

/**
 * Whether people can be paid by the rule: a rate and each step have their amounts, a step begins
 * above the one before it, and no percentage is beyond 100. The figures are tested, since fields of
 * a closed tab aren't there, and what a step says of itself is as old as its last save.
 */
export function canPayBy(rule: RewardRule): boolean {
  const { fixedRateType, fixedRateAmount, reward, includesMenuFolder } = rule
  return (
    (!fixedRateType || (Number(fixedRateAmount) > 0 && Number(fixedRateAmount) <= mostOf.sum)) &&
    // Without an amount a step would take from the best sellers what the one before gives them.
    reward.every(({ fromSum, amount }, index) => {
      const least = Number(reward[index - 1]?.fromSum ?? -1) + 1
      return fromSum !== null && amount !== null && Number(fromSum) >= least
    }) &&
    [...reward, ...includesMenuFolder].every(isInRange)
  )
}
