import { computed, inject, reactive, ref, shallowRef, type InjectionKey } from 'vue'
import type { EditorTile } from '@/domain/departments/hallSchema'
import { distance } from '@/domain/hall/geometry'
import { canStand, nearestForm, nearestPlace, placeNear } from '@/domain/hall/placement'
import type { Box, HallPlan, PlacedTile, Point, Shape, Size } from '@/domain/hall/records'
import { hallSize, newTileSize, withShape, withSize } from '@/domain/hall/resizing'

/** What the panel beside the hall shows. */
type PanelName = 'tiles' | 'tile' | 'settings' | 'help'

/** A plan while it is drawn. The page holds it, whatever becomes of the editor on the screen. */
export function makeHallEditor(plan: HallPlan, ofDepartment: readonly EditorTile[]) {
  const tiles = shallowRef(ofDepartment)
  // Each move of the pointer compares all things: they are replaced, never changed.
  const things = shallowRef<readonly PlacedTile[]>(plan.things)
  const size = shallowRef(plan.size)
  const displayOptions = reactive(plan.displayOptions)
  const idBehind = (all: readonly PlacedTile[]) => Math.max(-1, ...all.map(({ id }) => id)) + 1
  let nextId = idBehind(plan.things)

  const newShape = ref<Shape>('quad')
  const newSize = shallowRef<Size>({ width: 1, height: 1 })

  const panel = ref<PanelName>('tiles')
  const isPreview = ref(false)
  const selectedId = ref<number>()
  const selected = computed(() => things.value.find(({ id }) => id === selectedId.value))

  function select(thing?: PlacedTile) {
    selectedId.value = thing?.id
    panel.value = thing ? 'tile' : 'tiles'
  }

  /** Somebody else has changed the plan meanwhile; what is selected stays so. */
  function show(now: HallPlan, ofDepartment: readonly EditorTile[]) {
    const chosen = selected.value?.tile.id
    tiles.value = ofDepartment
    things.value = now.things
    size.value = now.size
    Object.assign(displayOptions, now.displayOptions)
    nextId = idBehind(now.things)
    if (chosen !== undefined) select(now.things.find(({ tile }) => tile.id === chosen))
  }

  const othersOf = ({ id }: PlacedTile) => things.value.filter((one) => one.id !== id)

  function change(thing: PlacedTile, { shape, position, size: sides }: Box) {
    const changed = { ...thing, shape, position, size: sides }
    things.value = things.value.map((one) => (one.id === thing.id ? changed : one))
  }

  /** The thing takes its new form whole or, without room for it, not at all. */
  function reshape(thing: PlacedTile, box: Box): boolean {
    const hasRoom = canStand(box, othersOf(thing), size.value)
    if (hasRoom) change(thing, box)
    return hasRoom
  }

  /** By a handle; `thing` is as it was when that was taken hold of. */
  function pull(thing: PlacedTile, wanted: Box) {
    change(thing, nearestForm(thing, wanted, othersOf(thing), size.value))
  }

  /** Tells whether the thing stands there, and not as near to it as it gets. */
  function move(thing: PlacedTile, target: Point): boolean {
    const position = nearestPlace(thing, target, othersOf(thing), size.value)
    change(thing, { ...thing, position })
    return distance(position, target) < 0.005
  }

  /** A tile of the list comes into the hall; on a taken place it stands beside it and is selected. */
  function place(tile: EditorTile, centre: Point): PlacedTile | undefined {
    const { width, height } = newSize.value
    const position = { x: centre.x - width / 2, y: centre.y - height / 2 }
    const box = { shape: newShape.value, position, size: newSize.value }
    const isFree = canStand(box, things.value, size.value)
    const found = isFree ? position : placeNear(box, things.value, size.value)
    if (!found) return undefined
    const thing = { ...box, position: found, id: nextId++, tile }
    things.value = [...things.value, thing]
    if (!isFree) select(thing)
    return thing
  }

  function remove(thing: PlacedTile) {
    if (thing.id === selectedId.value) select()
    things.value = othersOf(thing)
  }

  return {
    tiles,
    things,
    size,
    displayOptions,
    newShape,
    newSize,
    panel,
    isPreview,
    selected,
    select,
    show,
    move,
    pull,
    place,
    remove,
    resize: (thing: PlacedTile, wanted: Size) => reshape(thing, withSize(thing, wanted)),
    setShape: (thing: PlacedTile, shape: Shape) => reshape(thing, withShape(thing, shape)),
    setHallSize: (wanted: Size) => (size.value = hallSize(wanted, things.value)),
    setNewSize(wanted: Size) {
      newSize.value = newTileSize(newShape.value, wanted, newSize.value)
    },
    setNewShape(shape: Shape) {
      newShape.value = shape
      newSize.value = newTileSize(shape, newSize.value, newSize.value)
    },
    plan: (): HallPlan => ({ size: size.value, displayOptions, things: [...things.value] }),
  }
}

export type HallEditor = ReturnType<typeof makeHallEditor>
export const hallEditorKey: InjectionKey<HallEditor> = Symbol('hall editor')
export const useHallEditor = () => inject(hallEditorKey)!
