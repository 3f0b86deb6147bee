/*
 * Mounts `ReceiptsPanel` next to the portal its popups open in, and checks cards, menu entries,
 * sums, selection and the requests sent. `floor` is the server's picture: what a test changes
 * before `open` is there from the start, and a later change reaches the terminal store with the
 * next answer. `groupBy` stands in for the parent's state. `choose` and `press` find things by
 * their visible names, so the names in the fixtures are part of the tests.
 */
import { flushPromises, mount, type VueWrapper } from '@vue/test-utils'
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { effectScope, h, nextTick, ref } from 'vue'
import { bus } from '@/core/bus'
import { useDeviceStore } from '@/core/device/store'
import { HttpFailure } from '@/core/http/exchange'
import { holdForm } from '@/core/router/leaving'
import { createAppRouter } from '@/core/router/router'
import { useAuthStore } from '@/core/session/auth'
import { useUserStore } from '@/core/session/user'
import type { SellingGroupBy } from '@/domain/terminal/saleLines'
import { useTerminalStore } from '@/domain/terminal/store'
import PortalTarget from '@/ui/portal/PortalTarget.vue'
import PanelCard from './PanelCard.vue'
import ReceiptsPanel from './ReceiptsPanel.vue'

/**
 * The rights by short names. `open` grants all of them except those listed in `without`.
 */
const slugs = {
  sell: 'terminal_operation_price_add',
  addGuest: 'terminal_operation_client_add',
  pay: 'terminal_operation_receipt_pay',
  moveLine: 'terminal_operation_sale_move',
  removeLine: 'terminal_operation_dangerous_receipt_sale_delete',
  moveGuest: 'terminal_operation_customer_move',
  detachGuest: 'terminal_operation_customer_move_to_reception',
  removeGuest: 'terminal_operation_dangerous_receipt_customer_delete',
  explainGuest: 'terminal_operation_dangerous_receipt_customer_delete_comment',
  removeReceipt: 'terminal_operation_dangerous_receipt_delete',
}

/**
 * One piece costs 100, so the amount follows the quantity. The line starts out as a single sale
 * under its own id; the test of moving pieces replaces that list.
 */
const sale = (id: number, receiptId: number, customerUid: string | null, quantity = 1) => ({
  id,
  positionName: `Позиция ${id}`,
  tileId: 5,
  receiptId,
  customerUid,
  quantity,
  amount: 100 * quantity,
  mergedWithQuantity: [{ saleId: id, quantity, isPrinted: 1 }],
})
/**
 * Anna has 200 and Boris 100 on receipt 70, which they share. Receipt 71 is Boris's alone, with
 * 100 that belong to no guest, so the floor comes to 400. A function, so that each test may change
 * its own copy.
 */
const evening = () => ({
  department: [{ id: 1, name: 'Зал', tiles: [{ id: 5, value: 'Окно' }] }],
  customers: [
    { uid: 'anna', fio: 'Анна', tileId: 5, receiptId: [70] },
    { uid: 'boris', fio: 'Борис', tileId: 5, receiptId: [70, 71] },
  ],
  receipts: [
    { id: 70, tileId: 5, customerUid: ['anna', 'boris'] },
    { id: 71, tileId: 5, customerUid: ['boris'] },
  ],
  sales: [sale(1, 70, 'anna', 2), sale(2, 70, 'boris'), sale(3, 71, null)],
})

let page: VueWrapper
let floor: ReturnType<typeof evening>
let terminal: ReturnType<typeof useTerminalStore>
let groupBy: ReturnType<typeof ref<SellingGroupBy>>
let sent: { path: string; body: object }[]
/**
 * While it is set, each POST is refused with this message; unset, it is answered with the floor.
 */
let refusal: string | undefined

beforeEach(() => {
  sent = []
  refusal = undefined
  floor = evening()
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  vi.stubGlobal('fetch', async (path: string, { method, body }: RequestInit) => {
    // Recorded before the refusal is looked at, so refused requests are in `sent` too. Reads are
    // not recorded.
    if (method === 'POST') sent.push({ path, body: JSON.parse(String(body)) })
    if (method === 'POST' && refusal) {
      return new Response(JSON.stringify({ error: { message: refusal } }), { status: 409 })
    }
    return new Response(JSON.stringify(floor))
  })
})
afterEach(() => {
  page.unmount()
  vi.unstubAllGlobals()
  vi.restoreAllMocks()
})

