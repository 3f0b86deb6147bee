import { mergeChanges } from '@/core/mergeChanges'
import type { Permission } from '@/core/session/records'
import { menuNodes } from '@/domain/menu/menuNodes'
import { ruleFor } from './payMenu'
import { makeRole, type Role, type RoleAnswer } from './records'
import type { RewardStep } from './rewards'
import { heldRights, rightNodes, type RightNode } from './rights'
import type { CafeRolesAnswer } from './service'

/**
 * A role as its card edits it: with all rights there are, so that a change of one leaves what others
 * have done to the rest.
 */
export interface RoleForm extends Role {
  rights: RightNode[]
}

/** The form over the rights and the price list of a cafe. */
export function roleForm(source: RoleAnswer | undefined, cafe: CafeRolesAnswer): RoleForm {
  const role = makeRole(source)
  return {
    ...role,
    salary: ruleFor(menuNodes(cafe), role.salary),
    rights: rightNodes(cafe.permissions ?? [], role.permissions),
  }
}

/** Steps that two people have set are put in order: out of it they can't be saved. */
export const mergeRoles: typeof mergeChanges<RoleForm> = (...sides) => {
  const merged = mergeChanges(...sides)
  const from = ({ fromSum }: RewardStep) => Number(fromSum ?? Infinity)
  const reward = merged.salary.reward.toSorted((one, other) => from(one) - from(other))
  return { ...merged, salary: { ...merged.salary, reward } }
}

/** A new role moves to another cafe: its rights go along, the price list is another one. */
export function movedTo(form: RoleForm, cafeId: number, cafe: CafeRolesAnswer): RoleForm {
  const salary = {
    ...form.salary,
    excludesMenu: [],
    excludesMenuFolder: [],
    includesMenuFolder: [],
  }
  const permissions: Permission[] = heldRights(form.rights)
  return roleForm({ ...form, cafeId, salary, permissions }, cafe)
}

/** The role to send. */
export function roleOf({ rights, ...role }: RoleForm, cafe: CafeRolesAnswer): Role {
  return {
    ...role,
    permissions: heldRights(rights),
    salary: ruleFor(menuNodes(cafe), role.salary),
  }
}
