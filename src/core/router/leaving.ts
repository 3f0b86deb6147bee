import { onScopeDispose } from 'vue'
import {
  isNavigationFailure,
  NavigationFailureType,
  type RouteLocationNormalized,
  type Router,
} from 'vue-router'
import { ask } from '@/core/ask'
import { loading } from '@/core/device/notify'
import { useMessages } from '@/core/i18n/messages'
import { useAuthStore } from '@/core/session/auth'
import { beginAnew, isLedUp } from './trail'

/** Whether something is typed that would be lost; a form of several pages asks where one goes. */
type IsChanged = (to?: RouteLocationNormalized) => boolean

/** Forms of the page in sight. */
const forms = new Set<IsChanged>()
/** What the page in sight is doing at the server. */
const works = new Set<Promise<unknown>>()
/** Saves of fields that were just left. They lead nowhere, so that a press on a link can wait, too. */
const fieldSaves = new Set<Promise<unknown>>()
/** The address that was asked for last, as long as it isn't there. */
let wanted: string | undefined
let router: Router | undefined

/**
 * As long as the calling component lives, what is typed in its form isn't lost unasked: neither to
 * another page nor to a bracelet. Returns what ends it, for a page that leaves on purpose.
 */
export function holdForm(isChanged: IsChanged): () => void {
  const release = () => void forms.delete(isChanged)
  forms.add(isChanged)
  onScopeDispose(release)
  return release
}

/** Something is half typed: nothing may take its place. */
export const isFormHeld = (to?: RouteLocationNormalized) =>
  [...forms].some((isChanged) => isChanged(to))

/** Whoever steps back meanwhile waits until this has ended. */
export function underWay<T>(work: Promise<T>, among = works): Promise<T> {
  among.add(work)
  const end = () => void among.delete(work)
  work.then(end, end)
  return work
}

/** A field that saves when it is left: whoever goes elsewhere meanwhile waits for it. */
export const fieldSaved = <T>(work: Promise<T>) => underWay(work, fieldSaves)

/**
 * Whether the user is still at the page of the calling component and hasn't asked for another one:
 * a late answer must not call him back.
 */
export function useIsHere(): () => boolean {
  let isGone = false
  onScopeDispose(() => (isGone = true))
  return () => !isGone && (!wanted || wanted === router?.currentRoute.value.fullPath)
}

/** Whether the user gives up what he has typed, if there is anything. */
export async function mayLeave(to?: RouteLocationNormalized): Promise<boolean> {
  const field = leaveField()
  await ended(fieldSaves)
  if (!isFormHeld(to) || (await mayGiveUp())) return true
  // The typing goes on where it was.
  field?.focus()
  return false
}

/** Some fields hand on or save what is typed in them only when they are left. */
function leaveField(): HTMLElement | undefined {
  const field = document.activeElement
  if (!(field instanceof HTMLElement) || !field.matches('input, textarea')) return undefined
  field.blur()
  return field
}

export function mayGiveUp(): Promise<boolean> {
  const { t } = useMessages()
  return ask({
    title: t('leaveQuestion'),
    text: t('leaveText'),
    yes: t('leave'),
    no: t('stay'),
    isDanger: true,
  })
}

/** Opens a page from a menu: one that is in sight already begins anew. */
export async function openFromMenu(name: string): Promise<void> {
  if (!router) return
  const isInSight = router.resolve({ name }).path === router.currentRoute.value.path
  if (isInSight && !(await mayLeave())) return
  await router[isInSight ? 'replace' : 'push']({ name })
  if (isInSight) beginAnew()
}

async function ended(some: ReadonlySet<Promise<unknown>>): Promise<void> {
  if (!some.size) return
  loading.start()
  while (some.size) await Promise.allSettled(some)
  loading.finish()
}

/** The one guard for menus, links, typed addresses, the browser's steps and a reload. */
export function guardForms(given: Router): void {
  router = given
  /** What the browser has done by itself; 0 is an address that was typed. */
  let step: number | undefined
  let isGranted = false
  let isWaiting = false

  /** Once the page has ended its work and its user agrees, he goes where he wanted to. */
  async function followLater(to: RouteLocationNormalized, goOn: () => unknown) {
    isWaiting = true
    // The router's own step back to the page has to come first.
    await new Promise((resolve) => window.addEventListener('popstate', resolve, { once: true }))
    await ended(works)
    const isAgreed = await mayLeave(to)
    isWaiting = false
    if (!isAgreed) return void (wanted = undefined)
    isGranted = true
    goOn()
  }

  given.options.history.listen((_to, _from, { delta }) => void (step = delta))
  given.beforeEach((to, from) => {
    const delta = step
    step = undefined
    // Another query is the same page. Without a sign-in there is nobody who could save.
    const isFree = isGranted || to.path === from.path || !useAuthStore().token
    isGranted = false
    if (!isWaiting) wanted = to.fullPath
    if (isFree) return true
    if (delta === undefined || isLedUp()) return mayLeave(to)
    leaveField()
    // A press waits below the progress layer; a step back or an address comes past it.
    const isAtWork = works.size > 0 && !from.meta.hasOwnGuards
    if (!isAtWork && !fieldSaves.size && !isFormHeld(to)) return true
    // The browser has gone ahead. It is called back at once, so that another step finds it here.
    if (!isWaiting) void followLater(to, () => (delta ? given.go(delta) : given.push(to)))
    return false
  })
  given.afterEach((to, from, failure) => {
    // A step that closed a dialog, or went back in a wizard, never came to the guard above.
    if (isNavigationFailure(failure, NavigationFailureType.aborted)) step = undefined
    // What the former page was doing leads nowhere any more; dropped answers would never end it.
    if (!failure && to.path !== from.path) for (const some of [works, fieldSaves]) some.clear()
    if (wanted === to.fullPath && !isWaiting) wanted = undefined
  })
  given.onError(() => void (wanted = undefined))
  window.addEventListener('beforeunload', (event) => {
    leaveField()
    if (useAuthStore().token && isFormHeld()) event.preventDefault()
  })
}
