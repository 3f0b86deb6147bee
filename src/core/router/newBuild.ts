import type { Router } from 'vue-router'
import { notify } from '@/core/device/notify'
import { useMessages } from '@/core/i18n/messages'

/**
 * A till stays open for days. After a new build the code of a screen that it hasn't loaded yet is
 * gone from the server: the page is loaded anew, at the address that was wanted.
 */
export function openAfterNewBuild(router: Router): void {
  let missing: unknown
  let reloadedFor: string | undefined
  window.addEventListener('vite:preloadError', (event) => (missing = event.payload))
  router.onError(async (error: unknown, to) => {
    if (error !== missing) return
    const { t } = useMessages()
    // Only a server that answers has the new build, and only once it can be the cause.
    const isThere = reloadedFor !== to.fullPath && (await isServerThere())
    if (!isThere) return notify.danger(t('noConnection'))
    reloadedFor = to.fullPath
    window.location.hash = `#${to.fullPath}`
    window.location.reload()
  })
}

async function isServerThere(): Promise<boolean> {
  const page = await fetch(window.location.pathname, { cache: 'no-store' }).catch(() => undefined)
  const text = page?.ok ? await page.text() : ''
  // The very build that runs here: its file is missing for another reason.
  const own = document.querySelector<HTMLScriptElement>('script[type="module"][src]')
  return text !== '' && !(own && text.includes(own.getAttribute('src')!))
}
