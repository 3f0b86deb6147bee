const files = import.meta.glob<string>('./*.webp', { eager: true, import: 'default' })

/** Controls that have a picture of their states, one for each theme; `take.js` takes them. */
export const pictureNames = [
  'icons',
  'input',
  'textarea',
  'compactInput',
  'buttons',
  'radio',
  'checkbox',
  'toggle',
  'tabs',
] as const
export type PictureName = (typeof pictureNames)[number]

export const pictureOf = (name: PictureName, theme: string) => files[`./${name}-${theme}.webp`]
