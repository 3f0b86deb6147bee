import { apiPath } from '@/core/http/apiPath'
import { http } from '@/core/http/http'
import type { Department, DepartmentLegalEntity, DepartmentViewType } from './departments'
import type { SettingsTile, TileType } from './editing'
import type { DepartmentSchema, HallSchema, TilesAnswer } from './hallSchema'

/** Whoever has a role in the cafe can be put into its departments. */
export interface DepartmentEmployee {
  id: number
  first_name: string
  last_name: string
  group_name: string
  initials: string
}

export interface DepartmentsAnswer {
  department: Partial<Department<SettingsTile>>[]
  legalEntities: DepartmentLegalEntity[]
  employees: DepartmentEmployee[]
  statusDefault: { name: string; position: number }[]
  tileTypes: { id: TileType; name: string }[]
  departmentViews: { id: DepartmentViewType; name: string }[]
}

const path = (cafeId: number) => apiPath`/api/cafe/${cafeId}/settings/terminal/department`

export const getDepartments = (cafeId: number) => http.get<DepartmentsAnswer>(path(cafeId))

export const createDepartment = (cafeId: number, form: FormData) =>
  http.post(`${path(cafeId)}/add`, form)

export const updateDepartment = (cafeId: number, form: FormData) =>
  http.post(`${path(cafeId)}/update`, form)

export const deleteDepartment = (cafeId: number, id: number) =>
  http.post(`${path(cafeId)}/delete`, { id: String(id) })

export const getTiles = (cafeId: number, departmentId: number) =>
  http.get<TilesAnswer>(path(cafeId) + apiPath`/${departmentId}/tiles`)

export const getSchemes = (cafeId: number) =>
  http.get<DepartmentSchema[]>(`${path(cafeId)}/schemes`)

export const getSchema = (cafeId: number, departmentId: number) =>
  http.get<DepartmentSchema>(path(cafeId) + apiPath`/${departmentId}/schema`)

/** Without a body the plan is removed. */
export const saveSchema = (
  cafeId: number,
  departmentId: number,
  body?: { departmentId: number; schema: HallSchema },
) => http.post<DepartmentSchema>(path(cafeId) + apiPath`/${departmentId}/schema`, body)
