import { computed, reactive } from 'vue'
import { useDeviceStore } from '@/core/device/store'
import { useMessages } from '@/core/i18n/messages'
import { isBuilt } from '@/core/router/router'
import { hasLeastOneCafePermissions } from '@/core/session/permissions'
import { useUserStore } from '@/core/session/user'
import { makeMenuItem, type MenuItemSource } from '@/ui/layout/menuItem'
import { accountMessages } from './messages'

const staff: MenuItemSource[] = [
  { name: 'allWorkers', routeName: 'workers-list', globalCafesPermissionName: 'employees_list' },
  {
    name: 'jobs',
    routeName: 'workers-jobs-list',
    globalCafesPermissionName: 'employees_roles_view',
  },
  {
    name: 'salary',
    routeName: 'workers-salary-list',
    globalCafesPermissionName: 'employees_salary_view',
  },
]

/**
 * What the account's side menu offers the user: legal entities to those who may own cafes, staff
 * to those who have a right to it somewhere. The routes refuse everybody else.
 */
export function accountMenu(): MenuItemSource[] {
  const isOwner = useUserStore().user?.canCreateNewCafe
  const cafes = { name: 'organisations', routeName: 'cafes' }
  const entities = { name: 'legals', routeName: 'entities' }
  return [
    { icon: 'info', name: 'infopanel', routeName: 'infopanel' },
    {
      icon: 'users',
      name: 'workers',
      items: staff.filter((item) => hasLeastOneCafePermissions([item.globalCafesPermissionName!])),
    },
    { icon: 'home', name: 'organisations', items: isOwner ? [cafes, entities] : [cafes] },
  ]
}

/** The menu as the frame hands it over; it follows the profile, the language and its own width. */
export function useAccountMenu() {
  const { t } = useMessages(accountMessages)
  const device = useDeviceStore()

  const named = (item: MenuItemSource): MenuItemSource => ({
    ...item,
    name: t(item.name!),
    // Open groups save a click, but over a strip of icons they would lie on the page.
    expanded: device.menuOpen,
    items: item.items?.filter(({ routeName }) => isBuilt(routeName!)).map(named),
  })
  // The side menu writes into the records which groups are open.
  return computed(() => reactive(accountMenu().map(named).map(makeMenuItem)))
}
