/*
 * Checks how loyalty programs are completed, judged and sent, and how the store deals with answers
 * that fail. The tests of records need no server: they build a program from a few fields and look
 * at the result. Those of the store go through the real service and replace only `fetch`, which
 * takes its answers from one shared mock. Answers are therefore queued in the order in which the
 * requests will be made.
 */
import { expect, it, test, vi } from 'vitest'
import { toggleExclusion } from './exclusions'
import {
  isValidLoyaltyProgram,
  lackOf,
  loyaltyProgramBody,
  makeDiscountCondition,
  makeLoyaltyProgram,
  type LoyaltyProgram,
} from './records'
import { useLoyaltyStore } from './store'

const answer = vi.fn<() => Response>()
vi.stubGlobal('fetch', async () => answer())
const json = (body: unknown, status = 200) => new Response(JSON.stringify(body), { status })

/**
 * A row gives the sum, the percentage and, if need be, the most that bonuses may pay; a third
 * figure that is left out becomes null.
 */
const steps = (...rows: [from: number | null, percent: number | null, most?: number][]) =>
  rows.map(([purschaseAt, percent, bonusMaxPayPercent = null]) =>
    makeDiscountCondition({ purschaseAt, percent, bonusMaxPayPercent }),
  )

// `mark` survives because the source is spread beneath the completed fields. A missing `default`
// becomes 1, while a given 0 has to stay 0, or each program that is read would turn into the
// default one.
test('a program keeps a given false and 0, and fields that only the server knows', () => {
  const given = { unlimited: false, default: 0, description: '', discount: null, mark: 'x' }
  expect(makeLoyaltyProgram(given as never)).toMatchObject({
    unlimited: false,
    default: 0,
    description: null,
    discount: 0,
    mark: 'x',
  })
  expect(makeLoyaltyProgram()).toMatchObject({ unlimited: true, default: 1 })
})

test('steps are sent in rising order, without the rows that were left empty', () => {
  // [null, null] is dropped as empty. [null, 3] has a percentage, so it stays; its sum is sent as
  // 0, which puts it before 1000 and 50000.
  const discountConditions = steps([50000, 7], [null, null], [1000, 5], [null, 3])
  const { discountConditions: sent } = loyaltyProgramBody(
    makeLoyaltyProgram({ discountConditions }),
  )
  expect(sent.map(({ purschaseAt, percent }) => [purschaseAt, percent])).toEqual([
    [0, 3],
    [1000, 5],
    [50000, 7],
  ])
})

const saving = { loyaltyType: 'accumulative' } as const
const stepped = { discountType: 'condition' } as const
// Each row is laid over a titled program with a fixed discount of 0 and no end, so the fields
// given here decide. Steps [0, 3] and [null, 5] fail because the second lacks a sum: a null isn't
// counted as a second step at 0.
it.each<[Partial<LoyaltyProgram>, boolean]>([
  [{ title: ' ' }, false],
  [{ discount: 100 }, true],
  [{ discount: 100.01 }, false],
  // It would be cut down to another one.
  [{ discount: 12.345 }, false],
  // What the kind makes no use of holds nothing back.
  [{ ...saving, discount: 101, bonusPercent: 5 }, true],
  [{ ...saving, bonusMaxPayPercent: 101 }, false],
  [{ ...stepped, discount: 101, discountConditions: steps([0, 3, 101], [0.01, 5]) }, true],
  [{ ...stepped, ...saving, discountConditions: steps([0, 3, 101]) }, false],
  [{ ...stepped, discountConditions: steps([0, 101]) }, false],
  [{ ...stepped, discountConditions: steps([0, 3], [null, 5]) }, false],
  [{ ...stepped, discountConditions: steps([0, 3], [null, null]) }, true],
  // Half a step would take from the best guests what the one before gives them.
  [{ ...stepped, discountConditions: steps([0, 3], [10000, null]) }, false],
  [{ ...stepped, discountConditions: steps([0, 3], [10000, 0]) }, false],
  [{ ...stepped, discountConditions: steps([null, 25]) }, false],
  [{ ...stepped, ...saving, discountConditions: steps([0, 3, 30], [10000, 5]) }, false],
  [{ ...stepped, ...saving, discountConditions: steps([0, 3, 30]) }, true],
  [{ unlimited: false }, false],
  [{ unlimited: false, periodEnd: '2027-03-05' }, true],
])('%j can be saved: %s', (fields, isValid) => {
  expect(isValidLoyaltyProgram(makeLoyaltyProgram({ title: 'Гость', ...fields }))).toBe(isValid)
})

