/*
 * Lists, creates, changes and deletes the roles of a cafe, each with its rights, pay rule and
 * departments. A form is first read into a name, rights and a `PayRule`, and `checkGift` compares
 * the rights with those of the caller before anything is stored. On an update `passOn` must run
 * while the role still holds its old rights, since these tell which jobs follow it. Jobs keep
 * their own copy of the rights, so changing a role alone would not reach anybody.
 */
import type { Request, Router } from 'express'
import { permissionCatalogue, slugsBelow } from '../data/permissions.ts'
import { idsOf, listOf, rowOf, textOf } from '../forms.ts'
import { addRole } from '../newCafe.ts'
import { amountOf, caller, cafeOf, found, isSame, isYes, needs, refuse } from '../rules.ts'
import { db, nextId, type PayRule, type Permission, type Role } from '../state.ts'
import { priceList } from './floor/priceList.ts'
import { cafeReference, cafesWith, checkGift, isHead, rightsFrom } from './workers.ts'

/**
 * Departments are looked up at every answer, so a removed one disappears from the page although
 * the role still holds its id.
 */
function answer(role: Role) {
  const { id, cafeId, name, permissions, salary, departmentIds, isCeo } = role
  return {
    id,
    name,
    cafe: cafeReference(found(db().cafes.find((cafe) => cafe.id === cafeId))),
    cafeId,
    type: { name },
    permissions,
    salary,
    departments: db()
      .departments.filter((one) => !one.removedAt && departmentIds.includes(one.id))
      .map((one) => ({ id: one.id, name: one.name })),
    isCeo,
  }
}

/**
 * An empty field means that no amount is set, which differs from 0: '' gives null, while 0 goes to
 * `amountOf`.
 */
const amountOrNull = (value: unknown) =>
  value === null || value === undefined || value === '' ? null : amountOf(value)

/**
 * Builds the rule anew from known fields. An unknown rate type becomes null and an unknown
 * `amountType` becomes 'percent', so the stored rule holds no other values.
 */
function payFrom(value: unknown): PayRule {
  const rule = rowOf(value)
  const type = rule.fixedRateType
  return {
    fixedRateType: type === 'per_hour' || type === 'per_shift' ? type : null,
    fixedRateAmount: amountOrNull(rule.fixedRateAmount),
    fixedRate: isYes(rule.fixedRate),
    salesReward: isYes(rule.salesReward),
    reward: listOf(rule.reward).map(rowOf),
    excludesMenu: idsOf(rule.excludesMenu),
    excludesMenuFolder: idsOf(rule.excludesMenuFolder),
    includesMenuFolder: listOf(rule.includesMenuFolder)
      .map(rowOf)
      .map(({ id, amount, amountType }) => ({
        id: Number(id),
        amount: amountOrNull(amount),
        amountType: amountType === 'sum' ? 'sum' : 'percent',
      })),
  }
}

function nameFrom(req: Request): string {
  return textOf(req.body.name) || refuse(422, 'Укажите название должности')
}

/**
 * Makes a key that doesn't depend on order: ids 10 and 9 give "9,10", as do 9 and 10. `map` has
 * already made a new array, so sorting leaves the permissions as they were.
 */
const idsIn = (permissions: Permission[]) =>
  permissions
    .map(({ id }) => id)
    .sort((a, b) => a - b)
    .join()

/** Whoever has no rights of his own, but those of his role, follows it. */
function passOn(role: Role, permissions: Permission[]): void {
  // Taken once, before the role changes. Somebody whose own list happens to equal the role's can't
  // be told from a follower and is changed as well.
  const before = idsIn(role.permissions)
  for (const job of db().jobs) {
    const isFollower = job.cafeId === role.cafeId && job.roleId === role.id
    if (isFollower && idsIn(job.permissions) === before) {
      // Each job gets its own copy, so a later change to one person's rights doesn't reach the
      // role or his colleagues.
      job.permissions = structuredClone(permissions)
    }
  }
}

/** What people may do in a cafe, and how they are paid. */
export function roles(api: Router): void {
  const path = '/employees/cafe/:cafeId/roles'
  /** There is no right of its own to see them. */
  const anyRight = slugsBelow('employees_roles')

  const rolesOf = (cafeId: number) =>
    db()
      .roles.filter((role) => role.cafeId === cafeId)
      .map(answer)

  api.get('/employees/cafe/roles', (_req, res) => {
    const cafes = cafesWith(res, ...anyRight)
    // `roles` is a list of lists in the order of `cafes`: the first list belongs to the first
    // cafe.
    res.json({
      roles: cafes.map(({ id }) => rolesOf(id)),
      cafes: cafes.map(({ id, cafeName }) => ({ id, cafeName })),
    })
  })

  api.get(path, needs(...anyRight), (req, res) => {
    const { id } = cafeOf(req)
    res.json({ roles: rolesOf(id), permissions: permissionCatalogue, ...priceList(id) })
  })

  api.post(`${path}/create`, needs('employees_roles_create'), (req, res) => {
    const cafe = cafeOf(req)
    const name = nameFrom(req)
    const permissions = rightsFrom(req.body.permissions)
    // A new role had no rights before, so the empty list makes all of them count as newly given;
    // an update passes the role's present rights instead.
    checkGift(caller(res), cafe.id, [], permissions)
    const salary = payFrom(req.body.salary)
    res.json(answer(addRole(cafe.id, nextId('roles'), name, permissions, salary)))
  })

  // The id is searched only within the cafe of the path, for which `needs` has checked the rights.
  const roleIn = (req: Request, id: unknown) =>
    found(
      db().roles.find((role) => role.cafeId === cafeOf(req).id && isSame(role.id, id)),
      'Должность не найдена',
    )

  api.post(`${path}/update`, needs('employees_roles_update'), (req, res) => {
    const role = roleIn(req, req.body.id)
    const person = caller(res)
    // Role 1 is the owner's. The right to update roles isn't enough for it; the caller has to be a
    // head of this cafe.
    if (role.id === 1 && !isHead(person, role.cafeId)) {
      refuse(403, 'Должность владельца меняет только владелец')
    }
    // Name, rights and pay are read and checked before `passOn` writes, so a refusal there leaves
    // both the jobs and the role unchanged.
    const name = nameFrom(req)
    const permissions = rightsFrom(req.body.permissions)
    checkGift(person, role.cafeId, role.permissions, permissions)
    const salary = payFrom(req.body.salary)
    passOn(role, permissions)
    const departmentIds = listOf(req.body.departments).map((one) => Number(rowOf(one).id))
    // Only now may the old rights go, since `passOn` has compared the jobs with them.
    Object.assign(role, { name, permissions, salary, departmentIds })
    res.json(answer(role))
  })

  api.post(`${path}/delete`, needs('employees_roles_delete'), (req, res) => {
    const role = roleIn(req, req.body.roleId)
    if (role.id === 1) refuse(422, 'Должность владельца нельзя удалить')
    if (db().jobs.some((job) => job.cafeId === role.cafeId && job.roleId === role.id)) {
      refuse(422, 'На этой должности есть сотрудники')
    }
    // An open invitation would lead to a role that no longer exists, so it blocks the deletion
    // just as a job does.
    const invited = db().invitations.find(
      ({ cafeId, roleId }) => cafeId === role.cafeId && roleId === role.id,
    )
    if (invited) refuse(422, `На эту должность приглашён ${invited.email}`)
    // Compares the object itself, so a role with the same id in another cafe would stay.
    db().roles = db().roles.filter((one) => one !== role)
    res.json({})
  })
}
