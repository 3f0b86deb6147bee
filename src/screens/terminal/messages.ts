import type { Catalogue } from '@/core/i18n/translator'

/** Names that only a screen reader or a tooltip says, and those of a phone's menu. */
export const frameMessages = {
  ru: {
    departments: 'Отделы',
    views: 'Виды отдела',
    calendarView: 'Календарь',
    schemaView: 'Схема зала',
  },
  en: {
    departments: 'Departments',
    views: 'Department views',
    calendarView: 'Calendar',
    schemaView: 'Hall plan',
  },
} satisfies Catalogue
