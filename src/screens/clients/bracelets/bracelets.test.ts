/*
 * Mounts the bracelets page with a faked card reader and checks what a read, a missing permission
 * and the phone's scanner do to it. open() fills the stores, goes to cafe 1 and mounts the page
 * beside a target for its popups; read() then plays a card held to the reader. The handler
 * registered with the fake is kept in a shared object, so a read before open() would reach nobody.
 */
import { flushPromises, mount, type VueWrapper } from '@vue/test-utils'
import { afterEach, expect, test, vi } from 'vitest'
import { h } from 'vue'
import { createMemoryHistory, createRouter } from 'vue-router'
import { useDeviceStore } from '@/core/device/store'
import { useUserStore } from '@/core/session/user'
import { useCafeStore } from '@/domain/cafe/store'
import { makeBracelet } from '@/domain/nfc/records'
import { useNfcStore } from '@/domain/nfc/store'
import PortalTarget from '@/ui/portal/PortalTarget.vue'
import BraceletsPage from './BraceletsPage.vue'

/**
 * The mock below is moved above the imports, so the object its factory uses has to be hoisted too.
 */
const reader = vi.hoisted(() => ({
  read: undefined as ((data: { uid: string }) => void) | undefined,
}))
vi.mock('@/core/realtime/nfcReader', () => ({
  nfcReader: {
    // Registering stores the handler and returns the function that removes it. There is one slot,
    // so a later handler replaces an earlier one.
    on: (_: string, handler: typeof reader.read) => (
      (reader.read = handler),
      () => (reader.read = undefined)
    ),
  },
}))

let page: VueWrapper
afterEach(() => {
  // dialogs() searches the whole document, so a page left mounted would add its dialogs to those
  // of the next test.
  page.unmount()
  vi.unstubAllGlobals()
})

async function open(slugs: string[], width = 1440) {
  useDeviceStore().setWidth(width)
  const permissions = slugs.map((slug, id) => ({ id, slug }))
  useUserStore().user = { id: 1, appointment: [{ cafeId: 1, permissions }] } as never
  useCafeStore().cafe.cafeSettingsNfc.isActive = true
  useNfcStore().bracelets = [
    makeBracelet({ nfcUid: 'A', name: 'Первый', number: 12 }),
    makeBracelet({ nfcUid: '12', name: 'Второй', number: 3 }),
  ]
  const router = createRouter({
    history: createMemoryHistory(),
    routes: [{ path: '/cafe/:id', component: BraceletsPage }],
  })
  await router.push('/cafe/1')
  const screen = () => [h(PortalTarget, { name: 'popup', multiple: true }), h(BraceletsPage)]
  page = mount(screen, { attachTo: document.body, global: { plugins: [router] } })
  await flushPromises()
}

async function read(uid: string) {
  reader.read?.({ uid })
  await flushPromises()
}
const dialogs = () => [...document.querySelectorAll<HTMLElement>('[role=dialog]')]
const fieldsOf = (dialog?: HTMLElement) =>
  [...(dialog?.querySelectorAll('input') ?? [])].map(({ value }) => value)

test('a read finds its bracelet, and takes nothing from a form that is being filled in', async () => {
  await open(['marketing_nfc_update'])
  await page.get('.page-header button').trigger('click')
  const [adding] = dialogs()
  const name = adding!.querySelector('input')!
  name.value = 'Новый'
  name.dispatchEvent(new Event('input'))

  await read('A')
  const [, editing] = dialogs()
  expect(fieldsOf(editing)).toEqual(['Первый', '12'])
  // The open edit dialog must keep showing A although B has been read meanwhile.
  await read('B')
  expect(editing!.textContent).toContain('UID: A')
  editing!.querySelector<HTMLElement>('.button_secondary')!.click()
  await flushPromises()

  // With the edit dialog closed, the form for adding takes B as its UID. C comes too late to
  // replace it, and the typed name stays.
  await read('B')
  await read('C')
  expect(adding!.textContent).toContain('UID: B')
  expect(fieldsOf(adding)).toEqual(['Новый', ''])
})

test('who may only look sees what is read, and can change nothing', async () => {
  await open([])
  expect(page.findAll('.page-header button, .table__row button')).toHaveLength(0)
  await read('A')
  const [dialog] = dialogs()
  expect(fieldsOf(dialog)).toEqual(['Первый', '12'])
  expect(dialog!.querySelectorAll('input:not(:disabled), .button_primary')).toHaveLength(0)
})

test('the phone app finds a bracelet by its scanned number, not by its UID', async () => {
  const scanBarcode = vi.fn(async () => ({ text: '12', cancelled: false }))
  vi.stubGlobal('phoneShell', { scanBarcode })
  useDeviceStore().platform = 'phone'
  await open([], 390)
  await page.get('button[title*="QR"]').trigger('click')
  await vi.waitFor(() => expect(page.findAll('.table__row')).toHaveLength(1))
  // The scanned 12 is the number of the first bracelet and the UID of the second, so this row
  // shows which of the two was searched.
  expect(page.get('.table__row').text()).toContain('Первый')
})
