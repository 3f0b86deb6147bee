/*
 * Keeps five lists that one request fills together, and hands on the calls that change an entity.
 * `getEntityState` replaces all five from a single answer, while `searchByInn` returns its result
 * to the caller and leaves the lists alone. Creating, updating and removing are the service's own
 * functions and are given none of these refs, so the lists show a change only once they are loaded
 * again.
 */
import { defineStore } from 'pinia'
import { ref } from 'vue'
import { latest } from '@/core/http/latest'
import { withTitles } from '@/domain/infopanel/cafeList'
import { companyOf, type Company } from './companies'
import { makeLegalEntity, type EntityCafe, type EntityUser, type LegalEntity } from './records'
import * as service from './service'

/** The user's legal entities and what their card chooses from. */
export const useEntityStore = defineStore(
  'entity',
  () => {
    const legalEntities = ref<LegalEntity[]>([])
    const users = ref<EntityUser[]>([])
    const cafes = ref<EntityCafe[]>([])
    const taxForm = ref<service.TaxChoice[]>([])
    const taxRate = ref<service.TaxChoice[]>([])

    const getEntityState = latest(service.getInfo, (answer) => {
      // A list that the answer lacks becomes empty, so nothing of an earlier answer stays.
      legalEntities.value = (answer.legalEntities ?? []).map(makeLegalEntity)
      users.value = answer.users ?? []
      cafes.value = withTitles(answer.userCompany ?? [])
      taxForm.value = answer.taxForm ?? []
      taxRate.value = answer.taxRate ?? []
    })

    async function searchByInn(query: string): Promise<Company[]> {
      const { suggestions } = await service.searchByInn(query)
      return (suggestions ?? []).map(companyOf)
    }

    return {
      legalEntities,
      users,
      cafes,
      taxForm,
      taxRate,
      getEntityState,
      searchByInn,
      createEntity: service.createEntity,
      updateEntity: service.updateEntity,
      removeEntity: service.deleteEntity,
    }
  },
  { scope: 'user' },
)
