/*
 * Checks how the sales of a day become rows of a folder tree, and how opening and closing folders
 * changes the list of open keys. The rows are reduced to short strings of level, name and sum, so
 * that one comparison covers order, nesting and totals.
 */
import { expect, test } from 'vitest'
import { soldRows, toggleFolder } from './soldRows'

const folder = (id: number, parentFolderId: number) => ({
  id,
  parentFolderId,
  folderName: `folder ${id}`,
})
const sold = (positionName: string, parentFolderId: number, sum: number) => ({
  positionName,
  parentFolderId,
  sum,
  amount: 1,
  priceMenu: sum,
})
/**
 * Folders 1 and 6 aren't listed, so 2, 5 and 7 stand at the top; folder 5 sold nothing and gets no
 * row.
 */
const day = {
  menuFolder: [folder(2, 1), folder(3, 2), folder(4, 3), folder(5, 1), folder(7, 6)],
  selling: {
    guests: [],
    menu: [
      sold('deep', 4, 10.1),
      sold('card', 1, 5),
      sold('near', 2, 0.2),
      sold('astray', 99, 7),
      sold('half astray', 7, 3),
    ],
  },
}
const shown = (open: string[]) =>
  soldRows(day, open).map((row) =>
    row.isFolder ? `${row.level} ${row.name}: ${row.sum}` : `${row.level} ${row.positionName}`,
  )

test('a folder brings the sum of all below it, and nothing sold is left out', () => {
  const loose = ['0 folder 7: 3', '0 card', '0 astray']
  expect(shown([])).toEqual(['0 folder 2: 10.3', ...loose])
  const open = ['2/', '2/3/', '2/3/4/']
  expect(shown(open)).toEqual([
    '0 folder 2: 10.3',
    '1 near',
    '1 folder 3: 10.1',
    '2 folder 4: 10.1',
    '3 deep',
    ...loose,
  ])
  // Closed and opened again, it shows its own contents only.
  expect(toggleFolder(toggleFolder(open, '2/'), '2/')).toEqual(['2/'])
})

// Each folder names the other as its parent, so the way up has no natural end.
test('folders that lie in each other lose no sale', () => {
  const menuFolder = [folder(2, 3), folder(3, 2)]
  const rows = soldRows(
    { ...day, menuFolder, selling: { guests: [], menu: [sold('tea', 2, 4)] } },
    [],
  )
  expect(rows).toMatchObject([{ isFolder: true, sum: 4 }])
})
