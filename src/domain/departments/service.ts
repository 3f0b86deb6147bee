/*
 * Sends and reads a cafe's departments, their tiles and their hall plans, on paths that share one
 * base. A department goes out as the form that departmentForm builds, a plan as a plain object.
 * Creating is wrapped in makeOnce, which is told how to recognise the new department in a freshly
 * read list; both deletions are wrapped in gone.
 */
import { apiPath } from '@/core/http/apiPath'
import { http } from '@/core/http/http'
import { holds } from '@/core/mergeChanges'
import { gone, makeOnce } from '@/core/once'
import type { Department, DepartmentLegalEntity, DepartmentViewType } from './departments'
import {
  departmentForm,
  draftOf,
  sentDepartment,
  type DepartmentDraft,
  type SettingsTile,
  type TileType,
} from './editing'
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
  /**
   * A list, in spite of its name; its rows may lack members, which draftOf fills in.
   */
  department: Partial<Department<SettingsTile>>[]
  legalEntities: DepartmentLegalEntity[]
  employees: DepartmentEmployee[]
  statusDefault: { name: string; position: number }[]
  tileTypes: { id: TileType; name: string }[]
  departmentViews: { id: DepartmentViewType; name: string }[]
}

const path = (cafeId: number) => apiPath`/api/cafe/${cafeId}/settings/terminal/department`

export const getDepartments = (cafeId: number) => http.get<DepartmentsAnswer>(path(cafeId))

/**
 * A new department has no id to look for, so it is recognised by its content.
 */
export const createDepartment = makeOnce(
  'department',
  (cafeId: number, draft: DepartmentDraft) =>
    http.post(`${path(cafeId)}/add`, departmentForm(draft)),
  {
    rows: async (cafeId: number) => (await getDepartments(cafeId)).department ?? [],
    // Both sides are brought to a common shape first. A draft with entities 7 and 0 is compared as
    // 7 alone, and a reception's tiles, which are never sent, aren't expected in the row.
    isLike: (row, _, draft) => holds(draftOf(row), sentDepartment(draft)),
    called: (_, { name }) => name,
  },
)

/**
 * The path names the cafe alone; which department is meant is told by the id inside the form.
 */
export const updateDepartment = (cafeId: number, draft: DepartmentDraft) =>
  http.change(`${path(cafeId)}/update`, departmentForm(draft))

export const deleteDepartment = gone((cafeId: number, id: number) =>
  http.post(`${path(cafeId)}/delete`, { id: String(id) }),
)

/**
 * The finished base path is joined on outside the template, where the department's id is the one
 * value put in.
 */
export const getTiles = (cafeId: number, departmentId: number) =>
  http.get<TilesAnswer>(path(cafeId) + apiPath`/${departmentId}/tiles`)

export const getSchemes = (cafeId: number) => http.list<DepartmentSchema>(`${path(cafeId)}/schemes`)

/**
 * Reading, saving and removing a plan share this path.
 */
const schemaPath = (cafeId: number, departmentId: number) =>
  path(cafeId) + apiPath`/${departmentId}/schema`

export const getSchema = (cafeId: number, departmentId: number) =>
  http.get<DepartmentSchema>(schemaPath(cafeId, departmentId))

export const saveSchema = (cafeId: number, departmentId: number, schema: HallSchema) =>
  http.change<DepartmentSchema>(schemaPath(cafeId, departmentId), { departmentId, schema })

/** Without a body there is no plan any more. */
export const deleteSchema = gone((cafeId: number, departmentId: number) =>
  http.post(schemaPath(cafeId, departmentId)),
)
