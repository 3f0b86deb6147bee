/*
 * Describes the halls and counters of a cafe and turns partial data about them into whole records.
 * `makeDepartment` fills the gaps at the top level, then passes statuses and legal entities
 * through fillers of their own; tiles stay as they came, since their type is the caller's choice.
 * `tileTitle` stands apart and works on a single tile.
 */
import { asMeant, withDefaults } from '@/core/records'

export type DepartmentViewType = 'tile' | 'calendar' | 'reception' | 'list' | 'schema'

export interface DepartmentStatus {
  id: number
  name: string
  position: number
}

export interface DepartmentLegalEntity {
  /** 0: not chosen yet. */
  legalEntityId: number
  name: string
}

/** The department's order printer on the local print service; status 1 means on. */
export interface DepartmentPrinter {
  id: number | null
  /**
   * Includes the scheme, as the default in `makeDepartment` does; the port is kept apart, as text.
   */
  ip: string
  port: string
  status: 0 | 1
}

/** A hall or counter, as the terminal reads it and the settings edit it. */
export interface Department<T = unknown> {
  id: number
  name: string
  employees: { userId: number }[]
  status: DepartmentStatus[]
  tiles: T[]
  departmentViews: DepartmentViewType[]
  photo: string | File | null
  departmentViewDefault: DepartmentViewType
  legalEntities: DepartmentLegalEntity[]
  allowAddTransactionsCheck: boolean
  allowCalculateCheck: boolean
  viewOtherAreaTerminal: boolean
  viewReportsOtherAreaODDS: boolean
  allowReception: boolean
  isStatus: boolean
  printer: DepartmentPrinter
}

export function makeDepartment<T>(source?: Partial<Department<T>> | null): Department<T> {
  const department = withDefaults<Department<T>>(source, {
    id: 0,
    name: '',
    employees: [],
    status: [],
    tiles: [],
    departmentViews: [],
    photo: null,
    departmentViewDefault: 'tile',
    legalEntities: [],
    allowAddTransactionsCheck: false,
    allowCalculateCheck: false,
    viewOtherAreaTerminal: false,
    viewReportsOtherAreaODDS: false,
    allowReception: false,
    isStatus: false,
    printer: { id: null, ip: 'https://127.0.0.1', port: '50210', status: 0 },
  })
  // The spread has to come first, so that the rebuilt printer and lists replace the raw ones. The
  // printer's status is converted to a number, so a "1" that comes as text still means on.
  return {
    ...department,
    printer: asMeant(department.printer, { status: 0 }),
    status: department.status.map(makeDepartmentStatus),
    legalEntities: department.legalEntities.map(makeDepartmentLegalEntity),
  }
}

/**
 * An entry without a position gets 0.
 */
function makeDepartmentStatus(source?: Partial<DepartmentStatus>): DepartmentStatus {
  return withDefaults(source, { position: 0, id: 0, name: '' })
}

function makeDepartmentLegalEntity(source?: Partial<DepartmentLegalEntity>): DepartmentLegalEntity {
  return withDefaults(source, { legalEntityId: 0, name: '' })
}

/** A tile is called by its table's name, an employee's place by the person. */
export function tileTitle(tile: {
  tileTypeId: string
  value?: string | null
  employee?: { firstName: string; lastName: string } | null
}): string {
  // Only an employee's place looks at the person; for other types a missing or null value gives an
  // empty title.
  if (tile.tileTypeId !== 'employee') return tile.value ?? ''
  // A place with nobody assigned has an empty title even if the tile has a `value`.
  return tile.employee ? `${tile.employee.firstName} ${tile.employee.lastName}` : ''
}
