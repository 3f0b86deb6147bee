// @vitest-environment node
import { beforeAll, expect, test } from 'vitest'
import { accountsOf, balanceOf } from '../accounts.ts'
import { sumOf } from '../areas/floor/money.ts'
import {
  receiptDetail,
  shiftClients,
  shiftReceipts,
  shiftReport,
  shiftSales,
} from '../areas/statistics.ts'
import { buildDemonstration } from '../demonstration.ts'
import { db } from '../state.ts'

// The fixed moment, 20 May 2026 at 09:10 UTC (months count from 0), keeps the exact ids and sums
// below repeatable.
beforeAll(() => buildDemonstration(Date.UTC(2026, 4, 20, 9, 10)))

/**
 * The open shift has no endedAt, so it drops out here.
 */
const pastShifts = () => db().cafeShifts.filter((shift) => shift.cafeId === 1 && shift.endedAt)

test('every closed shift agrees with its receipts, sales, guests and accounts', () => {
  const totals = pastShifts().map((shift) => {
    const { receipts } = shiftReceipts(shift)
    const { finance } = shiftReport(shift).report
    expect(shiftSales(shift).totalPayedSum).toBe(receipts.totalSum)
    expect(sumOf(shiftClients(shift).clients.map((one) => one.payedAmount))).toBe(receipts.totalSum)
    expect(sumOf(finance.map((one) => one.balance))).toBe(receipts.totalSum)
    for (const account of finance) {
      const { balanceBeforeOpen, balance, depositAmountSum, balanceAfterClose } = account
      // Goods and salaries are paid while the cafe is open.
      const others = db().movements.filter(
        ({ kind, accountId, at }) =>
          !['receipt', 'deposit'].includes(kind) &&
          accountId === account.financeId &&
          at >= shift.startedAt &&
          at <= (shift.endedAt ?? 0),
      )
      // Amounts are added as they stand, so money paid out has to be negative for the balance to
      // come out.
      const spent = sumOf(others.map(({ amount }) => amount))
      expect(sumOf([balanceBeforeOpen, balance, depositAmountSum, spent])).toBe(balanceAfterClose)
    }
    return receipts
  })
  expect(totals).toHaveLength(30)
  // Visits alone give 225 receipts, 6 to 9 a day; a massage on each of the 23 days with a masseur
  // on duty makes 248.
  expect(sumOf(totals.map((one) => one.totalReceipts))).toBe(248)
  expect(sumOf(totals.map((one) => one.totalSum))).toBe(357480)
  // Yesterday had 6 + 1 % 4 = 7 visits and one massage.
  expect(totals.at(-1)).toMatchObject({ totalReceipts: 8, totalSum: 11540 })
  expect(accountsOf(1).map((account) => balanceOf(account))).toEqual([
    66573, 62703, 60000, 31000, 18400,
  ])
})

test('clients have come and paid as often and as much as their receipts say', () => {
  const closed = db().receipts.filter((receipt) => receipt.closedAt)
  const client = db().clients.find((one) => one.id === 501)
  const own = closed.filter((receipt) => receipt.guestClientIds.includes(501))
  expect(own.map((receipt) => receipt.payment?.total)).toEqual([1120, 1130, 1880])
  // averageBillSum is expected to be the sum 1120 + 1130 + 1880, not the mean; the bonus is five
  // percent of it.
  expect(client).toMatchObject({
    numberOfVisits: 3,
    averageBillSum: 4130,
    loyaltyBillSum: 4130,
    bonusBalance: 206.5,
  })
  for (const { id, lastVisitAt } of db().clients) {
    const visits = closed.filter((receipt) => receipt.guestClientIds.includes(id))
    // The 0 stands for a client who has never come, whose lastVisitAt is then missing too.
    const last = Math.max(0, ...visits.map((receipt) => receipt.closedAt ?? 0))
    expect([id, lastVisitAt ?? 0]).toEqual([id, last])
  }
})

/** What is paid out in whole thousands on these days ago, by person. */
test('worked shifts have earned what the salaries pay out', () => {
  // The last cafe shifts that each payout covers: 415 and 429.
  const days = [16, 2].map((daysAgo) => 431 - daysAgo)
  const paidTo = (userIds: number[]) =>
    sumOf(
      userIds.map((userId) =>
        days.reduce((paid, lastShift) => {
          const earned = db()
            .workerShifts.filter((one) => one.userId === userId && one.closedAt)
            .filter((one) => (one.cafeShiftId ?? 0) <= lastShift)
            .map(({ pay }) => (pay ? pay.salaryAmount + pay.salaryAmountReward : 0))
          // The remainder below a thousand waits for the next payout. User 3 earns 8 * 2600 =
          // 20800 by the first and gets 20000; by the second it is 36400, so 16400 is open and
          // 16000 is paid.
          return paid + Math.floor((sumOf(earned) - paid) / 1000) * 1000
        }, 0),
      ),
    )
  expect([paidTo([2, 4, 5]), paidTo([3, 6]), paidTo([7, 8])]).toEqual([85000, 68000, 15000])
})

test('what was taken back is known and paid by nobody', () => {
  const removed = db().sales.filter((sale) => sale.removeComment === 'Ошибка официанта')
  // One for each day count divisible by 7: 28, 21, 14 and 7 days ago.
  expect(removed.map((sale) => sale.receiptId)).toHaveLength(4)
  const [first] = removed
  const receipt = db().receipts.find((one) => one.id === first?.receiptId)
  expect(receipt && receiptDetail(receipt).salesDeleted).toMatchObject([
    { priceName: 'Эспрессо', quantity: 1 },
  ])
  // Lost guests have ids of 900 plus the days ago, below the 1001 where paid receipts begin.
  const deleted = db().receipts.filter((one) => one.deletedAt && one.id < 1000)
  expect(deleted.map((one) => one.id)).toEqual([925, 915, 905])
})
