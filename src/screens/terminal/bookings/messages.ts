import type { Catalogue } from '@/core/i18n/translator'

export const bookingsMessages = {
  bookings: ['Бронирования', 'Booking'],
  booked: ['Бронь в {time} · {name}', 'Booked for {time} · {name}'],
  finishForm: [
    'Браслет: {name}. Сначала сохраните или закройте форму',
    'Bracelet: {name}. Save or close the form first',
  ],
} satisfies Catalogue
