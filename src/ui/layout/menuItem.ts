import type { RouteLocationNormalizedLoaded } from 'vue-router'
import { withDefaults } from '@/core/records'

/** An entry of a side menu; frames build lists of them and leave out what the user may not see. */
export interface MenuItemModel {
  icon: string
  name: string
  routeName: string
  /** Pages that light the entry besides its own. */
  sections: string[]
  items: MenuItemModel[]
  expanded: boolean
  disabled: boolean
  rightIcon: string
  rightIconColor: string
}

type MenuItemSource = Partial<Omit<MenuItemModel, 'items'>> & { items?: MenuItemSource[] }

export function makeMenuItem(source: MenuItemSource): MenuItemModel {
  const item = withDefaults<MenuItemModel>(source, {
    icon: '',
    name: '',
    routeName: '',
    sections: [],
    items: [],
    expanded: false,
    disabled: false,
    rightIcon: '',
    rightIconColor: '',
  })
  return { ...item, items: item.items.map(makeMenuItem) }
}

/** Whether a route belongs to the entry: it is its page, or a card or form of that page. */
export function isActiveItem(item: MenuItemModel, route: RouteLocationNormalizedLoaded): boolean {
  const names = [route.name, route.matched.at(-1)?.meta.section, route.query.parentMenu]
  return [item.routeName, ...item.sections].some((own) => own !== '' && names.includes(own))
}

/** Whether the route is that of an entry somewhere below this one. */
export function hasActiveChild(item: MenuItemModel, route: RouteLocationNormalizedLoaded): boolean {
  return item.items.some((child) => isActiveItem(child, route) || hasActiveChild(child, route))
}
