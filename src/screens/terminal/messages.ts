import type { Catalogue } from '@/core/i18n/translator'

/** Names that only a screen reader or a tooltip says, and those of a phone's menu. */
export const frameMessages = {
  departments: ['Отделы', 'Departments'],
  views: ['Виды отдела', 'Department views'],
  calendarView: ['Календарь', 'Calendar'],
  schemaView: ['Схема зала', 'Hall plan'],
} satisfies Catalogue
