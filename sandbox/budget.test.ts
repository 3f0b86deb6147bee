// @vitest-environment node
import { beforeAll, expect, test } from 'vitest'
import { accountsOf, balanceOf } from './accounts.ts'
import { day } from './data/moments.ts'
import { buildDemonstration } from './demonstration.ts'
import { db } from './state.ts'

// Months count from 0 here, so 4 is May. A fixed start keeps the expected sums independent of the
// real clock.
beforeAll(() => buildDemonstration(Date.UTC(2026, 4, 20, 9, 10)))

test('the money of thirty days leads from what the accounts held to what they hold', () => {
  const held = (at?: number) => accountsOf(1).map((account) => balanceOf(account, at))
  expect(held(db().shiftStart - 30 * day)).toEqual([14000, 52000, 30000, 3000, 18000])
  // These are the figures that fillAccounts sets: the demonstration's bookings were taken off the
  // openings beforehand.
  expect(held()).toEqual([66573, 62703, 60000, 31000, 18400])
})
