import { nodeKey, type CheckNode } from '@/core/checkTree'
import type { FolderRewards } from './folderRewards'
import type { RewardRule } from './rewards'

export interface PriceListAnswer {
  menuFolder?: { id: number; parentFolderId?: number; folderName: string }[]
  menuPosition?: { id: number; parentFolderId?: number; positionName: string }[]
}

export interface MenuNode extends CheckNode {
  id: number
}

/** A price list as one tree, folders first. */
export function menuNodes({ menuFolder = [], menuPosition = [] }: PriceListAnswer): MenuNode[] {
  return [
    ...menuFolder.map(({ id, parentFolderId, folderName }) => ({
      id,
      parentId: parentFolderId || 1,
      name: folderName,
      isFolder: true,
    })),
    ...menuPosition.map(({ id, parentFolderId, positionName }) => ({
      id,
      parentId: parentFolderId || 1,
      name: positionName,
      isFolder: false,
    })),
  ]
}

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
