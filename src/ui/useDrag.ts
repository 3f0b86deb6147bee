import {
  computed,
  readonly,
  ref,
  shallowReadonly,
  shallowRef,
  watch,
  type Ref,
  type ShallowRef,
} from 'vue'

type ElementRef = Readonly<Ref<HTMLElement | null>>

export interface DragOptions {
  isDisabled?: () => boolean
  /** Moves along this axis only, and not at all when the pointer sets out along the other one. */
  axis?: 'x' | 'y'
  /** An element whose bounds the dragged one never leaves. */
  within?: () => HTMLElement | null
  /**
   * Milliseconds that a finger rests on the element before it takes it along; one that moves
   * earlier scrolls the list. Without it a finger drags at once.
   */
  touchHold?: number
  /** Let go over this zone, the element stays there; anywhere else it returns to its place. */
  staysOn?: (zone: HTMLElement) => boolean
}

export interface DropZoneOptions {
  accepts?: (dragged: HTMLElement) => boolean
  /** Share of the dragged element that has to lie over the zone; else the pointer decides. */
  overlap?: number
  onDrop?: (dragged: HTMLElement) => void
}

interface Zone extends DropZoneOptions {
  element: HTMLElement
  over: ShallowRef<HTMLElement | undefined>
}

interface Point {
  x: number
  y: number
}

const zones = new Set<Zone>()

/**
 * Lets mouse, pen and finger drag an element. The nearest area that scrolls does so while the
 * pointer is at its edge. `data-x` and `data-y` say how far the element is from its place.
 */
export function useDrag(element: ElementRef, options: DragOptions = {}) {
  const isDragging = ref(false)
  const zone = shallowRef<Zone>()

  function enter(next: Zone | undefined, dragged: HTMLElement) {
    if (next === zone.value) return
    if (zone.value?.over.value === dragged) zone.value.over.value = undefined
    if (next) next.over.value = dragged
    zone.value = next
  }

  function letGo(dragged: HTMLElement) {
    const target = zone.value
    isDragging.value = false
    swallowClicks()
    target?.onDrop?.(dragged)
    if (target && options.staysOn?.(target.element)) return
    dragged.style.transition = 'transform 0.2s'
    place(dragged, 0, 0)
    enter(undefined, dragged)
  }

  async function attach(dragged: HTMLElement, signal: AbortSignal) {
    const { default: interact } = await import('interactjs')
    let release = () => {}

    // Registered anew by each press: a list of hundreds costs nothing until someone drags, and
    // the options are those of the moment.
    function prepare({ pointerType }: PointerEvent) {
      if (isDragging.value) return
      release()
      if (options.isDisabled?.()) return
      const area = scrollingArea(dragged)
      const restriction = options.within?.()
      let follow: ReturnType<typeof takeHold>
      const move = (pointer?: Point) => enter(zoneUnder(dragged, follow(pointer)), dragged)

      const interactable = interact(dragged)
        .styleCursor(false)
        .on('autoscroll', () => move())
        .draggable({
          startAxis: options.axis ?? 'xy',
          hold: pointerType === 'touch' ? options.touchHold : 0,
          autoScroll: { enabled: true, container: area },
          modifiers: restriction ? [interact.modifiers.restrictRect({ restriction })] : [],
          listeners: {
            start({ client }) {
              isDragging.value = true
              follow = takeHold(dragged, client, area, options.axis)
            },
            move: ({ client }) => move(client),
            end: () => letGo(dragged),
          },
        })

      const released = new AbortController()
      const onWindow = { capture: true, signal: released.signal }
      window.addEventListener('scroll', () => isDragging.value && move(), onWindow)
      // The system has taken the pointer away: that is no drop.
      window.addEventListener('pointercancel', () => enter(undefined, dragged), onWindow)
      release = () => {
        released.abort()
        interactable.unset()
      }
    }

    if (signal.aborted) return
    dragged.addEventListener('pointerdown', prepare, { signal })
    signal.addEventListener('abort', () => release())
  }

  /** Where a finger drags, the page neither scrolls nor zooms. */
  function holdPage(event: TouchEvent) {
    const dragsAtOnce = !options.touchHold && !options.isDisabled?.()
    if (isDragging.value || dragsAtOnce) event.preventDefault()
  }

  watch(
    element,
    (dragged, _before, onCleanup) => {
      if (!dragged) return
      const gone = new AbortController()
      // Without the library (the line is down) nothing is dragged, and all else works.
      attach(dragged, gone.signal).catch(() => {})
      dragged.style.userSelect = 'none'
      dragged.addEventListener('touchmove', holdPage, { passive: false, signal: gone.signal })
      onCleanup(() => {
        gone.abort()
        isDragging.value = false
        enter(undefined, dragged)
      })
    },
    { immediate: true, flush: 'post' },
  )

  return { isDragging: readonly(isDragging), isOverZone: computed(() => zone.value !== undefined) }
}

