/*
 * Opens showcase pages in a router kept in memory and checks that they draw quietly, that the icon
 * search works and that the text area's limit is read properly. Each test mounts its page through
 * `open`, which sets the width before anything is drawn.
 */
import { flushPromises, mount } from '@vue/test-utils'
import { afterEach, expect, it, vi } from 'vitest'
import { createMemoryHistory, createRouter, RouterView } from 'vue-router'
import { useDeviceStore } from '@/core/device/store'
import { showcaseRoutes } from './routes'

/** The showcase at an address, on a screen of the given width. */
async function open(address: string, width = 1440) {
  useDeviceStore().setWidth(width)
  const router = createRouter({
    history: createMemoryHistory(),
    routes: [showcaseRoutes],
  })
  await router.push(address)
  const page = mount(RouterView, { global: { plugins: [router] } })
  await flushPromises()
  return page
}

// Without this the console spies of one page would carry over to the next.
afterEach(() => vi.restoreAllMocks())
// The first page with the icons has all their files read.
vi.setConfig({ testTimeout: 30_000 })

it.each(showcaseRoutes.children!.map(({ path }) => path))(
  '/ui-kit/%s draws without a complaint',
  async (path) => {
    // The spies are set before the first mount and read after both widths, so a warning during
    // setup or unmounting counts too.
    const complaints = [vi.spyOn(console, 'warn'), vi.spyOn(console, 'error')]
    for (const width of [1440, 390]) {
      const page = await open(`/ui-kit/${path}`, width)
      expect(page.find('.page-content').element.children.length).toBeGreaterThan(0)
      page.unmount()
    }
    for (const complaint of complaints) expect(complaint).not.toHaveBeenCalled()
  },
)

// The search ignores case and matches inside a name: 'k2' finds 'VK2'.
it.each([
  ['ARROWB', ['ArrowBack']],
  ['k2', ['VK2']],
])('the search "%s" finds the icons %j', async (search, names) => {
  const page = await open('/ui-kit')
  await page.find('.testings-icons__settings input').setValue(search)
  expect(page.findAll('.tile').map((tile) => tile.text())).toEqual(names)
})

// Only a positive whole number sets a limit and shows the counter.
it.each([
  ['100', '0 / 100'],
  ['0', undefined],
  ['2.5', undefined],
  ['', undefined],
])('a length of "%s" limits the text area to %s', async (length, counter) => {
  const page = await open('/ui-kit/form/formElements/Inputs')
  await page.find('.length input').setValue(length)
  expect(
    page.find('.textarea__below').exists() ? page.find('.textarea__below').text() : undefined,
  ).toBe(counter)
})
