/*
 * Checks which entries cafeMenu offers for given rights, moderation states and built pages.
 * menuFor turns the menu into short lines, so that a whole menu can be compared as a list of
 * strings.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { cafeMenu, type MenuViewer } from './cafeMenu'

/**
 * vi.mock is moved above the imports, so the set that its factory uses has to be created by
 * vi.hoisted.
 */
const unbuilt = vi.hoisted(() => new Set<string>())
vi.mock('@/core/router/router', () => ({ isBuilt: (name: string) => !unbuilt.has(name) }))
beforeEach(() => unbuilt.clear())

/** The menu as lines: the route, the badge, and the routes of a group's pages. */
function menuFor(slugs: string[], viewer: Partial<MenuViewer> = {}): string[] {
  // Rights are matched by exact slug; holding `stock` says nothing about `stock_view`.
  const can = (slug: string) => slugs.includes(slug)
  return cafeMenu({ can, isPhone: false, moderationStatus: 'accepted', ...viewer }).map(
    ({ icon, routeName, rightIcon, items }) =>
      [routeName || icon, rightIcon, ...items.map((item) => item.routeName)]
        .filter(Boolean)
        .join(' '),
  )
}

test.each<[string, string[], string[]]>([
  ['nothing', [], []],
  ['a page without its group', ['stock_view'], []],
  ['a group without its pages', ['stock'], []],
  ['a waiter', ['terminal', 'schedule_view'], ['cafe-schedule', 'cafe-terminal']],
  ['coupons alone', ['marketing', 'marketing_promotions_coupon_view'], ['heart cafe-promotions']],
  ['settings without a page', ['cafe_settings'], ['main-settins']],
  ['one settings page', ['cafe_settings', 'cafe_settings_employees'], ['employers-settings']],
])('%s', (_, slugs, expected) => {
  // The way back to the list of cafes heads the menu whatever the rights, so the table leaves it
  // out.
  expect(menuFor(slugs)).toEqual(['cafes', ...expected])
})

test('bracelets are managed on wide screens only', () => {
  const slugs = ['marketing', 'marketing_nfc_view', 'marketing_clients_view']
  expect(menuFor(slugs)).toContain('heart clients NFC')
  expect(menuFor(slugs, { isPhone: true })).toContain('heart clients')
})

test('the badge stands on the settings only where they lead to the published data', () => {
  const info = ['cafe_settings', 'cafe_settings_info']
  expect(menuFor(info, { moderationStatus: 'declined' })).toContain('main-settins close')
  expect(menuFor(info, { moderationStatus: 'updated' })).toContain('main-settins clock-outline')
  expect(menuFor(info)).toContain('main-settins')
  // toContain compares whole lines, so a badge, as in `nfc-settings close`, would fail here.
  expect(
    menuFor(['cafe_settings', 'cafe_settings_nfc'], { moderationStatus: 'declined' }),
  ).toContain('nfc-settings')
})

// With the main settings page not built, the entry has to lead to `stock-settings`; without the
// right to that page either, the entry disappears and only the way back remains.
test('screens that are not there yet are not offered', () => {
  for (const name of ['main-settins', 'cafe-terminal', 'cafe-stock']) unbuilt.add(name)
  const slugs = ['terminal', 'stock', 'stock_view', 'cafe_settings']
  expect(menuFor([...slugs, 'cafe_settings_stock'])).toEqual(['cafes', 'stock-settings'])
  expect(menuFor(slugs)).toEqual(['cafes'])
})
