/*
 * Keeps the documents by which goods come, go or move, and carries their effects to the shelves,
 * the accounts and the cost prices. A new document is listed first and then takes effect; a supply
 * that is changed or removed has its old effects undone first. The list is made with the
 * demonstration's past on first use. Costs are derived from the supplies in that list, so it must
 * be up to date before they are renewed.
 */
import { accountsOf } from './accounts.ts'
import { stockPositions, type StockPosition } from './areas/floor/goods.ts'
import { bookMoney, sumOf } from './areas/floor/money.ts'
import { money } from './rules.ts'
import { countFrom, db, nextId, type Id } from './state.ts'
import { bookGoods } from './stock.ts'

export interface GoodsLine {
  stockId: Id
  /** Packages, and what one of them holds in the position's unit. */
  amount: number
  packaging: number
  /** Of one package. */
  price: number
}

/** Goods that came, went or changed their department. */
export interface GoodsDocument {
  id: Id
  cafeId: Id
  type: 'supply' | 'write-off' | 'moving' | 'posting'
  at: number
  userId: Id
  fromDepartmentId: Id | null
  toDepartmentId: Id | null
  supplierId: Id | null
  legalEntityId: Id | null
  /** The account that a supply was paid from. */
  accountId: Id | null
  comment: string
  lines: GoodsLine[]
}

declare module './state.ts' {
  interface State {
    goodsDocuments?: GoodsDocument[]
  }
}

declare module './areas/floor/goods.ts' {
  interface StockPosition {
    /** What one unit cost before the first supply. */
    firstCost?: number
  }
}

/**
 * The price is that of a package, so packaging stays out of the sum: 5 packages at 900 make 4500,
 * whatever they hold.
 */
export const lineSum = ({ price, amount }: GoodsLine) => money(price * amount)
export const documentSum = ({ lines }: GoodsDocument) => sumOf(lines.map(lineSum))

const day = 24 * 60 * 60 * 1000
const [hall, bar, kitchen] = [1, 3, 4]
const [cash, bank] = [1, 2]

/** "201 5×500 900": the position, packages × what one holds, price of a package. */
function linesFrom(text: string): GoodsLine[] {
  // "201 5×500 900" splits into 201, 5, 500 and 900. "214 1200" has no packaging and no price, so
  // it means 1200 packages of one unit each at the position's present cost price.
  return text.split(' · ').map((line) => {
    const [stockId = 0, amount = 0, packaging = 1, price] = line.split(/[ ×]/).map(Number)
    const cost = stockPositions().find(({ id }) => id === stockId)?.costPrice ?? 0
    return { stockId, amount, packaging, price: price ?? cost }
  })
}

const supplies: [
  daysAgo: number,
  supplierId: Id,
  toDepartmentId: Id,
  accountId: Id,
  lines: string,
][] = [
  [26, 1, bar, bank, '201 5×500 900 · 204 4×1000 1600 · 203 2×200 500'],
  [19, 2, kitchen, bank, '211 5×1000 900 · 212 10×1000 380 · 216 5×1000 350'],
  [
    12,
    4,
    kitchen,
    bank,
    '214 30×1000 160 · 210 20×500 60 · 213 10×500 75 · 217 24×1 95 · 215 8×1000 300',
  ],
  [
    5,
    3,
    bar,
    bank,
    '208 5×12 336 · 206 6×1000 450 · 209 10×1000 140 · 205 20×1000 90 · 202 2×500 1100',
  ],
  [1, 4, bar, cash, '207 8×1000 200'],
]

const others: [
  type: GoodsDocument['type'],
  daysAgo: number,
  fromDepartmentId: Id | null,
  toDepartmentId: Id | null,
  lines: string,
  comment: string,
][] = [
  ['write-off', 14, kitchen, null, '214 1200 · 210 500', 'Истёк срок годности'],
  ['write-off', 4, bar, null, '205 1000', 'Прокисло'],
  ['moving', 9, bar, hall, '218 200', ''],
  ['moving', 2, bar, hall, '218 100', ''],
  ['posting', 7, null, bar, '219 2', 'Излишек'],
]

