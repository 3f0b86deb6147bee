/*
 * Serves the staff of all the cafes that the caller may manage: one list of people, and inviting,
 * changing and dismissing them. The cafe comes in the request's body and not in the path, so
 * rights are checked inside the handlers: the list takes the cafes where the caller has the right,
 * a change checks the one it names. Job and role are then looked up within that cafe, and a check
 * on the rights being given keeps people from handing out more than they have. All checks stand
 * before the first write, so a refusal leaves the state as it was.
 */
import type { Request, Response, Router } from 'express'
import { permissionCatalogue } from '../data/permissions.ts'
import { listOf, rowOf, textOf } from '../forms.ts'
import { isDuty } from '../newCafe.ts'
import { avatarOf, endJob, fullName, keepRole, roleOf, shortName, staffOf } from '../people.ts'
import { caller, found, isSame, jobIn, may, refuse, timeText } from '../rules.ts'
import {
  db,
  nextId,
  now,
  type Cafe,
  type Department,
  type Id,
  type Job,
  type Permission,
  type Person,
} from '../state.ts'
import { finish, isRunning } from './floor/wages.ts'

export const cafeReference = ({ id, cafeName }: Cafe) => ({ id, name: cafeName, cafeName })

/** The caller's cafes in which he holds one of the rights. */
export function cafesWith(res: Response, ...slugs: string[]): Cafe[] {
  return db().cafes.filter((cafe) => may(caller(res).id, cafe.id, ...slugs))
}

/**
 * Somebody without a job in the cafe is not its head, and neither is one whose role can't be
 * found. Being the head of one cafe says nothing about another.
 */
export const isHead = (person: Person, cafeId: Id) => {
  const job = jobIn(person.id, cafeId)
  return Boolean(job && roleOf(job)?.isCeo)
}

/** Rights as they came, of the catalogue only: what the client has noted about one stays with it. */
export function rightsFrom(list: unknown): Permission[] {
  // Keyed by text, so 5 and '5' are the same right. If an id comes twice, the later entry counts.
  const sent = new Map(
    listOf(list)
      .map(rowOf)
      .map((one) => [String(one.id), one]),
  )
  // Goes through the catalogue and not the request, so unknown ids drop out and the order is the
  // catalogue's. Its fields are spread last and win: a sent { id: '5', slug: 'x', note: 1 } keeps
  // the note, but gets the catalogue's id and slug.
  return permissionCatalogue
    .filter(({ id }) => sent.has(String(id)))
    .map((right) => ({ ...sent.get(String(right.id)), ...right }))
}

/** Nobody but the head of a cafe gives what he hasn't got himself; duties anybody may lay on others. */
export function checkGift(person: Person, cafeId: Id, before: Permission[], after: Permission[]) {
  if (isHead(person, cafeId)) return
  // Rights the worker has already are no gift. Without them, a caller who lacks one of them
  // couldn't save the worker's card even when leaving that right untouched.
  const known = new Set([...before, ...(jobIn(person.id, cafeId)?.permissions ?? [])].map(idOf))
  // Looks for the first right that is neither known nor a duty; one is enough to refuse.
  const given = after.find(({ id, slug }) => !known.has(id) && !isDuty(slug))
  if (!given) return
  const section = permissionCatalogue.find(({ id }) => id === given.parentId)
  // A right without a section is named alone, otherwise both are joined, as in 'Section / Right'.
  const name = [section?.name, given.name].filter(Boolean).join(' / ')
  refuse(403, `У вас нет права «${name}», поэтому вы не можете его выдать`)
}

const idOf = ({ id }: { id: Id }) => id

function departmentsIn(cafeId: Id): Department[] {
  return db().departments.filter((one) => one.cafeId === cafeId && !one.removedAt)
}

const named = ({ id, name }: { id: Id; name: string }) => ({ id, name })

function employeeOf(person: Person, jobs: Job[]) {
  return {
    userId: person.id,
    firstName: person.firstName,
    middleName: person.middleName,
    lastName: person.lastName,
    initials: shortName(person),
    email: person.email,
    phone: person.phone,
    avatar: avatarOf(person),
    cafes: jobs.map((job) => ({
      cafe: cafeReference(found(db().cafes.find(({ id }) => id === job.cafeId))),
      role: { id: job.roleId, name: roleOf(job)?.name ?? '' },
      permissions: job.permissions,
      departments: departmentsIn(job.cafeId)
        .filter(({ id }) => job.departmentIds.includes(id))
        .map(named),
    })),
  }
}

/** What is being worked ends with the job, and is paid. */
export function dismiss(job: Job): void {
  const { userId, cafeId } = job
  // Only a shift in this very cafe is looked for; one that the person is working elsewhere goes
  // on.
  const running = db().workerShifts.find(
    (one) => one.userId === userId && one.cafeId === cafeId && isRunning(one),
  )
  // The shift is finished while the job still stands; the job ends after it.
  if (running) finish(running)
  endJob(job)
}

