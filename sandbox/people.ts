import { db, type Id, type Job, type Person, type Role } from './state.ts'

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
