/*
 * Checks how one change of a reward spreads from a folder to the ticked ones below it.
 */
import { expect, it } from 'vitest'
import { nodeKey, nodeTree } from '@/core/checkTree'
import { withReward, type FolderReward } from './folderRewards'

it('goes down through ticked folders only, and changes nothing else of them', () => {
  const folder = (id: number, parentId: number) => ({ id, parentId, name: '', isFolder: true })
  const [drinks, tea, green, wine] = [folder(2, 1), folder(3, 2), folder(4, 3), folder(5, 2)]
  const below = folder(6, 5)
  const tree = nodeTree([drinks, tea, green, wine, below])
  // Wine (5) is left out, so folder 6 below it isn't reached, though it is ticked itself.
  const checked = new Set([drinks, tea, green, below].map(nodeKey))
  // Only the amount is changed, so folder 4 has to keep its 'sum'.
  const before = new Map<number, FolderReward>([[4, { amountType: 'sum', amount: 3 }]])
  const after = withReward(tree, checked, before, [drinks], { amount: 10 })
  expect([...after].sort(([a], [b]) => Number(a) - Number(b))).toEqual([
    [2, { amountType: 'percent', amount: 10 }],
    [3, { amountType: 'percent', amount: 10 }],
    [4, { amountType: 'sum', amount: 10 }],
  ])
})
