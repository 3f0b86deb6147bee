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
  /** When it was typed. */
  at?: number
  /** What the server held when it was typed. */
  over?: number | null
  /** The user knows that others have counted it anew since. */
  isTold?: boolean
  /**
   * What the server holds for it: the count with all that had come and gone until it was saved, so
   * that other devices needn't know when it was made.
   */
  saved?: number | null
  /** What the books said when it was counted: what comes and goes afterwards is added at the end. */
  books?: number
  /** Goods may have moved before this device could read the books. */
  doubt?: 'elsewhere' | 'offline'
}

/** By the lines' ids: every answer brings all lines as new objects. */
export type Counts = Readonly<Record<number, Count>>

export type CountedLine = InventoryLine & Pick<Count, 'checked'>

/** Goods that are counted "as in the books" follow them until the end. */
const isAsBooks = ({ checked, before }: Count) => checked === true && before !== undefined

const isSaved = ({ saved }: Count) => saved !== undefined

const exact = (amount: number) => roundTo(amount, 6)

/** A line as it is counted: beside the count stands what the books said at that moment. */
export function countedLine(line: InventoryLine, { [line.id]: count }: Counts): CountedLine {
  if (!count) return line
  const { checked, invAmount, books = line.amount } = count
  if (isAsBooks(count)) return { ...line, invAmount: line.amount, checked }
  return { ...line, invAmount, checked, amount: invAmount === null ? line.amount : books }
}

/** What the books will say once the inventory has ended. */
export function finalAmount(line: InventoryLine, counts: Counts): number | null {
  const { invAmount, amount } = countedLine(line, counts)
  // Less than nothing can't lie on a shelf.
  return invAmount === null ? null : Math.max(0, exact(invAmount + line.amount - amount))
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

/** The saved amount typed again is a count like any other: others may have saved a new one since. */
function withCount(counts: Counts, line: InventoryLine, count: Count): Counts {
  const isNothing = !count.checked && count.invAmount === null && line.invAmount === null
  const typed = { ...count, at: Date.now(), over: line.invAmount }
  return putCount(counts, line.id, isNothing ? undefined : typed)
}

export function putCount(counts: Counts, lineId: number, count: Count | undefined): Counts {
  const result: Record<number, Count> = { ...counts }
  if (count) result[lineId] = count
  else delete result[lineId]
  return result
}

/** For so long before and after a count the books say what they said then. */
const promptly = 60_000

/** An inventory's lines as they were read the last time. */
export interface Reading {
  at: number
  lines: readonly InventoryLine[]
}

/**
 * What is known of each count once the inventory has been read again. Where the books haven't moved
 * since it was read before, a colleague's new count is as good as one's own.
 */
export function followed(
  counts: Counts,
  lines: readonly InventoryLine[],
  before?: Reading,
): Counts {
  const amounts = new Map(before?.lines.map(({ id, amount }) => [id, amount]))
  const result: Record<number, Count> = {}
  for (const line of lines) {
    const amount = amounts.get(line.id)
    const known = amount === undefined ? undefined : { at: before!.at, amount }
    const count = followedCount(counts[line.id], line, known)
    if (count) result[line.id] = count
  }
  return result
}

interface Books {
  at: number
  amount: number
}

function followedCount(
  count: Count | undefined,
  { amount, invAmount }: InventoryLine,
  before: Books | undefined,
): Count | undefined {
  if (count && isSaved(count)) {
    if (count.saved === invAmount) return count
    // A colleague's save that was under way at the same time has put back what stood there before.
    if (count.at && count.over === invAmount) return { ...count, saved: undefined, over: null }
  } else if (count) {
    if (count.books !== undefined || count.invAmount === null) return count
    return { ...count, ...booksAt(count.at ?? 0, before, { at: Date.now(), amount }) }
  }
  if (invAmount === null) return undefined
  const hasStood = before?.amount === amount
  return { invAmount, saved: invAmount, books: amount, doubt: hasStood ? undefined : 'elsewhere' }
}

/** A count lies between two looks at the books: the nearer one knows best what they said then. */
function booksAt(
  moment: number,
  before: Books | undefined,
  now: Books,
): Pick<Count, 'books' | 'doubt'> {
  const nearest = before && moment - before.at < now.at - moment ? before : now
  const isSure = before?.amount === now.amount || Math.abs(moment - nearest.at) < promptly
  return { books: nearest.amount, doubt: isSure ? undefined : 'offline' }
}

/** Typed here, and not at the server yet. */
export const unsavedOf = (counts: Counts): Counts =>
  Object.fromEntries(Object.entries(counts).filter(([, count]) => !isSaved(count)))

/** An amount at the server that an unsaved count of this device would replace. */
export function savedElsewhere(line: InventoryLine, { [line.id]: count }: Counts): number | null {
  return !count || isSaved(count) || count.invAmount === line.invAmount ? null : line.invAmount
}

/** The user gives up his own count for the one at the server. */
export const withSaved = (counts: Counts, { id, amount, invAmount }: InventoryLine): Counts =>
  putCount(counts, id, { invAmount, saved: invAmount, books: amount, doubt: 'elsewhere' })

const isNews = ({ id, invAmount }: InventoryLine, { [id]: count }: Counts) =>
  (count?.over ?? null) !== invAmount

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
