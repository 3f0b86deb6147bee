import type { DepartmentViewType } from '@/domain/departments/departments'

/** The terminal's screen for each view of a department; a list has none. */
export const viewRoutes = {
  tile: 'cafe-terminal-tiles',
  reception: 'cafe-terminal-reception',
  calendar: 'cafe-terminal-calendar',
  schema: 'cafe-terminal-schema',
} as const satisfies Partial<Record<DepartmentViewType, string>>
