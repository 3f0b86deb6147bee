import type { Catalogue } from '@/core/i18n/translator'

export const calendarMessages = {
  dayBefore: ['Предыдущий день', 'Previous day'],
  dayAfter: ['Следующий день', 'Next day'],
  dayOff: ['В этот день заведение закрыто', 'The cafe is closed on this day'],
  openTile: ['Открыть плитку', 'Open the tile'],
  noTiles: ['В отделе пока нет плиток', 'The department has no tiles yet'],
  masseur: 'Массажист',
} satisfies Catalogue
