/*
 * Checks conversions between the server's UTC texts and the display zone's clocks. The zone is
 * state shared by the whole module, so it is set to Moscow, three hours ahead, before each test.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { clockToLocal, clockToUtc, dateFormat, localToUtc, utcToLocal } from './utc'
import { setDisplayZone } from './zone'

beforeEach(() => setDisplayZone('Europe/Moscow'))
afterEach(() => vi.useRealTimers())

describe('times in the display zone', () => {
  it.each([
    ['2027-03-05 21:30:00', 'HH:mm', '00:30'],
    ['2027-03-05 21:30', 'DD.MM.YYYY HH:mm', '06.03.2027 00:30'],
    // A day without a time is that day in every zone.
    ['2027-03-05', 'DD.MM.YYYY', '05.03.2027'],
    ['', 'HH:mm', ''],
    ['soon', 'HH:mm', 'soon'],
  ])('shows %s as %s → %s', (value, format, shown) => {
    expect(dateFormat(value, format)).toBe(shown)
  })

  it('leaves a local time as it is', () => {
    expect(dateFormat('2027-03-05 21:30:00', 'HH:mm', { isLocal: true })).toBe('21:30')
  })

  it('reads a pair of text and its exact format', () => {
    expect(dateFormat(['05.03.2027 21:30', 'DD.MM.YYYY HH:mm'], 'HH:mm')).toBe('00:30')
  })

  it('goes there and back over a clock change', () => {
    setDisplayZone('America/New_York')
    // New York's clocks jump at 07:00 UTC on 14 March. For the local 03:30 the first guess, with
    // -5 hours, is 08:30; the offset there is -4 hours, which gives 07:30.
    for (const time of ['2027-03-14 06:30:00', '2027-03-14 07:30:00', '2027-11-07 12:00:00']) {
      expect(localToUtc(utcToLocal(time))).toBe(time)
    }
    expect(utcToLocal('2027-03-14 07:30:00')).toBe('2027-03-14 03:30:00')
  })

  it('converts clock times over midnight, and nothing unreadable', () => {
    vi.useFakeTimers({ now: Date.UTC(2027, 0, 1, 12) })
    // 22:15 is minute 1335; 180 more, modulo 1440, leaves 75, which is 01:15.
    expect(clockToLocal('22:15')).toBe('01:15')
    expect(clockToUtc('01:15')).toBe('22:15')
    expect(clockToUtc('25:00')).toBe('')
  })

  it('keeps the zone when an unknown one is set', () => {
    setDisplayZone('Nowhere/Land')
    // Still Moscow's time, from the zone set before the test.
    expect(dateFormat('2027-03-05 21:30:00', 'HH:mm')).toBe('00:30')
  })
})
