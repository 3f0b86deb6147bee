import { parseDecimal } from '@/core/format/numbers'
import type { InventoryLine } from './records'

/** What was counted of a line on this device and isn't saved yet. */
export interface Count {
  invAmount: number | null
  /** The box that takes over the books' amount is ticked. */
  checked?: boolean
  /** What the field held before the tick, as long as nothing has been typed since. */
  before?: number | null
}

/** By the lines' ids: every answer brings all lines as new objects. */
export type Counts = Readonly<Record<number, Count>>

export type CountedLine = InventoryLine & Pick<Count, 'checked'>

export function countedLine(line: InventoryLine, { [line.id]: count }: Counts): CountedLine {
  return count ? { ...line, invAmount: count.invAmount, checked: count.checked } : line
}

export function withAmount(counts: Counts, line: InventoryLine, typed: unknown): Counts {
  const { checked } = counts[line.id] ?? {}
  return withCount(counts, line, { invAmount: parseDecimal(typed), checked })
}

/** A tick counts what the books say; taken back, it leaves the field as it was before. */
export function withTick(counts: Counts, line: InventoryLine, checked: boolean): Counts {
  const { invAmount: held } = countedLine(line, counts)
  if (checked) return withCount(counts, line, { invAmount: line.amount, checked, before: held })
  const { before = held } = counts[line.id] ?? {}
  return withCount(counts, line, { invAmount: before, checked })
}

/** An amount that is the saved one again is no change: it must not undo what others save. */
function withCount(counts: Counts, line: InventoryLine, count: Count): Counts {
  const isChange = count.checked || count.invAmount !== line.invAmount
  return putCount(counts, line.id, isChange ? count : undefined)
}

export function putCount(counts: Counts, lineId: number, count: Count | undefined): Counts {
  const result: Record<number, Count> = { ...counts }
  if (count) result[lineId] = count
  else delete result[lineId]
  return result
}

/** More than the books say is above 0; nothing can be said of a line that wasn't counted. */
export function differenceOf({ amount, invAmount }: InventoryLine): number | null {
  return invAmount === null ? null : Number((invAmount - amount).toFixed(6))
}

export interface LineGroup<L extends InventoryLine = InventoryLine> {
  path: string
  lines: L[]
}

/** Neighbours of the same folder stand together, in the server's order. */
export function groupsOf<L extends InventoryLine>(lines: readonly L[]): LineGroup<L>[] {
  const groups: LineGroup<L>[] = []
  for (const line of lines) {
    const last = groups.at(-1)
    if (last?.path === line.path) last.lines.push(line)
    else groups.push({ path: line.path, lines: [line] })
  }
  return groups
}