// The kind decides which figures are looked at: 5 percent of bonuses doesn't help a discount
// program, nor does a fixed discount of 5 help one that goes by steps.
it.each<[Partial<LoyaltyProgram>, string | undefined]>([
  [{ discount: 5 }, undefined],
  [{ bonusPercent: 5 }, 'noDiscount'],
  [{ ...saving, bonusMaxPayPercent: 30 }, 'noBonuses'],
  [{ ...saving, bonusRegister: 100 }, 'noBonusPayment'],
  [{ ...saving, bonusPercent: 5, bonusMaxPayPercent: 30 }, undefined],
  [{ ...stepped, discount: 5, discountConditions: steps([null, null]) }, 'noSteps'],
  [{ ...stepped, discountConditions: steps([3000, 5]) }, undefined],
])('what %j leaves its guests without: %s', (fields, lack) => {
  expect(lackOf(makeLoyaltyProgram(fields))).toBe(lack)
})

test('a folder and a position with one id are left out apart', () => {
  const folder = { id: 7, parentFolderId: 1, folderName: 'Чай' }
  const position = { id: 7, parentFolderId: 1, positionName: 'Вода' }
  // Starting with nothing excluded, each record lands in its own list. Toggling a copy of the
  // folder then takes out the folder alone, as records are matched by id and not by identity.
  const both = [folder, position].reduce(toggleExclusion, makeLoyaltyProgram())
  expect(toggleExclusion(both, { ...folder })).toMatchObject({
    excludeMenuFolders: [],
    excludeMenuPositions: [position],
  })
})

test('the default moves with the answer; after a failure the list tells where it is', async () => {
  const store = useLoyaltyStore()
  const programs = (chosen: number) => [5, 7].map((id) => ({ id, default: id === chosen ? 1 : 0 }))
  store.loyaltyPrograms = programs(5)
  answer.mockReturnValueOnce(json({}))
  await store.setDefault(1, 7)
  expect(store.loyaltyPrograms).toEqual(programs(7))
  // It was done, though a gateway has answered in the server's place.
  answer.mockReturnValueOnce(json({}, 502))
  // The store loads the list again after the failure and gets this one, in which 5 is the default.
  answer.mockReturnValueOnce(json({ loyaltyPrograms: programs(5) }))
  // The caller still hears of the failure, even though the loaded list shows the change as done.
  await expect(store.setDefault(1, 5)).rejects.toThrow()
  expect(store.loyaltyPrograms).toEqual(programs(5))
})

const tea = { id: 7, parentFolderId: 1, folderName: 'Чай' }
/** What one test leaves unanswered is none of the next one's business. */
let cafeId = 1
it.each<[string, object, boolean]>([
  ['what the server fills in', { default: 0, loyaltyTypeName: 'Скидочная', description: '' }, true],
  ['a price that has changed since', { excludeMenuFolders: [{ ...tea, price: 90 }] }, true],
  ['another discount', { discount: 3 }, false],
  ['another step', { discountConditions: steps([1000, 6]) }, false],
  ['other exclusions', { excludeMenuFolders: [{ ...tea, id: 8 }] }, false],
  ['another last day', { periodEnd: '2027-04-01' }, false],
])('a new program without an answer is looked for: %s', async (_, shown, isMine) => {
  // The waits between attempts run on fake time, so the test needn't sit through them.
  vi.useFakeTimers({ toFake: ['setTimeout', 'performance'] })
  const program = makeLoyaltyProgram({
    title: 'Друзьям',
    discount: 10,
    discountConditions: steps([1000, 5]),
    excludeMenuFolders: [tea],
  })
  const list = (...loyaltyPrograms: object[]) => json({ loyaltyPrograms })
  // Answers are used in this order: a list without programs, a 502, and from then on a list with
  // the program under id 9, with `shown` laid over what was sent.
  answer.mockReturnValueOnce(list())
  answer.mockReturnValueOnce(json({}, 502))
  answer.mockImplementation(() => list({ ...loyaltyProgramBody(program), id: 9, ...shown }))
  // Success and failure are both turned into a value before the timers run; a rejection during
  // that time would otherwise have no handler.
  const outcome = useLoyaltyStore()
    .create(++cafeId, program)
    .then(
      () => true,
      () => false,
    )
  await vi.runAllTimersAsync()
  expect(await outcome).toBe(isMine)
  vi.useRealTimers()
})
