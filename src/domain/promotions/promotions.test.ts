/*
 * Checks what promotions cover, the coupon arithmetic, both forms, the dates, and how the store
 * deals with late or lost answers. Most cases call plain functions on one small menu; those of the
 * store pass through the real service to a stubbed `fetch`, which serves whatever `answer` yields
 * as JSON. `answer` is shared, so what a test queues has to match the order of its requests. Tests
 * that fake the clock put the real one back at their end.
 */
import { expect, it, test, vi } from 'vitest'
import { nodeKey } from '@/core/checkTree'
import { menuNodes } from '@/domain/menu/menuNodes'
import { priceBeforeCoupon, priceWithCoupon } from './couponPrice'
import { couponPositions, coverageOf, coveredKeys } from './coverage'
import {
  mergePromotions,
  newPromotionForm,
  promotionFaults,
  promotionForm,
  storedPromotion,
  withoutEnd,
} from './forms'
import { expirationDateInDays, makePromotion, stopOf, type Promotion } from './records'
import { usePromotionsStore } from './store'

/**
 * The stub awaits the result: a pending promise keeps a request open, and a rejection makes
 * `fetch` itself fail.
 */
const answer = vi.fn<(path: string) => unknown>()
vi.stubGlobal('fetch', async (path: string) => new Response(JSON.stringify(await answer(path))))

const folder = (id: number, parentFolderId: number) => ({ id, parentFolderId, folderName: `${id}` })
/**
 * Type 1 counts as a fixed price here; a position of type 2 is passed over by `couponPositions`.
 */
const position = (id: number, parentFolderId: number, priceTypeId = 1) => ({
  id,
  parentFolderId,
  positionName: `${id}`,
  priceTypeId,
  price: 200,
})
/** Drinks (2) with tea (3) and coffee (4); ids of positions may be those of folders. */
const menuFolder = [folder(2, 1), folder(3, 2), folder(4, 2)]
/**
 * Tea holds position 3 alone; coffee holds 5, 6 and 7, the last of them not at a fixed price.
 */
const menuPosition = [position(3, 3), position(5, 4), position(6, 4), position(7, 4, 2)]
const nodes = menuNodes({ menuFolder, menuPosition })
/**
 * Folders and positions are given apart, since the bare id 3 stands for one of each.
 */
const keys = (folders: number[], items: number[]) =>
  new Set([
    ...folders.map((id) => nodeKey({ id, isFolder: true })),
    ...items.map((id) => nodeKey({ id, isFolder: false })),
  ])

// Positions 6 and 7 are not ticked, so coffee (4) is ticked only in part, and so is drinks (2)
// above it. Tea has its one position and stays whole.
test('a folder is named only when everything in it is ticked', () => {
  // With one coffee ticked the tree marks its folder and the drinks as well.
  expect(coverageOf(nodes, keys([2, 3, 4], [3, 5]))).toEqual({
    promotionPriceIds: [3, 5],
    promotionFolderIds: [3],
  })
  // With nothing left unticked a parent is named together with the folders inside it.
  expect(coverageOf(nodes, new Set(nodes.map(nodeKey))).promotionFolderIds).toEqual([2, 3, 4])
})

// Folders 2 and 4 are found by climbing from positions 5 and 7, not by reading
// `promotionFolderIds`. Position 6 lies in folder 4, which is named, and still isn't covered.
test('a promotion covers its positions, and nothing else in the folders that it names', () => {
  const promotion = { promotionPriceIds: [5, 7], promotionFolderIds: [2, 4] }
  expect(coveredKeys(nodes, promotion)).toEqual(keys([2, 4], [5, 7]))
  // What costs by time has no price to lower.
  expect(couponPositions(promotion, nodes, menuPosition).map(({ id }) => id)).toEqual([5])
})

