import { rowOf } from '../../forms.ts'
import { roleIn } from '../../people.ts'
import { money } from '../../rules.ts'
import { db, nextId, now, type Id, type PayRule, type Sale, type WorkerShift } from '../../state.ts'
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
    /** What has been booked for it since it closed. */
    pay?: Pay
    /** The parts of it that receipts have brought which closed later. */
    latePay?: { id: Id; at: number; amount: number }[]
    /** Milliseconds between a closing and the next opening. */
    pause?: number
    /** The last opening of a shift that goes on; it is paid from the first one. */
    reopenedAt?: number
  }
}

export function workedMinutes({ openedAt, closedAt, pause = 0 }: WorkerShift): number {
  return openedAt === null ? 0 : Math.floor(((closedAt ?? now()) - openedAt - pause) / 60_000)
}

export const isRunning = ({ openedAt, closedAt }: WorkerShift) =>
  openedAt !== null && closedAt === null

/** Opens a closed shift again: it is paid as one when it ends. */
export function resume(worked: WorkerShift): void {
  const pause = (worked.pause ?? 0) + now() - worked.closedAt!
  const anew = { closedAt: null, pay: undefined, latePay: undefined }
  Object.assign(worked, { pause, reopenedAt: now(), ...anew })
}

/** Closes a running shift and books its pay. */
export function finish(worked: WorkerShift): void {
  worked.closedAt = now()
  worked.pay = payOf(worked)
}

/** The shifts that people have opened in one of the cafe's, the first one first. */
export function workedIn(cafeShiftId: Id | null): WorkerShift[] {
  return db()
    .workerShifts.filter((one) => one.cafeShiftId === cafeShiftId && one.openedAt !== null)
    .sort((a, b) => a.openedAt! - b.openedAt!)
}

/**
 * The shift in which a sale was entered: the cafe may stay open over two of a person, or be closed by
 * mistake during one.
 */
const shiftOf = ({ userId, cafeId, soldAt }: Sale) =>
  db().workerShifts.find(
    ({ openedAt, closedAt, ...one }) =>
      one.userId === userId &&
      one.cafeId === cafeId &&
      openedAt !== null &&
      openedAt <= soldAt &&
      soldAt <= (closedAt ?? Infinity),
  )

/** What the person has entered in a shift and guests have paid. */
function paidSales({ id, userId }: WorkerShift): Sale[] {
  const paidIds = new Set(
    db()
      .receipts.filter(({ closedAt }) => closedAt !== null)
      .map((receipt) => receipt.id),
  )
  return db().sales.filter(
    (one) =>
      one.userId === userId &&
      one.removedAt === null &&
      paidIds.has(one.receiptId) &&
      shiftOf(one)?.id === id,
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
  const rule = roleIn(worked)?.salary
  if (!rule || worked.openedAt === null) return { salaryAmount: 0, salaryAmountReward: 0 }
  return {
    salaryAmount: money(fixedPay(rule, worked)),
    salaryAmountReward: rewardFor(rule, worked),
  }
}

/** A table may pay after its waiter has gone home: his closed shift gets what that brings. */
export function payLate(sales: Sale[]): void {
  for (const worked of new Set(sales.map(shiftOf))) {
    const rule = worked && roleIn(worked)?.salary
    if (!worked?.pay || !rule) continue
    const { pay, latePay = [] } = worked
    const salaryAmountReward = rewardFor(rule, worked)
    const amount = money(salaryAmountReward - pay.salaryAmountReward)
    // Incomes are known by the ids of shifts.
    const late = { id: nextId('workerShifts'), at: now(), amount }
    if (amount)
      Object.assign(worked, { pay: { ...pay, salaryAmountReward }, latePay: [...latePay, late] })
  }
}
