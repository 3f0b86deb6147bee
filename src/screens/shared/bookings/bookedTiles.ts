import { sameValue } from '@/core/values'
import { useCafeStore } from '@/domain/cafe/store'
import { tileTitle } from '@/domain/departments/departments'
import { useDepartmentsStore } from '@/domain/departments/store'
import { useTerminalStore } from '@/domain/terminal/store'
import { makeTile } from '@/domain/terminal/tiles'

export interface BookedTile {
  title: string
  number: number
}

/** A tile of the open terminal, whatever its department. */
export const tileOnFloor = (tileId: number | null) =>
  useTerminalStore()
    .departmentOfTile(tileId ?? 0)
    ?.tiles.find(({ id }) => sameValue(id, tileId))

/**
 * Finds the tile of a booking, whatever its department. Where no terminal is open, as in the office,
 * the cafe's settings know it; they are read once.
 */
export function useBookedTiles() {
  const settings = useDepartmentsStore()
  const isTerminalOpen = useTerminalStore().departments.length > 0
  if (!isTerminalOpen && !settings.departments.length) {
    // The notice says what went wrong; the rows do without their tables.
    settings.getDep(useCafeStore().cafe.id).catch((failure: unknown) => console.warn(failure))
  }

  function fromSettings(tileId: number): BookedTile | undefined {
    const tiles = settings.departments.flatMap((department) => department.tiles ?? [])
    const tile = tiles.find(({ id }) => sameValue(id, tileId))
    if (!tile) return undefined
    const person = settings.employees.find(({ id }) => sameValue(id, tile.userId))
    const employee = person && { firstName: person.first_name, lastName: person.last_name }
    return { title: tileTitle({ ...tile, employee }), number: tile.tileNumber }
  }

  return (tileId: number | null): BookedTile | undefined => {
    if (!tileId) return undefined
    if (!isTerminalOpen) return fromSettings(tileId)
    const tile = tileOnFloor(tileId)
    return tile && { title: tileTitle(makeTile(tile)), number: tile.tileNumber ?? 0 }
  }
}
