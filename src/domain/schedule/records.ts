import { asMeant } from '@/core/records'
import type { Period } from '@/core/router/periodFromQuery'

/** What is planned for one person on one day. */
export interface ScheduleShift {
  /** 0 for a shift that isn't stored yet. */
  scheduleId: number
  userId: number
  departmentId: number | null
  /** UTC, like the end; a shift across midnight ends on the following date. */
  startShift: string
  endShift: string
  /** The person's own department; goes back with a changed shift. */
  productionAreaId?: number | null
}

export interface ScheduleUser {
  id: number
  firstName: string
  lastName: string
  /** The role. */
  groupName: string
  initials: string
  avatar: string
  /** The own department; 0 for none. */
  productionAreaId: number | null
}

/** A department with its people; without an id it holds those who are in none. */
export interface ProductionArea {
  id: number | null
  name: string
  employees: { userId: number }[]
}

export interface ScheduleAnswer {
  department: (Omit<ProductionArea, 'employees'> & Partial<ProductionArea>)[]
  cafeUsers: ScheduleUser[]
  schedule: ScheduleShift[]
}

/** The plan for a period. */
export interface Schedule {
  period: Period
  productionArea: ProductionArea[]
  users: ScheduleUser[]
  shifts: ScheduleShift[]
}

/** The areas in the server's order; whoever is in none of them follows in one more. */
export function scheduleFrom(source: ScheduleAnswer, period: Period): Schedule {
  const answer = asMeant(source, { department: [], cafeUsers: [], schedule: [] })
  const departments = answer.department.map((one) => ({ ...one, employees: one.employees ?? [] }))
  const placed = new Set(departments.flatMap(({ employees }) => employees.map((one) => one.userId)))
  const others = answer.cafeUsers.filter(({ id }) => !placed.has(id))
  const withoutArea = {
    id: null,
    name: 'Без отдела',
    employees: others.map(({ id }) => ({ userId: id })),
  }
  const ownAreas = new Map(answer.cafeUsers.map((one) => [one.id, one.productionAreaId || null]))
  return {
    period,
    productionArea: [...departments, withoutArea],
    users: answer.cafeUsers,
    shifts: answer.schedule.map((shift) => ({
      ...shift,
      productionAreaId: ownAreas.get(shift.userId) ?? null,
    })),
  }
}
