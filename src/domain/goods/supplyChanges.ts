import { isEqual } from '@/core/mergeChanges'
import { pricedLine, type PricedLine, type SupplyDetail, type SupplyPosition } from './records'

/** A line that somebody else has changed, added (no `before`) or taken out (no `now`). */
interface LineChange {
  stockName: string
  unitName: string
  before?: PricedLine
  now?: PricedLine
}

type Item = SupplyDetail['items'][number]

const figuresOf = ({ stockId, amount, packaging, price }: Item): PricedLine => ({
  stockId,
  amount: Number(amount),
  packaging: Number(packaging),
  price: Number(price),
})

/** Goods that stand in a supply twice are told apart by their turn. */
function byTurn<T extends { stockId: number }>(items: readonly T[]): Map<string, T> {
  const turns = new Map<number, number>()
  return new Map(
    items.map((item) => {
      const turn = (turns.get(item.stockId) ?? 0) + 1
      turns.set(item.stockId, turn)
      return [`${item.stockId}/${turn}`, item]
    }),
  )
}

/** What others have made of a supply's lines. */
export function changesOf(before: SupplyDetail, now: SupplyDetail): Map<string, LineChange> {
  const [old, fresh] = [byTurn(before.items), byTurn(now.items)]
  const changes = new Map<string, LineChange>()
  for (const key of new Set([...old.keys(), ...fresh.keys()])) {
    const [was, is] = [old.get(key), fresh.get(key)]
    const change = { before: was && figuresOf(was), now: is && figuresOf(is) }
    const { stockName, unitName } = (is ?? was)!
    if (!isEqual(change.before, change.now)) changes.set(key, { stockName, unitName, ...change })
  }
  return changes
}

/** Takes others' changes into the basket wherever the user hasn't changed the same line himself. */
export function takeChanges(
  lines: readonly SupplyPosition[],
  changes: ReadonlyMap<string, LineChange>,
): void {
  const chosen = byTurn(lines.filter(({ checked }) => checked))
  for (const [key, { before, now }] of changes) {
    const mine = chosen.get(key)
    if (mine ? !isEqual(pricedLine(mine), before) : before) continue
    const stockId = (now ?? before)!.stockId
    const line = mine ?? lines.find((one) => one.stockId === stockId && !one.checked)
    if (line) Object.assign(line, now, { checked: now !== undefined })
  }
}
