// @vitest-environment node
import { beforeAll, expect, test } from 'vitest'
import { buildDemonstration } from '../../demonstration.ts'
import { noPay } from '../../newCafe.ts'
import { db, type PayRule } from '../../state.ts'
import { payOf } from './wages.ts'

// Built once for all cases: each one replaces the whole salary of the role, starting from noPay,
// so no rule reaches the next case.
beforeAll(() => buildDemonstration(Date.UTC(2026, 4, 20, 9, 10)))

const percent = (id: number, amount: number) => ({ id, amount, amountType: 'percent' })

// Yesterday the manager worked 11 hours and sold for 8940: 3840 of it drinks, 1610 of these coffee.
test.each<[name: string, rule: Partial<PayRule>, fixed: number, reward: number]>([
  ['an amount without a rate type pays nothing', { fixedRateAmount: 500 }, 0, 0],
  ['hours are paid', { fixedRateType: 'per_hour', fixedRateAmount: 180 }, 1980, 0],
  [
    'the highest sum reached counts',
    {
      reward: [
        { fromSum: 0, amount: 10, amountType: 'percent' },
        { fromSum: 8000, amount: 700, amountType: 'sum' },
        { fromSum: 9000, amount: 900, amountType: 'sum' },
      ],
    },
    0,
    700,
  ],
  [
    'a folder pays for what lies directly in it',
    { includesMenuFolder: [percent(2, 10), percent(4, 10)] },
    0,
    161,
  ],
  [
    'an excluded folder takes everything below it along',
    { reward: [{ fromSum: 0, amount: 10, amountType: 'percent' }], excludesMenuFolder: [2] },
    0,
    510,
  ],
])('%s', (_, rule, salaryAmount, salaryAmountReward) => {
  // The expected sums: 11 × 180 = 1980 for the hours; 700 because 8940 reaches 8000 but not 9000;
  // 10% of the 1610 for coffee is 161, with nothing from the parent folder; 10% of 8940 − 3840 =
  // 5100 is 510.
  const { roles, workerShifts } = db()
  const worked = workerShifts.find((one) => one.cafeShiftId === 430 && one.userId === 3)!
  roles.find((role) => role.cafeId === 1 && role.id === 2)!.salary = { ...noPay, ...rule }
  // payOf returns a booked pay as it is, so it is cleared in a copy to have the rule calculated.
  expect(payOf({ ...worked, pay: undefined })).toEqual({ salaryAmount, salaryAmountReward })
})
