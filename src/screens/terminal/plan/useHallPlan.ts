import { computed, shallowRef } from 'vue'
import { sameValue } from '@/core/values'
import type { EditorTile } from '@/domain/departments/hallSchema'
import { useHallSchemaStore } from '@/domain/departments/hallSchemaStore'
import { openPlan } from '@/domain/hall/savedPlan'
import { useTerminalStore } from '@/domain/terminal/store'
import type { Tile } from '@/domain/terminal/tiles'
import { hasSameContent } from '@/domain/terminal/unchanged'

/** Only what changes is drawn anew: an answer that brings the same leaves the plan as it is. */
const steady = <T>(read: () => T) =>
  computed<T>((former) => {
    const fresh = read()
    return former !== undefined && hasSameContent(former, fresh) ? former : fresh
  })

const editorTile = (tile: Tile): EditorTile => ({
  id: tile.id,
  type: tile.tileTypeId,
  number: tile.tileNumber,
  numberOfSeats: tile.seatsAmount,
  name: tile.value,
  employee: tile.employee,
  viewMeta: null,
})

/** The plan of a department's hall, as far as it is known; its tiles come with the floor's picture. */
export function useHallPlan(departmentId: number) {
  const terminal = useTerminalStore()
  const plans = useHallSchemaStore()

  /** The settings may know a tile that the terminal's picture hasn't got yet. */
  const inSettings = shallowRef<EditorTile[]>([])
  plans
    .loadingTilesByDepartmentId(terminal.cafeId, departmentId)
    .then((isTaken) => {
      if (isTaken) inSettings.value = plans.editorTilesList ?? []
    })
    .catch(() => {})

  const schema = steady(() => plans.getSchemaByDepartmentId(departmentId))
  const tiles = steady(() => {
    const known = terminal.departmentTiles.map(editorTile)
    const isKnown = ({ id }: EditorTile) => known.some((one) => sameValue(one.id, id))
    return [...known, ...inSettings.value.filter((tile) => !isKnown(tile))]
  })
  return computed(() => schema.value && openPlan(schema.value, tiles.value))
}
