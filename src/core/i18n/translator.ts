import { ref } from 'vue'

export type Lang = 'ru' | 'en'
export type Values = Record<string, string | number>

/** Russian, then English; a text that stands alone serves both. */
export type Text = string | readonly [ru: string, en: string]
export type Catalogue = Readonly<Record<string, Text>>

export const locale = ref<Lang>('ru')

/** The text of a key in the first catalogue that holds it; a key that none holds shows itself. */
export function textOf(catalogues: readonly Catalogue[], key: string): string {
  for (const catalogue of catalogues) {
    const text = catalogue[key]
    if (text !== undefined) return textIn(text)
  }
  return key
}

const languages = { ru: 0, en: 1 } as const

/** A text in the chosen language. */
export function textIn(text: Text): string {
  return typeof text === 'string' ? text : text[languages[locale.value]]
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
