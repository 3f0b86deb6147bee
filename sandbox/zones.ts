const minute = 60_000

/** How far the zone's clocks are ahead of UTC at that moment, in milliseconds. */
export function zoneOffset(timezone: string, at: number): number {
  const whole = Math.floor(at / 1000) * 1000
  const local = new Date(whole).toLocaleString('sv-SE', { timeZone: timezone })
  return Date.parse(`${local.replace(' ', 'T')}Z`) - whole
}

/** A clock time of the zone ("10:00") as it reads in UTC at that moment ("07:00"). */
export function utcClock(clock: string, timezone: string, at: number): string {
  const [hours = 0, minutes = 0] = clock.split(':').map(Number)
  const time = (hours * 60 + minutes) * minute - zoneOffset(timezone, at)
  return new Date(time).toISOString().slice(11, 16)
}
