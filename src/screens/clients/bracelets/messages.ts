/*
 * Holds the Russian and English texts of the bracelets screen, as pairs with the Russian one
 * first.
 */
import type { Catalogue } from '@/core/i18n/translator'

/**
 * The check at the end compares the entries with Catalogue but leaves the exact keys in the type.
 * An annotation would put Catalogue itself in their place, and the list of known keys could be
 * lost.
 */
export const braceletsMessages = {
  bracers: ['Браслеты', 'Bracelets'],
  addBracer: ['Добавить браслет', 'Add bracelet'],
  addBracerDesc: [
    'Приложите карточку/браслет к считывающему устройству',
    'Attach the card/bracelet to the reader',
  ],
  readerIsOff: [
    'Сейчас оно выключено: включите интеграцию с NFC в настройках.',
    'It is off now: switch on the NFC integration in the settings.',
  ],
  editBracer: ['Редактировать браслет', 'Edit bracelet'],
  removeBracer: [
    'Вы действительно хотите удалить браслет?',
    'Are you sure you want to remove the bracelet?',
  ],
  bracerName: ['Название браслета', 'Bracelet name'],
  bracerNumber: ['Номер браслета', 'Bracelet number'],
  noBracelets: ['Браслетов пока нет', 'No bracelets yet'],
  noBraceletsText: [
    'По браслету терминал узнаёт гостя: приложите новый к считывателю, дайте ему имя и номер.',
    'The terminal knows a guest by his bracelet: hold a new one to the reader, give it a name and a number.',
  ],
  create: ['Создать', 'Create'],
} satisfies Catalogue
