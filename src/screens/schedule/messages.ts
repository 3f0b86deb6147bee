/*
 * Holds the schedule's texts as a catalogue. A pair gives the Russian text first and the English
 * one second; a lone string has Russian only.
 */
import type { Catalogue } from '@/core/i18n/translator'

/**
 * The forms parted by | in workers go by number, the empty one first: Russian then needs three (1
 * сотрудник, 2 сотрудника, 5 сотрудников), English two. Their order matters, and names in braces
 * such as {n} and {date} must stay the same in both languages.
 */
export const scheduleMessages = {
  pageHeader: ['График', 'Schedule'],
  newShift: ['Новая смена', 'New shift'],
  shiftTime: ['Время смены', 'Shift time'],
  worker: ['Сотрудник', 'employee'],
  place: ['Отдел', 'Department'],
  workers: [
    'никого | ({n} сотрудник) | ({n} сотрудника) | ({n} сотрудников)',
    'nobody | ({n} employee) | ({n} employees)',
  ],
  shift: ['Смена', 'shift'],
  placeFilterName: ['отделы', 'workshops'],
  selectAll: ['выбрать все', 'select all'],
  name: 'Имя',
  date: 'дата',
  dayOff: 'Выходной',
  cafeSheduleInvalid: [
    'Необходимо заполнить график работы заведения',
    'It is necessary to fill out the opening hours of the organization profile',
  ],
  settings: ['Настройки заведения', 'Profile settings'],
  isTaken: [
    'В этот день у сотрудника уже есть смена',
    'The employee already has a shift on this day',
  ],
  isCrossed: [
    'В это время у сотрудника уже есть смена',
    'The employee already has a shift at this time',
  ],
  isGone: ['Эту смену уже удалили', 'This shift has been removed'],
  isMoved: [
    'Эту смену уже перенесли на {date}. Перенесите её ещё раз, если нужно',
    'This shift has just been moved to {date}. Move it again if you need to',
  ],
  removeShift: ['Удалить смену?', 'Remove the shift?'],
} satisfies Catalogue
