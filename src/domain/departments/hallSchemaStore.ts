/*
 * Keeps the hall plans of a cafe and, apart from them, the tiles that can be placed on one
 * department's plan. Plans that are loaded, saved or removed all pass through setSchemes, which
 * replaces the entries of the departments it is given and leaves the others alone. Departments
 * without a plan get no entry, so reading one gives null just as for a department that was never
 * loaded.
 */
import { defineStore } from 'pinia'
import { ref } from 'vue'
import { latest } from '@/core/http/latest'
import { sameValue } from '@/core/values'
import { editorTiles, type DepartmentSchema, type EditorTile, type HallSchema } from './hallSchema'
import * as service from './service'

/** The plans of the open cafe's halls. */
export const useHallSchemaStore = defineStore(
  'hallSchema',
  () => {
    /** Tiles of the department that was loaded last. */
    const editorTilesList = ref<EditorTile[] | null>(null)
    /** Every plan known so far. */
    const schemes = ref<DepartmentSchema[]>([])

    const getSchemaByDepartmentId = (departmentId: unknown) =>
      schemes.value.find((one) => sameValue(one.departmentId, departmentId))?.schema ?? null

    // With 1 and 3 known, an answer of 3 with a null plan leaves 1 alone. A department that the
    // answers don't mention keeps its plan.
    function setSchemes(answers: DepartmentSchema[]) {
      const others = schemes.value.filter(
        (known) => !answers.some((one) => sameValue(one.departmentId, known.departmentId)),
      )
      schemes.value = [...others, ...answers.filter(({ schema }) => schema)]
    }

    function take(answer: DepartmentSchema) {
      setSchemes([answer])
      return answer.schema
    }

    const loadingTilesByDepartmentId = latest(service.getTiles, (answer) => {
      editorTilesList.value = editorTiles(answer)
    })

    // The plans come back in the order of the answer, nulls included, but without their
    // departments' ids.
    async function loadingSchemes(cafeId: number) {
      const answers = await service.getSchemes(cafeId)
      setSchemes(answers)
      return answers.map(({ schema }) => schema)
    }

    const loadingSchemaByDepartmentId = async (cafeId: number, departmentId: number) =>
      take(await service.getSchema(cafeId, departmentId))

    // What is kept is the plan that the server answers with, not the one passed in.
    const saveSchema = async (cafeId: number, departmentId: number, schema: HallSchema) =>
      take(await service.saveSchema(cafeId, departmentId, schema))

    // The entry goes after the server has agreed; if the request fails, the plan stays known.
    async function deleteSchema(cafeId: number, departmentId: number) {
      await service.deleteSchema(cafeId, departmentId)
      setSchemes([{ departmentId, schema: null }])
    }

    return {
      editorTilesList,
      schemes,
      getSchemaByDepartmentId,
      setSchemes,
      loadingTilesByDepartmentId,
      loadingSchemes,
      loadingSchemaByDepartmentId,
      saveSchema,
      deleteSchema,
    }
  },
  { scope: 'cafe' },
)
