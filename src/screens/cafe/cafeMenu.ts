import { useMessages } from '@/core/i18n/messages'
import { isBuilt } from '@/core/router/router'
import type { ModerationStatus } from '@/domain/cafe/moderationStatus'
import { makeMenuItem, type MenuItemModel } from '@/ui/layout/menuItem'
import { moderationStatusColor, moderationStatusIcon } from '../shared/moderationMark'
import { settingsMenuItems } from '../shared/settingsMenu'

interface Page {
  /** Key of the label; the analyses have one text for both languages. */
  label: string
  routeName: string
  /** The right that opens the page, or several of which one is enough. */
  slug: string | readonly string[]
  notOnPhones?: boolean
}

interface Entry extends Omit<Page, 'routeName' | 'slug'> {
  icon: string
  slug?: string
  routeName?: string
  pages?: Page[]
}

const settingsRoute = 'main-settins'

const entries: Entry[] = [
  { icon: 'arrow-left', label: 'main_menu_allOrgs', routeName: 'cafes' },
  {
    icon: 'info',
    label: 'main_menu_profile',
    routeName: 'cafe-dashboard',
    slug: 'cafe_settings_info',
  },
  { icon: 'grafik', label: 'main_menu_graf', routeName: 'cafe-schedule', slug: 'schedule_view' },
  { icon: 'price', label: 'main_menu_price', routeName: 'cafe-menu-folder', slug: 'menu_view' },
  {
    icon: 'stock',
    label: 'main_menu_stock',
    slug: 'stock',
    pages: [
      { label: 'main_menu_stock_leftovers', routeName: 'cafe-stock', slug: 'stock_view' },
      { label: 'main_menu_stock_suppliers', routeName: 'supplier-list', slug: 'suppliers_view' },
      { label: 'main_menu_stock_inv', routeName: 'inventory', slug: 'inventory_view' },
      { label: 'movementGoods', routeName: 'moving', slug: 'receipt_of_goods_view' },
    ],
  },
  {
    icon: 'finance',
    label: 'main_menu_finance',
    slug: 'finance',
    pages: [
      { label: 'main_menu_finance_shifts', routeName: 'shifts-list', slug: 'finance_view' },
      { label: 'main_menu_odds', routeName: 'odds', slug: 'finance_odds_view' },
      { label: 'main_menu_finance_budget', routeName: 'budgets', slug: 'budget' },
    ],
  },
  {
    icon: 'heart',
    label: 'main_menu_marketing',
    slug: 'marketing',
    pages: [
      {
        label: 'main_menu_marketing_progs',
        routeName: 'cafe-loyalty',
        slug: 'marketing_loyalty_view',
      },
      {
        label: 'main_menu_marketing_clients',
        routeName: 'clients',
        slug: 'marketing_clients_view',
      },
      {
        label: 'main_menu_marketing_NFC',
        routeName: 'NFC',
        slug: 'marketing_nfc_view',
        notOnPhones: true,
      },
      {
        label: 'main_menu_marketing_promotions',
        routeName: 'cafe-promotions',
        slug: ['marketing_promotions_view', 'marketing_promotions_coupon_view'],
      },
    ],
  },
  {
    icon: 'analysis',
    label: 'main_menu_marketing_analysis',
    slug: 'marketing',
    pages: [
      { label: 'ABC анализ', routeName: 'analysisAbcxyz', slug: 'analyze_abc' },
      { label: 'RFM анализ', routeName: 'analysisRfm', slug: 'analyze_rfm' },
      { label: 'Когортный анализ', routeName: 'analysisCohort', slug: 'analyze_cohort' },
    ],
  },
  { icon: 'option', label: 'main_menu_terminal', routeName: 'cafe-terminal', slug: 'terminal' },
  {
    icon: 'settings',
    label: 'main_menu_settings',
    routeName: settingsRoute,
    slug: 'cafe_settings',
  },
]

export interface MenuViewer {
  /** Whether the user holds the slug in this cafe. */
  can: (slug: string) => boolean
  isPhone: boolean
  moderationStatus: ModerationStatus
}

/** The cafe's menu as this user may see it. */
export function cafeMenu(viewer: MenuViewer): MenuItemModel[] {
  const { t } = useMessages()
  const { can, isPhone, moderationStatus } = viewer

  function isOpen({ routeName, slug, notOnPhones }: Page): boolean {
    if (!isBuilt(routeName) || (notOnPhones && isPhone)) return false
    return typeof slug === 'string' ? can(slug) : slug.some(can)
  }

  return entries
    .filter(({ slug }) => !slug || can(slug))
    .map(({ icon, label, routeName, pages = [] }) => {
      const target = routeName === settingsRoute ? firstSettingsPage(can) : routeName
      // The badge belongs to the page that it leads to.
      const isMarked = target === settingsRoute && moderationStatus !== 'accepted'
      return makeMenuItem({
        icon,
        name: t(label),
        routeName: target && isBuilt(target) ? target : '',
        items: pages.filter(isOpen).map((page) => ({ ...page, name: t(page.label) })),
        ...(isMarked && {
          rightIcon: moderationStatusIcon(moderationStatus),
          rightIconColor: moderationStatusColor(moderationStatus),
        }),
      })
    })
    .filter((item) => item.routeName || item.items.length)
}

function firstSettingsPage(can: MenuViewer['can']): string {
  const allowed = settingsMenuItems().find(({ permissionName }) => can(permissionName))
  return allowed?.routeName ?? settingsRoute
}
