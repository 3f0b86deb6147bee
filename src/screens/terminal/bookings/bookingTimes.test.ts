/*
 * Checks the arithmetic of booking times: moving the date, the start or the end, and fitting the
 * length to what is ordered. Bookings hold their times in UTC while clocks are entered in the
 * cafe's local time, three hours ahead here, so 19:30 typed is 16:30 stored. The functions return
 * changed times that the tests feed into the next call, as a form would do step by step.
 */
import { describe, expect, it, vi } from 'vitest'
import { clockToUtc, localToUtc, utcToLocal } from '@/core/format/utc'
import type { WorkDay } from '@/domain/cafe/records'
import type { BookingPosition } from '@/domain/terminal/bookings/bookings'
import { durationOf, endingAt, lengthKeeper, movedTo, startingAt } from './bookingTimes'

/** In Moscow 21:00 to 23:00. */
const evening = {
  reservationDate: '2027-03-05 18:00',
  beginDate: '2027-03-05 18:00',
  endDate: '2027-03-05 20:00',
}
/**
 * 01:00 lies before the start at 21:00, so the end falls on the next local day: 22:00 UTC on 5
 * March.
 */
const night = endingAt('01:00', evening)
const twoDays = { ...evening, endDate: '2027-03-07 18:00' }

/** In the cafe's own time. */
const weekOf = (open: string, close: string, isTwentyFour: 0 | 1 = 0): WorkDay[] =>
  Array.from({ length: 7 }, (_, id) => ({
    id,
    dayWeek: '',
    open: clockToUtc(open),
    close: clockToUtc(close),
    isTwentyFour,
    breakStart: null,
    breakEnd: null,
    isRestDay: 0,
  }))
/**
 * Closes at five the next morning, so the hours after midnight still belong to the day before.
 */
const late = weekOf('12:00', '05:00')
const allDay = weekOf('00:00', '00:00', 1)

describe('the times of a booking', () => {
  // A moved start takes the end along: 21:00 to 01:00 started at 19:30 ends at 23:30, still four
  // hours. The booking over two days differs, as its end stays at 18:00 UTC on the 7th when it
  // starts an hour later.
  it.each([
    ['an end past midnight', night, '05 18:00', '05 22:00'],
    ['another date', movedTo('2027-03-08', night), '08 18:00', '08 22:00'],
    ['another date for days', movedTo('2027-03-08', twoDays), '08 18:00', '10 18:00'],
    ['an earlier start', startingAt('19:30', night), '05 16:30', '05 20:30'],
    ['a start after midnight', startingAt('01:30', evening, late), '05 22:30', '06 00:30'],
    ['a start after the end', startingAt('23:30', evening), '05 20:30', '05 22:30'],
    ['a later start for days', startingAt('22:00', twoDays), '05 19:00', '07 18:00'],
  ])('with %s', (_, { reservationDate, beginDate, endDate }, start, end) => {
    // Leaves day, hour and minute, such as '05 18:00'. The start is expected twice because
    // reservationDate and beginDate must move together.
    expect([reservationDate, beginDate, endDate].map((time) => time.slice(8, 16))).toEqual([
      start,
      start,
      end,
    ])
  })

  it('keep their nights on a device west of Greenwich', () => {
    vi.stubEnv('TZ', 'America/New_York')
    // Proves that the changed time zone is in force: the epoch, midnight in UTC, is 19:00 of the
    // day before in New York. Otherwise the next check could pass without testing anything.
    expect(new Date(0).getHours()).toBe(19)
    expect(movedTo('2027-03-08', night).endDate).toBe('2027-03-08 22:00:00')
    vi.unstubAllEnvs()
  })

  // Each row holds the week, the local start before, the clock entered and the local start
  // expected. Round the clock, 00:30 still counts to the evening before, but 07:00 entered at
  // 23:00 on the 5th means the morning of the 5th.
  it.each([
    // Half past midnight belongs to the evening before, and leads back to it.
    [late, '05 19:00', '00:30', '06 00:30'],
    [late, '06 00:30', '23:00', '05 23:00'],
    [allDay, '06 21:00', '00:30', '07 00:30'],
    [allDay, '07 00:30', '21:00', '06 21:00'],
    [allDay, '05 23:00', '07:00', '05 07:00'],
    // While the cafe is closed an hour counts as written.
    [late, '05 19:00', '07:00', '05 07:00'],
    [weekOf('10:00', '22:00'), '05 19:00', '00:30', '05 00:30'],
  ])('move within the working day of %#: %s to %s', (week, from, clock, start) => {
    const before = localToUtc(`2027-03-${from}`)
    const booked = { reservationDate: before, beginDate: before, endDate: '' }
    const { reservationDate } = startingAt(clock, booked, week)
    expect(utcToLocal(reservationDate, 'DD HH:mm')).toBe(start)
  })

  it('stay on a date that somebody has chosen', () => {
    // No week is passed, and 00:30 lands on the chosen 8 March itself, not on the night that
    // follows it.
    const chosen = startingAt('00:30', movedTo('2027-03-08', evening))
    expect(utcToLocal(chosen.reservationDate)).toBe('2027-03-08 00:30:00')
    const { reservationDate } = startingAt('21:00', chosen)
    expect(utcToLocal(reservationDate)).toBe('2027-03-08 21:00:00')
  })

  it('can be emptied and entered again', () => {
    const emptied = endingAt('', startingAt('', evening))
    expect(emptied).toEqual({ ...evening, beginDate: '', endDate: '' })
    // With both times emptied, the day can still come from reservationDate, so 20:00 becomes 17:00
    // UTC on 5 March again.
    expect(endingAt('22:00', startingAt('20:00', emptied))).toMatchObject({
      beginDate: '2027-03-05 17:00:00',
      endDate: '2027-03-05 19:00:00',
    })
  })
})

