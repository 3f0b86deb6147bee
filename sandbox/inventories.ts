import { stockPositions } from './areas/floor/goods.ts'
import { db, nextId, type Id } from './state.ts'
import { exact, goodsOf } from './stock.ts'

export interface InventoryLine {
  id: Id
  stockId: Id
  counted: number | null
  /** What the books said at the end; until then they are asked themselves. */
  booked?: { amount: number; price: number }
}

export interface Inventory {
  id: Id
  cafeId: Id
  departmentId: Id
  name: string
  startedAt: number
  startedBy: Id
  endedAt: number | null
  endedBy: Id | null
  lines: InventoryLine[]
}

declare module './state.ts' {
  interface State {
    inventories?: Inventory[]
  }
}

/** What the books say of a line's goods. */
export function booksOf({ departmentId }: Inventory, { stockId, booked }: InventoryLine) {
  if (booked) return booked
  const goods = stockPositions().find(({ id }) => id === stockId)
  const shelf = goods?.remains.find((one) => one.departmentId === departmentId)
  return { amount: shelf?.amount ?? 0, price: goods?.costPrice ?? 0 }
}

/** A line for each position that lies directly in one of the folders and belongs to the department. */
export function linesFor(cafeId: Id, departmentId: Id, folderIds: Id[]): InventoryLine[] {
  return goodsOf(cafeId)
    .filter(
      ({ stockFolderId, remains }) =>
        folderIds.includes(stockFolderId) &&
        remains.some((one) => one.departmentId === departmentId),
    )
    .map(({ id }) => ({ id: nextId('inventoryLines'), stockId: id, counted: null }))
}

const hour = 3600_000
const bar = 3
const kitchen = 4

/** Those of the demonstration's first cafe; the last one is still being counted. */
const past: [name: string, departmentId: Id, folderIds: Id[], daysAgo: number, counted: number][] =
  [
    ['Бар, чай и кофе', bar, [3], 20, Infinity],
    ['Кухня', kitchen, [5], 6, Infinity],
    ['Бар, напитки', bar, [4], 0, 2],
  ]

function demonstration(): Inventory[] {
  return past.map(([name, departmentId, folderIds, daysAgo, counted]) => {
    const startedAt = db().shiftStart - (daysAgo * 24 + 12) * hour
    const hasEnded = counted === Infinity
    const inventory: Inventory = {
      id: nextId('inventories'),
      cafeId: 1,
      departmentId,
      name,
      startedAt,
      startedBy: 3,
      endedAt: hasEnded ? startedAt + hour : null,
      endedBy: hasEnded ? 3 : null,
      lines: linesFor(1, departmentId, folderIds),
    }
    for (const [index, line] of inventory.lines.slice(0, counted).entries()) {
      const books = booksOf(inventory, line)
      line.counted = index % 3 === 2 ? exact(books.amount * 0.98) : books.amount
      if (hasEnded) line.booked = books
    }
    return inventory
  })
}

export function inventories(): Inventory[] {
  return (db().inventories ??= demonstration())
}
