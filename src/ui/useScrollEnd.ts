import { onScopeDispose, watch, type Ref } from 'vue'

const nearness = 200

/**
 * Calls back when the end of a list comes near, in its own scrolled area or in the window, and
 * offers the same test for lists that don't fill the area yet.
 */
export function useScrollEnd(
  area: Readonly<Ref<HTMLElement | null>>,
  isOn: () => boolean,
  onEnd: () => void,
) {
  function isNearEnd(): boolean {
    const element = area.value
    if (!element || !element.getClientRects().length) return false
    const { top } = element.getBoundingClientRect()
    const end = top - element.scrollTop + element.scrollHeight
    const visible = Math.min(top + element.clientHeight, window.innerHeight)
    return end - visible < nearness
  }

  const check = () => isOn() && isNearEnd() && onEnd()
  // Scrolling doesn't bubble; caught on its way down, it is heard from any area around the list.
  const options = { capture: true, passive: true }
  const end = () => window.removeEventListener('scroll', check, options)
  watch(isOn, (now) => (now ? window.addEventListener('scroll', check, options) : end()), {
    immediate: true,
  })
  onScopeDispose(end)

  return { isNearEnd }
}
