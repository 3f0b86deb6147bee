/*
 * Pairs the calendar's Russian texts with their English ones; `masseur` is a single string.
 * `satisfies` checks the shape against `Catalogue` yet keeps the exact keys in the type.
 */
import type { Catalogue } from '@/core/i18n/translator'

export const calendarMessages = {
  dayBefore: ['Предыдущий день', 'Previous day'],
  dayAfter: ['Следующий день', 'Next day'],
  dayOff: ['В этот день заведение закрыто', 'The cafe is closed on this day'],
  openTile: ['Открыть плитку', 'Open the tile'],
  noTiles: [
    'В отделе пока нет столов. Добавьте их: Настройки → Терминал → отдел → Плитки',
    'The department has no tables yet. Add them: Settings → Terminal → department → Tiles',
  ],
  masseur: 'Массажист',
} satisfies Catalogue
