import { http } from '@/core/http/http'
import type { Period } from '@/core/router/periodFromQuery'
import type { WorkerProfile } from '@/domain/workers/records'
import type { SalaryLine, SalaryOperation, SalaryShift } from './records'

export interface SalaryListAnswer {
  date?: Partial<Period>
  salary?: {
    cafeId: number
    cafeName: string
    cafeTimezone: string
    employees?: Partial<SalaryLine>[]
  }[]
}

/** One person in one cafe. */
export interface SalaryPlace {
  cafeId: number
  userId: number
}

export type SalaryQuery = SalaryPlace & Period

export interface SalaryDetailAnswer extends Partial<
  Pick<
    WorkerProfile,
    'userId' | 'firstName' | 'lastName' | 'middleName' | 'cafeName' | 'salaryBalance' | 'balance'
  >
> {
  roleId?: number
  roleName?: string
  shifts?: Partial<SalaryShift>[]
  salaryHistory?: Partial<SalaryOperation>[]
}

export const getSalarys = ({ from, to }: Period) =>
  http.ask<SalaryListAnswer>('/api/employees/salary', { from, to })

export const profileGet = ({ from, to }: Period) =>
  http.ask<SalaryListAnswer>('/api/profile/salary', { from, to })

export const getDetail = ({ from, to, cafeId, userId }: SalaryQuery) =>
  http.ask<SalaryDetailAnswer>('/api/employees/salary/detail', { from, to, cafeId, userId })

/** A payment names the account that it is drawn from. */
export interface SalaryDeed extends SalaryPlace {
  type: 'payment' | 'reward' | 'penalty'
  amount: number
  withdrawFrom?: number
  comment: string
}

export function send({ type, cafeId, userId, amount, withdrawFrom, comment }: SalaryDeed) {
  return type === 'payment'
    ? http.post('/api/employees/salary/payment', { cafeId, userId, amount, withdrawFrom, comment })
    : http.post('/api/employees/employees/salary', {
        userId,
        cafeId,
        salary: { type, amount },
        comment,
      })
}
