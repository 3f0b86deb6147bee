import { asMeant } from '@/core/records'
import type { TileType } from './editing'

/** A hall's plan; only its editor and its views look inside. */
export interface HallSchema {
  version: number
  settings?: unknown
  displayOptions?: unknown
  entities?: unknown
}

export interface DepartmentSchema {
  departmentId: number
  /** null: the department has no plan. */
  schema: HallSchema | null
}

interface EditorTileEmployee {
  id: number
  firstName: string
  lastName: string
  avatar: string
}

/** A tile that can be placed on its department's plan. */
export interface EditorTile {
  id: number
  type: TileType
  number: number
  numberOfSeats: number
  name: string
  employee: EditorTileEmployee | null
  /** What a view hangs on the tile, such as its state on the terminal. */
  viewMeta: unknown
}

export interface TilesAnswer {
  tiles: {
    id: number
    tileTypeId: TileType
    tileNumber: number
    seatsAmount: number
    value: string
    userId: number | null
    employee?: EditorTileEmployee | null
  }[]
  employees: { id: number; first_name: string; last_name: string; avatar: string }[]
}

export function editorTiles(answer: TilesAnswer): EditorTile[] {
  const { tiles, employees } = asMeant(answer, { tiles: [], employees: [] })
  function employeeOf({ userId, employee }: TilesAnswer['tiles'][number]) {
    if (!userId) return null
    const known = employees.find(({ id }) => id === userId)
    // Whoever has left the cafe is told by the tile alone.
    if (!known) return employee ?? null
    const { id, first_name: firstName, last_name: lastName, avatar } = known
    return { id, firstName, lastName, avatar }
  }
  return tiles.map((tile) => ({
    id: tile.id,
    type: tile.tileTypeId,
    number: tile.tileNumber,
    numberOfSeats: tile.seatsAmount,
    name: tile.value,
    employee: employeeOf(tile),
    viewMeta: null,
  }))
}
