/*
 * Checks the rules of loyalty programs: which program a client has and on which days it holds,
 * which lines count for it, and what per cent, bonuses and distance to the next step follow from
 * the client's purchases. The builders give one program with both fixed terms and steps, so a case
 * picks between them by discountType alone. Cases about dates replace the clock and the time zone,
 * which are put back after each test.
 */
import { afterEach, expect, it, vi } from 'vitest'
import { displayZone } from '@/core/format/zone'
import { useCafeStore } from '@/domain/cafe/store'
import { makeMenuFolder, makeMenuPosition } from '@/domain/menu/priceList'
import {
  bonusPercent,
  discountPercent,
  mostBonuses,
  programOf,
  readProgram,
  sumForProgram,
  untilNextDiscount,
  type LoyaltyProgram,
} from './loyalty'

/**
 * A row reads as threshold, per cent and the most of a bill that bonuses may pay; the last is 0
 * when left out.
 */
const steps = (...rows: [from: number | null, percent: number, most?: number][]) =>
  rows.map(([purschaseAt, percent, bonusMaxPayPercent = 0]) => ({
    purschaseAt,
    percent,
    bonusMaxPayPercent,
  }))
const program = (rest: Partial<LoyaltyProgram> = {}): LoyaltyProgram => ({
  id: 1,
  title: '',
  isSystem: false,
  loyaltyType: 'discount',
  discountType: 'fixed',
  discount: 10,
  bonusPercent: 5,
  bonusMaxPayPercent: 30,
  bonusRegister: 0,
  discountConditions: steps([0, 3, 10], [500, 5, 20], [900, 10, 40]),
  excludeMenuPositions: [],
  excludeMenuFolders: [],
  ...rest,
})
/**
 * The loyaltyId matches the id that program gives by default, so programOf finds it unless
 * something else rules it out.
 */
const client = (loyaltyBillSum: number, bonusBalance = 0) => ({
  loyaltyId: 1,
  loyaltyBillSum,
  bonusBalance,
})

// Both programs have the client's id and the system one stands first, so a search by id alone
// would stop at the wrong one.
it("finds the client's program, but no system one", () => {
  const programs = [program({ isSystem: true }), program({ title: 'Гость' })]
  expect(programOf(programs, client(0))?.title).toBe('Гость')
  expect(programOf(programs.slice(0, 1), client(0))).toBeNull()
  expect(programOf(programs, null)).toBeNull()
})

it('takes a program of a fixed discount without steps and exceptions', () => {
  const sent = program({
    discountConditions: undefined,
    excludeMenuPositions: undefined,
    excludeMenuFolders: undefined,
  })
  // The lists are missing from what was sent. Without readProgram to fill them in, programOf would
  // fail on sorting the steps and linesForProgram on the exclusions.
  const own = programOf([readProgram(sent)], client(0))
  const sum = sumForProgram(own, [{ menuId: 1, amount: 200 }], { menuFolder: [], menuPosition: [] })
  expect([sum, discountPercent(own!, client(0))]).toEqual([200, 10])
})

it('goes by the sums of the steps, in whatever order they were stored', () => {
  const stored = program({ discountType: 'condition', discountConditions: steps([50, 7], [0, 3]) })
  // programOf sorts the steps, and the pick relies on it: in the stored order the step of 0 would
  // take the place of the one of 50, giving 3 per cent instead of 7 at purchases of 50.
  const own = programOf([stored], client(50))!
  const given = [49.99, 50].map((sum) => [
    discountPercent(own, client(sum)),
    untilNextDiscount(own, client(sum)),
  ])
  expect(given).toEqual([
    [3, 0.01],
    [7, 0],
  ])
})

// The fake clock and the zone are global state and would otherwise leak into the tests that
// follow.
afterEach(() => {
  vi.useRealTimers()
  displayZone.value = 'Europe/Moscow'
})

