import { roundTo } from '@/core/format/money'
import { parseDecimal } from '@/core/format/numbers'
import type { InventoryLine } from './records'

/** What this device knows of a line's count, be it typed here or seen in the server's answer. */
export interface Count {
  invAmount: number | null
  /** The box that takes over the books' amount is ticked. */
  checked?: boolean
  /** What the field held before the tick, as long as nothing has been typed since. */
  before?: number | null
  /** What the books said when this count first stood on this device. */
  books: number
  /** What the server held when it was typed; counts of other devices have none. */
  over?: number | null
  /** What this device has sent for the line: at the server it is no news. */
  sent?: number | null
  /** The user knows that others have counted it anew since. */
  isTold?: boolean
  /** The server has shown it. */
  isSaved?: boolean
}

/** By the lines' ids: every answer brings all lines as new objects. */
export type Counts = Readonly<Record<number, Count>>

type CountedLine = InventoryLine & Pick<Count, 'checked'>

const exact = (amount: number) => roundTo(amount, 6)

/** A line as it is counted: beside the count stands what the books said at that moment. */
export function countedLine(line: InventoryLine, { [line.id]: count }: Counts): CountedLine {
  if (!count) return line
  const { checked, invAmount, books } = count
  return { ...line, invAmount, checked, amount: invAmount === null ? line.amount : books }
}

/**
 * The count with what has come and gone in the books since, if that is another figure. Only the
 * counter knows which of the two lies on the shelf: books don't move when goods do.
 */
export function withMovement(line: InventoryLine, { [line.id]: count }: Counts) {
  if (!count || count.invAmount === null) return undefined
  // Less than nothing can't lie on a shelf.
  const moved = Math.max(0, exact(count.invAmount + line.amount - count.books))
  return moved === count.invAmount ? undefined : moved
}

/** It was counted on another device: goods may have moved before this one read the books. */
export const isInDoubt = ({ id }: InventoryLine, { [id]: count }: Counts) =>
  count !== undefined && count.over === undefined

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

/** The saved amount typed again is a count like any other: others may have saved a new one since. */
function withCount(
  counts: Counts,
  { id, amount, invAmount }: InventoryLine,
  count: Pick<Count, 'invAmount' | 'checked' | 'before'>,
): Counts {
  const isNothing = !count.checked && count.invAmount === null && invAmount === null
  const typed = { ...count, books: amount, over: invAmount, sent: counts[id]?.sent }
  return putCount(counts, id, isNothing ? undefined : typed)
}

export function putCount(counts: Counts, lineId: number, count: Count | undefined): Counts {
  const result: Record<number, Count> = { ...counts }
  if (count) result[lineId] = count
  else delete result[lineId]
  return result
}

/** What is known of each count once the inventory has been read again. */
export function followed(counts: Counts, lines: readonly InventoryLine[]): Counts {
  const result: Record<number, Count> = {}
  for (const line of lines) {
    const count = followedCount(counts[line.id], line)
    if (count) result[line.id] = count
  }
  return result
}

function followedCount(count: Count | undefined, { amount, invAmount }: InventoryLine) {
  if (count?.invAmount === invAmount) return { ...count, isSaved: true, isTold: undefined }
  if (count && !count.isSaved) return count
  // A colleague's save that was under way at the same time has put back what stood there before.
  if (count?.over === invAmount) return { ...count, isSaved: false, over: null }
  return invAmount === null ? undefined : { invAmount, isSaved: true, books: amount }
}

/** Typed here, and not at the server yet. */
export const unsavedOf = (counts: Counts): Counts =>
  Object.fromEntries(Object.entries(counts).filter(([, { isSaved }]) => !isSaved))

/** Saved from here, and gone from the server since; of those counted elsewhere the user has been told. */
export const undoneOf = (counts: Counts): Counts =>
  Object.fromEntries(
    Object.entries(unsavedOf(counts)).filter(
      ([, { invAmount, sent, isTold }]) => sent === invAmount && !isTold,
    ),
  )

/** They go to the server: whoever counts on meanwhile, or hears no answer, finds his own there. */
export const sent = (own: Counts): Counts =>
  Object.fromEntries(
    Object.entries(own).map(([id, count]) => [id, { ...count, sent: count.invAmount }]),
  )

/** An amount at the server that an unsaved count of this device would replace. */
export function savedElsewhere(line: InventoryLine, { [line.id]: count }: Counts): number | null {
  return !count || count.isSaved || count.invAmount === line.invAmount ? null : line.invAmount
}

/** The user gives up his own count for the one at the server. */
export const withSaved = (counts: Counts, { id, amount, invAmount }: InventoryLine): Counts =>
  putCount(counts, id, { invAmount, isSaved: true, books: amount })

const isNews = ({ id, invAmount }: InventoryLine, { [id]: count }: Counts) =>
  count?.over !== invAmount && count?.sent !== invAmount

/** Others have counted these lines anew since they were counted here, and nobody has chosen yet. */
export const clashing = (lines: readonly InventoryLine[], counts: Counts) =>
  lines.filter((line) => savedElsewhere(line, counts) !== null && isNews(line, counts))

/** The amount at the server is a colleague's, and not just the one that the user corrects. */
export const isRecounted = (line: InventoryLine, counts: Counts) =>
  savedElsewhere(line, counts) !== null &&
  (isNews(line, counts) || counts[line.id]?.isTold === true)

/** The user has been told of them: his next save puts his own counts in their place. */
export function chosen(lines: readonly InventoryLine[], counts: Counts): Counts {
  const told = lines.map(
    ({ id, invAmount }) => [id, { ...counts[id]!, over: invAmount, isTold: true }] as const,
  )
  return { ...counts, ...Object.fromEntries(told) }
}

/** More than the books say is above 0; nothing can be said of a line that wasn't counted. */
export function differenceOf({ amount, invAmount }: InventoryLine): number | null {
  return invAmount === null ? null : exact(invAmount - amount)
}

interface LineGroup<L extends InventoryLine = InventoryLine> {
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
