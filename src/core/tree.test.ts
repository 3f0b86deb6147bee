/*
 * Checks the tree walks on one small list with a branch 12 → 7 → root 1 and a cycle of 20 and 21,
 * then the repair of unreachable records on lists of its own.
 */
import { expect, it } from 'vitest'
import { folderPath, foldersLeadingTo, layWithinReach, sumByFolder } from './tree'

const folders = [
  { id: 7, parentId: 1 },
  { id: 12, parentId: 7 },
  // A cycle in the data.
  { id: 20, parentId: 21 },
  { id: 21, parentId: 20 },
]

it('walks up to the root and ends in cycles', () => {
  // The id is given as text, as an address would hold it; the walk goes upwards but puts each
  // parent in front.
  expect(folderPath(folders, '12').map(({ id }) => id)).toEqual([7, 12])
  expect(folderPath(folders, 1)).toEqual([])
  expect(folderPath(folders, 99)).toEqual([])
  expect(folderPath(folders, 20).map(({ id }) => id)).toEqual([21, 20])
})

it('finds the folders above places and carries sums up', () => {
  const places = [
    { parentId: 12, sum: 5 },
    { parentId: 7, sum: 2 },
    { parentId: 20, sum: 1 },
  ]
  expect([...foldersLeadingTo(folders, places)].sort((a, b) => a - b)).toEqual([1, 7, 12, 20, 21])
  const sums = sumByFolder(folders, places, ({ sum }) => sum)
  // 5 from folder 12 and 2 from folder 7 meet in the root.
  expect(sums.get(1)).toBe(7)
  expect(sums.get(12)).toBe(5)
  // Place 20 counts once in 21, though the cycle leads back.
  expect(sums.get(21)).toBe(1)
})

it('lays at the top whatever no way leads to', () => {
  const parents = { 2: 3, 3: 4, 4: 2, 5: 99, 6: 5, 7: 7 }
  const lost = Object.entries(parents).map(([id, parentId]) => ({ id: Number(id), parentId }))
  const positions = [99, 6, 1].map((parentId, id) => ({ id, parentId }))
  const moved: unknown[] = []
  layWithinReach(lost, positions, (record) => moved.push(record))
  // Of the cycle 2 → 3 → 4 → 2 just folder 4 moves, where the walk closes it; 6 stays in 5, which
  // has moved itself.
  expect(lost.map(({ parentId }) => parentId)).toEqual([3, 4, 1, 1, 5, 1])
  expect(positions.map(({ parentId }) => parentId)).toEqual([1, 6, 1])
  expect(moved).toContain(positions[0])
})
