import type { Component } from 'vue'
import { RouterView, type RouteLocationRaw, type RouteMeta, type RouteRecordRaw } from 'vue-router'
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
    isBuilt?: boolean
    /** Clicks pass while requests run: every deed of the page guards itself. */
    hasOwnGuards?: boolean
  }
}

type Loader = () => Promise<{ default: Component }>

/** A screen of a feature. One that isn't built yet has no component. */
export interface AppRoute {
  path: string
  name?: string
  component?: Loader
  redirect?: RouteLocationRaw
  meta?: RouteMeta
  children?: AppRoute[]
}

/**
 * The pages of one menu entry. The first is the one that the entry opens; its cards, forms and
 * wizards light it as well.
 */
export function section(first: AppRoute, ...others: AppRoute[]): AppRoute[] {
  const within = (route: AppRoute): AppRoute => ({
    ...route,
    meta: { ...route.meta, section: first.name },
    children: route.children?.map(within),
  })
  return [first, ...others.map(within)]
}

/** The router's records; screens that aren't built yet open the shared page that says so. */
export function routeRecords(routes: AppRoute[], notBuiltPage: Loader): RouteRecordRaw[] {
  return routes.map(({ component, children, ...route }) => {
    const isBuilt = Boolean(component || route.redirect || !route.name)
    return {
      ...route,
      // A frame that isn't built yet lets its pages through.
      component: component ?? (children ? RouterView : notBuiltPage),
      children: children && routeRecords(children, notBuiltPage),
      meta: { ...route.meta, isBuilt },
    } as RouteRecordRaw
  })
}
