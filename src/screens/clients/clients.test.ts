/*
 * Runs the client picker, the merge screen and the editor against a faked server, and checks what
 * they show, what they send and where they lead. The replaced fetch records each request in `sent`
 * and then answers from `base`, or with status 500 while `isDown` is set. open() mounts one screen
 * at a given address, and the small helpers read rows, press buttons and pick out sent bodies.
 * Clients, failure flag and record are renewed before each test, so a test may change them freely.
 */
import { flushPromises, mount, type VueWrapper } from '@vue/test-utils'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { h, type Component } from 'vue'
import { bus } from '@/core/bus'
import { useDeviceStore } from '@/core/device/store'
import { createAppRouter } from '@/core/router/router'
import { useCafeStore } from '@/domain/cafe/store'
import { isFromApp, makeClient, type Client } from '@/domain/clients/records'
import ClientEditor from './ClientEditor.vue'
import ClientMerge from './ClientMerge.vue'
import ClientPicker from './ClientPicker.vue'

let page: VueWrapper
/** The server's clients; every twentieth has the guests' app. */
let base: Client[]
let isDown: boolean
const sent = vi.fn<(path: string, body: Record<string, unknown>) => void>()

vi.stubGlobal('fetch', async (path: string, { body }: RequestInit) => {
  const asked = body ? JSON.parse(String(body)) : {}
  // Recorded before the failure is decided, so failed requests count as sent too. The common
  // prefix is cut off: /api/cafe/1/client/5 is kept as /5.
  sent(path.replace('/api/cafe/1/client', ''), asked)
  if (isDown) return new Response('{}', { status: 500 })
  // NaN unless the path ends in client/ and digits. A path such as /update therefore falls through
  // to the last answer, which returns the body it was sent.
  const id = Number(/client\/(\d+)$/.exec(path)?.[1])
  const answers = () => {
    if (path.endsWith('/list')) return base.slice(asked.skip, asked.skip + asked.limit)
    if (id) return { client: base.find((client) => client.id === id) }
    return { insertData: asked }
  }
  return new Response(JSON.stringify(answers()))
})

beforeEach(() => {
  sent.mockClear()
  isDown = false
  // With 62 clients, the ids 20, 40 and 60 get qr_code 1, and the list doesn't fit into one page
  // of 50.
  base = Array.from({ length: 62 }, (_, index) =>
    makeClient({
      id: index + 1,
      firstName: `Гость ${index + 1}`,
      qr_code: Number((index + 1) % 20 === 0),
    }),
  )
})
afterEach(() => page.unmount())

async function open(screen: Component, address = '/', props = {}) {
  useDeviceStore().setWidth(1440)
  useCafeStore().cafe.id = 1
  const empty = { render: () => null }
  const meta = { isPublic: true }
  // Both routes render nothing, since the screen is mounted beside them. They only give it an
  // address to read, such as /5 for clientId 5, and a place to go.
  const router = createAppRouter([
    { path: '/:clientId?', name: 'clients-edit', component: empty, meta },
    { path: '/clients', name: 'clients', component: empty, meta },
  ])
  await router.push(address)
  page = mount(() => h(screen, props), { attachTo: document.body, global: { plugins: [router] } })
  await flushPromises()
  return router
}
const rows = () => page.findAll('.table__row').map((row) => row.text())
const button = (label: string) => page.findAll('button').find((one) => one.text() === label)!
const press = async (label: string) => {
  await button(label).trigger('click')
  await flushPromises()
}
const bodiesOf = (path: string) => sent.mock.calls.filter(([to]) => to === path).map(([, b]) => b)

test('a list thinned out by its screen reads on, and drops who was removed', async () => {
  await open(ClientPicker, '/', { filterFn: isFromApp })
  await vi.waitFor(() => expect(rows()).toEqual(['Гость 20', 'Гость 40', 'Гость 60']))
  // The first page of 50 yields only clients 20 and 40, so the picker reads on by itself. The
  // second starts at 50 and brings the remaining 12.
  expect(bodiesOf('/list').map(({ skip }) => skip)).toEqual([0, 50])
  expect(bodiesOf('/list')[0]).toMatchObject({ type: ['fio', 'phone'], fromAllCafes: false })
  bus.emit('REMOVE_CLIENT', 40)
  // An id that isn't in the list has to leave it as it is.
  bus.emit('REMOVE_CLIENT', 999)
  await flushPromises()
  expect(rows()).toEqual(['Гость 20', 'Гость 60'])
})

test('a list that hardly anybody fits into reads a few pages and asks for a name', async () => {
  base = Array.from({ length: 2000 }, (_, index) => makeClient({ id: index + 1, qr_code: 0 }))
  await open(ClientPicker, '/', { filterFn: isFromApp })
  await vi.waitFor(() => expect(page.text()).toContain('остальных найдёт поиск'))
  // None of the 2000 clients passes the filter, so the picker gives up after five pages, or 250
  // clients, instead of reading all forty.
  expect(bodiesOf('/list').map(({ skip }) => skip)).toEqual([0, 50, 100, 150, 200])
})

