import { readonly, ref } from 'vue'
import { underWay } from '@/core/router/leaving'

/**
 * Guard of every write: from the press until its request ends `isBusy` disables the controls, and
 * further calls, Enter included, do nothing. After a failure they are free again. Whoever steps back
 * meanwhile waits for it.
 */
export function useBusy() {
  const isBusy = ref(false)

  function guarded<A extends unknown[], T>(work: (...args: A) => Promise<T>) {
    return async (...args: A): Promise<T | undefined> => {
      if (isBusy.value) return undefined
      isBusy.value = true
      try {
        return await underWay(work(...args))
      } finally {
        isBusy.value = false
      }
    }
  }

  return { isBusy: readonly(isBusy), guarded }
}
