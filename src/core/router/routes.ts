import type { RouteRecordRaw } from 'vue-router'
import type { MenuPlace } from './menu'

declare module 'vue-router' {
  interface RouteMeta {
    /** Page name, shown by top bars and page headers. */
    name?: string
    /** Window title; the product's name is added. */
    title?: string
    /** Slugs that the user must all hold in the cafe of the route. */
    cafePermissions?: readonly string[]
    /** Slugs that the user must each hold in some cafe; counts for all routes inside, too. */
    permissions?: readonly string[]
    /** Open without sign-in. */
    isPublic?: boolean
    /** The page's entry in a side menu. */
    menu?: MenuPlace
    /** Name of the page whose menu entry lights for this one, too. */
    section?: string
    /** Clicks pass while requests run: every deed of the page guards itself. */
    hasOwnGuards?: boolean
  }
}

/**
 * The pages of one menu entry. The first is the one that the entry opens; its cards, forms and
 * wizards light it as well.
 */
export function section(first: RouteRecordRaw, ...others: RouteRecordRaw[]): RouteRecordRaw[] {
  const within = (route: RouteRecordRaw): RouteRecordRaw =>
    ({
      ...route,
      meta: { ...route.meta, section: first.name },
      ...(route.children && { children: route.children.map(within) }),
    }) as RouteRecordRaw
  return [first, ...others.map(within)]
}
