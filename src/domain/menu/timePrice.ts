import {
  makePriceByTime,
  makePriceTimeRange,
  type PriceByTime,
  type PriceTimeRange,
} from './priceList'

/** One more step: it begins where the last one ends, so that no time goes without a price. */
export function withNextStep(range: PriceTimeRange): PriceTimeRange {
  const timeStart = range.priceTime.at(-1)?.timeEnd ?? 0
  const step = makePriceByTime({ timeStart, timeEnd: timeStart + 1 })
  return { ...range, priceTime: [...range.priceTime, step] }
}

export const newRange = () => withNextStep(makePriceTimeRange())

/** It has its price unit and a length; else time would be sold for nothing. */
export function isWholeStep({ timeStart, timeEnd, durationUnitId }: PriceByTime): boolean {
  return timeEnd > timeStart && durationUnitId > 0
}

/** A gap would be free of charge, and an overlap charged twice. */
export const isWithoutGaps = ({ priceTime }: PriceTimeRange) =>
  priceTime.every(({ timeStart }, index) => !index || timeStart === priceTime[index - 1]!.timeEnd)

/** The first group holds whenever no other one does, so its times don't count. */
export function canSellByTime(ranges: readonly PriceTimeRange[]): boolean {
  return (
    ranges.length > 0 &&
    ranges.every(
      (range, index) =>
        range.priceTime.length > 0 &&
        range.priceTime.every(isWholeStep) &&
        (!index || Boolean(range.timeRangeStart) === Boolean(range.timeRangeEnd)),
    )
  )
}
