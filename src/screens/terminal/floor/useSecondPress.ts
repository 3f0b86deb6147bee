import { useIntervalFn } from '@vueuse/core'
import { onScopeDispose } from 'vue'

/** An impatient finger presses again within this time, in ms, and as near, in px. */
const span = 700
const reach = 30

interface Press {
  x: number
  y: number
  at: number
  dialog: Element | null
}

/**
 * For pages of the till. A press that closes a dialog or leads to another page may come twice, and
 * would sell or seat what has come up below the finger. Presses elsewhere, or later, count.
 */
export function useSecondPress(): void {
  let last: Press | undefined
  let hasLeft = false
  let isSecond = false

  function press({ clientX: x, clientY: y, timeStamp: at, target }: PointerEvent) {
    const dialog = (target as Element).closest('[aria-modal="true"]')
    const isAgain = last && at - last.at < span && Math.hypot(x - last.x, y - last.y) < reach
    isSecond = Boolean(isAgain && (hasLeft || (last!.dialog && !dialog)))
    // A finger that presses on and on still means the dialog.
    last = { x, y, at, dialog: isSecond ? last!.dialog : dialog }
    if (hasLeft && !isSecond) end()
  }

  function click(event: MouseEvent) {
    // The keyboard presses what it has chosen, and the bar's way back may be pressed step by step.
    const isOnPage = (event.target as Element).closest('main')
    if (!isSecond || !event.detail || !isOnPage) return
    event.stopPropagation()
    event.preventDefault()
  }

  function end() {
    window.removeEventListener('pointerdown', press, true)
    window.removeEventListener('click', click, true)
  }

  window.addEventListener('pointerdown', press, true)
  window.addEventListener('click', click, true)
  // A slow server's answer comes just as the finger gives up waiting: what counts is when the dialog
  // or the page goes.
  useIntervalFn(() => {
    if (last?.dialog?.isConnected) last.at = performance.now()
  }, 100)
  onScopeDispose(() => {
    hasLeft = true
    if (last) last.at = performance.now()
  })
}
