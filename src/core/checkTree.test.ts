/*
 * Checks how ticks spread through a tree, which folders count as partly ticked and where folders
 * with broken parents end up. The first two tests share one tree: drinks holds tea and water, tea
 * holds green and black.
 */
import { expect, it } from 'vitest'
import { checkNode, nodeKey, nodeTree, partlyChecked, type CheckNode } from './checkTree'

const folder = (id: number, parentId: number | null) => node(id, parentId, true)
const node = (id: number, parentId: number | null, isFolder = false): CheckNode => ({
  id,
  parentId,
  isFolder,
  name: '',
})
const drinks = folder(2, 1)
const tea = folder(3, 2)
/**
 * Shares the id 3 with the folder `tea`; their keys, `item 3` and `folder 3`, keep them apart.
 */
const green = node(3, 3)
const black = node(4, 3)
const water = node(5, 2)
const tree = nodeTree([drinks, tea, green, black, water])
const keys = (...nodes: CheckNode[]) => new Set(nodes.map(nodeKey))

it('carries a tick down and, where folders follow what is in them, up', () => {
  expect(checkNode(tree, new Set(), green, true)).toEqual(keys(green, tea, drinks))
  expect(checkNode(tree, keys(green, tea, drinks), green, false)).toEqual(new Set())
  expect(checkNode(tree, new Set(), green, true, false)).toEqual(keys(green))
  expect(checkNode(tree, keys(water), tea, true)).toEqual(keys(water, tea, green, black, drinks))
})

it('knows the folders of which a part is ticked', () => {
  // Both children of `drinks` are ticked, yet it is partly ticked because `tea` below it lacks
  // `black`.
  expect(partlyChecked(tree, keys(green, tea, drinks, water))).toEqual(keys(tea, drinks))
  expect(partlyChecked(tree, keys(green, black, tea, drinks, water))).toEqual(new Set())
})

it('keeps folders in reach whose parents are missing or run in a circle', () => {
  // 7 goes under 8; the way back from 8 to 7 would close the circle, so 8 stays a root, as does 9,
  // whose parent doesn't exist.
  const [first, second, lost] = [folder(7, 8), folder(8, 7), folder(9, 99)]
  const broken = nodeTree([first, second, lost])
  const reached = broken.roots.flatMap((root) => [root, ...broken.childrenOf(root)])
  expect(new Set(reached)).toEqual(new Set([first, second, lost]))
})
