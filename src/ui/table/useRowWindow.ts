import { useEventListener, useResizeObserver } from '@vueuse/core'
import { computed, nextTick, ref, shallowRef, watch, type Ref } from 'vue'

/**
 * Draws those rows of a long list that are in sight, with some around them. Two empty stretches
 * keep the place of the others, so that the scroll bar spans the whole list and its end is one pull
 * away. Where rows stand beside each other in a grid, those above stay drawn.
 */
export function useRowWindow(
  area: Readonly<Ref<HTMLElement | null>>,
  body: Readonly<Ref<HTMLElement | null>>,
  count: () => number,
  isGrid: () => boolean,
  /** Rows are drawn and dropped this many at a time. */
  step = 24,
) {
  const first = ref(0)
  const last = ref(2)
  /** Heights of the steps that were drawn before, in px. */
  const heights = shallowRef<ReadonlyMap<number, number>>(new Map())
  const steps = computed(() => Math.ceil(count() / step))

  const average = computed(() => {
    const known = [...heights.value.values()]
    return known.length ? known.reduce((sum, one) => sum + one, 0) / known.length : step * 41
  })
  const heightOf = (index: number) => heights.value.get(index) ?? average.value
  function heightBetween(from: number, to: number): number {
    let height = 0
    for (let index = from; index < to; index++) height += heightOf(index)
    return height
  }
  const above = computed(() => heightBetween(0, first.value))
  const below = computed(() => heightBetween(last.value, steps.value))

  /** Heights differ where names wrap. */
  function measure() {
    const rows = body.value?.querySelectorAll(':scope > :is(.table__row, .row)')
    if (!rows?.length || !area.value?.clientHeight) return
    const known = new Map(heights.value)
    for (let index = first.value; index < last.value; index++) {
      const at = (index - first.value) * step
      const top = rows[at]?.getBoundingClientRect().top
      const end = rows[at + step]?.getBoundingClientRect().top
      if (top !== undefined && end !== undefined && end > top) known.set(index, end - top)
    }
    heights.value = known
  }

  function place() {
    const view = area.value?.getBoundingClientRect()
    const content = body.value?.getBoundingClientRect()
    if (!view?.height || !content || steps.value <= 2) {
      first.value = 0
      last.value = Math.max(2, last.value)
      return
    }
    const listTop = content.top - above.value
    const top = Math.max(view.top, 0) - listTop
    const bottom = Math.min(view.bottom, window.innerHeight) - listTop
    let index = 0
    let height = 0
    while (index < steps.value - 1 && height + heightOf(index) < top) height += heightOf(index++)
    const from = index
    while (index < steps.value && height < bottom) height += heightOf(index++)
    first.value = isGrid() ? 0 : Math.max(0, from - 1)
    last.value = Math.max(first.value + 2, index + 1)
  }

  async function follow() {
    place()
    await nextTick()
    measure()
  }

  // Scrolling doesn't bubble; caught on its way down, it is heard from any area around the list.
  useEventListener(window, 'scroll', follow, { capture: true, passive: true })
  useResizeObserver(area, follow)
  watch(count, follow, { flush: 'post' })

  return {
    above,
    below,
    /** The rows of the list that are drawn. */
    range: computed(() => [first.value * step, last.value * step] as const),
    /** Another order or another search has other rows under the same numbers. */
    restart() {
      heights.value = new Map()
      first.value = 0
      last.value = 2
      area.value?.scrollTo?.({ top: 0 })
    },
  }
}