async function open({ width = 1440, without = [] as string[] } = {}) {
  useDeviceStore().setWidth(width)
  useAuthStore().saveTokens({ accessToken: 'a', refreshToken: 'r', expiresIn: 1 })
  const permissions = Object.values(slugs)
    .filter((slug) => !without.includes(slug))
    .map((slug, id) => ({ id, slug }))
  useUserStore().user = { id: 1, appointment: [{ cafeId: 1, permissions }] } as never
  terminal = useTerminalStore()
  terminal.setCafeId(1)
  // The store gets a copy: changing `floor` afterwards acts like another till's change, unseen
  // until the next answer.
  terminal.takeAnswer({ data: structuredClone(floor) as never })
  const blank = { render: () => null }
  const router = createAppRouter([
    { path: '/cafe/:id', name: 'tile', component: blank },
    {
      path: '/pay',
      name: 'cafe-terminal-precheck-tile',
      component: blank,
    },
  ])
  await router.push('/cafe/1')
  groupBy = ref<SellingGroupBy>('CLIENTS')
  page = mount(
    () => [
      h(PortalTarget, { name: 'popup', multiple: true }),
      h(ReceiptsPanel, {
        tileId: 5,
        groupBy: groupBy.value,
        'onUpdate:groupBy': (value) => (groupBy.value = value),
      }),
    ],
    {
      attachTo: document.body,
      global: {
        plugins: [router],
        config: {
          // A refused request may end here, as the tests of refusals expect; anything else is
          // thrown on and not hidden.
          errorHandler(error) {
            if (!(error instanceof HttpFailure)) throw error
          },
        },
      },
    },
  )
  await flushPromises()
}

/**
 * Top-level cards only, each with the number of sale lines inside it, those of nested cards
 * included.
 */
const cards = () =>
  page
    .findAllComponents(PanelCard)
    .filter((card) => !card.props('isNested'))
    .map((card) => `${card.props('title')}: ${card.findAll('[data-sale-line]').length}`)
/**
 * Sums are printed with non-breaking spaces, which are replaced so that expectations can be typed
 * with plain ones.
 */
const textOf = (one: { text(): string }) => one.text().replaceAll('\u00a0', ' ')
const button = (name: string) =>
  page.findAll('button').find((one) => textOf(one) === name || one.attributes('title') === name)

/**
 * The pause runs on `setTimeout`, so this would hang under fake timers; the test that uses them
 * clicks directly.
 */
async function press(name: string) {
  // A button takes two quick presses for one.
  await new Promise((resolve) => setTimeout(resolve, 300))
  await button(name)!.trigger('click')
  await flushPromises()
}
/** Chooses guests, receipts and lines by the names of their cards and rows. */
async function choose(...names: string[]) {
  // A press toggles: naming something that is already chosen releases it.
  for (const name of names) await page.find(`[aria-pressed][aria-label="${name}"]`).trigger('click')
}

describe('the panel', () => {
  it('shows nobody’s lines beside the guests, since they are billed', async () => {
    await open()
    // Receipt 71 stands beside the guests because its line has no customer; the lines of receipt
    // 70 are shown under Anna and Boris.
    expect(cards()).toEqual(['Анна: 1', 'Борис: 1', 'Чек #71: 1'])
    groupBy.value = 'RECEIPTS'
    await nextTick()
    expect(cards()).toEqual(['Чек #70: 2', 'Чек #71: 1'])
  })

  it('leaves a grouping that would show nothing, and a selection that has left the floor', async () => {
    await open()
    await choose('Анна')
    // The guests leave on the server first; the reload on the next line is what tells the panel.
    floor.customers = []
    await terminal.getStateReceipts()
    await flushPromises()
    expect([groupBy.value, terminal.selectedCustomers]).toEqual(['RECEIPTS', []])
  })

  it('has one chosen receipt or guest, which new sales go to', async () => {
    await open()
    groupBy.value = 'RECEIPTS'
    await nextTick()
    // The guests take over from the receipt chosen before them. Both are on receipt 70, which
    // becomes the receipt of the selection.
    await choose('Чек #70', 'Анна', 'Борис')
    expect(terminal.selectedReceiptCard).toBeNull()
    expect([terminal.selectedCustomers, terminal.selectedCustomerReceiptId]).toEqual([
      ['anna', 'boris'],
      70,
    ])
    // The second press releases Boris, which leaves Anna as the one guest that new sales go to.
    await choose('Борис')
    expect(terminal.selectedCustomerCardUid).toBe('anna')
  })
})

