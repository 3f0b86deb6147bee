import type { Catalogue } from '@/core/i18n/translator'

export const shiftMessages = {
  stillAtWork: [
    'Ещё на смене, и часы идут дальше: {names}',
    'Still at work, and the hours go on: {names}',
  ],
  forgotten: [
    'Закройте её и откройте новую, чтобы начать работу.',
    'Close it and open a new one to start work.',
  ],
} satisfies Catalogue
