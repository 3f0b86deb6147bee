/*
 * Holds the texts that the booking screens show to staff, as pairs of Russian and English, which
 * callers look up by key and fill in through the translator.
 */
import type { Catalogue } from '@/core/i18n/translator'

/**
 * Both languages of a pair need the same names in braces, since the caller passes one set of
 * values: bookedPeople gets name and count whichever language is shown. Checking with satisfies
 * keeps the exact keys in the type, so a mistyped key can be caught when compiling.
 */
export const bookingsMessages = {
  bookings: ['Бронирования', 'Booking'],
  /** The time has a line of its own: a long name is cut, and never the time. */
  booked: ['Бронь в {time}\n{name}', 'Booked for {time}\n{name}'],
  bookingMade: ['Бронь записана: {name}, {time}', 'Booked: {name}, {time}'],
  alreadyBooked: ['Уже забронировано: {bookings}', 'Booked already: {bookings}'],
  timeHasPassed: ['Это время уже прошло', 'This time has passed'],
  bookingChanged: ['Бронь изменили: {change}', 'The booking was changed: {change}'],
  bookingChangedFirst: [
    'Бронь уже изменили: {change}. Проверьте и нажмите ещё раз',
    'The booking has been changed: {change}. Check it and press again',
  ],
  bookedPeople: ['{name}, {count} чел.', '{name}, guests: {count}'],
  bookedForLater: ['Бронь не на сегодня', 'This booking isn’t for today'],
  seatedAlready: ['Гости этой брони уже там', 'The guests of this booking are there already'],
  seatedElsewhere: [
    'Гости этой брони уже сидят: {place}',
    'The guests of this booking are seated already: {place}',
  ],
  sittingThere: ['Там сидят: {names}', 'Sitting there: {names}'],
  payingThere: ['Там сейчас рассчитываются', 'They are about to pay there'],
  guestsSeated: ['Гости посажены: {booking}', 'Guests seated: {booking}'],
  finishForm: [
    'Браслет: {name}. Сначала сохраните или закройте форму',
    'Bracelet: {name}. Save or close the form first',
  ],
} satisfies Catalogue
