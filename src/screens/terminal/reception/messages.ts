import type { Catalogue } from '@/core/i18n/translator'

/** Texts of the reception and of a guest's page that the terminal's own catalogue lacks. */
export const receptionMessages = {
  attachBracelet: ['Добавить/привязать клиента через NFC', 'Add/attach client from nfc'],
  noOpenReceipt: ['У клиента нет открытого чека', 'The client has no open receipt'],
} satisfies Catalogue
