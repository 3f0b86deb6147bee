import { formatFullName } from '@/core/format/text'
import { localClock, momentOf } from '@/core/format/utc'
import { withDefaults } from '@/core/records'

/** What one person has worked, earned and been paid in one cafe over a period. */
export interface SalaryLine {
  /** A person has a line in each of his cafes. */
  id: string
  cafeId: number
  cafeName: string
  roleId: number
  roleName: string
  userId: number
  lastName: string
  firstName: string
  middleName: string
  fullName: string
  sumWorkedMinutes: number
  workedShifts: number
  sumSalaryAmount: number
  sumSalaryAmountReward: number
  /** Paid out. */
  sumSalaryHistoryAmount: number
}

export function makeSalaryLine(source?: Partial<SalaryLine>): SalaryLine {
  const line = withDefaults(source, {
    cafeId: 0,
    cafeName: '',
    roleId: 0,
    roleName: '',
    userId: 0,
    lastName: '',
    firstName: '',
    middleName: '',
    sumWorkedMinutes: 0,
    workedShifts: 0,
    sumSalaryAmount: 0,
    sumSalaryAmountReward: 0,
    sumSalaryHistoryAmount: 0,
  })
  const { cafeId, userId, firstName, middleName, lastName } = line
  return {
    ...line,
    id: `${cafeId}/${userId}`,
    fullName: formatFullName(firstName, middleName, lastName).trim(),
  }
}

export interface SalaryShift {
  id: number
  cafeId: number
  cafeName: string
  roleId: number
  roleName: string
  /** As planned; UTC, as are all times here. */
  start: string | null
  end: string | null
  changeId: number | null
  /** As worked. */
  open: string | null
  close: string | null
  workedMinutes: number
  salaryAmount: number
  salaryAmountReward: number
}

export function makeSalaryShift(source?: Partial<SalaryShift>): SalaryShift {
  return withDefaults<SalaryShift>(source, {
    id: 0,
    cafeId: 0,
    cafeName: '',
    roleId: 0,
    roleName: '',
    start: null,
    end: null,
    changeId: null,
    open: null,
    close: null,
    workedMinutes: 0,
    salaryAmount: 0,
    salaryAmountReward: 0,
  })
}

type SalaryOperationType = 'income' | 'payment' | 'reward' | 'penalty'

export const operationNames: Record<SalaryOperationType, string> = {
  income: 'Начисление ЗП',
  payment: 'Выплата ЗП',
  reward: 'Премия',
  penalty: 'Штраф',
}

/** An entry of the history of what a person is owed. */
export interface SalaryOperation {
  id: number
  type: string
  typeName: string
  /** Below 0 when it has lowered the debt to the person. */
  amount: number
  withdrawFrom: string
  comment: string
  salaryUserBalanceAfterTransaction: number
  createdUserId: number
  createdUserFio: string
  createdAt: string
}

export function makeSalaryOperation(source?: Partial<SalaryOperation>): SalaryOperation {
  const operation = withDefaults(source, {
    id: 0,
    type: '',
    amount: 0,
    withdrawFrom: '-',
    comment: '-',
    salaryUserBalanceAfterTransaction: 0,
    createdUserId: 0,
    createdUserFio: '',
    createdAt: '',
  })
  return { ...operation, typeName: operationNames[operation.type as SalaryOperationType] ?? '' }
}

/** "2ч. 15м. " */
export function timeSummary(minutes: number): string {
  const hours = Math.floor(Math.abs(minutes) / 60)
  return `${hours}ч. ${minutes - 60 * hours}м. `
}

/** A server time by the clocks of a zone; without one by those that the page follows. */
export function timeIn(zone: string | undefined, text: string | null, format: string): string {
  return text ? localClock(momentOf(text), zone).format(format) : ''
}

/** "10:00 - 22:00", or a dash when an end is missing. */
export function hoursIn(zone: string | undefined, from: string | null, to: string | null): string {
  if (!from || !to) return '-'
  return `${timeIn(zone, from, 'HH:mm')} - ${timeIn(zone, to, 'HH:mm')}`
}
