/*
 * Holds the departments of a cafe together with the lists that their settings choose from, all
 * filled by one request. A page takes a draft from draftWith and hands it to createDep or
 * updateDep, which put views and staff in order before the service sends them. getDep has to come
 * first: staff is picked from the loaded list, so with an empty one nobody would go out.
 */
import { defineStore } from 'pinia'
import { ref } from 'vue'
import { latest } from '@/core/http/latest'
import { sameValue } from '@/core/values'
import { draftOf, type DepartmentDraft } from './editing'
import * as service from './service'

/** The departments of the open cafe, as its settings edit them, and what they can be made of. */
export const useDepartmentsStore = defineStore(
  'departments',
  () => {
    // Kept as the server sent them, with members possibly missing; draftOf completes a department
    // when it is edited.
    const departments = ref<service.DepartmentsAnswer['department']>([])
    const employees = ref<service.DepartmentEmployee[]>([])
    const legalEntities = ref<service.DepartmentsAnswer['legalEntities']>([])
    const tileTypes = ref<service.DepartmentsAnswer['tileTypes']>([])
    const departmentViews = ref<service.DepartmentsAnswer['departmentViews']>([])

    // One answer replaces all five lists, and one that it lacks becomes empty rather than keeping
    // its old rows.
    const getDep = latest(service.getDepartments, (answer) => {
      departments.value = answer.department ?? []
      employees.value = answer.employees ?? []
      legalEntities.value = answer.legalEntities ?? []
      tileTypes.value = answer.tileTypes ?? []
      departmentViews.value = answer.departmentViews ?? []
    })

    /** A copy to edit. */
    function draftWith(id: unknown): DepartmentDraft | undefined {
      const department = departments.value.find((one) => sameValue(one.id, id))
      return department && draftOf(department)
    }

    /** Views and staff go out in the order of the cafe's lists; that of views may not name the plan. */
    const inOrder = (draft: DepartmentDraft): DepartmentDraft => ({
      ...draft,
      departmentViews: [
        ...new Set([...departmentViews.value.map(({ id }) => id), ...draft.departmentViews]),
      ].filter((id) => draft.departmentViews.includes(id)),
      employees: employees.value.map(({ id }) => id).filter((id) => draft.employees.includes(id)),
    })

    // With the cafe's views "tile" and "list", a draft of "calendar", "list", "tile" goes out as
    // "tile", "list", "calendar": a view that the cafe doesn't name is kept at the end. An
    // employee whom it doesn't name is left out.
    const createDep = (cafeId: number, draft: DepartmentDraft) =>
      service.createDepartment(cafeId, inOrder(draft))

    // The departments held here don't change with it; getDep brings the new state.
    const updateDep = (cafeId: number, draft: DepartmentDraft) =>
      service.updateDepartment(cafeId, inOrder(draft))

    // The row goes once the server has agreed, so a failed request leaves the list as it was.
    async function deleteDep(cafeId: number, id: number) {
      await service.deleteDepartment(cafeId, id)
      departments.value = departments.value.filter((one) => !sameValue(one.id, id))
    }

    return {
      departments,
      employees,
      legalEntities,
      tileTypes,
      departmentViews,
      getDep,
      draftWith,
      createDep,
      updateDep,
      deleteDep,
    }
  },
  { scope: 'cafe' },
)
