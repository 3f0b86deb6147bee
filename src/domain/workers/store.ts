/*
 * Keeps the staff lists that pages share and passes changes on to the service. One answer to
 * getList fills people, cafes and rights together, while fetchCafeList fills the grouped cafes
 * separately. Inviting, changing rights and removing a job leave these lists as they are, so they
 * show the result only after getList has run again.
 */
import { defineStore } from 'pinia'
import { ref } from 'vue'
import { logged } from '@/core/errors'
import { latest } from '@/core/http/latest'
import type { JobRole } from '@/core/session/records'
import { sameValue } from '@/core/values'
import type { CafeSummary } from '@/domain/cafe/records'
import { getCafeList } from '@/domain/cafe/service'
import type { RightRecord } from '@/domain/roles/rights'
import { workerOf, type WorkerCafe, type WorkerProfile } from './records'
import * as service from './service'

/** The people of all cafes in which the user may see them. */
export const useWorkersStore = defineStore(
  'workers',
  () => {
    const items = ref<WorkerProfile[]>([])
    const cafes = ref<WorkerCafe[]>([])
    const permissions = ref<RightRecord[]>([])
    /** The user's cafes with the names by which his organisation groups them. */
    const allCafeList = ref<CafeSummary[]>([])

    const getList = logged(
      latest(service.getEmployees, (answer) => {
        // A part that is missing from the answer empties its list; nothing of the former answer
        // stays.
        items.value = (answer.employees ?? []).map(workerOf)
        cafes.value = (answer.cafes ?? []).map(({ cafe, roles, departments }) => ({
          id: cafe.id,
          name: cafe.name,
          jobs: roles ?? [],
          departments: departments ?? [],
        }))
        permissions.value = answer.permissions ?? []
      }),
    )

    const fetchCafeList = logged(
      latest(getCafeList, (answer) => {
        allCafeList.value = answer
      }),
    )

    // workerOf makes the userId a worker's id, so this looks up by user. Gives undefined before
    // the list has come.
    const workerWith = (id: unknown) => items.value.find((worker) => sameValue(worker.id, id))
    const cafeWith = (id: unknown) => cafes.value.find((cafe) => sameValue(cafe.id, id))

    const fetchInvite = logged(service.invite)
    const updateJobPermissions = logged(service.updateJobPermissions)
    // The worker's id can go out as the userId because workerOf has set one from the other.
    const fetchRemoveJob = logged(({ worker, job }: { worker: WorkerProfile; job: JobRole }) =>
      service.removeJob(job.cafe.id, worker.id),
    )

    return {
      items,
      cafes,
      permissions,
      allCafeList,
      getList,
      fetchCafeList,
      workerWith,
      cafeWith,
      fetchInvite,
      updateJobPermissions,
      fetchRemoveJob,
    }
  },
  { scope: 'user' },
)
