/*
 * Mounts BottomBar together with the real useTabs and checks which tab contents get created, kept
 * and marked as active. Only the route is mocked. Each test calls draw, which resets the shared
 * made and query, and then reads from made which contents were set up and in what order.
 */
import { mount } from '@vue/test-utils'
import { defineComponent, h, inject, type Ref } from 'vue'
import { expect, it, vi } from 'vitest'
import { useTabs, type TabEntry } from '@/ui/layout/tabs'
import BottomBar from './BottomBar.vue'

let query: Record<string, string>
// vi.mock is hoisted above the imports. That works because query is read only when useRoute is
// called, after draw has set it.
vi.mock('vue-router', () => ({ useRoute: () => ({ query }) }))

const entries: TabEntry[] = [
  { name: 'tiles', text: 'Плитки', counter: 0 },
  { name: 'clients', text: 'Клиенты', isAllowed: false },
  { name: 'booking', text: 'Брони', counter: 3 },
]

let made: string[]
const Content = defineComponent({
  props: { name: { type: String, required: true } },
  // Setup runs once per instance, so made counts creations and not redraws.
  setup({ name }) {
    made.push(name)
    const isActiveView = inject<Ref<boolean>>('isActiveView')!
    return () => `${name}: ${isActiveView.value}`
  },
})

function draw(tab: string, props: object = {}) {
  made = []
  query = { tab }
  return mount({
    setup() {
      const { tabs, activeTab, select } = useTabs(entries)
      const slots = Object.fromEntries(
        entries.map(({ name }) => [name, () => h(Content, { name })]),
      )
      // Called inside the render function, so that a change of the active tab draws the bar again.
      const bar = () => ({ tabs: tabs.value, activeTab: activeTab.value, onSelect: select })
      return () => h(BottomBar, { ...bar(), ...props }, slots)
    },
  })
}

it('starts on the tab of the address and makes the others when they are shown', async () => {
  const bar = draw('booking')
  expect(made).toEqual(['booking'])
  expect(bar.findAll('button').map((button) => button.text())).toEqual(['Плитки', '3Брони'])
  await bar.find('button').trigger('click')
  expect(bar.findAll('[role=tabpanel]').map((pane) => pane.text())).toEqual([
    'tiles: true',
    'booking: false',
  ])
})

it.each([
  [true, ['tiles', 'booking']],
  [false, ['tiles', 'booking', 'tiles']],
])('keeps hidden content: %s', async (allowMultipleRendered, expected) => {
  const bar = draw('unknown', { allowMultipleRendered })
  for (const key of ['ArrowRight', 'ArrowRight']) {
    await bar.get('[role=tablist]').trigger('keydown', { key })
  }
  // An unknown tab falls back to 'tiles'. The first key skips the forbidden 'clients' and reaches
  // 'booking', the second wraps round to 'tiles', which is created again only if it was not kept.
  expect(made).toEqual(expected)
})
