import { coreTexts } from './texts'
import { fill, pluralForm, textOf, type Catalogue, type Values } from './translator'

/** The keys of a catalogue, also where one of several is meant. */
type KeyOf<C> = C extends unknown ? keyof C & string : never
/** What may be asked of a catalogue and of the core one. */
export type TextKey<C = never> = KeyOf<C> | keyof typeof coreTexts

/**
 * Text look-ups: the given catalogues first, in their order, then the core one. Plain functions
 * over one translator, cheap enough for every row of a list. The compiler knows the keys.
 */
export function useMessages<C extends readonly Catalogue[]>(...own: C) {
  const catalogues: readonly Catalogue[] = [...own, coreTexts]
  type Key = TextKey<C[number]>
  return {
    t: (key: Key, values?: Values) => fill(textOf(catalogues, key), values),
    tn: (key: Key, count: number, values?: Values) =>
      fill(pluralForm(textOf(catalogues, key), count), { n: count, ...values }),
    /** For keys that come with data; one that no catalogue holds shows itself. */
    textOf: (key: string, values?: Values) => fill(textOf(catalogues, key), values),
  }
}
