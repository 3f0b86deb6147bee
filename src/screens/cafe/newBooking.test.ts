/*
 * Checks the notice text made for a booking event: its wording, its local time and the events that
 * give no notice.
 */
import { expect, test } from 'vitest'
import { setDisplayZone } from '@/core/format/zone'
import { newBookingText } from './newBooking'

test('a new booking is announced in the time of the cafe, other changes are not', () => {
  setDisplayZone('Europe/Moscow')
  const booking = {
    id: 12,
    reservationDate: '2027-03-05 15:30:00',
    howManyPeople: 4,
    name: 'Анна',
    phone: '70005550001',
  }
  const publish = (event: string, item: number | string) =>
    newBookingText({ event, data: { item, items: [booking] } })
  // The stored 15:30 comes out as 18:30, three hours later in the Moscow zone set above, and the
  // text '12' still finds the numeric id 12.
  expect(publish('create', '12')).toBe(
    'Новая бронь на 18:30 05.03.2027 4 человек, на имя Анна +7 (000) 555 00 01',
  )
  expect(publish('update', 12)).toBeUndefined()
  expect(publish('create', 13)).toBeUndefined()
  // The last one has gone.
  expect(newBookingText({ event: 'delete', data: { item: 12, items: null } })).toBeUndefined()
})
