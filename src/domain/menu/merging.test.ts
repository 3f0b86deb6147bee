/*
 * Checks what becomes of a position that two people have changed since it was loaded. Each case
 * applies one change to a copy of the loaded position and another to a fresh reading, merges them
 * and looks at the result and at the clashes told. Both tables run with the same ids and with new
 * ones, because a save may renumber the nested entries.
 */
import { expect, test } from 'vitest'
import type { Clash } from '@/core/mergeChanges'
import { mergePositions } from './merging'
import { makeMenuPosition, PriceType, type MenuPosition, type PriceByTime } from './priceList'

const step = (id: number, timeStart: number, timeEnd: number) =>
  ({ id, timeStart, timeEnd, price: 4, durationUnitId: 1 }) as PriceByTime

/** Each save may give new ids to what is listed in a position. */
const read = (saved = 0) =>
  makeMenuPosition({
    id: 1,
    price: 150,
    legalEntityId: 1,
    stockWriteOff: [{ stockId: 5, amount: 9 }] as MenuPosition['stockWriteOff'],
    priceTimeRange: [
      { id: saved + 7, priceTime: [step(saved + 1, 0, 60), step(saved + 2, 60, 180)] },
    ] as never,
  })

/**
 * Changes its argument in place; what it returns is ignored, which lets assignments serve as
 * bodies.
 */
type Change = (position: MenuPosition) => unknown
const stepsOf = (position: MenuPosition) => position.priceTimeRange[0]!.priceTime
const setPrice =
  (place: number): Change =>
  (position) =>
    (stepsOf(position)[place]!.price = 6)
const setEntity: Change = (position) =>
  Object.assign(position, { legalEntityId: 2, stockWriteOff: [] })
const setAmount: Change = (position) => (position.stockWriteOff[0]!.amount = 12)
const endEarlier: Change = (position) =>
  (position.priceTimeRange[0]!.priceTime = [step(1, 0, 40)] as never)

/** The position after two people have changed it, what mine was, and what I am told of. */
function merge(mine: Change, theirs: Change, saved?: number) {
  // All three start out equal but for the ids. The clone keeps my change out of `loaded`, which
  // the merge needs untouched to see who changed what.
  const loaded = read()
  const edited = structuredClone(loaded)
  mine(edited)
  const fresh = read(saved)
  theirs(fresh)
  const clashes: Clash[] = []
  // The field's own name serves as the text of a clash, so `told` lists the deciding fields.
  const merged = mergePositions(loaded, edited, fresh, clashes, (field) => field)
  return { merged, edited, told: clashes.map((clash) => clash.theirs) }
}

const inHours: Change = (position) => (position.durationUnitTimeId = 2)
const fixed: Change = (position) => (position.priceTypeId = PriceType.fixed)

test.each<[keyof MenuPosition, keyof MenuPosition, Change, Change]>([
  // 0–40 and 60–180 would leave twenty minutes free of charge.
  ['priceTimeRange', 'priceTimeRange', setPrice(1), endEarlier],
  ['durationUnitTimeId', 'priceTimeRange', setPrice(1), inHours],
  ['priceTypeId', 'priceTimeRange', setPrice(1), fixed],
  ['priceTypeId', 'price', fixed, (position) => (position.price = 190)],
  ['legalEntityId', 'stockWriteOff', setAmount, setEntity],
  ['legalEntityId', 'stockWriteOff', setEntity, setAmount],
])('another %s doesn’t go with my %s: mine stand, and I am told', (decides, rests, ...changes) => {
  // With 10, the fresh range has id 17 and its steps 11 and 12, so nothing in it can be matched by
  // id with the loaded 7, 1 and 2.
  for (const saved of [0, 10]) {
    const { merged, edited, told } = merge(...changes, saved)
    expect([merged[decides], merged[rests]]).toEqual([edited[decides], edited[rests]])
    expect(told).toEqual([decides])
  }
})

test.each([0, 10])(
  'changes that don’t touch each other are all kept, with ids from %d',
  (saved) => {
    const prices = merge(setPrice(0), setPrice(1), saved)
    // A range with a new id must not be added beside the old one.
    expect(prices.merged.priceTimeRange).toHaveLength(1)
    expect(stepsOf(prices.merged).map(({ price }) => price)).toEqual([6, 6])
    const named = merge((position) => (position.positionName = 'Консоль'), setEntity, saved)
    expect(named.merged).toMatchObject({ positionName: 'Консоль', legalEntityId: 2 })
    // My new unit would clash with a change of their time prices. New ids alone must not count as
    // one, or the run with 10 would tell of a clash.
    const counted = merge(inHours, (position) => (position.positionName = 'Консоль'), saved)
    expect(counted.merged).toMatchObject({ positionName: 'Консоль', durationUnitTimeId: 2 })
    expect([...prices.told, ...named.told, ...counted.told]).toEqual([])
  },
)
