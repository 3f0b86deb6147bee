import { nodeKey, type CheckNode, type NodeTree } from '@/core/checkTree'

/** What sales of a folder's positions earn. */
export interface FolderReward {
  amountType: 'percent' | 'sum'
  amount: number | null
}

export type FolderRewards = ReadonlyMap<CheckNode['id'], FolderReward>

export const noReward: FolderReward = { amountType: 'percent', amount: null }

/**
 * A change of folders' rewards goes on to the ticked folders inside them, and through these
 * further down; what lies below an unticked folder keeps its own.
 */
export function withReward<N extends CheckNode>(
  tree: NodeTree<N>,
  checked: ReadonlySet<string>,
  rewards: FolderRewards,
  folders: readonly N[],
  change: Partial<FolderReward>,
): FolderRewards {
  const result = new Map(rewards)
  const waiting = [...folders]
  for (let folder = waiting.pop(); folder; folder = waiting.pop()) {
    result.set(folder.id, { ...noReward, ...result.get(folder.id), ...change })
    waiting.push(
      ...tree.childrenOf(folder).filter((one) => one.isFolder && checked.has(nodeKey(one))),
    )
  }
  return result
}
