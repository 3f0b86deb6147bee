import { beforeEach, expect, test } from 'vitest'
import { useDeviceStore } from '@/core/device/store'
import { createAppRouter } from '@/core/router/router'
import { useAuthStore } from '@/core/session/auth'
import { useUserStore } from '@/core/session/user'
import type { ModerationStatus } from '@/domain/cafe/moderationStatus'
import { cafeMenu } from '@/screens/cafe/cafeMenu'
import { appRoutes } from './routes'

// Over the client's own routes: entries and pages must agree on their rights.
const router = createAppRouter(appRoutes)

/** The menu as lines: the route, the badge, and the routes of a group's pages. */
async function menuFor(slugs: string[], moderationStatus: ModerationStatus = 'accepted') {
  useAuthStore().saveTokens({ accessToken: 'a', refreshToken: 'r', expiresIn: 1 })
  const permissions = slugs.map((slug, id) => ({ id, slug }))
  useUserStore().setProfile({ appointment: [{ cafeId: 5, permissions } as never] })
  router.currentRoute.value.params = { id: '5' }
  return cafeMenu({ can: (slug) => slugs.includes(slug), moderationStatus }).map(
    ({ icon, routeName, rightIcon, items }) =>
      [routeName || icon, rightIcon, ...items.map((item) => item.routeName)]
        .filter(Boolean)
        .join(' '),
  )
}

beforeEach(() => useDeviceStore().setWidth(1440))

test.each<[string, string[], string[]]>([
  ['nothing', [], []],
  ['a page without its group', ['stock_view', 'stock_balances'], []],
  ['a group without its pages', ['stock'], []],
  ['a page that its route refuses', ['stock', 'stock_view'], []],
  ['remains', ['stock', 'stock_view', 'stock_balances'], ['stock cafe-stock']],
  ['suppliers', ['stock', 'suppliers', 'suppliers_view'], ['stock supplier-list']],
  ['a waiter', ['terminal', 'schedule_view'], ['cafe-schedule', 'cafe-terminal']],
  [
    'coupons alone',
    ['marketing', 'marketing_loyalty', 'marketing_promotions_coupon_view'],
    ['heart cafe-promotions'],
  ],
  ['settings without a page', ['cafe_settings'], []],
  ['one settings page', ['cafe_settings', 'cafe_settings_employees'], ['employers-settings']],
])('%s', async (_, slugs, expected) => {
  expect(await menuFor(slugs)).toEqual(['cafes', ...expected])
})

test('bracelets are managed on wide screens only', async () => {
  const slugs = ['marketing', 'marketing_nfc', 'marketing_nfc_view', 'marketing_clients_view']
  expect(await menuFor(slugs)).toContain('heart clients NFC')
  useDeviceStore().setWidth(390)
  expect(await menuFor(slugs)).toContain('heart clients')
})

test('the badge stands on the settings only where they lead to the published data', async () => {
  const info = ['cafe_settings', 'cafe_settings_info']
  expect(await menuFor(info, 'declined')).toContain('main-settins close')
  expect(await menuFor(info, 'updated')).toContain('main-settins clock-outline')
  expect(await menuFor(info)).toContain('main-settins')
  expect(await menuFor(['cafe_settings', 'cafe_settings_nfc'], 'declined')).toContain(
    'nfc-settings',
  )
})
