import { useEventListener } from '@vueuse/core'
import { defineStore } from 'pinia'
import { shallowRef, watch } from 'vue'
import { onDevice } from '@/core/onDevice'
import { useUserStore } from '@/core/session/user'
import { notify } from './notify'
import { useDeviceStore } from './store'

interface Kept {
  userId: number
  text: string
}

/**
 * Shows each of the texts until somebody closes it or it isn't among them any more. A sign-out takes
 * all notices off the screen: `texts` tells for whom they come back.
 */
export function showUntilClosed(texts: () => readonly string[], close: (text: string) => void) {
  watch(
    texts,
    (present, former = []) => {
      for (const text of former) if (!present.includes(text)) notify.takeBack(text)
      for (const text of present) if (!former.includes(text)) notify.danger(text, Infinity)
    },
    { flush: 'sync', immediate: true },
  )
  watch(
    () => useDeviceStore().notifications,
    (shown) => {
      for (const text of texts()) if (!shown.some((one) => one.text === text)) close(text)
    },
  )
}

/**
 * What may have cost money, for the person who was there: it outlives page and sign-in, and shows in
 * all windows of the device until it is closed in one of them.
 */
export const useLastingNotices = defineStore('lastingNotices', () => {
  const { read, write } = onDevice<Kept[]>('notices')
  const stored = () => [read() ?? []].flat()
  const kept = shallowRef(stored())
  useEventListener('storage', () => (kept.value = stored()))

  const isMine = ({ userId }: Kept) => userId === (useUserStore().user?.userId ?? 0)
  const mine = () => kept.value.filter(isMine).map(({ text }) => text)
  const others = (text: string) => kept.value.filter((one) => one.text !== text || !isMine(one))
  function keep(notices: Kept[]) {
    kept.value = notices
    write(notices)
  }
  const takeBack = (text: string) => keep(others(text))
  showUntilClosed(mine, takeBack)

  return {
    /** Stays until it is closed or taken back. */
    tell(text: string) {
      keep([...others(text), { userId: useUserStore().user?.userId ?? 0, text }])
    },
    takeBack,
    isShown: (text: string) => mine().includes(text),
  }
})
