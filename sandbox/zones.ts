const minute = 60_000
const day = 24 * 60 * minute

// Making a formatter takes a hundred times as long as using it.
const formatters = new Map<string, Intl.DateTimeFormat>()

function localTime(timezone: string, at: number): string {
  const known = formatters.get(timezone)
  const options = { timeZone: timezone, dateStyle: 'short', timeStyle: 'medium' } as const
  const formatter = known ?? new Intl.DateTimeFormat('sv-SE', options)
  if (!known) formatters.set(timezone, formatter)
  return formatter.format(at)
}

/** How far the zone's clocks are ahead of UTC at that moment, in milliseconds. */
export function zoneOffset(timezone: string, at: number): number {
  const whole = Math.floor(at / 1000) * 1000
  return Date.parse(`${localTime(timezone, whole).replace(' ', 'T')}Z`) - whole
}

/** A clock time of the zone ("10:00") as it reads in UTC at that moment ("07:00"). */
export function utcClock(clock: string, timezone: string, at: number): string {
  const [hours = 0, minutes = 0] = clock.split(':').map(Number)
  const time = (hours * 60 + minutes) * minute - zoneOffset(timezone, at)
  return new Date(time).toISOString().slice(11, 16)
}

/** The day that the zone's calendar shows at that moment: "2027-03-05". */
export function dayIn(timezone: string, at: number): string {
  return new Date(at + zoneOffset(timezone, at)).toISOString().slice(0, 10)
}

/** The end of the day that the zone's calendar shows at that moment. */
export function endOfDay(timezone: string, at: number): number {
  const today = Math.floor((at + zoneOffset(timezone, at)) / day) * day
  const nearMidnight = today + day - zoneOffset(timezone, at)
  // Clocks may be changed on that day.
  return today + day - zoneOffset(timezone, nearMidnight) - 1
}
