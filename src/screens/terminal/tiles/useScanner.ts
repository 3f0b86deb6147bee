import { useEventListener, useTimeoutFn } from '@vueuse/core'

/** In ms. A busy till gets the keys of a code late, and a lost head would find something else. */
const betweenKeys = 150
const shortestCode = 4

/**
 * A hand scanner types like a keyboard. While no field has the focus its code is handed to `take`;
 * the Enter behind it doesn't press the button that was touched last.
 */
export function useScanner(take: (code: string) => void): void {
  let code = ''
  let lastKeyAt = -Infinity

  function end() {
    const typed = code
    code = ''
    const isInDialog = document.querySelector('[aria-modal="true"]')
    if (typed.length >= shortestCode && !isInDialog) take(typed)
  }
  // Not every scanner ends its code with a key.
  const rest = useTimeoutFn(end, 2 * betweenKeys, { immediate: false })

  function read(event: KeyboardEvent) {
    const { key, timeStamp, target } = event
    const isCommand = event.ctrlKey || event.altKey || event.metaKey
    if (isCommand || (target as Element).closest?.('input, textarea, select, [contenteditable]')) {
      code = ''
      return
    }
    const isFast = timeStamp - lastKeyAt < betweenKeys
    if (key === 'Shift') return
    lastKeyAt = timeStamp
    if (!isFast) code = ''
    if (code) event.preventDefault()
    if (key.length === 1) {
      code += key
      rest.start()
    } else if (code) {
      rest.stop()
      end()
    }
  }
  useEventListener(window, 'keydown', read, { capture: true })
}
