import { withDefaults } from '@/core/records'
import { newUuid } from '@/core/uuid'

/** One row of the reward from sales. */
export interface RewardStep {
  type: string
  fromSum: number | null
  amount: number | null
  amountType: string
  _id: string
  _undeletable: boolean
  _isValid: boolean
  _new: boolean
  [member: string]: unknown
}

export function makeRewardStep(source?: object): RewardStep {
  return {
    type: 'shift',
    fromSum: null,
    amount: null,
    amountType: 'percent',
    _id: newUuid(),
    _undeletable: false,
    _isValid: true,
    _new: false,
    ...source,
  }
}

/** How a role is paid. */
export interface RewardRule {
  fixedRateType: string | null
  fixedRateAmount: number | null
  reward: RewardStep[]
  excludesMenu: unknown[]
  excludesMenuFolder: unknown[]
  includesMenuFolder: unknown[]
  fixedRate: boolean
  salesReward: boolean
}

export function makeRewardRule(source?: Partial<RewardRule> | null): RewardRule {
  const rule = withDefaults<RewardRule>(
    source,
    {
      fixedRateType: null,
      fixedRateAmount: null,
      reward: [],
      excludesMenu: [],
      excludesMenuFolder: [],
      includesMenuFolder: [],
      fixedRate: true,
      salesReward: true,
    },
    { keep: ['fixedRate', 'salesReward'] },
  )
  return { ...rule, reward: rule.reward.map(makeRewardStep) }
}

export function isValidRewardRule(rule: RewardRule): boolean {
  return rule.reward.every((step) => step._isValid)
}
