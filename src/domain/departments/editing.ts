import { appendFormData, formData } from '@/core/http/formData'
import { asMeant } from '@/core/records'
import { newUuid } from '@/core/uuid'
import { serviceAddress } from '@/domain/printing/serviceAddress'
import {
  makeDepartment,
  type Department,
  type DepartmentStatus,
  type DepartmentViewType,
} from './departments'

export type TileType = 'table' | 'employee'

/** A tile as the settings know it. A loaded one goes back with every member that it came with. */
export interface SettingsTile {
  /** null: not saved yet. */
  id: number | null
  tileTypeId: TileType
  value: string
  seatsAmount: number
  userId: number | null
  isVisibleInBooking: boolean
  /** 0: none. Its place on the terminal is its place in the list. */
  tileNumber: number
  /** Tells new tiles apart; never sent. */
  _id?: string
}

export const newTile = (): SettingsTile =>
  ({
    id: null,
    tileTypeId: 'table',
    value: '',
    seatsAmount: 0,
    status: 'free',
    numberOfClients: 0,
    openedAt: '',
    userId: null,
    amount: 0,
    isVisibleInBooking: true,
    tileNumber: 0,
    _id: newUuid(),
  }) as SettingsTile

type Edited = 'employees' | 'legalEntities' | 'departmentViewDefault'

/** A department as its page edits it: staff and legal entities are ids, in any order. */
export interface DepartmentDraft extends Omit<Department<SettingsTile>, Edited> {
  employees: number[]
  /** 0: a row without a choice. */
  legalEntities: number[]
  departmentViewDefault: DepartmentViewType | ''
}

export function draftOf(
  source?: Partial<Omit<Department<SettingsTile>, 'departmentViewDefault'>> & {
    departmentViewDefault?: DepartmentViewType | ''
  },
): DepartmentDraft {
  const department = makeDepartment<SettingsTile>(source as Partial<Department<SettingsTile>>)
  return {
    ...department,
    tiles: department.tiles.map((tile) => asMeant(tile, { isVisibleInBooking: true })),
    employees: department.employees.map(({ userId }) => userId),
    legalEntities: department.legalEntities.map(({ legalEntityId }) => legalEntityId),
    // Cleared is a choice, too.
    departmentViewDefault: source?.departmentViewDefault ?? 'tile',
  }
}

const rights = [
  'allowAddTransactionsCheck',
  'allowCalculateCheck',
  'viewOtherAreaTerminal',
  'viewReportsOtherAreaODDS',
] as const

export function setAllRights(draft: DepartmentDraft, isAllowed: boolean) {
  for (const right of rights) draft[right] = isAllowed
}

type Views = Pick<DepartmentDraft, 'departmentViews' | 'departmentViewDefault'>

/** A reception sees everything and has neither tiles nor a list of its own. */
export function makeReception(draft: DepartmentDraft) {
  const hasCalendar = draft.departmentViews.includes('calendar')
  draft.allowReception = true
  draft.departmentViews = hasCalendar ? ['calendar', 'reception'] : ['reception']
  draft.departmentViewDefault = 'reception'
}

/** A hall gets its former views back; one that has always been a reception shows its tables. */
export function makeHall(draft: DepartmentDraft, former?: Views) {
  const views: Views = { departmentViews: ['tile'], departmentViewDefault: 'tile' }
  Object.assign(draft, { allowReception: false, ...(former ?? views) })
}

/** A view that has gone can't be the first one; the terminal has none for "list". */
export function setViews(draft: DepartmentDraft, views: DepartmentViewType[]) {
  draft.departmentViews = views
  if (views.includes(draft.departmentViewDefault as DepartmentViewType)) return
  draft.departmentViewDefault = views.find((view) => view !== 'list') ?? ''
}

/** The list with its removed tiles, each at its former place. */
export function withRemovedTiles(stored: SettingsTile[], edited: SettingsTile[]): SettingsTile[] {
  const tiles = [...edited]
  for (const [place, tile] of stored.entries()) {
    if (!edited.some(({ id }) => id === tile.id)) tiles.splice(place, 0, tile)
  }
  return tiles
}

/** What goes out: a reception has neither tiles nor statuses, and a row without a choice is none. */
export function sentDepartment(draft: DepartmentDraft) {
  const { allowReception, legalEntities, printer, status, tiles } = draft
  return {
    ...draft,
    status: allowReception ? [] : status.map(statusRow),
    tiles: allowReception ? [] : tiles.map(tileRow),
    legalEntities: legalEntities.filter(Boolean),
    printer: { ...printer, ip: serviceAddress(printer.ip) },
  }
}

/** The server removes what the form doesn't name. Its fields have an order. */
export function departmentForm(draft: DepartmentDraft): FormData {
  const sent = sentDepartment(draft)
  const { id, name, photo, departmentViewDefault } = sent
  const form = formData(
    {
      ...(id && { id }),
      photo,
      departmentViewDefault,
      departmentName: name,
      ...(id && { name }),
      status: sent.status,
      tiles: sent.tiles,
      legalEntities: sent.legalEntities,
      ...Object.fromEntries(rights.map((right) => [right, Boolean(sent[right])])),
      allowReception: Boolean(sent.allowReception),
      isStatus: Boolean(sent.isStatus),
      departmentViews: sent.departmentViews,
      employees: sent.employees,
    },
    'null',
  )
  appendFormData(form, sent.printer, 'printer')
  return form
}

/** A server that numbers tiles, too, is told their new order, with the new ones in it. */
const tileRow = ({ _id, ...tile }: SettingsTile, index: number, tiles: SettingsTile[]) => ({
  ...tile,
  ...(tiles.some((one) => 'position' in one) && { position: index + 1 }),
})

const statusRow = ({ id, name }: DepartmentStatus, index: number) => ({
  position: index + 1,
  id,
  name,
})
