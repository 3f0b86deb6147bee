import { mergeChanges, type Clash } from '@/core/mergeChanges'
import type { MainData } from './records'

/**
 * A legal entity takes the place of another one. Laid over each other as a mere list, the choices of
 * two people for one place would both be attached to the cafe.
 */
export function mergeMainData(
  loaded: MainData,
  edited: MainData,
  fresh: MainData,
  clashes: Clash[] = [],
): MainData {
  const { legalEntityId: before } = loaded
  const rest = mergeChanges(loaded, { ...edited, legalEntityId: before }, fresh, clashes)
  const others = fresh.legalEntityId.filter((id) => !before.includes(id))
  let ids = fresh.legalEntityId
  for (const [place, id] of edited.legalEntityId.entries()) {
    if (ids.includes(id) || id === before[place]) continue
    const former = before[place]
    const theirs = former === undefined || ids.includes(former) ? undefined : others.shift()
    if (theirs !== undefined) clashes.push({ mine: id, theirs })
    const replaced = theirs ?? former
    ids = ids.some((one) => one === replaced)
      ? ids.map((one) => (one === replaced ? id : one))
      : [...ids, id]
  }
  return { ...rest, legalEntityId: ids }
}
