import { menuPages } from '@/core/router/menu'
import { useMessages } from '@/core/i18n/messages'
import { textIn } from '@/core/i18n/translator'
import type { ModerationStatus } from '@/domain/cafe/moderationStatus'
import { makeMenuItem, type MenuItemModel } from '@/ui/layout/menuItem'
import { moderationStatusColor, moderationStatusIcon } from '../shared/moderationMark'

/** Groups of pages; each shows to those who hold its right. */
const groups = [
  { group: 'stock', order: 5, label: ['Склад', 'Stock'], icon: 'stock', right: 'stock' },
  { group: 'finance', order: 6, label: ['Финансы', 'Finance'], icon: 'finance', right: 'finance' },
  {
    group: 'marketing',
    order: 7,
    label: ['Маркетинг', 'Marketing'],
    icon: 'heart',
    right: 'marketing',
  },
  { group: 'analysis', order: 8, label: 'Аналитика', icon: 'analysis', right: 'marketing' },
] as const

interface MenuViewer {
  /** Whether the user holds the slug in this cafe. */
  can: (slug: string) => boolean
  moderationStatus: ModerationStatus
}

/** The side menu of a cafe: what the user may open of it. */
export function cafeMenu({ can, moderationStatus }: MenuViewer): MenuItemModel[] {
  const folded = groups
    .filter(({ right }) => can(right))
    .map(({ group, order, label, icon }) => ({
      order,
      icon,
      name: textIn(label),
      items: menuPages(group),
    }))
  return [
    makeMenuItem({
      icon: 'arrow-left',
      name: useMessages().t('allOrganizations'),
      routeName: 'cafes',
    }),
    ...[...menuPages('cafe'), ...folded].sort((a, b) => a.order - b.order).map(makeMenuItem),
    ...(can('cafe_settings') ? settingsEntry(moderationStatus) : []),
  ].filter((item) => item.routeName || item.items.length)
}

/** Leads to the first settings page that is open to the user, and lights on all of them. */
function settingsEntry(moderationStatus: ModerationStatus): MenuItemModel[] {
  const pages = menuPages('settings').map(({ routeName }) => routeName)
  const [first] = pages
  if (!first) return []
  // The badge belongs to the page that it leads to.
  const isMarked = first === 'main-settins' && moderationStatus !== 'accepted'
  return [
    makeMenuItem({
      icon: 'settings',
      name: textIn(['Настройки', 'Settings']),
      routeName: first,
      sections: pages,
      ...(isMarked && {
        rightIcon: moderationStatusIcon(moderationStatus),
        rightIconColor: moderationStatusColor(moderationStatus),
      }),
    }),
  ]
}
