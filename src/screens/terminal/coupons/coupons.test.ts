/*
 * Runs `useCouponWriteOff` against the terminal store and a stubbed server, and checks which
 * receipt and position a coupon is spent on. Each test searches first, since the search fills the
 * positions and chooses the first of them; without a chosen one nothing is sent.
 */
import { flushPromises } from '@vue/test-utils'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { createApp } from 'vue'
import { createStores } from '@/core/stores'
import type { CustomerCoupon } from '@/domain/terminal/records'
import { useTerminalStore } from '@/domain/terminal/store'
import { useCouponWriteOff } from './useCouponWriteOff'

const coupon = {
  id: 7,
  uid: 'TM7',
  clientId: 3,
  name: 'Десерт',
  dateWriteOff: '',
  discountAmount: 10,
  partnerRewardAmountShare: 5,
} satisfies CustomerCoupon
const menu = [
  { id: 21, positionName: 'Чизкейк', price: 100 },
  { id: 22, positionName: 'Мороженое', price: 4 },
]
/**
 * Anna's receipts at her tile 5 are 71 and 72. Receipt 70 is hers at another tile and 73 is
 * another guest's, so neither may take her coupon.
 */
const floor = {
  customers: [{ uid: 'anna', clientId: 3, tileId: 5, coupons: [coupon] }],
  receipts: [
    { id: 70, tileId: 6, customerUid: ['anna'] },
    { id: 71, tileId: 5, customerUid: ['anna'] },
    { id: 72, tileId: 5, customerUid: ['anna'] },
    { id: 73, tileId: 5, customerUid: ['ben'] },
  ],
  department: [],
  sales: [],
}
let sent: Record<string, unknown>[]

beforeEach(() => {
  sent = []
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  vi.stubGlobal('fetch', async (path: string, { body }: { body: string }) => {
    const asked = JSON.parse(body ?? '{}')
    if (path.endsWith('coupon/list')) {
      const found = menu.filter((one) => one.positionName.includes(asked.search))
      return new Response(JSON.stringify(found))
    }
    // Just the spending is recorded; searches are answered above and leave no trace here.
    if (path.endsWith('menu/coupon')) sent.push(asked)
    return new Response(JSON.stringify(floor))
  })
  createApp({}).use(createStores())
  useTerminalStore().setCafeId(1)
  useTerminalStore().takeAnswer({ data: structuredClone(floor) as never })
})
afterEach(() => {
  vi.unstubAllGlobals()
  vi.restoreAllMocks()
})

// Each row gives the title, the selected receipt and the one expected to be charged.
it.each([
  ['the selected receipt', 72, 72],
  ['his first one here, when another guest’s is selected', 73, 71],
  ['his first one here', undefined, 71],
])('a coupon goes on %s, once', async (_, selected, receiptId) => {
  const terminal = useTerminalStore()
  terminal.selectedReceiptCard = selected ? ({ id: selected } as never) : null
  const { searchPosition, writeOff } = useCouponWriteOff(coupon, () => terminal.customers[0]!)
  await searchPosition('')
  // Both start before either is answered, and one request may come of it.
  await Promise.all([writeOff(), writeOff()])
  expect(sent).toEqual([{ customerUid: 'anna', couponId: 7, menuId: 21, receiptId }])
})

it('only a position in sight is taken, at its price with the coupon', async () => {
  const terminal = useTerminalStore()
  const spending = useCouponWriteOff(coupon, () => terminal.customers[0]!)
  await spending.searchPosition('')
  // The coupon's 10 and 5 take 15 off together: 100 becomes 85, and 4 becomes 0, not -11.
  expect(spending.positions.value.map((one) => one.priceWithDiscount)).toEqual([85, 0])
  await spending.searchPosition('Морож')
  expect(spending.chosen.value?.id).toBe(22)
  // Nothing matches, so the position chosen by the search before must not be spent.
  await spending.searchPosition('Торт')
  expect(await spending.writeOff()).toBe(false)
  await flushPromises()
  expect(sent).toEqual([])
})