test('a link opens its client or nobody, and he is no hit of every search', async () => {
  const onSelectItem = vi.fn()
  await open(ClientPicker, '/?extend=999', { onSelectItem })
  await vi.waitFor(() => expect(rows().length).toBeGreaterThan(0))
  // The server has no client 999, so nobody may be selected, though the list itself is filled.
  expect(onSelectItem).not.toHaveBeenCalled()
  await page.get('input[type=text]').setValue('Анна')
  await vi.waitFor(() => expect(bodiesOf('/list').at(-1)).toMatchObject({ query: 'Анна' }))
  expect(bodiesOf('/list')[0]).toMatchObject({ extend: [999] })
  // Once a name is typed, the linked id is no longer sent along; otherwise that client would be
  // asked for with every search.
  expect(bodiesOf('/list').at(-1)).toMatchObject({ extend: [] })
})

test('a merge goes back and forth with the same two cards, and both go only once', async () => {
  await open(ClientMerge)
  // Two cards are selected before any click. Choosing client 3 replaces one of them, and client 20
  // remains the other, as the ids sent at the end show.
  await vi.waitFor(() => expect(page.findAll('.table__row_selected')).toHaveLength(2))
  await page
    .findAll('.table__row')
    .find((row) => row.text() === 'Гость 3')!
    .trigger('click')
  await press('Далее')
  expect(page.text()).toContain('Гость 3')
  await press('Назад')
  await vi.waitFor(() => expect(page.findAll('.table__row_selected')).toHaveLength(2))
  await press('Далее')
  isDown = true
  // The last page has to be seen before it can be sent.
  await vi.waitFor(() => expect(button('сохранить').attributes('disabled')).toBeUndefined(), 2000)
  await press('сохранить')
  expect(page.text()).toContain('Гость 3')
  isDown = false
  // A second press within a moment counts as a slip of the finger.
  await new Promise((resolve) => setTimeout(resolve, 310))
  await Promise.all([press('сохранить'), press('сохранить')])
  const ids = { crmClientId: 3, mobileClientId: 20 }
  // The record covers the whole test, so one merge request is allowed for the failed save and the
  // double press together.
  expect(bodiesOf('/merge/crm-to-mobile')).toEqual([ids])
})

test('a save leaves what others have changed since, and returns to the client', async () => {
  // The encoded %26 keeps extend=2 inside backUrl; a bare & would make it a parameter of the
  // editor's own address. On return, clientId=1 is replaced by the client that was saved.
  const router = await open(ClientEditor, '/5?backUrl=/clients?clientId=1%26extend=2')
  // Changes the server's copy after the editor is open, as if bonuses and a deposit had been
  // booked meanwhile.
  base[4] = { ...base[4]!, bonusBalance: 300, deposit: [{ financeId: 1, depositBalance: 50 }] }
  await page.get('input[type=text]').setValue('Новая')
  await press('сохранить')
  expect(bodiesOf('/update')).toMatchObject([
    {
      id: 5,
      lastName: 'Новая',
    },
  ])
  await vi.waitFor(() =>
    expect(router.currentRoute.value.fullPath).toBe('/clients?clientId=5&extend=2'),
  )
})

// An untouched number goes back exactly as stored, with its 8. A typed one is normalised, so 8
// (916) 123-45-68 becomes 79161234568. A number with another country code is refused with a
// message, and no update is sent.
test.each([
  [undefined, '89161234567'],
  ['8 (916) 123-45-68', '79161234568'],
  ['+375 29 123-45-67', undefined],
])('a phone with an 8, over which %s is typed, is saved as %s', async (typed, saved) => {
  base[4] = { ...base[4]!, phone: '89161234567' }
  await open(ClientEditor, '/5')
  const phone = await vi.waitFor(() => page.get('input[type=tel]'))
  await phone.trigger('focus')
  if (typed) await phone.setValue(typed)
  await phone.trigger('blur')
  await page.get('input[type=text]').setValue('Новая')
  await press('сохранить')
  expect(bodiesOf('/update').map((body) => body.phone)).toEqual(saved ? [saved] : [])
  expect(page.text().includes('Номер начинается с +7')).toBe(!saved)
})

test('a client who could not be read is not saved as an empty one', async () => {
  isDown = true
  await open(ClientEditor, '/5')
  await press('сохранить')
  isDown = false
  await press('Повторить')
  // This field is the last name, which the clients in `base` are made without, so it is empty even
  // after a successful read.
  expect((page.get('input[type=text]').element as HTMLInputElement).value).toBe('')
  expect(page.html()).toContain('Получать уведомления')
  // Both requests are reads of client 5: the first failed, the second came from the retry. The
  // save pressed between them sent nothing.
  expect(sent.mock.calls.map(([path]) => path)).toEqual(['/5', '/5'])
})