describe('the phone’s menu', () => {
  const all = ['Добавить клиента', 'Рассчитать']
  const ofGuest = ['Удалить', 'Отсоединить от плитки', 'Пересадить']
  // Each row gives what is pressed, the rights taken away and the entries left, in order. For both
  // guests the sum is 400: their own 200 and 100, and the 100 of nobody on Boris's receipt 71.
  // After both lines are pressed it is 100, that of the second line alone.
  it.each([
    [[], [], all],
    [[], [slugs.addGuest, slugs.pay], []],
    [['Позиция 1'], [], ['Удалить', 'Разделить', 'Переместить', 'Рассчитать · 200,00 ₽']],
    [['Позиция 1', 'Позиция 2'], [], ['Удалить', 'Переместить', 'Рассчитать · 100,00 ₽']],
    [['Анна', 'Борис'], [], [...ofGuest, 'Рассчитать · 400,00 ₽']],
    // What is marked is what a deed is for.
    [['Позиция 2', 'Анна'], [], [...ofGuest, 'Рассчитать · 200,00 ₽']],
    [['Чек #71'], [slugs.removeReceipt], ['Рассчитать · 100,00 ₽']],
  ])('offers for %j without the rights %j: %j', async (names, without, entries) => {
    await open({ width: 390, without })
    await choose(...names)
    expect(page.findAll('.tooltip-button').map(textOf)).toEqual(entries)
  })
})

it('names what a pre-check charges, or why there is none', async () => {
  // Takes away the only line of receipt 71, which then holds back the payment of the whole tile by
  // being empty.
  floor.sales.pop()
  await open()
  const payment = () => page.get('.panel-footer__main')
  expect(textOf(payment())).toBe('Рассчитать Чек #71 пуст')
  expect(payment().attributes('disabled')).toBeDefined()
  // A chosen line can be paid for although receipt 71 is still empty.
  await choose('Позиция 2')
  expect(textOf(payment())).toBe('Рассчитать · 100,00 ₽')
  // The first name releases the line chosen above, the second chooses Anna, so the sum is her 200.
  await choose('Позиция 2', 'Анна')
  expect(textOf(payment())).toBe('Рассчитать · 200,00 ₽')
  expect(payment().attributes('disabled')).toBeUndefined()
})

it('is not held back by the empty bill of a party that has changed tables', async () => {
  floor.sales.pop()
  // Receipt 71 is as empty as in the test before. The difference lies in the times: both guests
  // began an hour before receipt 70 was opened, and with that the payment names no empty receipt.
  for (const guest of floor.customers) {
    Object.assign(guest, { customerStartedAt: '2027-03-05 16:00:00' })
  }
  Object.assign(floor.receipts[0]!, { receiptOpenedAt: '2027-03-05 17:00:00' })
  await open()
  expect(textOf(page.get('.panel-footer__main'))).toBe('Рассчитать')
})

it('names what is nobody’s on a receipt that moves with all of its guests', async () => {
  await open()
  // Boris is the only guest on receipt 71, so its unowned 100 goes with him and the total is 200.
  // Receipt 70 is shared with Anna, and her line is not listed.
  await choose('Борис')
  await press('Пересадить')
  expect(page.findAll('.popup li').map(textOf)).toEqual([
    expect.stringMatching(/^Борис/),
    'Без клиента100,00 ₽Позиция 3 ×1',
    'Итого200,00 ₽',
  ])
})

it('goes on showing the sum to whoever may do nothing with a chosen line', async () => {
  await open({ without: [slugs.removeLine, slugs.moveLine] })
  await choose('Позиция 2')
  // The sum of the whole floor, 200 + 100 + 100, and not the 100 of the chosen line.
  expect(textOf(page.get('.panel-footer__selection'))).toBe('Итого400,00 ₽')
})

