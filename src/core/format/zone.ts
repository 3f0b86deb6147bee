import { ref } from 'vue'

/** The zone that all times are shown in: the user's, inside a cafe the cafe's. */
export const displayZone = ref('Europe/Moscow')

/** An unknown zone would break every date on the page, so it changes nothing. */
export function setDisplayZone(zone: string): void {
  if (zone && isKnownZone(zone)) displayZone.value = zone
}

export function isKnownZone(zone: string): boolean {
  try {
    formatterFor(zone)
    return true
  } catch {
    return false
  }
}

// Making a formatter costs more than a thousand conversions with one: each zone keeps its own.
const formatters = new Map<string, Intl.DateTimeFormat>()

function formatterFor(zone: string): Intl.DateTimeFormat {
  let formatter = formatters.get(zone)
  if (!formatter) {
    formatter = new Intl.DateTimeFormat('en-US', {
      timeZone: zone,
      hourCycle: 'h23',
      year: 'numeric',
      month: 'numeric',
      day: 'numeric',
      hour: 'numeric',
      minute: 'numeric',
      second: 'numeric',
    })
    formatters.set(zone, formatter)
  }
  return formatter
}

// Zones change their offset on the quarter hour at most.
const quarter = 15 * 60_000
const offsets = new Map<string, number>()

/** Milliseconds that the zone's clocks are ahead of UTC at the given moment. */
export function zoneOffset(moment: number, zone = displayZone.value): number {
  const slot = Math.floor(moment / quarter)
  const key = zone + slot
  const known = offsets.get(key)
  if (known !== undefined) return known
  const start = slot * quarter
  const parts: Record<string, number> = {}
  for (const { type, value } of formatterFor(zone).formatToParts(start)) parts[type] = Number(value)
  const local = Date.UTC(
    parts.year!,
    parts.month! - 1,
    parts.day!,
    parts.hour!,
    parts.minute!,
    parts.second!,
  )
  if (offsets.size > 20_000) offsets.clear()
  offsets.set(key, local - start)
  return local - start
}
