import { isSum, mostMoney } from '@/core/format/money'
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
export function isWholeStep({ timeStart, timeEnd, price, durationUnitId }: PriceByTime): boolean {
  return timeEnd >= timeStart + 1 && timeEnd <= mostMoney && durationUnitId > 0 && isSum(price)
}

/** A gap would be free of charge, and an overlap charged twice. */
export const isWithoutGaps = ({ priceTime }: PriceTimeRange) =>
  priceTime.every(({ timeStart }, index) => !index || timeStart === priceTime[index - 1]!.timeEnd)

/** "HH:mm" as minutes of the day. */
function minutesOf(clock: string): number {
  const [hours = 0, minutes = 0] = clock.split(':').map(Number)
  return hours * 60 + minutes
}

/** How long it is from one time of the day until the next time that it is the other one. */
const minutesBetween = (from: string, to: string) =>
  (minutesOf(to) - minutesOf(from) + 24 * 60) % (24 * 60)

/**
 * Whether a group after the first ever holds. Without both its times it never does, nor within the
 * times of a group before it: the first one that fits is charged.
 */
export function hasOwnTime(ranges: readonly PriceTimeRange[], index: number): boolean {
  const { timeRangeStart: start, timeRangeEnd: end } = ranges[index]!
  if (!start || !end || start === end) return false
  return !ranges.slice(1, index).some(({ timeRangeStart, timeRangeEnd }) => {
    if (!timeRangeStart || !timeRangeEnd) return false
    const untilEnd = minutesBetween(timeRangeStart, start) + minutesBetween(start, end)
    return untilEnd <= minutesBetween(timeRangeStart, timeRangeEnd)
  })
}

/** The first group holds whenever no other one does, so its times don't count. */
export function canSellByTime(ranges: readonly PriceTimeRange[]): boolean {
  return (
    ranges.length > 0 &&
    ranges.every(
      (range, index) =>
        range.priceTime.length > 0 &&
        range.priceTime.every(isWholeStep) &&
        isWithoutGaps(range) &&
        (!index || hasOwnTime(ranges, index)),
    )
  )
}
