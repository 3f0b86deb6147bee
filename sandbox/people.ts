import { jobIn } from './rules.ts'
import { db, type Id, type Job, type Person, type Role, type WorkerShift } from './state.ts'

declare module './state.ts' {
  interface WorkerShift {
    /** Noted when the job that it was worked in has ended or changed. */
    role?: Role
  }
}

/** "Орлова Марина Сергеевна" */
export function fullName(person: Person | undefined): string {
  return person
    ? [person.lastName, person.firstName, person.middleName].filter(Boolean).join(' ')
    : ''
}

/** "Орлова М. С." */
export function shortName(person: Person | undefined): string {
  if (!person) return ''
  const letters = [person.firstName, person.middleName].filter(Boolean).map((name) => `${name[0]}.`)
  return [person.lastName, ...letters].filter(Boolean).join(' ')
}

export function avatarOf(person: Person | undefined): string {
  return person?.avatar || '/upload/avatars/default.png'
}

/** Removed people too: what they did keeps their name. */
export function personWith(userId: Id): Person | undefined {
  return db().people.find((person) => person.id === userId)
}

export function roleOf(job: Job): Role | undefined {
  return db().roles.find((role) => role.id === job.roleId && role.cafeId === job.cafeId)
}

/** The role that a shift was opened with: it is paid by that one, whatever the person does now. */
export function roleIn({ userId, cafeId, role }: WorkerShift): Role | undefined {
  const job = jobIn(userId, cafeId)
  return role ?? (job && roleOf(job))
}

/** Called before a job ends or changes. */
export function keepRole(job: Job): void {
  const { userId, cafeId } = job
  for (const one of db().workerShifts) {
    const isHis = one.userId === userId && one.cafeId === cafeId && one.openedAt !== null
    if (isHis) one.role ??= roleOf(job)
  }
}

/** Whatever else invites somebody to a cafe would bring him back when he has been dismissed there. */
export function endInvitations(person: Person, cafeId: Id): void {
  const email = person.email.toLowerCase()
  db().invitations = db().invitations.filter(
    (one) => one.cafeId !== cafeId || one.email.toLowerCase() !== email,
  )
}

/** The person's places stay, and wait for somebody else. */
export function endJob(job: Job): void {
  keepRole(job)
  const person = personWith(job.userId)
  if (person) endInvitations(person, job.cafeId)
  db().jobs = db().jobs.filter((one) => one !== job)
  const departments = db().departments.filter((one) => one.cafeId === job.cafeId)
  for (const tile of departments.flatMap(({ tiles }) => tiles)) {
    if (tile.userId === job.userId) tile.userId = null
  }
  renewDepartmentStaff(job.cafeId)
}

export function jobsOf(userId: Id): Job[] {
  return db().jobs.filter((job) => job.userId === userId)
}

/** Everybody with a role in the cafe. */
export function staffOf(cafeId: Id): { person: Person; job: Job; role: Role | undefined }[] {
  return db()
    .jobs.filter((job) => job.cafeId === cafeId)
    .flatMap((job) => {
      const person = personWith(job.userId)
      return person ? [{ person, job, role: roleOf(job) }] : []
    })
}

/**
 * A department's people are those whose job names it; its own list is only a copy of that,
 * renewed after every change of jobs.
 */
export function renewDepartmentStaff(cafeId: Id): void {
  const jobs = db().jobs.filter((job) => job.cafeId === cafeId)
  for (const department of db().departments.filter((one) => one.cafeId === cafeId)) {
    department.employeeIds = jobs
      .filter((job) => job.departmentIds.includes(department.id))
      .map((job) => job.userId)
  }
}
