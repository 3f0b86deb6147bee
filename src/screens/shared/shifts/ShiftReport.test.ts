/*
 * Mounts the shift report and the receipt details in a real router with a faked `fetch`, and
 * checks what the user sees and which addresses are asked. Before each test `answers` is built
 * anew and `calls` is emptied; `show` then sets up the stores and the route and mounts, and the
 * helpers read the visible tab panel. A test may change `answers` midway, since each request looks
 * its answer up afresh. The route decides whether the report acts as at the till or as in the
 * office.
 */
import { flushPromises, mount, type VueWrapper } from '@vue/test-utils'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { h, type Component } from 'vue'
import { useDeviceStore } from '@/core/device/store'
import { createAppRouter } from '@/core/router/router'
import { useAuthStore } from '@/core/session/auth'
import { useUserStore } from '@/core/session/user'
import Tab from '@/ui/layout/Tab.vue'
import ReceiptDetails from './ReceiptDetails.vue'
import ShiftReport from './ShiftReport.vue'
import { cafeShiftSource, terminalShiftSource } from '@/domain/shifts/shiftSource'

const blank = { render: () => null }
let wrapper: VueWrapper
let answers: Record<string, unknown>
let calls: string[]

/**
 * The id also sets the closing minute, so receipt 22 closes at 09:22, after 21 and 20, and the
 * latest-first order is #22, #21, #20.
 */
const receipt = (receiptId: number, rest = {}) => ({
  receiptId,
  receiptOpenedAt: '2027-01-01 08:00:00',
  receiptClosedAt: `2027-01-01 09:${receiptId % 60}:00`,
  tileName: 'Стол',
  tileNumber: 1,
  receiptAddedUserId: 3,
  receiptAddedUserFio: 'Зимина',
  receiptClosedUserId: 3,
  receiptClosedUserFio: 'Зимина',
  payedAmount: 100,
  comment: null,
  discountSum: 0,
  ...rest,
})

const sale = { legalEntityId: 1, priceTypeId: 1, quantity: 1, payedSum: 650 }

// Amounts come partly as text and partly as numbers, and one client has neither id nor name. The
// tests depend on these uneven records, so tidying them would empty several checks.
beforeEach(() => {
  calls = []
  answers = {
    shift: { report: { finance: [], employee: [] } },
    receipts: {
      receipts: {
        totalSum: 1300,
        totalDiscountSum: 0,
        receiptAverageSum: 433.33,
        totalReceipts: 3,
        receipts: [
          receipt(20, { payedAmount: '1200.00' }),
          receipt(21, { payedAmount: '0.00', tileName: '', tileNumber: null }),
          receipt(22, { discountSum: 5 }),
        ],
      },
      receiptsDeleted: [receipt(30, { deletedAt: '2027-01-01 09:30:00' })],
    },
    clients: {
      totalClient: 1,
      totalNewClient: 0,
      totalVisits: 2,
      clients: [
        { clientId: null, clientFio: ' ', customerStartedAt: '', payedAmount: 0, receiptIds: [] },
        { clientId: 501, clientFio: 'Климова', customerStartedAt: '', receiptIds: ['22'] },
      ],
    },
    sales: {
      legalEntity: [{ id: 1, name: 'ООО' }],
      priceFolder: [
        { id: 2, menuGroupId: 1, menuGroupName: 'Игры' },
        { id: 3, menuGroupId: 1, menuGroupName: 'Кухня' },
      ],
      sales: [
        { ...sale, id: 2, menuGroupId: 2, priceName: 'Приставка', priceTypeId: 2, quantity: 90 },
        { ...sale, id: 3, menuGroupId: 3, priceName: 'Паста', priceMenu: 480, unitName: 'шт' },
      ],
      totalPayedSum: 1300,
    },
  }
  // The last part of the path picks the answer: '/api/cafe/1/terminal/statistics/receipts' gives
  // `answers.receipts`. A key that is missing or undefined gives status 500, which is how the
  // tests stage a failure. Turning the answer into JSON at each call lets later changes through.
  vi.stubGlobal('fetch', async (path: string) => {
    calls.push(path)
    const answer = answers[path.split('/').at(-1)!]
    return answer
      ? new Response(JSON.stringify(answer))
      : new Response('{"error":{"message":"Нет связи"}}', { status: 500 })
  })
})

