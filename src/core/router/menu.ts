import type { RouteRecordNormalized } from 'vue-router'
import { useDevice } from '@/core/device/useDevice'
import { textIn, type Text } from '@/core/i18n/translator'
import { hasCafePermissions, hasLeastOneCafePermissions } from '@/core/session/permissions'
import { appRouter, canOpen } from './router'

/** The two side menus and the groups inside them. */
type MenuGroup =
  | 'account'
  | 'staff'
  | 'organisations'
  | 'cafe'
  | 'stock'
  | 'finance'
  | 'marketing'
  | 'analysis'
  | 'settings'

/** Where a page's entry stands in a side menu, and to whom it shows. */
export interface MenuPlace {
  group: MenuGroup
  order: number
  label: Text
  icon?: string
  /** Rights that the entry asks for beyond those of the route; one of them is enough. */
  rights?: readonly string[]
  notOnPhones?: boolean
}

interface MenuPage {
  routeName: string
  name: string
  icon?: string
  order: number
}

/** The pages of a group that the user may open, in their order. */
export function menuPages(group: MenuGroup): MenuPage[] {
  const { phone } = useDevice()
  return appRouter()
    .getRoutes()
    .flatMap((record) => {
      const { menu } = record.meta
      if (menu?.group !== group || (menu.notOnPhones && phone.value)) return []
      if (!holdsOne(record, menu.rights) || !canOpen(String(record.name))) return []
      const { label, icon, order } = menu
      return [{ routeName: String(record.name), name: textIn(label), icon, order }]
    })
    .sort((a, b) => a.order - b.order)
}

/** Inside a cafe its rights count, outside those of any. */
function holdsOne({ path }: RouteRecordNormalized, slugs: MenuPlace['rights']): boolean {
  if (!slugs) return true
  const cafeId = String(appRouter().currentRoute.value.params.id)
  return slugs.some((slug) =>
    path.startsWith('/cafe/:id')
      ? hasCafePermissions(cafeId, [slug])
      : hasLeastOneCafePermissions([slug]),
  )
}