// Forward, 200 - 20 - 15 = 165; back, (165 + 15) / 0.9 = 200. In the last row 20 - 10 - 15 = -5 is
// raised to 0.
test.each([
  [200, 10, 15, 165],
  [0, 10, 0, 0],
  [20, 50, 15, 0],
])('%d less %d %% and %d costs %d', (price, discountAmount, partnerRewardAmountShare, left) => {
  const terms = { discountAmount, partnerRewardAmountShare }
  expect(priceWithCoupon(price, terms)).toBe(left)
  // Many prices end at 0, so there is no way back from it and null is expected.
  expect(priceBeforeCoupon(left, terms)).toBe(left ? price : null)
})

test('the forms name each field in its order, and keep a picture that was not changed', () => {
  const promotion = makePromotion({ id: 4, name: 'Завтрак', promotionPriceIds: [5, 6] })
  const photo = new File(['…'], 'a.png')
  // `id` is deleted from a new form, and a chosen picture is put in before the other fields, so
  // `photo` leads and `name` follows.
  const created = [...newPromotionForm({ ...promotion, newPhoto: photo })]
  expect(created.slice(0, 5).map(([name]) => name)).toEqual([
    'photo',
    'name',
    'dateStart',
    'dateEnd',
    'internalName',
  ])
  expect(created).toContainEqual(['internalName', 'Завтрак'])
  // Besides the joined text, the ids are appended one by one at the very end; with no folders
  // chosen, the positions come last.
  expect(created.slice(-2)).toEqual([
    ['promotionPriceIds[0]', '5'],
    ['promotionPriceIds[1]', '6'],
  ])
  // The stored path is taken out before the form is built, so '/old.png' is not sent; "null" goes
  // last in its place.
  const updated = [...promotionForm({ ...promotion, photo: '/old.png' })]
  expect(updated[0]).toEqual(['id', '4'])
  expect(updated).toContainEqual(['promotionPriceIds', '5,6'])
  expect(updated.at(-1)).toEqual(['photo', 'null'])
})

test('without end there is no last day, and the first one is today at the latest', () => {
  const month = makePromotion({ dateStart: '2024-01-01', dateEnd: '2024-01-31' })
  // The difference of the two days, so the 31 days of January give 30.
  expect(expirationDateInDays(month)).toBe(30)
  const endless = withoutEnd({ ...month, isUnlimited: true })
  expect(endless).toMatchObject({ dateStart: '2024-01-01', dateEnd: '' })
  expect(expirationDateInDays(endless)).toBeNull()
  // Only the shape is checked, since this test runs on the real date.
  expect(withoutEnd(makePromotion({ isUnlimited: true })).dateStart).toMatch(/^\d{4}-\d\d-\d\d$/)
  // The server may not mark it so.
  expect(storedPromotion({ dateStart: '2024-01-01', dateEnd: '' }).isUnlimited).toBe(true)
})

// Each case is laid over a sound promotion, so `{}` lacks nothing. The faults come in the order in
// which `promotionFaults` lists its checks.
it.each<[Partial<Promotion>, string[]]>([
  [{}, []],
  [{ name: ' ', isUnlimited: false }, ['name', 'period']],
  [{ isUnlimited: false, dateEnd: '2027-03-05' }, []],
  [{ discountAmount: 101, promotionPriceIds: [] }, ['discount', 'entries']],
  // What is stored can't be changed any more, and holds no other change back.
  [{ id: 4, discountAmount: 101, promotionPriceIds: [] }, []],
])('a promotion with %j lacks %j', (fields, faults) => {
  const sound = { name: 'Весна', isUnlimited: true, promotionPriceIds: [5] }
  expect(promotionFaults(makePromotion({ ...sound, ...fields }))).toEqual(faults)
})

