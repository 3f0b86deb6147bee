import { shallowReactive } from 'vue'
import type { IconPicture } from './picture'

// A notice that the line is down can't fetch its own icons: they come with the client.
const own = import.meta.glob<IconPicture>(['./IconInfo.ts', './IconOk.ts', './IconClose.ts'], {
  eager: true,
  import: 'default',
})
const modules = import.meta.glob<IconPicture>(
  ['./Icon*.ts', '!./IconInfo.ts', '!./IconOk.ts', '!./IconClose.ts'],
  { import: 'default' },
)
const loaded = shallowReactive(new Map<string, IconPicture>())
const loading = new Map<string, Promise<void>>()

/** "arrow-back", "arrowBack" and "ArrowBack" all name the file IconArrowBack. */
export function iconFile(name: string): string {
  return 'Icon' + name.split('-').map(capitalize).join('')
}

function capitalize(part: string): string {
  return part.charAt(0).toUpperCase() + part.slice(1)
}

/** Whether there is such an icon, also while it is still loading. */
export const isIcon = (name: string) =>
  loaded.has(iconFile(name)) || `./${iconFile(name)}.ts` in modules

/** Names of all icons, as their files spell them without "Icon". */
export const iconNames = Object.keys({ ...own, ...modules })
  .map((path) => path.slice('./Icon'.length, -'.ts'.length))
  .sort()

/** Takes pictures that came in one piece; the keys are the paths of their files. */
export function addPictures(pictures: Record<string, IconPicture>): void {
  for (const [path, picture] of Object.entries(pictures)) {
    loaded.set(path.replace(/^.*\/|\.ts$/g, ''), picture)
  }
}

addPictures(own)

/** The picture if it is here already; otherwise asks for it once and shows up when it has come. */
export function iconPicture(name: string): IconPicture | undefined {
  const file = iconFile(name)
  const picture = loaded.get(file)
  if (!picture && !loading.has(file)) loading.set(file, load(file))
  return picture
}

async function load(file: string): Promise<void> {
  const module = modules[`./${file}.ts`]
  if (!module) {
    console.warn(`There is no icon ${file}`)
    return
  }
  try {
    loaded.set(file, await module())
  } catch (error) {
    // A later showing may find the network back.
    loading.delete(file)
    console.warn(`The icon ${file} did not load`, error)
  }
}
