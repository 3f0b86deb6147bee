/*
 * Sends the requests for roles: one reads those of all cafes at once, the others have a cafe's id
 * in their path. Creating also brings the means to find a posted role among the listed ones.
 */
import { apiPath } from '@/core/http/apiPath'
import { http } from '@/core/http/http'
import { holds } from '@/core/mergeChanges'
import { gone, makeOnce } from '@/core/once'
import type { PriceListAnswer } from '@/domain/menu/menuNodes'
import type { Role, RoleAnswer } from './records'
import type { RightRecord } from './rights'

export interface RoleCafe {
  id: number
  cafeName: string
}

/** The roles of each of the user's cafes. */
export const getRoles = () =>
  http.get<{ roles?: RoleAnswer[][]; cafes?: RoleCafe[] }>('/api/employees/cafe/roles')

export interface CafeRolesAnswer extends PriceListAnswer {
  roles?: RoleAnswer[]
  /** Every right there is. */
  permissions?: RightRecord[]
}

export const getCafeRoles = (cafeId: number) =>
  http.get<CafeRolesAnswer>(apiPath`/api/employees/cafe/${cafeId}/roles`)

export const createRole = makeOnce(
  'role',
  (cafeId: number, role: Role) =>
    http.post<RoleAnswer>(apiPath`/api/employees/cafe/${cafeId}/roles/create`, role),
  {
    // The answer holds a list for each cafe, so it is flattened first. The comparison is strict: a
    // row without cafeId drops out.
    rows: async (cafeId: number) =>
      ((await getRoles()).roles ?? []).flat().filter((role) => role.cafeId === cafeId),
    // Name, rights and pay decide; a row that differs elsewhere still counts as the same role.
    isLike: (row, _, { name, permissions, salary }) => holds(row, { name, permissions, salary }),
    called: (_, { name }) => name,
    mark: ({ id = 0 }) => id,
  },
)

export const updateRole = (cafeId: number, role: Role) =>
  http.change(apiPath`/api/employees/cafe/${cafeId}/roles/update`, role)

export const removeRole = gone((cafeId: number, roleId: number) =>
  http.post(apiPath`/api/employees/cafe/${cafeId}/roles/delete`, { roleId }),
)