it('what is ordered takes its time, where it has one', () => {
  const units = [
    { id: 1, value: 'minute' },
    { id: 2, value: 'hour' },
  ]
  const ordered = (quantity: number, menu: object) => ({ quantity, menu }) as BookingPosition
  const takes = { durationBooking: true, durationAmount: 2, durationUnitId: 2 }
  // The first takes 2 hours, 120 minutes. The second has a unit that is not in the list and counts
  // as minutes: 3 times 10 is 30. The last two add nothing, one being switched off and the other
  // having no amount, which makes 150.
  const positions = [
    ordered(1, takes),
    ordered(3, { ...takes, durationAmount: 10, durationUnitId: 7 }),
    ordered(1, { ...takes, durationBooking: false }),
    ordered(1, { ...takes, durationAmount: null }),
  ]
  expect(durationOf(positions, units)).toBe(150)
})

it('ordered time lengthens an end that was entered by hand, and never shortens it', () => {
  const untouched = { ...evening, endDate: '2027-03-05 19:00' }
  const byPositions = lengthKeeper(0)
  const ends = [40, 90, 0].map((minutes) => {
    // The new end goes back into the booking, so each step starts from the result of the one
    // before. With nothing ordered, the length returns to one hour.
    untouched.endDate = byPositions.endFor(untouched, minutes)
    return untouched.endDate.slice(11, 16)
  })
  expect(ends).toEqual(['18:40', '19:30', '19:00'])

  const stored = { ...evening }
  const byHand = lengthKeeper(0)
  const kept = [40, 180, 40, 0].map((minutes) => {
    stored.endDate = byHand.endFor(stored, minutes)
    return stored.endDate.slice(11, 16)
  })
  // 180 minutes push the end to 21:00, and with 40 it returns to the stored 20:00, so the keeper
  // has to remember the length from before.
  expect(kept).toEqual(['20:00', '21:00', '20:00', '20:00'])

  // An hour entered by hand looks like the hour that was given.
  const hour = { ...evening, endDate: '2027-03-05 19:00' }
  const typed = lengthKeeper(0)
  // Without this call the same hour and the same 40 minutes would give 18:40, as in the first run
  // above.
  typed.keep(hour)
  expect(typed.endFor(hour, 40)).toBe('2027-03-05 19:00:00')
})
