import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { displayZone } from '@/core/format/zone'
import type { WorkDay } from '@/domain/cafe/records'
import { blocksOf, momentBelow } from './blocks'
import { hoursOn, presentTimeOn, workDateOf } from './workHours'

const utc = (text: string) => Date.parse(`${text.replace(' ', 'T')}Z`)
const text = (moment: number) => new Date(moment).toISOString().slice(0, 16).replace('T', ' ')

/** Every day alike, but a round-the-clock Friday and a Sunday off. */
function weekOf(open: string, close: string): WorkDay[] {
  const day = { dayWeek: '', open, close, breakStart: null, breakEnd: null, isRestDay: 0 } as const
  return Array.from({ length: 7 }, (_, id) => ({
    ...day,
    id,
    isTwentyFour: id === 4 ? 1 : 0,
    ...(id === 6 && { open: '00:00', close: '00:00', isRestDay: 1 }),
  }))
}

beforeEach(() => void vi.useFakeTimers({ now: utc('2027-03-03 12:00') }))
afterEach(() => {
  vi.useRealTimers()
  displayZone.value = 'Europe/Moscow'
})

describe('the hours of a date', () => {
  it.each([
    // The cafe's clock shows 10:00 to 22:00, whatever day it is in UTC.
    ['Europe/Moscow', '07:00', '19:00', '2027-03-03', '2027-03-03 07:00', '2027-03-03 19:00'],
    ['Asia/Vladivostok', '00:00', '12:00', '2027-03-03', '2027-03-03 00:00', '2027-03-03 12:00'],
    ['Asia/Kamchatka', '22:00', '10:00', '2027-03-03', '2027-03-02 22:00', '2027-03-03 10:00'],
    ['America/New_York', '15:00', '03:00', '2027-03-03', '2027-03-03 15:00', '2027-03-04 03:00'],
    // 18:00 to 05:00
    ['Europe/Moscow', '15:00', '02:00', '2027-03-03', '2027-03-03 15:00', '2027-03-04 02:00'],
    ['Europe/Moscow', '15:00', '02:00', '2027-03-05', '2027-03-04 21:00', '2027-03-05 21:00'],
    ['Europe/Moscow', '15:00', '02:00', '2027-03-07', '2027-03-07 00:00', '2027-03-07 00:00'],
    // On 2027-03-28 the clocks of Berlin go from 2 to 3: a Sunday off, the night before is shorter.
    ['Europe/Berlin', '17:00', '04:00', '2027-03-27', '2027-03-27 17:00', '2027-03-28 03:00'],
  ])('%s %s–%s UTC on %s', (zone, open, close, date, opening, closing) => {
    displayZone.value = zone
    const hours = hoursOn(weekOf(open, close), date)!
    expect([text(hours.opening), text(hours.closing)]).toEqual([opening, closing])
  })

  it('are unknown without a work week', () => {
    expect(hoursOn([], '2027-03-03')).toBeUndefined()
  })

  it.each([
    ['2027-03-03 23:30', '2027-03-03'],
    // 04:59 and 05:00 in Moscow
    ['2027-03-04 01:59', '2027-03-03'],
    ['2027-03-04 02:00', '2027-03-04'],
    // Half past midnight on the round-the-clock Friday is its own.
    ['2027-03-04 21:30', '2027-03-05'],
  ])('%s UTC is worked under %s', (moment, date) => {
    expect(workDateOf(weekOf('15:00', '02:00'), utc(moment))).toBe(date)
  })

  it.each([
    ['2027-03-03 17:20', '2027-03-10', '2027-03-10 17:20'],
    ['2027-03-03 22:20', '2027-03-10', '2027-03-10 22:20'],
    // At noon the cafe is closed.
    ['2027-03-03 09:00', '2027-03-10', '2027-03-10 15:00'],
  ])('at %s UTC a booking for %s begins at %s', (now, date, start) => {
    expect(text(presentTimeOn(weekOf('15:00', '02:00'), date, utc(now)))).toBe(start)
  })
})

describe('a day', () => {
  const hours = { opening: utc('2027-03-03 10:00'), closing: utc('2027-03-04 02:00') }
  const booking = (id: number, from: string, to: string) =>
    ({ id, tileId: 1, reservationDate: `2027-03-${from}`, endDate: `2027-03-${to}:00` }) as never
  const guest = (from: string) =>
    ({ tileId: 2, customerStartedAt: `2027-03-03 ${from}:00` }) as never

  it('has its bookings at their times, side by side where they overlap', () => {
    const bookings = [
      booking(1, '03 09:59', '03 12:00'),
      booking(2, '03 10:00', '03 11:30'),
      booking(3, '03 10:30', '03 10:45'),
      booking(4, '04 01:50', '04 03:50'),
      booking(5, '04 02:00', '04 03:00'),
    ]
    const blocks = blocksOf({ bookings, customers: [] }, hours).get('1')!
    expect(
      blocks.map(({ key, top, height, lane, lanes }) => [key, top, height, lane, lanes]),
    ).toEqual([
      ['booking-2', 0, 180, 0, 2],
      ['booking-3', 60, 50, 1, 2],
      ['booking-4', 1900, 240, 0, 1],
    ])
  })

  it('shows guests who came within one hour together', () => {
    const customers = [guest('14:50'), guest('14:05'), guest('15:00')]
    const blocks = blocksOf({ bookings: [], customers }, hours).get('2')!
    expect(blocks.map(({ top, guests }) => [top, guests!.customers.length])).toEqual([
      [490, 2],
      [600, 1],
    ])
  })

  it('has its guests on their tiles until now, and not after closing', () => {
    const customers = [guest('14:05')]
    const heightAt = (now: string) =>
      blocksOf({ bookings: [], customers }, hours, utc(now)).get('2')![0]!.height
    expect(['03 14:30', '03 19:05', '05 12:00'].map((now) => heightAt(`2027-03-${now}`))).toEqual([
      120, 600, 1430,
    ])
  })

  it('proposes the minute that was clicked', () => {
    expect(text(momentBelow(hours.opening, 95))).toBe('2027-03-03 10:48')
  })
})
