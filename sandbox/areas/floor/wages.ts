import { rowOf } from '../../forms.ts'
import { roleOf } from '../../people.ts'
import { jobIn, money } from '../../rules.ts'
import { db, now, type PayRule, type Sale, type WorkerShift } from '../../state.ts'
import { sumOf } from './money.ts'
import { paidFor } from './payment.ts'
import { folderTest } from './priceList.ts'

interface Pay {
  salaryAmount: number
  /** The part that comes from sales. */
  salaryAmountReward: number
}

declare module '../../state.ts' {
  interface WorkerShift {
    /** What was booked for it when it closed. */
    pay?: Pay
    /** Worked before it was closed and opened again. */
    earlierMinutes?: number
  }
}

export function workedMinutes({ openedAt, closedAt, earlierMinutes = 0 }: WorkerShift): number {
  if (openedAt === null) return 0
  return earlierMinutes + Math.floor(((closedAt ?? now()) - openedAt) / 60_000)
}

/** What the person has entered in that cafe shift and guests have paid. */
function paidSales(worked: WorkerShift): Sale[] {
  const receipts = db().receipts.filter(
    (one) => one.cafeShiftId === worked.cafeShiftId && one.closedAt !== null,
  )
  const paidIds = new Set(receipts.map((receipt) => receipt.id))
  return db().sales.filter(
    (one) => one.userId === worked.userId && one.removedAt === null && paidIds.has(one.receiptId),
  )
}

function share(amountType: unknown, amount: number, base: number, count = 1): number {
  return amountType === 'percent' ? (base * amount) / 100 : amount * count
}

function rewardFor(rule: PayRule, worked: WorkerShift): number {
  if (!rule.reward.length && !rule.includesMenuFolder.length) return 0
  const folders = new Map(db().menuPositions.map((one) => [one.id, one.parentFolderId]))
  const isExcluded = folderTest(worked.cafeId, rule.excludesMenuFolder)
  const counted = paidSales(worked).filter(
    ({ menuId }) => !rule.excludesMenu.includes(menuId) && !isExcluded(folders.get(menuId) ?? 0),
  )
  const paid = sumOf(counted.map(paidFor))
  const step = rule.reward
    .map(rowOf)
    .filter((one) => Number(one.fromSum) <= paid)
    .sort((a, b) => Number(b.fromSum) - Number(a.fromSum))[0]
  // Folders below it are named by themselves: counted here as well, they would be paid twice.
  const forFolders = rule.includesMenuFolder.map(({ id, amount, amountType }) => {
    const own = counted.filter((sale) => folders.get(sale.menuId) === id)
    const pieces = own.reduce((sum, sale) => sum + sale.quantity, 0)
    return share(amountType, amount ?? 0, sumOf(own.map(paidFor)), pieces)
  })
  return sumOf([step ? share(step.amountType, Number(step.amount) || 0, paid) : 0, ...forFolders])
}

function fixedPay({ fixedRateType, fixedRateAmount }: PayRule, worked: WorkerShift): number {
  const rate = fixedRateAmount ?? 0
  if (fixedRateType === 'per_hour') return (rate * workedMinutes(worked)) / 60
  return fixedRateType === 'per_shift' ? rate : 0
}

/** The pay of a worked shift: as booked, or as it stands while the shift is open. */
export function payOf(worked: WorkerShift): Pay {
  if (worked.pay) return worked.pay
  const job = jobIn(worked.userId, worked.cafeId)
  const rule = job && roleOf(job)?.salary
  if (!rule || worked.openedAt === null) return { salaryAmount: 0, salaryAmountReward: 0 }
  return {
    salaryAmount: money(fixedPay(rule, worked)),
    salaryAmountReward: rewardFor(rule, worked),
  }
}
