import { en } from './en'
import { ru } from './ru'
import { fill, pluralForm, textOf, type Catalogue, type Values } from './translator'

const coreMessages: Catalogue = { ru, en }

/**
 * Text look-ups: the given catalogues first, in their order, then the core one. Plain functions
 * over one translator, cheap enough for every row of a list.
 */
export function useMessages(...own: Catalogue[]) {
  const catalogues = [...own, coreMessages]
  return {
    t: (key: string, values?: Values) => fill(textOf(catalogues, key), values),
    tn: (key: string, count: number, values?: Values) =>
      fill(pluralForm(textOf(catalogues, key), count), { n: count, ...values }),
  }
}
