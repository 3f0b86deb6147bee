import type { LocationQuery } from 'vue-router'
import { localClock, serverDay } from '@/core/format/utc'
import { periodFromQuery, type Period } from '@/core/router/periodFromQuery'

/** The period of a salary page: each end from the address, else this year up to today. */
export function salaryPeriod({ from = null, to = null }: LocationQuery): Period {
  const today = localClock()
  const own = { from: today.startOf('year').format(serverDay), to: today.format(serverDay) }
  return {
    from: periodFromQuery({ from, to: own.to }, () => own).from,
    to: periodFromQuery({ from: own.from, to }, () => own).to,
  }
}
