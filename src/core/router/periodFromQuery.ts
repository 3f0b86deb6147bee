import type { LocationQuery } from 'vue-router'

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
