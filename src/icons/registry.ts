import { ref, shallowReactive } from 'vue'
import { lateCode } from '@/core/router/newBuild'
import type { IconPicture } from './picture'

const loaded = shallowReactive(new Map<string, IconPicture>())

function add(pictures: Record<string, IconPicture>): void {
  for (const [path, picture] of Object.entries(pictures)) {
    loaded.set(path.replace(/^.*\/|\.ts$/g, ''), picture)
  }
}

// A notice that the line is down can't fetch its own icons: they come with the client.
add(
  import.meta.glob<IconPicture>(['./IconInfo.ts', './IconOk.ts', './IconClose.ts'], {
    eager: true,
    import: 'default',
  }),
)

const loadAll = lateCode(() => import('./all'))
let rest: Promise<void> | undefined
const isWhole = ref(false)

/** In one piece: a till that runs on after a new release has them all, and one request brings them. */
async function loadRest(): Promise<void> {
  try {
    add((await loadAll()).pictures)
    isWhole.value = true
  } catch (error) {
    // A later showing may find the network back.
    rest = undefined
    console.warn('The icons did not load', error)
  }
}

/** "arrow-back", "arrowBack" and "ArrowBack" all name the file IconArrowBack. */
function iconFile(name: string): string {
  return 'Icon' + name.split('-').map(capitalize).join('')
}

function capitalize(part: string): string {
  return part.charAt(0).toUpperCase() + part.slice(1)
}

/** The picture if it is here already; otherwise it shows up when it has come. */
export function iconPicture(name: string): IconPicture | undefined {
  const picture = loaded.get(iconFile(name))
  if (!picture && name) {
    if (isWhole.value) console.warn(`There is no icon ${iconFile(name)}`)
    else rest ??= loadRest()
  }
  return picture
}

/** Whether there is such an icon, as far as is known while they load. */
export const isIcon = (name: string) =>
  loaded.has(iconFile(name)) || (name !== '' && !isWhole.value)
