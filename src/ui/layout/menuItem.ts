import { withDefaults } from '@/core/records'

/** An entry of a side menu; frames build lists of them and leave out what the user may not see. */
export interface MenuItemModel {
  icon: string
  name: string
  routeName: string
  permissionName: string | null
  /** A slug that the user must hold in some cafe. */
  globalCafesPermissionName: string | null
  /** Slugs that the user must hold in the open cafe. */
  cafePermissions: string[]
  items: MenuItemModel[]
  expanded: boolean
  disabled: boolean
  rightIcon: string
  rightIconColor: string
}

export type MenuItemSource = Partial<Omit<MenuItemModel, 'items'>> & { items?: MenuItemSource[] }

export function makeMenuItem(source: MenuItemSource): MenuItemModel {
  const item = withDefaults<MenuItemModel>(source, {
    icon: '',
    name: '',
    routeName: '',
    permissionName: null,
    globalCafesPermissionName: null,
    cafePermissions: [],
    items: [],
    expanded: false,
    disabled: false,
    rightIcon: '',
    rightIconColor: '',
  })
  return { ...item, items: item.items.map(makeMenuItem) }
}

export function isActiveItem(item: MenuItemModel, routeName: unknown): boolean {
  return item.routeName !== '' && item.routeName === routeName
}

/** Whether the route is that of an entry somewhere below this one. */
export function hasActiveChild(item: MenuItemModel, routeName: unknown): boolean {
  return item.items.some(
    (child) => isActiveItem(child, routeName) || hasActiveChild(child, routeName),
  )
}
