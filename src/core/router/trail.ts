import { onScopeDispose, ref, watch, type Ref } from 'vue'
import { useRouter, type RouteLocationRaw, type Router } from 'vue-router'

/** A page on the way that the user has come. */
interface Stop {
  path: string
  /** The menu entry that the page lights. */
  section: unknown
  /** What a step back to the page finds as it was left. */
  kept: Map<string, unknown>
}

/** By position in the browser's history. */
const stops = new Map<number, Stop>()
const unknownStop: Stop = { path: '', section: undefined, kept: new Map() }
let router: Router | undefined
let here = unknownStop
/** What a step back has found; each part of the page takes its own once. */
let found = new Map<string, unknown>()
let visits = 0

const positionOf = (router: Router) => Number(router.options.history.state.position ?? 0)

/** Follows the user, so that pages above can be found again as he left them. */
export function followTrail(given: Router): void {
  router = given
  let isStep = false
  given.options.history.listen((_to, _from, { delta }) => void (isStep = delta !== 0))
  given.afterEach((to, from, failure) => {
    const isBackOrOn = isStep
    isStep = false
    if (failure) return
    const position = positionOf(given)
    const before = stops.get(position)
    const isSamePage = to.path === from.path
    if (!isSamePage) visits++
    if (before?.path === to.path && (isBackOrOn || isSamePage)) here = before
    else here = { path: to.path, section: to.meta.section ?? to.name, kept: new Map() }
    stops.set(position, here)
    if (!isSamePage) found = new Map(isBackOrOn ? here.kept : undefined)
  })
}

/** One more place in the history for the page in sight, so that it can take a step back. */
export function repeatPage(): void {
  if (!router) return
  const { state } = router.options.history
  Object.assign(state, { position: positionOf(router) + 1, back: state.current })
  history.pushState({ ...state }, '')
  stops.set(positionOf(router), here)
}

/** Whether a step has led from one place of a page to another one of the same. */
export const isRepeated = (delta: number) =>
  router !== undefined && delta !== 0 && stops.get(positionOf(router)) === here

/** Tells one visit to a page from the next. */
export const pageVisit = () => visits

/** How often a page in sight was asked for again; its frame makes it anew then. */
export const timesAsked = ref(0)

export function beginAnew(): void {
  found = new Map()
  here.kept.clear()
  timesAsked.value++
}

function take<T>(name: string): T | undefined {
  const value = found.get(name) as T | undefined
  found.delete(name)
  return value
}

/** A value of a page that a step back finds as it was left; from a menu the page begins anew. */
export function keptRef<T>(name: string, initial: T): Ref<T> {
  const { kept } = here
  const value = ref(take<T>(name) ?? initial) as Ref<T>
  watch(value, (now) => kept.set(name, now), { deep: true, flush: 'sync' })
  return value
}

/** The same for what is only worth reading when the page is left, such as a scroll position. */
export function keepAtEnd<T>(name: string, read: () => T): T | undefined {
  const { kept } = here
  onScopeDispose(() => kept.set(name, read()))
  return take(name)
}

/** How far down a page was scrolled as a whole. */
export const pagePlace = {
  keep: (top: number) => void here.kept.set('page', top),
  found: () => take<number>('page'),
}

/**
 * Leads up to a page that others hang below: back to it as it was left where it lies behind, with
 * nothing but its own pages between; else to its address. `state` in the address names what the page is
 * to show instead, such as another folder.
 */
export async function goUp(to: RouteLocationRaw): Promise<unknown> {
  if (!router) throw new Error('The router is made at start')
  const { path } = router.resolve(to)
  const position = positionOf(router)
  /** The page there begins anew when the address says with what. */
  const shown = typeof to === 'object' ? to.state : undefined
  for (let at = position - 1; stops.has(at); at--) {
    const stop = stops.get(at)!
    if (stop.path === path) {
      if (shown) stop.kept = new Map(Object.entries(shown))
      return back(router, at - position)
    }
    if (stop.section !== here.section) break
  }
  // After a reload only the page right behind is known.
  const { back: behind } = router.options.history.state
  if (
    !shown &&
    !stops.has(position - 1) &&
    behind &&
    router.resolve(String(behind)).path === path
  ) {
    return back(router, -1)
  }
  return router.replace(to)
}

/** The name of the page right behind, for one that leads back to several: also after a reload. */
export function nameBehind() {
  const { options, resolve } = useRouter()
  return resolve(String(options.history.state.back ?? '/')).name
}

let isLed = false

/** Whether the step under way is the client's own, and not the user's. */
export const isLedUp = () => isLed

/** Resolves when the page is there, as the router's other ways do. */
function back(router: Router, delta: number): Promise<unknown> {
  return new Promise((resolve, reject) => {
    isLed = true
    const settle = (end: () => void) => {
      isLed = false
      for (const stop of listeners) stop()
      end()
    }
    const listeners = [
      router.afterEach((_, __, failure) => settle(() => resolve(failure))),
      // A page that fails to load reaches no `afterEach`.
      router.onError((error) => settle(() => reject(error))),
    ]
    router.go(delta)
  })
}