/** The first cafe's past; its goods and accounts are given as they stand after it. */
function demonstration(): GoodsDocument[] {
  countFrom('goodsDocuments', 800)
  const common = {
    cafeId: 1,
    userId: 3,
    fromDepartmentId: null,
    toDepartmentId: null,
    supplierId: null,
    legalEntityId: null,
    accountId: null,
    comment: '',
  }
  const bought = supplies.map(
    ([daysAgo, supplierId, toDepartmentId, accountId, lines]): GoodsDocument => ({
      ...common,
      id: nextId('goodsDocuments'),
      type: 'supply',
      at: db().shiftStart - daysAgo * day,
      supplierId,
      toDepartmentId,
      accountId,
      legalEntityId: 1,
      lines: linesFrom(lines),
    }),
  )
  // The present stock and balances already include these supplies, so goods are not carried again.
  // The opening balance is raised by what the payment takes away: 8 packages at 200 add 1600 to it
  // and book -1600. Costs are not renewed here either: renewCosts asks goodsDocuments(), which is
  // still being filled and would start this function anew.
  for (const supply of bought) {
    const account = accountsOf(supply.cafeId).find(({ id }) => id === supply.accountId)
    if (account) account.opening = money(account.opening + documentSum(supply))
    pay(supply)
    keepFirstCosts(supply)
  }
  const moved = others.map(
    ([type, daysAgo, fromDepartmentId, toDepartmentId, lines, comment]): GoodsDocument => ({
      ...common,
      id: nextId('goodsDocuments'),
      type,
      at: db().shiftStart - daysAgo * day,
      fromDepartmentId,
      toDepartmentId,
      comment,
      lines: linesFrom(lines),
    }),
  )
  return [...bought, ...moved]
}

export function goodsDocuments(): GoodsDocument[] {
  return (db().goodsDocuments ??= demonstration())
}

function pay(supply: GoodsDocument): void {
  const { cafeId, userId, accountId, id: sourceId, at } = supply
  const amount = -documentSum(supply)
  // A supply without an account, or one that costs nothing, leaves no movement.
  if (accountId && amount)
    bookMoney({ cafeId, userId, accountId, amount, kind: 'supply', sourceId }, at)
}

const positionsOf = ({ lines }: GoodsDocument): StockPosition[] =>
  stockPositions().filter(({ id }) => lines.some(({ stockId }) => stockId === id))

function keepFirstCosts(supply: GoodsDocument): void {
  // Only the first supply of a position sets this. It has to run before renewCosts, which
  // overwrites costPrice.
  for (const position of positionsOf(supply)) position.firstCost ??= position.costPrice
}

/** Goods cost what the latest supply has asked for them. */
function renewCosts(positions: StockPosition[]): void {
  // Of two supplies at the same time the one with the higher id counts as later.
  const latestFirst = goodsDocuments()
    .filter(({ type }) => type === 'supply')
    .toSorted((a, b) => b.at - a.at || b.id - a.id)
  for (const position of positions) {
    const line = latestFirst
      .flatMap(({ lines }) => lines)
      .find(({ stockId }) => stockId === position.id)
    // The cost is per unit: a package of 500 at 900 gives 1.8. Once no supply names the position,
    // it falls back to the cost from before the first one.
    position.costPrice = line ? line.price / line.packaging : (position.firstCost ?? 0)
  }
}

/** Carries the document's goods to where they go, or back again. */
function carry(document: GoodsDocument, direction: 1 | -1): void {
  const { fromDepartmentId, toDepartmentId, lines } = document
  const goods = new Map(positionsOf(document).map((one) => [one.id, one]))
  for (const { stockId, amount, packaging } of lines) {
    const position = goods.get(stockId)
    // In units of the position: 5 packages of 500 move 2500. What leaves one department enters the
    // other with the opposite sign, and a direction of -1 swaps both; a side that is null books
    // nothing.
    const moved = direction * amount * packaging
    if (position && fromDepartmentId) bookGoods(position, fromDepartmentId, -moved)
    if (position && toDepartmentId) bookGoods(position, toDepartmentId, moved)
  }
}

export function book(document: GoodsDocument): void {
  // The document must be in the list before it takes effect, since renewCosts looks for the latest
  // supply there.
  goodsDocuments().push(document)
  takeEffect(document)
}

function takeEffect(document: GoodsDocument): void {
  carry(document, 1)
  // Write-offs, movings and postings change shelves only, never money or costs.
  if (document.type !== 'supply') return
  keepFirstCosts(document)
  pay(document)
  renewCosts(positionsOf(document))
}

function undo(supply: GoodsDocument): void {
  carry(supply, -1)
  db().movements = db().movements.filter(
    ({ kind, sourceId }) => kind !== 'supply' || sourceId !== supply.id,
  )
}

export function changeSupply(
  supply: GoodsDocument,
  changes: Pick<GoodsDocument, 'lines' | 'accountId' | 'comment'>,
): void {
  // The old positions are remembered before the lines are replaced. One that is dropped from the
  // supply is no longer reached by takeEffect, yet its cost must go back to an earlier supply's.
  // The undoing too has to come before the assignment, as it reads the old lines.
  const before = positionsOf(supply)
  undo(supply)
  Object.assign(supply, changes)
  takeEffect(supply)
  renewCosts(before)
}

export function removeSupply(supply: GoodsDocument): void {
  undo(supply)
  // Taken off the list before costs are renewed, or the removed supply could still set the price.
  db().goodsDocuments = goodsDocuments().filter((one) => one !== supply)
  renewCosts(positionsOf(supply))
}
