import type { Catalogue } from '@/core/i18n/translator'

export const bookingsMessages = {
  bookings: ['Бронирования', 'Booking'],
  booked: ['Бронь в {time} · {name}', 'Booked for {time} · {name}'],
  bookingChanged: ['Бронь изменили: {change}', 'The booking was changed: {change}'],
  bookingChangedFirst: [
    'Бронь уже изменили: {change}. Проверьте и нажмите ещё раз',
    'The booking has been changed: {change}. Check it and press again',
  ],
  finishForm: [
    'Браслет: {name}. Сначала сохраните или закройте форму',
    'Bracelet: {name}. Save or close the form first',
  ],
} satisfies Catalogue
