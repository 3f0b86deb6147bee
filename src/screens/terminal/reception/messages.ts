import type { Catalogue } from '@/core/i18n/translator'

/** Texts of the reception that the terminal's own catalogue lacks. */
export const receptionMessages = {
  attachBracelet: ['Добавить/привязать клиента через NFC', 'Add/attach client from nfc'],
} satisfies Catalogue