it('puts nobody into payment while a form beside the guests is half typed', async () => {
  await open()
  // `holdForm` is run in an effect scope because no component is there to own it. It returns the
  // function that lets the form go.
  const letGo = effectScope().run(() => holdForm(() => true))!
  await press('Рассчитать')
  letGo()
  expect(sent).toEqual([])
  // The same press goes through once the form is let go, so it was the hold that stopped the first
  // one.
  await press('Рассчитать')
  expect(sent.map(({ path }) => path)).toEqual(['/api/cafe/1/terminal/prepay/tile'])
})

it('marks the card that takes the next position while none is chosen', async () => {
  await open()
  const marked = () =>
    page
      .findAllComponents(PanelCard)
      .filter((card) => card.props('isNext'))
      .map((card) => card.props('title'))
  // With nobody chosen the mark is on the first guest's card; a chosen guest takes the next
  // position himself, so no card is marked.
  expect(marked()).toEqual(['Анна'])
  await choose('Борис')
  expect(marked()).toEqual([])
})

it('opens the details of a guest by his name, whether or not he is chosen', async () => {
  await open()
  // Unlike the toggle that `choose` presses, the name keeps Boris chosen on the second click, and
  // the details are asked for both times.
  await button('Борис')!.trigger('click')
  await button('Борис')!.trigger('click')
  expect(terminal.selectedCustomers).toEqual(['boris'])
  const details = page.getComponent(ReceiptsPanel).emitted('customerDetails')
  expect(details).toMatchObject([[{ uid: 'boris' }], [{ uid: 'boris' }]])
})

it('ends the selection after a plus, but not the choice of a guest made since', async () => {
  // Faked before the panel is mounted, so that the delay after a plus runs on the clock the test
  // advances.
  vi.useFakeTimers()
  await open()
  const plus = async () => page.get('[title="+1"]').trigger('click')
  await choose('Анна')
  await plus()
  await vi.advanceTimersByTimeAsync(1000)
  expect(terminal.selectedCustomers).toEqual([])
  // Starts a new delay with nobody chosen; Boris is chosen while it runs, and its end must not
  // release him.
  await plus()
  await choose('Борис')
  await vi.advanceTimersByTimeAsync(1000)
  // Given back here because `afterEach` does not do it, and the tests that follow pause in real
  // time.
  vi.useRealTimers()
  expect(terminal.selectedCustomers).toEqual(['boris'])
})

it('moves a line that was let go over a guest; one replaced meanwhile stays', async () => {
  await open()
  const target = page
    .findAllComponents(PanelCard)
    .find((card) => card.props('title') === 'Чек #71')!
  // The first line is Anna's sale 1. Let go over receipt 71, it goes to Boris, the only guest
  // there.
  const { _id } = terminal.selling[0]!
  target.vm.$emit('dropLine', _id)
  // No line has this id, as when an answer has replaced the dragged one, so no second request may
  // follow.
  target.vm.$emit('dropLine', 'gone')
  await flushPromises()
  expect(sent).toEqual([
    {
      path: '/api/cafe/1/terminal/move/sale',
      body: { mergedSaleIds: [1], receiptId: 71, customerUid: 'boris' },
    },
  ])
})

it('moves as many pieces of a line as are asked for', async () => {
  const [line] = floor.sales
  // One line of 7 made of three sales: 3 pieces in sale 1, 2 in sale 4 and 2 in sale 5.
  const pieces = Object.entries({ 1: 3, 4: 2, 5: 2 })
  line!.quantity = 7
  line!.mergedWithQuantity = pieces.map(([id, quantity]) => ({
    saleId: Number(id),
    quantity,
    isPrinted: 1,
  }))
  await open()
  const bodies = []
  // Sales move whole, so the number typed decides which go: 7 takes all three, 3 takes sale 1, and
  // 4 takes sales 4 and 5 as 2 + 2. The server answers with an unchanged floor, so each round
  // starts from the same line.
  for (const quantity of ['7', '3', '4']) {
    await choose('Позиция 1')
    await press('Переместить')
    await page.find('.popup input').setValue(quantity)
    await page.find('.popup .button_primary').trigger('click')
    await flushPromises()
    bodies.push(sent.at(-1)!.body)
  }
  expect(bodies).toEqual([
    { mergedSaleIds: [1, 4, 5], receiptId: 70, customerUid: null },
    { mergedSaleIds: [1], receiptId: 70, customerUid: null },
    { mergedSaleIds: [4, 5], receiptId: 70, customerUid: null },
  ])

  // No sale is as small: more would go than was typed.
  await choose('Позиция 1')
  // The smallest sale holds 2 pieces, so 1 cannot be made up and the button stays disabled.
  await press('Переместить')
  await page.find('.popup input').setValue('1')
  expect(page.find('.popup .button_primary').attributes('disabled')).toBeDefined()
})

