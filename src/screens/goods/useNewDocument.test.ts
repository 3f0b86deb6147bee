import { mount } from '@vue/test-utils'
import { computed, reactive } from 'vue'
import { beforeEach, expect, test, vi } from 'vitest'
import { createMemoryHistory, createRouter } from 'vue-router'
import { notify } from '@/core/device/notify'
import { HttpFailure } from '@/core/http/exchange'
import { DoneBefore } from '@/core/once'
import { followTrail } from '@/core/router/trail'
import { goodsLine, makeSupplyPosition } from '@/domain/goods/records'
import { useGoodsStore } from '@/domain/goods/store'
import { makeStockPosition } from '@/domain/stock/records'
import { useNewDocument } from './useNewDocument'

vi.mock('@/core/router/router', () => ({ canOpen: () => true }))

const page = { render: () => null }
const journal = vi.fn()
const send = vi.fn<(cafeId: number, document: object) => Promise<unknown>>()

async function client() {
  const router = createRouter({
    history: createMemoryHistory(),
    routes: [
      { path: '/', component: page },
      { path: '/moving', name: 'moving', component: journal },
      { path: '/supply/:supplyId', name: 'supply-detail', component: page },
    ],
  })
  followTrail(router)
  await router.push('/')
  return router
}

/** Opens the wizard as a visit to its page does: over goods that are read anew. */
async function open(stockIds: number[], own = 'a', date?: string) {
  const router = await client()
  const stock = stockIds.map((id) => makeStockPosition({ id, stockName: `Товар ${id}` }))
  useGoodsStore().stockPosition = stock
  const heading = reactive({ _id: own, comment: '', ...(date && { date }) })
  const lines = stock.map((position) => makeSupplyPosition(position))
  const chosen = computed(() => lines.filter(({ checked }) => checked))
  const documentOf = () => ({ ...heading, lines: chosen.value.map(goodsLine) })
  let wizard!: ReturnType<typeof useNewDocument>
  const wrapper = mount(
    {
      setup: () => (
        (wizard = useNewDocument('supply', { heading, lines: () => lines, documentOf })),
        () => null
      ),
    },
    { global: { plugins: [router] } },
  )
  const press = wizard.finishing(async () => {
    await wizard.book(send)
    return true
  })
  const path = () => router.currentRoute.value.path
  return { heading, lines, documentOf, wizard, press, path, wrapper }
}

async function typed() {
  const first = await open([1, 2])
  first.heading.comment = 'Накладная 7'
  Object.assign(first.lines[1]!, { checked: true, amount: 12 })
  first.wizard.step.value = 3
  await Promise.resolve()
  return first
}

beforeEach(() => {
  localStorage.clear()
  journal.mockReset().mockResolvedValue(page)
  send.mockReset().mockResolvedValue({})
})

test('what was entered lies over fresh goods at the next visit, until it is booked', async () => {
  const first = await typed()
  first.wrapper.unmount()
  const next = await open([3, 2, 1], 'b')
  expect(next.documentOf()).toEqual({
    _id: 'a',
    comment: 'Накладная 7',
    lines: [{ stockId: 2, amount: 12 }],
  })
  expect(next.wizard.step.value).toBe(3)
  await next.press()
  expect(next.path()).toBe('/moving')
  expect((await open([1, 2])).documentOf().lines).toEqual([])
})

test('goods that have gone meanwhile are named', async () => {
  const notice = vi.spyOn(notify, 'danger').mockImplementation(() => {})
  await typed()
  expect((await open([1, 3], 'b')).documentOf().lines).toEqual([])
  expect(notice).toHaveBeenCalledExactlyOnceWith(expect.stringContaining('Товар 2'), 30_000)
})

test.each([
  ['of its own day is dated anew', undefined, '2027-03-05 08:00:00'],
  ['keeps the date that was chosen', '2027-03-02 10:00:00', '2027-03-02 10:00:00'],
])('a document that is gone on with days later %s', async (_, chosen, date) => {
  const first = await open([1, 2], 'a', '2027-03-03 20:00:00')
  first.heading.comment = 'Накладная 7'
  if (chosen) first.heading.date = chosen
  await Promise.resolve()
  first.wrapper.unmount()
  await open([1, 2], 'b', '2027-03-04 08:00:00')
  expect((await open([1, 2], 'c', '2027-03-05 08:00:00')).documentOf()).toMatchObject({
    comment: 'Накладная 7',
    date,
  })
})

test('a journal that fails to open has nothing booked again', async () => {
  const { press, path } = await typed()
  journal.mockRejectedValueOnce(new TypeError('Failed to fetch'))
  await press()
  expect(path()).toBe('/')
  await press()
  expect(path()).toBe('/moving')
  expect(send).toHaveBeenCalledTimes(1)
})

test.each([
  ['this document', 'a', '/supply/7', []],
  ['another one, typed before it', 'z', '/', [{ stockId: 2, amount: 12 }]],
])('an earlier press turns out to have booked %s', async (_, _id, leadsTo, kept) => {
  const { press, path } = await typed()
  send.mockRejectedValueOnce(new DoneBefore({ _id, id: 7, type: 'supply' }))
  await press()
  expect(path()).toBe(leadsTo)
  expect((await open([1, 2])).documentOf().lines).toEqual(kept)
})

test('a refusal leaves everything as typed, over remains that are read again', async () => {
  const { press, path, lines } = await typed()
  const departmentAmount = [{ departmentId: 3, amount: 8 }]
  vi.stubGlobal('fetch', async () =>
    Response.json({ stockPosition: [{ id: 2, stockName: 'Товар 2', departmentAmount }] }),
  )
  send.mockRejectedValueOnce(new HttpFailure('Недостаточный остаток', 422))
  await press()
  expect(path()).toBe('/')
  expect(lines[1]).toMatchObject({ checked: true, amount: 12, departmentAmount })
})

test('of two windows with the same entries one books them; other entries are booked, too', async () => {
  const other = await open([1, 2], 'b')
  const first = await typed()
  const second = await open([1, 2], 'c')
  other.heading.comment = 'Накладная 8'
  await first.press()
  await second.press()
  await other.press()
  expect(second.path()).toBe('/moving')
  expect(send.mock.calls.map(([, document]) => document)).toMatchObject([
    { comment: 'Накладная 7' },
    { comment: 'Накладная 8' },
  ])
})

test('what was given up in one window is still booked in the other, and never twice', async () => {
  const first = await typed()
  const second = await open([1, 2], 'b')
  const third = await open([1, 2], 'c')
  second.wizard.drop()
  await first.press()
  const next = await open([1, 2], 'd')
  next.heading.comment = 'Накладная 8'
  await Promise.resolve()
  await third.press()
  expect(send.mock.calls.map(([, document]) => document)).toMatchObject([
    { comment: 'Накладная 7' },
  ])
})