/** The people of all the caller's cafes. */
export function workers(api: Router): void {
  const path = '/employees/employees'

  api.get(path, (_req, res) => {
    const cafes = cafesWith(res, 'employees_list')
    const cafeIds = new Set(cafes.map(idOf))
    const jobs = db().jobs.filter((job) => cafeIds.has(job.cafeId))
    res.json({
      employees: db().people.flatMap((person) => {
        // A person with jobs in several of these cafes appears once, with an entry for each. Those
        // who work in none of them are left out, and so are jobs in cafes the caller may not list.
        const own = jobs.filter((job) => job.userId === person.id)
        return own.length ? [employeeOf(person, own)] : []
      }),
      cafes: cafes.map((cafe) => ({
        cafe: cafeReference(cafe),
        roles: db()
          .roles.filter((role) => role.cafeId === cafe.id)
          .map(named),
        departments: departmentsIn(cafe.id).map(named),
      })),
      permissions: permissionCatalogue,
      departments: cafes.flatMap((cafe) => departmentsIn(cafe.id).map(named)),
      invitations: db()
        .invitations.filter((one) => cafeIds.has(one.cafeId))
        .map((one) => ({
          id: one.id,
          email: one.email,
          cafe: cafeReference(found(db().cafes.find(({ id }) => id === one.cafeId))),
          role: named(
            db().roles.find(({ id, cafeId }) => id === one.roleId && cafeId === one.cafeId) ?? {
              id: one.roleId,
              name: '',
            },
          ),
          createdUser: fullName(db().people.find(({ id }) => id === one.fromUserId)),
          createdAt: timeText(one.createdAt),
        })),
    })
  })

  /** The cafe that the request names, if the caller may do that there. */
  function cafeFor(req: Request, res: Response, slug: string): Cafe {
    // An unknown cafe and a missing right are refused differently, with 422 and 403. Handlers call
    // this first and can then rely on the cafe.
    const cafe = db().cafes.find(({ id }) => isSame(id, req.body.cafeId))
    if (!cafe) refuse(422, 'Выберите заведение')
    if (!may(caller(res).id, cafe.id, slug)) refuse(403, 'Недостаточно прав')
    return cafe
  }

  // Looks among the jobs of the checked cafe only, so the id of somebody who works elsewhere gives
  // 'not found'.
  const jobFor = (req: Request, cafe: Cafe) =>
    found(
      db().jobs.find((job) => job.cafeId === cafe.id && isSame(job.userId, req.body.userId)),
      'Сотрудник не найден',
    )

  const roleFor = (req: Request, cafe: Cafe) =>
    db().roles.find((role) => role.cafeId === cafe.id && isSame(role.id, req.body.roleId)) ??
    refuse(422, 'В этом заведении нет такой должности')

  api.post(`${path}/invite`, (req, res) => {
    const cafe = cafeFor(req, res, 'employees_invite')
    const email = textOf(req.body.email)
    if (!/^[^\s@]+@[^\s@]+\.[^\s@]+$/.test(email)) refuse(422, 'Укажите верный e-mail')
    const role = roleFor(req, cafe)
    if (role.id === 1) refuse(422, 'Владельца нельзя пригласить')
    // Nobody holds the job yet, so there are no earlier rights to leave out: each right of the
    // role must be the caller's own or a duty, unless he is the head.
    checkGift(caller(res), cafe.id, [], role.permissions)
    const isHere = ({ person }: { person: Person }) =>
      person.email.toLowerCase() === email.toLowerCase()
    if (staffOf(cafe.id).some(isHere)) refuse(422, 'Этот человек уже работает в заведении')
    // A department that is unknown, removed or of another cafe doesn't stop the invitation; it is
    // stored with 0 instead.
    const department = departmentsIn(cafe.id).find(({ id }) => isSame(id, req.body.departmentId))
    db().invitations.push({
      id: nextId('invitations'),
      // Behind those of the demonstration.
      noticeId: 52 + nextId('notices'),
      email,
      fromUserId: caller(res).id,
      cafeId: cafe.id,
      roleId: role.id,
      departmentId: department?.id ?? 0,
      createdAt: now(),
    })
    res.json({})
  })

  api.post(`${path}/update`, (req, res) => {
    const cafe = cafeFor(req, res, 'employees_update')
    const job = jobFor(req, cafe)
    const role = roleFor(req, cafe)
    const person = caller(res)
    // Covers both directions: changing somebody who is an owner, and making an owner of somebody
    // who isn't.
    if ((job.roleId === 1 || role.id === 1) && !isHead(person, cafe.id)) {
      refuse(403, 'Владельца назначает и меняет только владелец')
    }
    const permissions = rightsFrom(req.body.permissions)
    // Needs the job's rights from before the change, so it must run ahead of the assignment below.
    checkGift(person, cafe.id, job.permissions, permissions)
    // Called only when the role really changes, and before the assignment, while the job still has
    // its old role.
    if (job.roleId !== role.id) keepRole(job)
    Object.assign(job, { roleId: role.id, permissions })
    res.json({})
  })

  api.post(`${path}/delete`, (req, res) => {
    const cafe = cafeFor(req, res, 'employees_delete')
    const job = jobFor(req, cafe)
    if (roleOf(job)?.isCeo) {
      // The count comes first, so the only owner can't be removed by anybody, himself included.
      // With two or more, one owner may remove another.
      const heads = staffOf(cafe.id).filter(({ role }) => role?.isCeo)
      if (heads.length === 1) refuse(422, 'Единственного владельца нельзя удалить')
      if (!isHead(caller(res), cafe.id)) refuse(403, 'Владельца удаляет только владелец')
    }
    dismiss(job)
    res.json({})
  })
}
