import { defineStore } from 'pinia'
import { ref } from 'vue'
import { notify } from '@/core/device/notify'
import { ApplicationError, logged } from '@/core/errors'
import { latest } from '@/core/http/latest'
import { useMessages } from '@/core/i18n/messages'
import type { Catalogue } from '@/core/i18n/translator'
import { makeRole, type Role } from './records'
import * as service from './service'

const texts = {
  roleWithoutCafe: [
    'Неизвестно, в какой организации эта должность',
    'It is unknown which cafe this job belongs to',
  ],
} satisfies Catalogue

/** A stored role is addressed by its cafe; without one it would go to another's. */
function cafeIdOf({ cafe, cafeId }: Role): number {
  const id = cafe.id || cafeId
  if (id) return id
  const text = useMessages(texts).t('roleWithoutCafe')
  notify.danger(text)
  throw new ApplicationError(text)
}

/** The roles of all cafes in which the user may see them. */
export const useRolesStore = defineStore(
  'jobs',
  () => {
    const items = ref<Role[]>([])
    const cafes = ref<service.RoleCafe[]>([])

    const getState = logged(
      latest(service.getRoles, (answer) => {
        items.value = (answer.roles ?? []).flat().map(makeRole)
        cafes.value = answer.cafes ?? []
      }),
    )

    /** One cafe's roles, with all rights that there are and the price list that pay refers to. */
    const getJobDetail = logged(service.getCafeRoles)

    const jobCreate = logged((role: Role) => service.createRole(role.cafeId, role))
    const jobUpdate = logged((role: Role) => service.updateRole(cafeIdOf(role), role))
    const jobRemove = logged((role: Role) => service.removeRole(cafeIdOf(role), role.id))

    return { items, cafes, getState, getJobDetail, jobCreate, jobUpdate, jobRemove }
  },
  { scope: 'user' },
)
