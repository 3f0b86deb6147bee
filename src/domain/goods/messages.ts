import type { Catalogue } from '@/core/i18n/translator'

/** Kinds of documents, as the journal names them. */
export const documentKinds = {
  supply: ['Поставка', 'Supply'],
  'write-off': ['Списание', 'Writeoff'],
  moving: ['Перемещение', 'Moving'],
  posting: ['Оприходование', 'Posting'],
} satisfies Catalogue
