import { http } from '@/core/http/http'
import type { Permission } from '@/core/session/records'
import type { RightRecord } from '@/domain/roles/rights'
import type { EmployeeAnswer, Named } from './records'

export interface EmployeesAnswer {
  employees?: EmployeeAnswer[]
  cafes?: { cafe: Named; roles?: Named[]; departments?: Named[] }[]
  /** Every right there is. */
  permissions?: RightRecord[]
}

export const getEmployees = () => http.get<EmployeesAnswer>('/api/employees/employees')

export interface WorkerInvite {
  cafeId: number
  roleId: number
  /** 0: none. */
  departmentId: number
  email: string
}

export const invite = (invitation: WorkerInvite) =>
  http.post('/api/employees/employees/invite', invitation)

export interface JobChange {
  cafeId: number
  userId: number
  roleId: number
  permissions: Permission[]
}

export const updateJobPermissions = (change: JobChange) =>
  http.post('/api/employees/employees/update', change)

export const removeJob = (cafeId: number, userId: number) =>
  http.post('/api/employees/employees/delete', { cafeId, userId })