/** Something can be let go here; `over` is the dragged element that lies over the zone. */
export function useDropZone(element: ElementRef, options: DropZoneOptions = {}) {
  const over = shallowRef<HTMLElement>()
  watch(
    element,
    (now, _before, onCleanup) => {
      if (!now) return
      const zone = { ...options, element: now, over }
      zones.add(zone)
      onCleanup(() => zones.delete(zone))
    },
    { immediate: true, flush: 'post' },
  )
  return { over: shallowReadonly(over) }
}

/**
 * Keeps the point that was taken hold of under the pointer, however the page scrolls meanwhile.
 * The returned function is told where the pointer is now; without that it catches up with the page.
 */
function takeHold(dragged: HTMLElement, start: Point, area: HTMLElement, axis?: 'x' | 'y') {
  dragged.style.transition = 'none'
  const { left, top } = dragged.getBoundingClientRect()
  const grip = { x: start.x - left, y: start.y - top }
  const end = {
    x: area.scrollWidth - area.clientWidth,
    y: area.scrollHeight - area.clientHeight,
  }
  let pointer = start

  return (now: Point = pointer): Point => {
    pointer = now
    // The dragged element would lengthen the area without end.
    if (area.scrollLeft > end.x) area.scrollLeft = end.x
    if (area.scrollTop > end.y) area.scrollTop = end.y
    const rect = dragged.getBoundingClientRect()
    const x = axis === 'y' ? 0 : pointer.x - grip.x - rect.left
    const y = axis === 'x' ? 0 : pointer.y - grip.y - rect.top
    place(dragged, (Number(dragged.dataset.x) || 0) + x, (Number(dragged.dataset.y) || 0) + y)
    return pointer
  }
}

function place({ dataset, style }: HTMLElement, x: number, y: number) {
  dataset.x = String(x)
  dataset.y = String(y)
  style.transform = `translate(${x}px, ${y}px)`
}

function scrollingArea(element: HTMLElement): HTMLElement {
  for (let area = element.parentElement; area; area = area.parentElement) {
    const { overflowX, overflowY } = getComputedStyle(area)
    const scrollsDown = /auto|scroll/.test(overflowY) && area.scrollHeight > area.clientHeight
    const scrollsAside = /auto|scroll/.test(overflowX) && area.scrollWidth > area.clientWidth
    if (scrollsDown || scrollsAside) return area
  }
  return document.documentElement
}

/** The innermost zone that the element can be let go over. */
function zoneUnder(dragged: HTMLElement, pointer: Point): Zone | undefined {
  // What is scrolled out of sight isn't under the pointer, though its bounds may say so.
  const under = document.elementsFromPoint(pointer.x, pointer.y)
  const found = [...zones].filter(
    ({ element, overlap, accepts }) =>
      (overlap === undefined ? under.includes(element) : covered(dragged, element) >= overlap) &&
      (accepts?.(dragged) ?? true),
  )
  return found.find(
    (zone) => !found.some((one) => one !== zone && zone.element.contains(one.element)),
  )
}

/** How much of the dragged element lies over the other one, from 0 to 1. */
function covered(dragged: HTMLElement, element: HTMLElement): number {
  const a = dragged.getBoundingClientRect()
  const b = element.getBoundingClientRect()
  const width = Math.min(a.right, b.right) - Math.max(a.left, b.left)
  const height = Math.min(a.bottom, b.bottom) - Math.max(a.top, b.top)
  return (Math.max(0, width) * Math.max(0, height)) / (a.width * a.height)
}

/** The click that ends a drag, and one right after it, choose nothing. */
function swallowClicks() {
  const swallow = (event: Event) => event.stopPropagation()
  window.addEventListener('click', swallow, true)
  setTimeout(() => window.removeEventListener('click', swallow, true), 100)
}
