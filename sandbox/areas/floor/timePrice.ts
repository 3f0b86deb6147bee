import { listOf, rowOf } from '../../forms.ts'
import { money } from '../../rules.ts'
import type { MenuPosition } from '../../state.ts'

interface Step {
  start: number
  end: number
  price: number
  /** Milliseconds that the price is for. */
  per: number
}

/** How the price of a sale runs; taken from the position when it is sold. */
export interface Tariff {
  groups: { from: string; to: string; steps: Step[] }[]
  /** The most it can come to; 0 for no limit. */
  limit: number
}

const minute = 60_000
const unitLengths: Record<string, number> = { 1: minute, 2: 60 * minute, 3: 24 * 60 * minute }

function unitLength(id: unknown): number {
  return unitLengths[String(id)] ?? minute
}

export function tariffOf(position: MenuPosition): Tariff {
  const { priceTimeRange, durationUnitTimeId, stopCheck } = position.values
  const bound = unitLength(durationUnitTimeId)
  return {
    limit: Number(stopCheck) || 0,
    groups: listOf(priceTimeRange)
      .map(rowOf)
      .map((group) => ({
        from: String(group.timeRangeStart ?? ''),
        to: String(group.timeRangeEnd ?? ''),
        steps: listOf(group.priceTime)
          .map(rowOf)
          .map((step) => ({
            start: (Number(step.timeStart) || 0) * bound,
            end: (Number(step.timeEnd) || 0) * bound,
            price: Number(step.price) || 0,
            per: unitLength(step.durationUnitId),
          })),
      })),
  }
}

type Group = Tariff['groups'][number]

/** Without bounds of its own a group holds whenever no other one does. */
function hasRange({ from, to }: Group): boolean {
  return from !== '' && to !== '' && from !== to
}

/** A range may run over midnight. */
function holds({ from, to }: Group, clock: string): boolean {
  return from < to ? from <= clock && clock < to : from <= clock || clock < to
}

function groupAt({ groups }: Tariff, clock: string): Group | undefined {
  return (
    groups.find((group) => hasRange(group) && holds(group, clock)) ??
    groups.find((group) => !hasRange(group))
  )
}

/** What the time between these moments costs; the last step's price goes on without an end. */
export function timePrice(tariff: Tariff, from: number, to: number): number {
  const clock = new Date(from).toISOString().slice(11, 16)
  const steps = groupAt(tariff, clock)?.steps ?? []
  const sum = steps.reduce((total, step, index) => {
    const end = index === steps.length - 1 ? Infinity : step.end
    const spent = Math.max(0, Math.min(to - from, end) - step.start)
    return total + (spent / step.per) * step.price
  }, 0)
  return money(tariff.limit > 0 ? Math.min(sum, tariff.limit) : sum)
}
