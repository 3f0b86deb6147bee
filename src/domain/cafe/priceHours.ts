import { unreported } from '@/core/http/http'
import { makeMenuPosition } from '@/domain/menu/priceList'
import { getPriceList, updatePosition } from '@/domain/menu/service'
import { clockShift } from './workWeek'

let last: Promise<unknown> = Promise.resolve()

/**
 * Evening prices go on beginning at the same hour after another zone: the server keeps their hours in
 * UTC, too. Resolves with the names of positions that couldn't be saved.
 */
export function keepPriceHours(cafeId: number, former: string, zone: string): Promise<string[]> {
  // Who corrects himself at once moves the hours that the first choice has left.
  const moving = last.then(() => move(cafeId, clockShift(former, zone)))
  last = moving.catch(() => {})
  return moving
}

async function move(cafeId: number, shift: (clock: string) => string): Promise<string[]> {
  const { menuPosition } = await unreported(() => getPriceList(cafeId))
  const failed: string[] = []
  for (const position of (menuPosition ?? []).map(makeMenuPosition)) {
    const { priceTimeRange: ranges, positionName } = position
    if (!ranges.some(({ timeRangeStart, timeRangeEnd }) => timeRangeStart || timeRangeEnd)) continue
    const priceTimeRange = ranges.map((range) => ({
      ...range,
      timeRangeStart: shift(range.timeRangeStart),
      timeRangeEnd: shift(range.timeRangeEnd),
    }))
    const moved = { ...position, priceTimeRange }
    await unreported(() => updatePosition(cafeId, moved, false)).catch(() =>
      failed.push(positionName),
    )
  }
  return failed
}
