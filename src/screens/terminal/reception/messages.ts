import type { Catalogue } from '@/core/i18n/translator'

/** Texts of the reception that the terminal's own catalogue lacks. */
export const receptionMessages = {
  attachBracelet: ['Добавить/привязать клиента через NFC', 'Add/attach client from nfc'],
  insteadOf: ['вместо браслета {number}', 'in place of bracelet {number}'],
  noGuests: ['Гостей пока нет', 'No guests yet'],
  noGuestsText: [
    'Здесь появятся все, кого посадили или добавили на ресепшне.',
    'Everybody who was seated or added at the reception shows here.',
  ],
} satisfies Catalogue
