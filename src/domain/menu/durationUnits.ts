import { sameValue } from '@/core/values'

/** The units in which the price list counts time. The server knows them by these ids. */
export const durationUnits = [
  { id: 1, name: 'Минуты', value: 'minute' },
  { id: 2, name: 'Часы', value: 'hour' },
  { id: 3, name: 'Дни', value: 'day' },
] as const

/** An unknown unit counts as minutes, as it does where time is sold. */
export function durationUnitOf(id: unknown) {
  return durationUnits.find((unit) => sameValue(unit.id, id)) ?? durationUnits[0]
}
