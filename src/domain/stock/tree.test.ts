/*
 * Checks how `passing` narrows folders and positions by department and legal entity, and that a
 * folder outside the filter stays when it leads to a position that passes.
 */
import { expect, test } from 'vitest'
import { makeStockFolder, makeStockPosition } from './records'
import { passing } from './tree'

test('goods that lie in another department’s folder are found there', () => {
  const folders = [
    { id: 2, folderName: 'Кухня', productionArea: [4], legalEntityId: 1 },
    { id: 3, folderName: 'Соусы', stockFolderId: 2, productionArea: [4], legalEntityId: 1 },
    { id: 4, folderName: 'Бар', productionArea: [3], legalEntityId: 2 },
  ].map(makeStockFolder)
  // Every position lies in folder 3, which belongs to department 4, whatever department holds the
  // goods.
  const held = (stockName: string, departmentId: number, legalEntityId: number | null) =>
    makeStockPosition({
      stockName,
      stockFolderId: 3,
      departmentAmount: [{ departmentId, amount: 0 }],
      legalEntityId,
    })
  // The last one has no name and never passes, even without a filter.
  const positions = [held('Сироп', 3, 1), held('Соус', 4, 2), held('Лёд', 3, null), held('', 3, 1)]

  const namesFor = (filter: Parameters<typeof passing>[2]) => {
    const found = passing(folders, positions, filter)
    return [...found.folders, ...found.positions].map(({ name }) => name)
  }
  expect(namesFor({})).toEqual(['Кухня', 'Соусы', 'Бар', 'Сироп', 'Соус', 'Лёд'])
  expect(namesFor({ departments: [3] })).toEqual(['Кухня', 'Соусы', 'Бар', 'Сироп', 'Лёд'])
  // An empty list isn't the same as none: it lets through only what has no legal entity, here one
  // position and the two folders above it.
  expect(namesFor({ departments: [3], legalEntities: [] })).toEqual(['Кухня', 'Соусы', 'Лёд'])
})