// Both ends are inclusive: a promotion whose first or last day is today isn't stopped. The days
// are compared as text, which works because "YYYY-MM-DD" sorts by date.
it.each<[Partial<Promotion>, string | undefined]>([
  [{ dateEnd: '2027-03-05' }, undefined],
  [{ dateEnd: '2027-03-04' }, 'hasEnded'],
  [{ dateEnd: '' }, undefined],
  [{ dateStart: '2027-03-05', dateEnd: '2027-03-09' }, undefined],
  [{ dateStart: '2027-03-06', dateEnd: '2027-03-09' }, 'isToCome'],
  [{ dateEnd: '2027-03-09', isActive: false }, 'isOff'],
])('on 5 March coupons of a promotion with %j: %s', (fields, stop) => {
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2027-03-05T16:00:00Z') })
  // `isActive` has to be set here, as a promotion is off by default and 'isOff' is told before any
  // date is looked at.
  expect(stopOf(storedPromotion({ isActive: true, ...fields }))).toBe(stop)
  vi.useRealTimers()
})

test('a list that was asked for before a write doesn’t undo it', async () => {
  const store = usePromotionsStore()
  // Holds the resolver of the first request, so that the read can be answered after the write.
  let late = (_: unknown) => {}
  answer.mockImplementationOnce(() => new Promise((resolve) => (late = resolve)))
  const reading = store.getInfo(1)
  answer.mockReturnValue({ promotion: [{ id: 1, name: 'Новая' }] })
  await store.updatePromotion(1, makePromotion({ id: 1, name: 'Новая' }))
  // Without `getInfo.drop()` in the store this empty list would replace the one that the update
  // brought.
  late({ promotion: [] })
  await reading
  expect(store.promotions.map(({ name }) => name)).toEqual(['Новая'])
})

/** What one test leaves unanswered is none of the next one's business. */
let cafeId = 1
// The row found must hold what was sent, apart from `isActive`. An empty `internalName` is sent as
// the name, so the second case matches; no picture was sent, so a row with one is somebody else's.
it.each<[string, object, boolean]>([
  ['a colleague has switched it on', { isActive: true }, true],
  ['the staff call it by its name', { internalName: 'Весна' }, true],
  ['another discount', { discountAmount: 20 }, false],
  ['other positions', { promotionPriceIds: [5, 7] }, false],
  ['a picture that I have none of', { photo: '/upload/1.png' }, false],
])('a new promotion without an answer is looked for: %s', async (_, shown, isMine) => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'performance'] })
  const promotion = makePromotion({ name: 'Весна', discountAmount: 10, promotionPriceIds: [5, 6] })
  const stored = { ...promotion, internalName: 'Весна', id: 4, ...shown }
  // The first request gets an empty list, the second fails like a lost connection, and each later
  // one shows the stored row.
  answer.mockReturnValueOnce({ promotion: [] })
  answer.mockRejectedValueOnce(new TypeError('Failed to fetch'))
  answer.mockReturnValue({ promotion: [stored] })
  const store = usePromotionsStore()
  // A refusal becomes an empty list, so both outcomes can be compared as ids. It is caught before
  // the timers run, and so never counts as unhandled.
  const outcome = store.createPromotion(++cafeId, promotion).then(
    () => store.promotions.map(({ id }) => id),
    () => [],
  )
  // Comes before `outcome` is awaited: whatever waits on a faked timer goes on only when the
  // timers are run.
  await vi.runAllTimersAsync()
  expect(await outcome).toEqual(isMine ? [4] : [])
  vi.useRealTimers()
})

test('my last day holds, though somebody else has taken the end away', () => {
  const stored = makePromotion({ id: 2, dateEnd: '2027-02-10' })
  const mine = { ...stored, dateEnd: '2027-02-20' }
  const theirs = { ...stored, dateEnd: '', isUnlimited: true }
  // My changed day wins over their empty one, and `isUnlimited` is then worked out from the merged
  // day, not taken from their side.
  expect(mergePromotions(stored, mine, theirs)).toEqual(mine)
  expect(mergePromotions(stored, { ...stored, name: 'Чай' }, theirs)).toEqual({
    ...theirs,
    name: 'Чай',
  })
})
