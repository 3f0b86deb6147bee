import { makeJobRole, type JobRole, type JobRoleAnswer } from '@/core/session/records'
import { makeRewardRule, type RewardRule } from './rewards'

/** A role of one cafe: what its people may do there, and how they are paid. */
export interface Role extends JobRole {
  salary: RewardRule
}

export interface RoleAnswer extends JobRoleAnswer {
  salary?: Partial<RewardRule> | null
}

export function makeRole(source?: RoleAnswer): Role {
  const role = makeJobRole(source)
  // Saved whole, it takes back to the server what only that knows.
  return { ...source, ...role, salary: makeRewardRule(source?.salary) }
}
