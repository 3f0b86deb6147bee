import type { IconPicture } from './picture'

/** By the path of their files. */
export const pictures = import.meta.glob<IconPicture>('./Icon*.ts', {
  eager: true,
  import: 'default',
})

/** As their files spell them, without "Icon". */
export const iconNames = Object.keys(pictures)
  .map((path) => path.slice('./Icon'.length, -'.ts'.length))
  .sort()
