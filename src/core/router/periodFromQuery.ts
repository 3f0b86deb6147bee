import type { LocationQuery } from 'vue-router'
import { localClock, serverDay } from '../format/utc'
import { serverNow } from '../http/serverClock'

export interface Period {
  /** First and last day, "YYYY-MM-DD". */
  from: string
  to: string
}

const isDay = (text: unknown): text is string =>
  typeof text === 'string' && /^\d{4}-\d\d-\d\d$/.test(text) && !Number.isNaN(Date.parse(text))

/** A report's period from the address, which must name both its days; else the page's own. */
export function periodFromQuery({ from, to }: LocationQuery, own: () => Period): Period {
  return isDay(from) && isDay(to) ? { from, to } : own()
}

/** An open end gets a day: pages hand the period on in their addresses, where nothing means default. */
export function closedPeriod({ from, to }: Period): Period {
  return { from: from || '2000-01-01', to: to || localClock(serverNow()).format(serverDay) }
}

/** The last month up to today, in whole days: a time of day would cut its first one. */
export function lastMonth(): Period {
  const today = localClock(serverNow())
  return { from: today.subtract(1, 'month').format(serverDay), to: today.format(serverDay) }
}
