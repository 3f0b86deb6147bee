import { watch, type Component } from 'vue'
import {
  createRouter,
  createWebHashHistory,
  type RouteLocationNormalized,
  type RouteLocationRaw,
  type Router,
  type RouteRecordRaw,
} from 'vue-router'
import { useAuthStore } from '@/core/session/auth'
import { hasCafePermissions, hasLeastOneCafePermissions } from '@/core/session/permissions'
import { useUserStore } from '@/core/session/user'
import { guardForms } from './leaving'
import { openSecondTabs } from './secondTab'
import { guardStepsBack } from './stepBack'
import { followTrail } from './trail'

let router: Router | undefined

export function createAppRouter(routes: RouteRecordRaw[]): Router {
  router = createRouter({ history: createWebHashHistory(), routes: routes.map(heardInTime) })
  followTrail(router)
  guardStepsBack(router)
  guardForms(router)
  openSecondTabs(router)
  router.options.history.listen(() => void (hasMoved = true))
  router.beforeEach(guard)
  // The sign-in may have ended while the page's code was on its way.
  router.beforeResolve((to) => isPublicRoute(to) || !!useAuthStore().token || { name: 'login' })
  router.afterEach(() => void (hasMoved = false))
  return router
}

/**
 * The router asks for the files of a page and of its frame at once, and listens to the page's only
 * when the frame has come: until then the browser would report a failed one as heard by nobody.
 */
function heardInTime(route: RouteRecordRaw): RouteRecordRaw {
  const { component, children } = route
  const heard = { ...route }
  if (children) heard.children = children.map(heardInTime)
  if (typeof component === 'function') {
    heard.component = () => {
      const loading = (component as () => Promise<Component>)()
      loading.catch(() => {})
      return loading
    }
  }
  return heard as RouteRecordRaw
}

/** A page whose right has been taken away meanwhile is no place to stay. */
export function leaveRefusedPages({ currentRoute, replace }: Router): void {
  const user = useUserStore()
  watch(
    () => user.user?.appointment,
    (now, before) => {
      const { name } = currentRoute.value
      if (!now || !before || !name || isPublicRoute(currentRoute.value)) return
      if (!isAllowed(currentRoute.value)) void replace({ name: 'access-denied' })
    },
  )
}

/** The router outside of components. */
export function appRouter(): Router {
  if (!router) throw new Error('The router is made at start')
  return router
}

/**
 * Whether there is a page of that name and the user may see it: asked by the guard, the menus, and
 * every link and button that leads there. Inside a cafe its rights count; `id` names another one.
 */
export function canOpen(name: string, params?: { id?: number | string }): boolean {
  const route = router?.getRoutes().find((record) => record.name === name)
  if (!router || !route) return false
  const known = { ...router.currentRoute.value.params, ...params }
  const inAddress = (route.path.match(/:\w+/g) ?? []).map((name) => name.slice(1))
  // Which record it is makes no difference to the right.
  const given = inAddress.map((parameter) => [
    parameter,
    String((parameter === 'id' && known.id) || 0),
  ])
  return isAllowed(router.resolve({ name, params: Object.fromEntries(given) }))
}

/** Whether a route's screen is open without sign-in. */
export function isPublicRoute(route: RouteLocationNormalized): boolean {
  return route.matched.at(-1)?.meta.isPublic === true
}

/** The browser stands on the page already: an address was typed, or a step taken. */
let hasMoved = false

async function guard(to: RouteLocationNormalized): Promise<RouteLocationRaw | boolean> {
  const replace = hasMoved
  hasMoved = false
  if (!to.name) return { name: 'login' }
  if (isPublicRoute(to)) return true
  if (!useAuthStore().token) return { name: 'login' }
  if (!(await hasProfile())) return useAuthStore().token ? false : { name: 'login' }
  // A refusal in a place of its own would send each step back into it again.
  return isAllowed(to) || { name: 'access-denied', replace }
}

/** Frames and rights need the profile; after a failed load the next navigation tries again. */
async function hasProfile(): Promise<boolean> {
  const user = useUserStore()
  if (!user.user) await user.fetchProfile().catch(() => {})
  return user.user !== null
}

function isAllowed(to: Pick<RouteLocationNormalized, 'matched' | 'params'>): boolean {
  const slugs = to.matched.flatMap((record) => record.meta.permissions ?? [])
  const { cafePermissions } = to.matched.at(-1)!.meta
  return (
    slugs.every((slug) => hasLeastOneCafePermissions([slug])) &&
    (!cafePermissions || hasCafePermissions(Number(to.params.id), cafePermissions))
  )
}
