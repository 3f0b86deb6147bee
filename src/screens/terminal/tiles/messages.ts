import type { Catalogue } from '@/core/i18n/translator'

/** Texts of the tiles that the terminal's own catalogue lacks. */
export const tilesMessages = {
  ru: {
    bookings: 'Бронирования',
    free: 'Свободна',
    guestCount: 'Клиентов',
    shareOfPosition: 'Доля позиции',
    positionCard: 'Карточка позиции',
    priceByTime: 'Цена по времени',
    noTiles: 'В отделе пока нет плиток',
    attachBraceletHint: 'Приложите браслет к считывателю, и откроется его гость',
    noBraceletReader: 'Считыватель браслетов не подключён',
  },
  en: {
    bookings: 'Booking',
    free: 'Free',
    guestCount: 'Guests',
    shareOfPosition: 'Share of the position',
    positionCard: 'Position card',
    priceByTime: 'Priced by time',
    noTiles: 'The department has no tiles yet',
    attachBraceletHint: 'Hold a bracelet to the reader to open its guest',
    noBraceletReader: 'No bracelet reader is connected',
  },
} satisfies Catalogue
