import { describe, expect, it } from 'vitest'
import type { BookingPosition } from '@/domain/terminal/bookings'
import { durationOf, endAfter, endingAt, movedTo, startingAt } from './bookingTimes'

/** In Moscow 21:00 to 23:00. */
const evening = {
  reservationDate: '2027-03-05 18:00',
  beginDate: '2027-03-05 18:00',
  endDate: '2027-03-05 20:00',
}
const night = endingAt('01:00', evening)
const twoDays = { ...evening, endDate: '2027-03-07 18:00' }

describe('the times of a booking', () => {
  it.each([
    ['an end past midnight', night, '05 18:00', '05 22:00'],
    ['another date', movedTo('2027-03-08', night), '08 18:00', '08 22:00'],
    ['another date for days', movedTo('2027-03-08', twoDays), '08 18:00', '10 18:00'],
    ['an earlier start', startingAt('19:30', night), '05 16:30', '05 22:00'],
    // Stored on the day before, shown on the same date.
    ['a start after midnight', startingAt('01:30', evening), '04 22:30', '05 20:00'],
    ['a start after the end', startingAt('23:30', evening), '05 20:30', '06 20:00'],
    ['a later start for days', startingAt('22:00', twoDays), '05 19:00', '07 18:00'],
  ])('with %s', (_, { reservationDate, beginDate, endDate }, start, end) => {
    expect([reservationDate, beginDate, endDate].map((time) => time.slice(8, 16))).toEqual([
      start,
      start,
      end,
    ])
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
  expect(endAfter(evening.reservationDate, 150)).toBe('2027-03-05 20:30:00')
  expect(endAfter(evening.reservationDate, 0)).toBe('2027-03-05 19:00:00')
})
