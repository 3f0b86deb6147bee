import { shallowRef } from 'vue'
import { notify } from '@/core/device/notify'
import { round } from '@/core/format/numbers'
import { quantity } from '@/core/format/quantity'
import { HttpFailure, isRefusal } from '@/core/http/exchange'
import { tellFailure } from '@/core/http/http'
import { useMessages } from '@/core/i18n/messages'
import { isEqual } from '@/core/mergeChanges'
import { sure } from '@/core/sure'
import { copyOf } from '@/core/records'
import { tileTitle } from '@/domain/departments/departments'
import type { EditorTile } from '@/domain/departments/hallSchema'
import { useHallSchemaStore } from '@/domain/departments/hallSchemaStore'
import { mergePlans, type PlanClash } from '@/domain/hall/mergePlans'
import type { Box, HallPlan, Size } from '@/domain/hall/records'
import { openPlan, savedPlan } from '@/domain/hall/savedPlan'
import { makeHallEditor, type HallEditor } from './hallEditor'
import { hallEditorMessages } from './messages'

/**
 * A department's plan while it is drawn. It is saved whole, so it is read again before, and only
 * what was drawn is laid over it. What two people have drawn differently isn't sent: the user is
 * told, and the next save sends his.
 */
export function useDrawing(cafeId: number, departmentId: number) {
  const { t } = useMessages(hallEditorMessages)
  const store = useHallSchemaStore()
  /** Held here, the drawing outlives a window that is too narrow for its editor. */
  const editor = shallowRef<HallEditor>()
  /** The plan as the server holds it; a new one begins with an empty hall. */
  let stored: HallPlan
  let isStored = false
  /** What was sent without an answer: it may have arrived. */
  let lost: HallPlan | undefined

  const drawing = (): HallPlan => copyOf(editor.value!.plan())
  const isSame = (a: HallPlan, b: HallPlan) => isEqual(savedPlan(a), savedPlan(b))

  async function read() {
    const [schema] = await Promise.all([
      store.loadingSchemaByDepartmentId(cafeId, departmentId),
      store.loadingTilesByDepartmentId(cafeId, departmentId),
    ])
    const tiles = store.editorTilesList ?? []
    return { isThere: schema !== null, tiles, plan: openPlan(schema, tiles) }
  }

  async function load() {
    // Whoever comes back goes on drawing; what others have drawn meanwhile comes with the save.
    if (editor.value) return
    const { isThere, tiles, plan } = await read()
    editor.value = makeHallEditor(plan, tiles)
    stored = drawing()
    isStored = isThere
  }

  /** Lays the drawing over what others have saved; resolves with whether that can be sent. */
  async function takeOthersChanges(): Promise<boolean> {
    const { isThere, tiles, plan: theirs } = await read()
    const before = lost && isSame(lost, theirs) ? lost : stored
    const isGone = isStored && !isThere
    stored = theirs
    isStored = isThere
    if (isGone) {
      notify.danger(t('planGone'), 10_000)
      return false
    }
    if (isSame(before, theirs)) return true
    const { plan, clashes, crowded } = mergePlans(before, drawing(), theirs)
    editor.value!.show(plan, tiles)
    for (const clash of clashes) tell(clash)
    for (const { tile } of crowded) notify.danger(t('crowded', { name: nameOf(tile) }), 10_000)
    return !clashes.length && !crowded.length
  }

  function tell(clash: PlanClash) {
    const [name, value] =
      'hall' in clash
        ? [t('hallSize'), sizeText(clash.hall)]
        : [nameOf(clash.tile), clash.place ? placeText(clash.place) : t('notPlaced')]
    notify.danger(t('clashNamed', { name, value }), 10_000)
  }

  const nameOf = ({ type, name, number, employee }: EditorTile) =>
    tileTitle({ tileTypeId: type, value: name, employee }) || String(number)
  const metres = (length: number) => quantity(round(length))
  const sizeText = ({ width, height }: Size) => `${metres(width)} × ${metres(height)} ${t('metre')}`
  const placeText = ({ position: { x, y }, size }: Box) =>
    `X ${metres(x)}, Y ${metres(y)}, ${sizeText(size)}`

  return {
    editor,
    load,
    isNew: () => !isStored,
    isChanged: () => Boolean(editor.value) && !isSame(drawing(), stored),
    /** Resolves with whether it was saved; a failure rejects, and the drawing stays. */
    async save(): Promise<boolean> {
      if (!(await takeOthersChanges())) return false
      const sent = drawing()
      try {
        await sure(
          () => store.saveSchema(cafeId, departmentId, savedPlan(sent)),
          async () => isSame(sent, (await read()).plan) || undefined,
        )
      } catch (failure) {
        lost = isRefusal(failure) ? undefined : sent
        if (failure instanceof HttpFailure) tellFailure(failure)
        throw failure
      }
      lost = undefined
      stored = sent
      return true
    },
  }
}
