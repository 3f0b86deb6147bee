import type { Catalogue } from '@/core/i18n/translator'

/** Texts of the reception and of a guest's page that the terminal's own catalogue lacks. */
export const receptionMessages = {
  ru: {
    attachBracelet: 'Добавить/привязать клиента через NFC',
    noOpenReceipt: 'У клиента нет открытого чека',
  },
  en: {
    attachBracelet: 'Add/attach client from nfc',
    noOpenReceipt: 'The client has no open receipt',
  },
} satisfies Catalogue
