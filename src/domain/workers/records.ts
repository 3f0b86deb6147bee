import { formatFullName } from '@/core/format/text'
import { withDefaults } from '@/core/records'
import {
  makeJobRole,
  type JobRole,
  type JobRoleAnswer,
  type Permission,
} from '@/core/session/records'

export interface Named {
  id: number
  name: string
}

/** Somebody who works for the user, with a job for each of his cafes. */
export interface WorkerProfile {
  id: number
  userId: number
  firstName: string
  lastName: string
  middleName: string
  initials: string
  groupName: string
  birthDate: string
  email: string
  phone: string
  avatar: string
  /** A job's id is that of its role: two cafes may each give a job with the same one. */
  jobs: JobRole[]
  salaryBalance: number
  cafeName: string
  /** Accounts that a salary can be paid from. */
  balance: { id: number; accountName: string; accountBalance: number }[]
  /** What lists show and search. */
  fullName: string
  /** "Официант Туманика" for each job. */
  jobListArray: string[]
  jobList: string
}

type WorkerAnswer = Partial<Omit<WorkerProfile, 'jobs'>> & { jobs?: JobRoleAnswer[] }

export function makeWorkerProfile(source?: WorkerAnswer): WorkerProfile {
  const worker = withDefaults(source, {
    id: 0,
    userId: 0,
    firstName: '',
    lastName: '',
    middleName: '',
    initials: '',
    groupName: '',
    birthDate: '',
    email: '',
    phone: '',
    avatar: '/icons/profile-image.png',
    salaryBalance: 0,
    cafeName: '',
    balance: [] as WorkerProfile['balance'],
  })
  const jobs = (source?.jobs ?? []).map(makeJobRole)
  const jobListArray = jobs.map(({ name, cafe }) => `${name} ${cafe.name}`)
  const { firstName, middleName, lastName } = worker
  return {
    ...worker,
    jobs,
    fullName: lastName && formatFullName(firstName, middleName, lastName),
    jobListArray,
    jobList: jobListArray.join(', '),
  }
}

/** An entry of the server's list of employees: one of `cafes` for each job. */
export interface EmployeeAnswer extends Omit<WorkerAnswer, 'jobs' | 'id'> {
  cafes?: {
    cafe: Named
    role: Named
    permissions?: Permission[]
    departments?: Named[]
  }[]
}

export function workerOf({ cafes, ...person }: EmployeeAnswer): WorkerProfile {
  return makeWorkerProfile({
    ...person,
    id: person.userId,
    jobs: (cafes ?? []).map(({ cafe, role, permissions, departments }) => ({
      ...role,
      cafe: { ...cafe },
      cafeId: cafe.id,
      permissions,
      departments,
    })),
  })
}

/** A cafe as the staff's pages offer it. */
export interface WorkerCafe extends Named {
  jobs: Named[]
  departments: Named[]
}

/** The owner's role has the same id in every cafe. */
export const ownerRoleId = 1
