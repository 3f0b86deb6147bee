import { describe, expect, it } from 'vitest'
import { clockToUtc, localToUtc, momentOf, utcToLocal } from '@/core/format/utc'
import type { WorkDay } from '@/domain/cafe/records'
import type { BookingPosition } from '@/domain/terminal/bookings'
import { durationOf, endingAt, lengthKeeper, movedTo, startingAt } from './bookingTimes'

/** In Moscow 21:00 to 23:00. */
const evening = {
  reservationDate: '2027-03-05 18:00',
  beginDate: '2027-03-05 18:00',
  endDate: '2027-03-05 20:00',
}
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
const late = weekOf('12:00', '05:00')
const allDay = weekOf('00:00', '00:00', 1)

describe('the times of a booking', () => {
  it.each([
    ['an end past midnight', night, '05 18:00', '05 22:00'],
    ['another date', movedTo('2027-03-08', night), '08 18:00', '08 22:00'],
    ['another date for days', movedTo('2027-03-08', twoDays), '08 18:00', '10 18:00'],
    ['an earlier start', startingAt('19:30', night), '05 16:30', '05 20:30'],
    // Stored on the day before, shown on the same date.
    ['a start after midnight', startingAt('01:30', evening), '04 22:30', '05 00:30'],
    ['a start after the end', startingAt('23:30', evening), '05 20:30', '05 22:30'],
    ['a later start for days', startingAt('22:00', twoDays), '05 19:00', '07 18:00'],
  ])('with %s', (_, { reservationDate, beginDate, endDate }, start, end) => {
    expect([reservationDate, beginDate, endDate].map((time) => time.slice(8, 16))).toEqual([
      start,
      start,
      end,
    ])
  })

  it.each([
    // In the evening "today at half past midnight" is the coming night, which has the next date.
    ['19:00', '00:30', late, '06 00:30'],
    ['19:00', '00:30', allDay, '06 00:30'],
    // Later that night it may be the time that has just been.
    ['01:00', '00:30', late, '05 00:30'],
    ['01:00', '00:30', allDay, '05 00:30'],
    ['01:00', '23:00', late, '05 23:00'],
    // Guests who are late.
    ['19:00', '18:30', late, '05 18:30'],
    ['19:00', '18:30', allDay, '05 18:30'],
    ['19:00', '00:30', weekOf('10:00', '22:00'), '05 00:30'],
  ])(
    'at %s a start at %s is meant for an hour at which it makes sense',
    (now, clock, week, start) => {
      const present = momentOf(localToUtc(`2027-03-05 ${now}`))
      const { reservationDate } = startingAt(clock, evening, week, present)
      expect(utcToLocal(reservationDate, 'DD HH:mm')).toBe(start)
      const typedDay = movedTo('2027-03-05', startingAt(clock, { ...evening }, []), week, present)
      expect(utcToLocal(typedDay.reservationDate, 'DD HH:mm')).toBe(start)
    },
  )

  it.each([
    // A phone's wheel passes midnight on its way, and shows the next date there.
    ['19:00', '23:30', '05 23:30'],
    ['19:00', '01:30', '06 01:30'],
    ['23:10', '23:45', '05 23:45'],
    ['23:10', '20:00', '06 20:00'],
  ])('at %s an evening stays the one that was asked for, at %s', (now, clock, start) => {
    const present = momentOf(localToUtc(`2027-03-05 ${now}`))
    const midnight = startingAt('00:30', evening, late, present)
    const { reservationDate } = startingAt(clock, midnight, late, present, '2027-03-05')
    expect(utcToLocal(reservationDate, 'DD HH:mm')).toBe(start)
  })

  it('can be emptied and entered again', () => {
    const emptied = endingAt('', startingAt('', evening))
    expect(emptied).toEqual({ ...evening, beginDate: '', endDate: '' })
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
  expect(kept).toEqual(['20:00', '21:00', '20:00', '20:00'])

  // An hour entered by hand looks like the hour that was given.
  const hour = { ...evening, endDate: '2027-03-05 19:00' }
  const typed = lengthKeeper(0)
  typed.keep(hour)
  expect(typed.endFor(hour, 40)).toBe('2027-03-05 19:00:00')
})
