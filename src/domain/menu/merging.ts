import { holds, mergeChanges, type Clash } from '@/core/mergeChanges'
import type { MenuPosition } from './priceList'
import { isWithoutGaps } from './timePrice'

/** The first field decides what those behind it mean. */
const terms: readonly (readonly (keyof MenuPosition)[])[] = [
  ['priceTypeId', 'price', 'priceTimeRange', 'durationUnitTimeId'],
  ['durationUnitTimeId', 'priceTimeRange'],
  ['legalEntityId', 'stockWriteOff'],
]

/**
 * A position with the changes of two people, as `mergeChanges` makes it. Where one has changed what
 * the other's change rests on, the form's stand whole, and a clash tells of it: hours don't fit
 * steps that were typed as minutes, nor the goods of one legal entity another one. `called` names
 * what the other has set.
 */
export function mergePositions<T extends MenuPosition>(
  loaded: T,
  edited: T,
  fresh: T,
  clashes: Clash[],
  called: (field: keyof MenuPosition, theirs: T) => string,
): T {
  const isSame = (a: T, b: T) => (field: keyof MenuPosition) => holds(a[field], b[field], true)
  const torn = terms.filter(([deciding, ...resting]) => {
    const keeper = isSame(edited, loaded)(deciding!) ? edited : fresh
    return !isSame(edited, fresh)(deciding!) && !resting.every(isSame(keeper, loaded))
  })
  const isWhole = ({ priceTimeRange }: T) => priceTimeRange.every(isWithoutGaps)
  if (!torn.length && isWhole(edited) && !isWhole(mergeChanges(loaded, edited, fresh))) {
    torn.push(['priceTimeRange'])
  }
  for (const [field] of torn) clashes.push({ mine: edited, theirs: called(field!, fresh) })
  const mine = torn.flat().map((field) => [field, edited[field]])
  return mergeChanges(loaded, edited, { ...fresh, ...Object.fromEntries(mine) }, clashes)
}
