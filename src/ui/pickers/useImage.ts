import { onScopeDispose, ref } from 'vue'
import { settings } from '@/core/settings'

/** Where a picture that the server names by its path is to be had. */
export function imageUrl(path: string): string {
  return path.startsWith('/') && !path.startsWith('/icons/') ? settings.serverRoot + path : path
}

/**
 * Loads a picture and tells how it stands. One that is late counts as failed until it comes;
 * each load has its own time.
 */
export function useImage(timeout: () => number, onLoaded: (image: HTMLImageElement) => void) {
  const isLoaded = ref(false)
  const isBusy = ref(false)
  const hasFailed = ref(false)
  const source = ref('')
  let newest: HTMLImageElement | undefined
  let late: ReturnType<typeof setTimeout> | undefined

  function load(url: string, isTimed = true) {
    clear()
    if (!url) return
    const image = new Image()
    newest = image
    isBusy.value = isTimed
    image.onload = () => {
      if (newest !== image) return
      source.value = image.src
      isLoaded.value = true
      isBusy.value = hasFailed.value = false
      onLoaded(image)
    }
    if (isTimed) {
      late = setTimeout(() => {
        hasFailed.value = !isLoaded.value
        isBusy.value = false
      }, timeout())
    }
    image.src = imageUrl(url)
  }

  function clear() {
    clearTimeout(late)
    newest = undefined
    source.value = ''
    isLoaded.value = isBusy.value = hasFailed.value = false
  }
  onScopeDispose(clear)

  return { isLoaded, isBusy, hasFailed, source, load, clear }
}
