/*
 * The texts of the question that mayLeaveCafe asks, Russian first and English second. Its code
 * fills the names in braces, so both languages need the same ones.
 */
import type { Catalogue } from '@/core/i18n/translator'

export const entityTiesMessages = {
  entityLeaves: ['Убрать {entity} из заведения {cafe}?', 'Take {entity} out of {cafe}?'],
  entityAccounts: [
    'Счета, которые останутся без юр. лица: {names}',
    'Accounts left without an entity: {names}',
  ],
  entityRegister: [
    'ККМ, на которой чеки этого юр. лица больше не пробить: {name}',
    'Register that prints no more receipts of this entity: {name}',
  ],
  takeOut: ['Убрать', 'Take out'],
} satisfies Catalogue
