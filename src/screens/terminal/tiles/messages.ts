import type { Catalogue } from '@/core/i18n/translator'

/** Texts of the tiles that the terminal's own catalogue lacks. */
export const tilesMessages = {
  bookings: ['Бронирования', 'Booking'],
  free: ['Свободна', 'Free'],
  guestCount: ['Клиентов', 'Guests'],
  shareOfPosition: ['Доля позиции', 'Share of the position'],
  positionCard: ['Карточка позиции', 'Position card'],
  priceByTime: ['Цена по времени', 'Priced by time'],
  noTiles: [
    'В отделе пока нет столов. Добавьте их: Настройки → Терминал → отдел → Плитки',
    'The department has no tables yet. Add them: Settings → Terminal → department → Tiles',
  ],
  attachBraceletHint: [
    'Приложите браслет к считывателю, и откроется его гость',
    'Hold a bracelet to the reader to open its guest',
  ],
  noBraceletReader: ['Считыватель браслетов не подключён', 'No bracelet reader is connected'],
} satisfies Catalogue
