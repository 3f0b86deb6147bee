import { mergeChanges, type Clash } from '@/core/mergeChanges'
import type { BillPreview } from '@/domain/cafe/records'

/**
 * A receipt's lines are known by their places: laid over each other as a mere list, two wordings of
 * one line would both be printed, and lines would change their order.
 */
export function mergeReceipts(
  loaded: BillPreview,
  edited: BillPreview,
  fresh: BillPreview,
  clashes?: Clash[],
): BillPreview {
  const merged = mergeChanges(byPlace(loaded), byPlace(edited), byPlace(fresh), clashes)
  return {
    ...merged,
    billHeader: linesOf(merged.billHeader),
    billFooter: linesOf(merged.billFooter),
  }
}

const byPlace = (bill: BillPreview) => ({
  ...bill,
  billHeader: placesOf(bill.billHeader),
  billFooter: placesOf(bill.billFooter),
})

type Places = Record<string, string | undefined>
const placesOf = (lines: readonly string[]): Places => Object.fromEntries(lines.entries())
/** A line that was taken off leaves an empty place. */
const linesOf = (places: Places) =>
  Object.values(places).filter((line): line is string => line !== undefined)
