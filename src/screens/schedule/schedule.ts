import { inject, type InjectionKey } from 'vue'
import type { ProductionArea, ScheduleShift } from '@/domain/schedule/records'
import type { PlannedShift, ScheduleRow } from '@/domain/schedule/grid'

/** One person's day in the row of one department. */
export interface ScheduleCell {
  date: string
  row: ScheduleRow
  area: ProductionArea
}

/** What the page lets its cells do. */
interface ScheduleDeeds {
  canUpdate: () => boolean
  /** A change is on its way: until it is answered, no other one begins. */
  isBusy: () => boolean
  /** "YYYY-MM-DD" */
  today: () => string
  open: (cell: ScheduleCell, shift: PlannedShift) => void
  add: (cell: ScheduleCell) => void
  /** Whether the server has taken it. */
  move: (shift: ScheduleShift, date: string) => Promise<boolean>
}

export const scheduleKey: InjectionKey<ScheduleDeeds> = Symbol('schedule')
export const useSchedule = () => inject(scheduleKey)!
