/*
 * Checks how bookings and guests become blocks in a calendar column, and how a click becomes a
 * time. The day runs from 10:00 to 02:00, and a minute is 2 pixels, so a full column is 1920 high.
 */
import { describe, expect, it } from 'vitest'
import { blocksOf, momentBelow } from './blocks'

const utc = (text: string) => Date.parse(`${text.replace(' ', 'T')}Z`)
const text = (moment: number) => new Date(moment).toISOString().slice(0, 16).replace('T', ' ')

describe('a day', () => {
  const hours = { opening: utc('2027-03-03 10:00'), closing: utc('2027-03-04 02:00') }
  const booking = (id: number, from: string, to: string) =>
    ({ id, tileId: 1, reservationDate: `2027-03-${from}`, endDate: `2027-03-${to}:00` }) as never
  const guest = (from: string) => ({ tileId: 2, customerStartedAt: `2027-03-${from}:00` }) as never

  // Booking 0 ends at the opening and 5 begins at closing, so both drop out. Booking 1 has 20
  // minutes left, 40 pixels, raised to 50; booking 3 starts at 60 and takes over its lane.
  it('has what is booked within its hours, side by side where it overlaps', () => {
    const bookings = [
      booking(0, '03 08:00', '03 10:00'),
      booking(1, '03 09:00', '03 10:20'),
      booking(2, '03 10:00', '03 11:30'),
      booking(3, '03 10:30', '03 10:45'),
      booking(4, '04 00:50', '04 03:50'),
      booking(5, '04 02:00', '04 03:00'),
    ]
    const blocks = blocksOf({ bookings, customers: [] }, hours).get('1')!
    expect(
      blocks.map(({ key, top, height, lane, lanes }) => [key, top, height, lane, lanes]),
    ).toEqual([
      ['booking-1', 0, 50, 0, 2],
      ['booking-2', 0, 180, 1, 2],
      ['booking-3', 60, 50, 0, 2],
      ['booking-4', 1780, 140, 0, 1],
    ])
  })

  // Clock hours count: 14:50 and 15:00 are ten minutes apart, yet in two groups. The earliest
  // arrival, 14:05, sets the top.
  it('shows guests who came within one hour together', () => {
    const customers = ['03 14:50', '03 14:05', '03 15:00'].map(guest)
    const blocks = blocksOf({ bookings: [], customers }, hours).get('2')!
    expect(blocks.map(({ top, guests }) => [top, guests!.customers.length])).toEqual([
      [490, 2],
      [600, 1],
    ])
  })

  // Twenty-five minutes would be 50 pixels, but guests get at least 120. After closing the block
  // ends at 1920, hence 1430.
  it.each([
    ['03 14:05', '03 14:30', [490, 120]],
    ['03 14:05', '03 19:05', [490, 600]],
    // The days after, or before: whoever still sits there does so on each of them.
    ['03 14:05', '05 12:00', [490, 1430]],
    ['02 20:00', '03 12:00', [0, 240]],
    ['02 20:00', '03 09:00', undefined],
  ])('has guests who came at %s on their tile until now, %s', (from, now, place) => {
    const blocks = blocksOf(
      { bookings: [], customers: [guest(from)] },
      hours,
      utc(`2027-03-${now}`),
    )
    const block = blocks.get('2')?.[0]
    expect(block && [block.top, block.height]).toEqual(place)
  })

  // 95 pixels are 47.5 minutes, rounded to 48.
  it('proposes the minute that was clicked', () => {
    expect(text(momentBelow(hours.opening, 95))).toBe('2027-03-03 10:48')
  })
})
