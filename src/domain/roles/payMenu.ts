import { nodeKey } from '@/core/checkTree'
import type { MenuNode } from '@/domain/menu/menuNodes'
import type { FolderRewards } from './folderRewards'
import type { RewardRule } from './rewards'

/** Whatever the rule doesn't leave out. */
export function includedKeys(nodes: readonly MenuNode[], rule: RewardRule): Set<string> {
  const left = new Set([
    ...rule.excludesMenu.map((id) => nodeKey({ id, isFolder: false })),
    ...rule.excludesMenuFolder.map((id) => nodeKey({ id, isFolder: true })),
  ])
  return new Set(nodes.map(nodeKey).filter((key) => !left.has(key)))
}

export function withIncluded(
  nodes: readonly MenuNode[],
  rule: RewardRule,
  keys: ReadonlySet<string>,
): RewardRule {
  const left = nodes.filter((node) => !keys.has(nodeKey(node)))
  const idsOf = (isFolder: boolean) =>
    left.filter((node) => node.isFolder === isFolder).map(({ id }) => id)
  return { ...rule, excludesMenu: idsOf(false), excludesMenuFolder: idsOf(true) }
}

export const folderRewardsOf = ({ includesMenuFolder }: RewardRule): FolderRewards =>
  new Map(
    includesMenuFolder.map(({ id, amount, amountType }) => [
      id,
      { amount: amount ?? null, amountType },
    ]),
  )

/** A folder that was left out keeps its reward, in case it is taken back. */
export function withFolderRewards(rule: RewardRule, rewards: FolderRewards): RewardRule {
  return {
    ...rule,
    includesMenuFolder: [...rewards].map(([id, reward]) => ({ id: Number(id), ...reward })),
  }
}

/** The rule as the present price list has it: what has gone from there is named no more. */
export function ruleFor(nodes: readonly MenuNode[], rule: RewardRule): RewardRule {
  const keys = includedKeys(nodes, rule)
  const rewards = folderRewardsOf(rule)
  return {
    ...withIncluded(nodes, rule, keys),
    includesMenuFolder: nodes
      .filter((node) => node.isFolder && keys.has(nodeKey(node)))
      .map(({ id }) => ({ id, amount: null, amountType: 'percent', ...rewards.get(id) })),
  }
}