// The wrapper is attached to the document, so it has to be unmounted, or its elements would still
// be there in the next test. `?.` covers a test that failed before it mounted anything.
afterEach(() => {
  wrapper?.unmount()
  vi.unstubAllGlobals()
})

/**
 * These are the rights asked for at the till, one for each tab. On the route 'shift-detail' they
 * open nothing, as 'finance_view' is asked for there.
 */
const allTabs = ['report', 'receipts', 'sales', 'clients', 'deposits'].map(
  (tab) => `terminal_tab_statistics_${tab}`,
)

/**
 * The defaults stand for a till whose user may see every tab. The permissions belong to cafe 1,
 * the same one as in the paths.
 */
async function show(
  component: Component,
  props: object,
  { path = '/cafe/1/terminal', slugs = allTabs, slots = {} } = {},
) {
  useDeviceStore().setWidth(1440)
  useAuthStore().saveTokens({ accessToken: 'a', refreshToken: 'r', expiresIn: 1 })
  useUserStore().user = {
    id: 1,
    appointment: [{ cafeId: 1, permissions: slugs.map((slug, id) => ({ id, slug })) }],
  } as never
  // The name 'shift-detail' makes the report an office one, and any other name a till. The
  // worker's page asks for the right 'employees', which no test here grants, so links to it must
  // stay away.
  const router = createAppRouter([
    { path: '/cafe/:id/terminal', name: 'cafe-terminal', component: blank },
    { path: '/cafe/:id/shift', name: 'shift-detail', component: blank },
    { path: '/cafe/:id/clients', name: 'clients', component: blank },
    {
      path: '/worker/:workerId',
      name: 'workers-details',
      component: blank,
      meta: { permissions: ['employees'] },
    },
  ])
  // The route has to be settled before mounting, because the report reads its name and the
  // `activeTab` query while it is being set up.
  await router.push(path)
  wrapper = mount(component, {
    props,
    slots,
    attachTo: document.body,
    global: { plugins: [router] },
  })
  await flushPromises()
  return router
}

const report = () => ({ shiftId: 431, shiftOpen: 'start', source: terminalShiftSource(1) })
const headers = () => wrapper.findAll('[role=tab]').map((tab) => tab.text())
/**
 * Several panels may be in the document at once, so the visible one is sought. `isVisible` is
 * reliable only for attached elements, hence `attachTo` above.
 */
const panel = () => wrapper.findAll('[role=tabpanel]').find((one) => one.isVisible())!
const row = (text: string) =>
  panel()
    .findAll('tbody tr')
    .find((one) => one.text().includes(text))!
/**
 * Reads the first table alone, which leaves out the deleted receipt 30. Three characters hold '#'
 * and a two-digit id, so longer ids would be cut.
 */
const rowNumbers = () =>
  panel()
    .find('table')
    .findAll('tbody tr')
    .map((one) => one.text().slice(0, 3))

/**
 * Finds a tab by its whole Russian header, then waits until the request that opening it may start
 * has been answered and drawn.
 */
async function openTab(name: string) {
  await wrapper
    .findAll('[role=tab]')
    .find((tab) => tab.text() === name)!
    .trigger('click')
  await flushPromises()
}

// The first permitted tab opens by itself and sends the only request; sales are asked for when
// their tab is opened, which makes two.
test('each tab needs its right, and asks when it is shown', async () => {
  const slugs = ['terminal_tab_statistics_receipts', 'terminal_tab_statistics_sales']
  await show(ShiftReport, report(), { slugs })
  expect(headers()).toEqual(['Чеки', 'Продажи'])
  expect(calls).toEqual(['/api/cafe/1/terminal/statistics/receipts'])
  await openTab('Продажи')
  expect(calls).toHaveLength(2)
})