it.each([
  ['2026-05-01', '2026-05-31', true],
  ['2026-05-31', '', true],
  ['', '2026-05-30', false],
  ['2026-06-01', null, false],
])('on 31 May a program from "%s" to "%s" holds: %s', (from, to, isHeld) => {
  vi.useFakeTimers()
  // Past midnight already where the server counts.
  vi.setSystemTime('2026-06-01T01:00:00Z')
  // 01:00 UTC on 1 June is 21:00 on 31 May in New York. The cafe's day decides, so a program that
  // ends on the 31st still holds and one that starts on the 1st doesn't yet. Both end days are
  // included.
  displayZone.value = 'America/New_York'
  const programs = [program({ unlimited: false, periodStart: from, periodEnd: to })]
  expect(programOf(programs, client(0)) !== null).toBe(isHeld)
  // An unlimited program holds whatever its dates say, also when the flag comes as 1 instead of
  // true.
  expect(programOf([{ ...programs[0]!, unlimited: 1 }], client(0))).not.toBeNull()
})

it('holds until its last evening ends, after midnight', () => {
  vi.useFakeTimers()
  const programs = [program({ unlimited: false, periodEnd: '2026-05-31' })]
  useCafeStore().changeWeek = Array(7).fill({ open: '12:00', close: '00:00' })
  // Two moments, two minutes apart, on either side of the end of the last working day.
  const held = ['2026-05-31T23:59:00Z', '2026-06-01T00:01:00Z'].map((moment) => {
    vi.setSystemTime(moment)
    return programOf(programs, client(0)) !== null
  })
  expect(held).toEqual([true, false])
})

it('counts neither excluded positions nor what lies anywhere in an excluded folder', () => {
  const folder = (id: number, parentFolderId: number) => makeMenuFolder({ id, parentFolderId })
  const priceList = {
    // 5 and 6 lie in each other.
    menuFolder: [folder(2, 1), folder(3, 2), folder(4, 3), folder(5, 6), folder(6, 5)],
    menuPosition: [
      makeMenuPosition({ id: 10, parentFolderId: 4 }),
      makeMenuPosition({ id: 11, parentFolderId: 1 }),
      makeMenuPosition({ id: 12, parentFolderId: 1 }),
      makeMenuPosition({ id: 13, parentFolderId: 5 }),
    ],
  }
  // Each amount has its own digits, so a wrong sum shows which line was miscounted.
  const lines = [
    { menuId: 10, amount: 1 },
    { menuId: 11, amount: 20 },
    { menuId: 12, amount: 300.1 },
    { menuId: 13, amount: 4000.2 },
    // No longer in the price list.
    { menuId: 99, amount: 50000 },
  ]
  const excluding = program({ excludeMenuFolders: [{ id: 2 }], excludeMenuPositions: [{ id: 11 }] })
  // Position 10 goes because its folder 4 lies in 3 and that in the excluded 2; 11 is excluded
  // itself. The rest is 300.1 + 4000.2 + 50000. Position 13 also proves that the walk up the
  // folders ends where two contain each other.
  expect(sumForProgram(excluding, lines, priceList)).toBe(54300.3)
  expect(sumForProgram(null, lines, priceList)).toBe(0)
})

// At 620 the step of 500 is reached and 900 - 620 = 280 is left; at 900 exactly the last step
// already holds. Below the first threshold there is no step, so both per cents are 0, yet the way
// to it is still told.
it.each([
  ['fixed', 620, { percent: 10, bonus: 5, next: 0 }],
  ['condition', 620, { percent: 5, bonus: 5, next: 280 }],
  ['condition', 900, { percent: 10, bonus: 10, next: 0 }],
  // Short of the first step.
  ['condition', -220, { percent: 0, bonus: 0, next: 220 }],
] as const)('of the kind %s gives %d purchases %j', (discountType, billSum, expected) => {
  const own = program({ discountType })
  expect({
    percent: discountPercent(own, client(billSum)),
    bonus: bonusPercent(own, client(billSum)),
    next: untilNextDiscount(own, client(billSum)),
  }).toEqual(expected)
})

// The bill is 2000. Fixed terms allow 30 per cent, 600, unless the balance of 450 is less. By
// steps, purchases of 620 reach the one that allows 20 per cent, hence 400.
it.each([
  ['fixed', 450, 450],
  ['fixed', 900, 600],
  ['condition', 900, 400],
] as const)('of the kind %s lets %d bonuses pay %d', (discountType, balance, most) => {
  expect(mostBonuses(program({ discountType }), client(620, balance), 2000)).toBe(most)
})
