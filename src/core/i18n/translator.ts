import { ref } from 'vue'

export type Lang = 'ru' | 'en'
export type Texts = Record<string, string>
export type Values = Record<string, string | number>

/** Texts of a feature; a key that English lacks shows the Russian text. */
export interface Catalogue {
  ru: Texts
  en: Texts
}

export const locale = ref<Lang>('ru')

/** The text of a key in the first catalogue that holds it; a key that none holds shows itself. */
export function textOf(catalogues: readonly Catalogue[], key: string): string {
  for (const catalogue of catalogues) {
    const text = catalogue[locale.value][key] ?? catalogue.ru[key]
    if (text !== undefined) return text
  }
  return key
}

export function fill(text: string, values: Values | undefined): string {
  if (!values || !text.includes('{')) return text
  return text.replace(/\{(\w+)\}/g, (place, name: string) => String(values[name] ?? place))
}

/** Picks one of the forms of "ноль | один | два | пять", which " | " separates. */
export function pluralForm(text: string, count: number, lang: Lang = locale.value): string {
  const forms = text.split(' | ')
  const index = lang === 'ru' ? russianForm(count, forms.length) : englishForm(count)
  return forms[Math.min(index, forms.length - 1)]!
}

function englishForm(count: number): number {
  if (count === 0) return 0
  return count === 1 ? 1 : 2
}

function russianForm(count: number, forms: number): number {
  if (count === 0) return 0
  const isTeen = count > 10 && count < 20
  const last = count % 10
  if (!isTeen && last === 1) return 1
  if (forms < 4 || (!isTeen && last >= 2 && last <= 4)) return 2
  return 3
}