test('whoever comes back to a tab sees what others have changed; a failure takes nothing away', async () => {
  await show(ShiftReport, report())
  await openTab('Чеки')
  const { receipts } = answers as { receipts: { receipts: { receipts: object[] } } }
  // Receipt 20 is dropped from the answer while the tab is already loaded, so its row can only
  // vanish if coming back asks again.
  receipts.receipts.receipts = receipts.receipts.receipts.slice(1)
  await openTab('Продажи')
  await openTab('Чеки')
  expect(rowNumbers()).toEqual(['#22', '#21'])
  // From here the request fails with 500. The two old rows must stay, and no notification may
  // appear.
  answers.receipts = undefined
  await openTab('Продажи')
  await openTab('Чеки')
  expect(rowNumbers()).toEqual(['#22', '#21'])
  expect(useDeviceStore().notifications).toEqual([])
})

// The default rights are those of the till, so the first mount shows no text at all. `calls` is
// not emptied between the mounts: the single entry proves both that the first asked nothing and
// that `activeTab` went straight to the receipts without loading the report tab.
test('in the back office one right opens the report of any shift', async () => {
  const props = { shiftId: 7, source: cafeShiftSource(1, 7) }
  await show(ShiftReport, props, { path: '/cafe/1/shift' })
  expect(wrapper.text()).toBe('')

  wrapper.unmount()
  const path = '/cafe/1/shift?activeTab=receipts'
  await show(ShiftReport, props, { path, slugs: ['finance_view'] })
  expect(headers()).toHaveLength(5)
  expect(calls).toEqual(['/api/cafe/1/finance/statistics/shift/7/receipts'])
})

test('a client leads to his receipts, also behind a tab of the host', async () => {
  const slots = { default: () => h(Tab, { header: 'Смена' }) }
  await show(ShiftReport, report(), { slots })
  await openTab('Клиенты')
  // Of the two clients sent, the one without id and name gets no row.
  expect(panel().findAll('tbody tr')).toHaveLength(1)
  await row('Климова').trigger('click')
  await flushPromises()
  // The client lists his receipt as the text '22' while the receipt has the number 22, so the
  // filter has to match across the two types.
  expect(rowNumbers()).toEqual(['#22'])
  expect(panel().text()).toContain('Чеки клиента: Климова')

  // The secondary button lifts the client's filter and brings all three receipts back. Label and
  // number are separate elements, so their texts join without a blank.
  await panel().get('.button_secondary').trigger('click')
  expect(rowNumbers()).toEqual(['#22', '#21', '#20'])
  expect(panel().text()).toContain('Всего чеков3')
})

test('a receipt, deleted or not, is opened by its row and by its button', async () => {
  await show(ShiftReport, report())
  await openTab('Чеки')
  await row('#20').trigger('click')
  // The button lies inside the row, yet exactly two events are expected, so its click must not be
  // counted a second time by the row.
  await row('#30').get('button').trigger('click')
  const shift = { shiftId: 431, start: 'start', end: undefined }
  expect(wrapper.emitted('toCheck')).toEqual([
    [{ checkId: 20, ...shift }],
    [{ checkId: 30, ...shift }],
  ])
})

test('amounts sent as text sort as numbers and show what was closed without a payment', async () => {
  await show(ShiftReport, report())
  await openTab('Чеки')
  // Receipt 21 is closed with '0.00', a non-empty text that counts as unpaid only once it is made
  // a number. Receipt 22 is marked for its discount of 5, and 21 has no tile, so the reception is
  // named instead.
  expect(row('#21').attributes('style')).toContain('--primary-soft')
  expect(row('#20').attributes('style') ?? '').not.toContain('--primary-soft')
  expect(row('#22').classes()).toContain('table__row_warning')
  expect(row('#21').text()).toContain('Ресепшен')

  const sum = panel()
    .findAll('th button')
    .find((one) => one.text() === 'Сумма')!
  // The first click sorts upwards: 0, 100, 1200.
  await sum.trigger('click')
  expect(rowNumbers()).toEqual(['#21', '#22', '#20'])
})

