// @vitest-environment node
import { afterAll, beforeAll, beforeEach, expect, test } from 'vitest'
import { buildDemonstration } from '../demonstration.ts'
import { startSandbox } from '../testing.ts'

let sandbox: Awaited<ReturnType<typeof startSandbox>>
let owner: Awaited<ReturnType<typeof sandbox.signIn>>
const path = '/api/cafe/1/promotion'

beforeAll(async () => (sandbox = await startSandbox()))
beforeEach(async () => {
  // Sets the clock to the last day of the offer below, so the tests also show that a promotion is
  // still good on its dateEnd.
  buildDemonstration(Date.parse('2027-03-05T16:00:00Z'))
  owner = await sandbox.signIn('owner')
})
afterAll(() => sandbox.close())

/**
 * Form fields travel as text, so numbers and flags such as '25' and 'true' have to be read from
 * strings.
 */
function form(fields: Record<string, string>) {
  const data = new FormData()
  for (const [name, value] of Object.entries(fields)) data.append(name, value)
  return data
}

/** 25 % off two positions; a folder is named with what lies in it. */
const offer = {
  name: 'Завтрак',
  dateStart: '2027-03-01',
  dateEnd: '2027-03-05',
  discountAmount: '25',
  partnerReward: '40',
  isActive: 'true',
  promotionPriceIds: '114',
  'promotionPriceIds[0]': '114',
  'promotionPriceIds[1]': '108',
  'promotionFolderIds[0]': '4',
}

test('the till takes the coupons of a new promotion for what it covers, and nothing else', async () => {
  const { promotion } = (await owner.post(`${path}/add`, form(offer))).body
  // The indexed fields become lists of numbers in their own order, and the bare promotionPriceIds
  // beside them adds no second 114.
  expect(promotion[0]).toMatchObject({
    name: 'Завтрак',
    dateStart: '2027-03-01',
    dateEnd: '2027-03-05',
    promotionPriceIds: [114, 108],
    promotionFolderIds: [4],
  })
  const { customers } = (await owner.get('/api/cafe/1/terminal')).body
  const { uid: customerUid } = customers.find((one: { clientId: number }) => one.clientId === 502)
  // Each call gives guest 502 another coupon of the new promotion.
  const coupon = async () => {
    const body = { cafeId: 1, clientId: 502, promotionId: promotion[0].id }
    return (await sandbox.nobody.post('/sandbox/coupon', body)).body
  }
  const use = async (couponId: number, menuId: number) => {
    const body = { customerUid, couponId, menuId, receiptId: 1254 }
    return owner.post('/api/cafe/1/terminal/menu/coupon', body)
  }
  const [first, second] = [await coupon(), await coupon()]
  // 109 lies beside 108.
  for (const menuId of [109, 115]) {
    // Tried with the same coupon that is used for 114 afterwards, so a refusal must not use it up.
    const { body } = await use(first.id, menuId)
    expect(body.error.message).toBe('Купон не действует на эту позицию')
  }
  // 490 and 260 less a quarter.
  for (const [{ id, uid }, menuId, price] of [
    [first, 114, 367.5],
    [second, 108, 195],
  ] as const) {
    expect((await use(id, menuId)).status).toBe(200)
    // A coupon is written off by id but read back by uid. The price follows the position, 490 ×
    // 0.75 = 367.5 and 260 × 0.75 = 195, while the partner's reward is 40 for both.
    expect((await owner.get(`${path}/coupon/${uid}`)).body).toMatchObject({
      receiptIdWriteOff: 1254,
      pricePromotionCoupon: price,
      partnerRewardAmount: 40,
      writeOffUserId: 1,
    })
  }
})

test('a coupon waits for the first day of its promotion', async () => {
  // Starts on the day after the one the clock is set to.
  const later = { ...offer, dateStart: '2027-03-06', dateEnd: '2027-03-09' }
  const { id: promotionId } = (await owner.post(`${path}/add`, form(later))).body.promotion[0]
  const body = { cafeId: 1, clientId: 502, promotionId }
  // A coupon can be had before the promotion starts; it is the writing off that has to wait.
  const { id } = (await sandbox.nobody.post('/sandbox/coupon', body)).body
  const answer = await owner.post(`${path}/coupon/writeoff`, { id, writeOffPriceId: 114 })
  expect(answer.body.error.message).toBe('Акция ещё не началась')
})

test('an update leaves discount, contents and picture as they are', async () => {
  const { promotion } = (await owner.post(`${path}/add`, form(offer))).body
  const { id } = promotion[0]
  // Sends another discount, another position and a "null" photo along with the new name, to show
  // that these do not get through.
  const change = {
    ...offer,
    id: String(id),
    name: 'Обед',
    discountAmount: '90',
    photo: 'null',
    'promotionPriceIds[0]': '115',
  }
  const { body } = await owner.post(`${path}/update`, form(change))
  // Compared with the whole former row, so a change in any field other than the name would fail.
  expect(body.promotion[0]).toEqual({ ...promotion[0], name: 'Обед' })
})

test('a coupon written off in the back office is taken once, and not while its promotion is off', async () => {
  // Coupon 702 belongs to promotion 2 and is there from the start.
  const writeOff = { id: 702, writeOffPriceId: 123 }
  const send = async () => (await owner.post(`${path}/coupon/writeoff`, writeOff)).body
  await owner.post(`${path}/activate`, { id: 2, isActive: false })
  expect((await send()).error.message).toBe('Акция выключена')
  // Once the promotion is on again the same request passes: the refusal before has not spent the
  // coupon.
  await owner.post(`${path}/activate`, { id: 2, isActive: true })
  expect((await send()).promotion).toHaveLength(3)
  expect((await send()).error.message).toBe('Купон уже списан')
  // checkNumber is null because a coupon written off in the back office has no receipt behind it.
  const [row] = (await owner.post(`${path}/coupon`, { query: 'егоров' })).body
  expect(row).toMatchObject({
    uid: 'TM702',
    dateWriteOff: expect.stringMatching('2027-03-05 16'),
    checkNumber: null,
  })
})

test('a promotion with open coupons stays', async () => {
  // The body is the bare id of the promotion. Number 2 still has open coupons and is kept, while 3
  // goes, which leaves two of the three.
  expect((await owner.post(`${path}/remove`, 2)).status).toBe(409)
  expect((await owner.post(`${path}/remove`, 3)).status).toBe(200)
  const { promotion } = (await owner.get(path)).body
  expect(promotion.map(({ id }: { id: number }) => id)).toEqual([2, 1])
})