describe('removing a guest', () => {
  it('needs a comment where the role says so, and stays open when refused', async () => {
    await open()
    const removed = vi.fn()
    // Listens on the bus, because the removal may be announced only after the server has agreed to
    // it.
    const end = bus.on('CUSTOMER_REMOVED', removed)
    await choose('Анна')
    await press('Удалить')
    const confirm = page.find('.popup .button_danger')
    expect(confirm.attributes('disabled')).toBeDefined()
    await page.find('textarea').setValue('Ушла')
    refusal = 'Чек уже в расчёте'
    await confirm.trigger('click')
    await flushPromises()
    // After the refusal nothing is announced, and the popup keeps the typed comment for another
    // try.
    expect(removed).not.toHaveBeenCalled()
    expect(page.find('textarea').element.value).toBe('Ушла')

    refusal = undefined
    // The button would take a press that follows at once for a repeat of the refused one.
    await new Promise((resolve) => setTimeout(resolve, 300))
    await confirm.trigger('click')
    await flushPromises()
    // Ends the subscription before the checks, so that a failed one does not leave the listener on
    // the shared bus.
    end()
    expect(sent.at(-1)!.body).toEqual({ customerUid: 'anna', comment: 'Ушла' })
    expect(removed).toHaveBeenCalledExactlyOnceWith('anna')
    expect(page.find('textarea').exists()).toBe(false)
  })

  it('names all who go with what they have, and removes each of them', async () => {
    await open({ without: [slugs.explainGuest] })
    await choose('Анна', 'Борис')
    await press('Удалить')
    // Patterns, since the time after a name depends on when the test runs. The total is 300: the
    // unowned 100 on receipt 71 is left out here, though it is listed when Boris is moved.
    expect(page.findAll('.popup li').map(textOf)).toEqual([
      expect.stringMatching(/^Анна, \d\d:\d\d200,00 ₽Позиция 1 ×2$/),
      expect.stringMatching(/^Борис, \d\d:\d\d100,00 ₽Позиция 2 ×1$/),
      'Итого300,00 ₽',
    ])
    await page.find('.popup .button_danger').trigger('click')
    await flushPromises()
    expect(sent.map(({ body }) => body)).toEqual([
      { customerUid: 'anna', comment: '' },
      { customerUid: 'boris', comment: '' },
    ])
  })

  it('leaves out who has been removed at another till', async () => {
    await open({ without: [slugs.explainGuest] })
    await choose('Анна', 'Борис')
    await press('Удалить')
    // Changed while the popup is open, so the store still has Anna. A fresh read before the
    // removals is what can tell that she is gone; `sent` does not show it, as it is no POST.
    floor.customers = floor.customers.filter(({ uid }) => uid !== 'anna')
    await page.find('.popup .button_danger').trigger('click')
    await flushPromises()
    expect(sent.map(({ body }) => body)).toEqual([{ customerUid: 'boris', comment: '' }])
  })

  it('asks nobody else for one', async () => {
    await open({ without: [slugs.explainGuest] })
    await choose('Анна')
    await press('Удалить')
    expect(page.find('textarea').exists()).toBe(false)
    await page.find('.popup .button_danger').trigger('click')
    await flushPromises()
    // The comment is still sent, as an empty string, when none was asked for.
    expect(sent.at(-1)!.body).toEqual({ customerUid: 'anna', comment: '' })
  })
})