test('sales by folders: a search looks in all of them and comes back to the open one', async () => {
  await show(ShiftReport, report())
  await openTab('Продажи')
  const names = () =>
    panel()
      .findAll('tbody tr td:first-child')
      .map((cell) => cell.text())
  // The quantity 90 of this price type is shown as minutes, 1 hour 30, while the other sale shows
  // its menu price by unit.
  expect(row('Приставка').text()).toContain('1 ч.   30 м.')
  expect(row('Паста').text()).toContain('480,00\u00a0₽/шт')
  await panel().get('[role=switch]').trigger('click')
  expect(names()).toEqual(['Игры', 'Кухня'])
  await row('Игры').get('button').trigger('click')
  expect(names()).toEqual(['Приставка'])
  expect(panel().get('nav').text()).toBe('Прайс/Игры')

  // The search waits before it filters. Moving the faked clock by 500 ms passes that delay without
  // a real wait.
  vi.useFakeTimers()
  const search = async (text: string) => {
    await panel().get('[placeholder=Поиск]').setValue(text)
    await vi.advanceTimersByTimeAsync(500)
  }
  // 'Паста' lies in the folder 'Кухня' while 'Игры' is open. During a search the folder path is
  // hidden, and clearing the text returns to 'Игры'.
  await search('паст')
  expect(names()).toEqual(['Паста'])
  expect(panel().find('nav').exists()).toBe(false)
  await search('')
  expect(names()).toEqual(['Приставка'])
  vi.useRealTimers()
})

test('a refused tab can be tried again and leaves the others alone', async () => {
  const { shift } = answers
  answers.shift = undefined
  await show(ShiftReport, report())
  await openTab('Чеки')
  expect(rowNumbers()).toHaveLength(3)

  // The answer is restored only after the tab is open again, so the report can come from nothing
  // but the click on the panel's button.
  await openTab('Отчет')
  answers.shift = shift
  await panel().get('button').trigger('click')
  await flushPromises()
  expect(panel().text()).toContain('Сотрудники в смене')
})

test('in the office the name in a row leads to its own page, if the user may see it; at the till it is the row’s', async () => {
  await show(ShiftReport, report())
  await openTab('Клиенты')
  expect(row('Климова').find('a').exists()).toBe(false)
  wrapper.unmount()

  // The office user lacks the right to the worker's page, so receipt 20 has no link, while the
  // client has one. Following it must not also count as a click on the row, which would filter the
  // receipts.
  const router = await show(ShiftReport, report(), {
    path: '/cafe/1/shift',
    slugs: ['finance_view'],
  })
  await openTab('Чеки')
  expect(row('#20').find('a').exists()).toBe(false)
  await openTab('Клиенты')
  await row('Климова').get('a').trigger('click')
  await flushPromises()
  expect(router.currentRoute.value.fullPath).toBe('/cafe/1/clients?extend=501')
  expect(panel().text()).not.toContain('Чеки клиента')
})

test('the details of a receipt stand without a record and with a sparse one', async () => {
  await show(ReceiptDetails, { receipt: null })
  await openTab('Продажи')
  expect(panel().findAll('tbody tr')).toHaveLength(0)

  await openTab('Чек')
  // A tile name without a number still reads as the reception. The closing person's name is
  // followed directly by '-' for the missing time, and the discount's comment fills in for the
  // empty one.
  const sparse = receipt(5, { receiptClosedAt: null, tileNumber: null, receiptClosedUserId: null })
  await wrapper.setProps({ receipt: { ...sparse, discountComment: 'Друзья' } })
  const facts = Object.fromEntries(
    panel()
      .findAll('.fact')
      .map((fact) => [fact.get('dt').text(), fact.get('dd').text()]),
  )
  expect(facts).toMatchObject({
    Плитка: 'Ресепшен',
    Закрыл: 'Зимина-',
    Комментарий: 'Друзья',
    Клиенты: '-',
    'Программа лояльности': '-',
  })
})
