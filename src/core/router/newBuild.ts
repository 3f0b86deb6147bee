import { useIdle } from '@vueuse/core'
import { watch } from 'vue'
import type { Router } from 'vue-router'
import { notify } from '@/core/device/notify'
import { useDeviceStore } from '@/core/device/store'
import { useMessages } from '@/core/i18n/messages'

const minute = 60_000

/**
 * A till stays open for days. After a new build the code of a screen that it hasn't loaded yet is
 * gone from the server, and some browsers never ask again for a script that couldn't be loaded once:
 * the page is loaded anew, at the address that was wanted. One that nobody touches does so by itself.
 */
export function openAfterNewBuild(router: Router): void {
  let missing: unknown
  window.addEventListener('vite:preloadError', (event) => (missing = event.payload))
  router.onError((error: unknown, to) => error === missing && openAnew(to.fullPath))

  const { idle } = useIdle(60 * minute)
  watch(idle, async (isIdle) => {
    if (isIdle && (await buildAtServer()) === 'other' && isAtRest()) window.location.reload()
  })
}

let failed: string | undefined

/** For a page whose code didn't come; the first time the line alone may have been at fault. */
export async function openAnew(address: string): Promise<void> {
  const isSecond = failed === address
  failed = address
  const build = await buildAtServer()
  if (!build || (build === 'own' && !isSecond)) {
    return notify.danger(useMessages().t('noConnection'))
  }
  window.location.hash = `#${address}`
  window.location.reload()
}

/** The build that the server gives out; nothing while it doesn't answer. */
async function buildAtServer(): Promise<'own' | 'other' | undefined> {
  const page = await fetch(window.location.pathname, { cache: 'no-store' }).catch(() => undefined)
  const text = page?.ok ? await page.text() : ''
  // Not each of them has another name in another build.
  const scripts = [...document.querySelectorAll('script[type="module"][src]')]
  if (!text) return undefined
  return scripts.every((own) => text.includes(own.getAttribute('src')!)) ? 'own' : 'other'
}

/** Nothing is typed, sold or said that a reload would take away: whoever would ask is asked. */
function isAtRest(): boolean {
  const isLeft = window.dispatchEvent(new Event('beforeunload', { cancelable: true }))
  return isLeft && !useDeviceStore().notifications.some(({ timeout }) => timeout === Infinity)
}

/**
 * Code that comes beside a page and is asked for again until it has come. Where the browser has
 * given it up although the server answers, the page begins anew; one that has just begun doesn't.
 */
export function lateCode<T>(load: () => Promise<T>): () => Promise<T> {
  let hasFailed = false
  return async () => {
    try {
      return await load()
    } catch (error) {
      const isLost = hasFailed && performance.now() > 5 * minute && (await buildAtServer())
      hasFailed = true
      if (isLost && isAtRest()) window.location.reload()
      throw error
    }
  }
}
