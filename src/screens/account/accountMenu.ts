import { computed, reactive } from 'vue'
import { useDeviceStore } from '@/core/device/store'
import { useMessages } from '@/core/i18n/messages'
import { menuPages } from '@/core/router/menu'
import { useUserStore } from '@/core/session/user'
import { makeMenuItem } from '@/ui/layout/menuItem'
import { accountMessages } from './messages'

/** The account's side menu; legal entities are offered to those who may own cafes. */
export function useAccountMenu() {
  const { t } = useMessages(accountMessages)
  const user = useUserStore()
  const device = useDeviceStore()

  // The side menu writes into the records which groups are open.
  return computed(() => {
    const isOwner = user.user?.canCreateNewCafe
    const organisations = menuPages('organisations').filter(
      ({ routeName }) => isOwner || routeName !== 'entities',
    )
    const groups = [
      { icon: 'users', name: t('workers'), items: menuPages('staff') },
      { icon: 'home', name: t('organisations'), items: organisations },
    ]
    // Open groups save a click, but over a strip of icons they would lie on the page.
    const expanded = device.menuOpen
    return reactive(
      [...menuPages('account'), ...groups].map((item) => makeMenuItem({ ...item, expanded })),
    )
  })
}
