import { onScopeDispose } from 'vue'
import type { Router } from 'vue-router'
import { ask } from '@/core/ask'
import { loading } from '@/core/device/notify'
import { useMessages } from '@/core/i18n/messages'
import { useAuthStore } from '@/core/session/auth'
import { isLedUp } from './trail'

/** Forms of the page in sight, and whether something is typed in them. */
const forms = new Set<() => boolean>()
/** What the page in sight is doing at the server. */
const works = new Set<Promise<unknown>>()
/** The address that was asked for last, as long as it isn't there. */
let wanted: string | undefined
let router: Router | undefined

/**
 * As long as the calling component lives, what is typed in its form isn't lost unasked: neither to
 * another page nor to a bracelet. Returns what ends it, for a page that leaves on purpose.
 */
export function holdForm(isChanged: () => boolean): () => void {
  const release = () => void forms.delete(isChanged)
  forms.add(isChanged)
  onScopeDispose(release)
  return release
}

/** Something is half typed: nothing may take its place. */
export const isFormHeld = () => [...forms].some((isChanged) => isChanged())

/** Whoever steps back meanwhile waits until this has ended. */
export function underWay<T>(work: Promise<T>): Promise<T> {
  works.add(work)
  const end = () => void works.delete(work)
  work.then(end, end)
  return work
}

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
export const mayLeave = async () => !isFormHeld() || mayGiveUp()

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

async function worksEnded(): Promise<void> {
  if (!works.size) return
  loading.start()
  while (works.size) await Promise.allSettled(works)
  loading.finish()
}

/** The one guard for menus, links, typed addresses, the browser's steps and a reload. */
export function guardForms(given: Router): void {
  router = given
  let isByHistory = false
  given.options.history.listen(() => void (isByHistory = true))
  given.beforeEach(async (to, from) => {
    wanted = to.fullPath
    const isStep = isByHistory
    isByHistory = false
    // Another query is the same page. Without a sign-in there is nobody who could save.
    if (to.path === from.path || !useAuthStore().token) return true
    // A press waits below the progress layer; a step back or an address comes past it.
    if (isStep && !isLedUp() && !from.meta.hasOwnGuards) await worksEnded()
    return mayLeave()
  })
  given.afterEach((to) => void (wanted === to.fullPath && (wanted = undefined)))
  given.onError(() => void (wanted = undefined))
  window.addEventListener('beforeunload', (event) => {
    if (useAuthStore().token && isFormHeld()) event.preventDefault()
  })
}
