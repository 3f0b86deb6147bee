import { defineStore } from 'pinia'
import { ref } from 'vue'
import { latest } from '@/core/http/latest'
import { isEqual } from '@/core/mergeChanges'
import { copyOf } from '@/core/records'
import { sameValue } from '@/core/values'
import { makeNewCafeForm, newCafeBody } from './records'
import * as service from './service'

/** The cafe that is being founded. */
export const useNewCafeStore = defineStore(
  'cafeNew',
  () => {
    const cafe = ref(makeNewCafeForm())
    /** The form before anything was entered. */
    let begun = makeNewCafeForm()
    /** Parts of the address that the register lacks; they stay open when a step is gone back. */
    const typedParts = ref<readonly ('postalCode' | 'region' | 'city' | 'street' | 'house')[]>()
    const types = ref<service.Choice[]>([])
    const legalEntities = ref<service.Choice[]>([])
    /** The wizard's page that waits while the user creates a legal entity. */
    const currentStoreStep = ref<string | null>(null)

    /** Whoever comes back from a legal entity finds what was entered; everybody else begins anew. */
    function begin() {
      if (currentStoreStep.value === null) clearState()
      currentStoreStep.value = null
    }

    function clearState() {
      cafe.value = makeNewCafeForm()
      begun = makeNewCafeForm()
      typedParts.value = undefined
      types.value = []
      legalEntities.value = []
      currentStoreStep.value = null
    }

    const getState = latest(service.getCafeNew, (answer) => {
      const userCompany = answer.userCompany ?? []
      const isIn = (list: readonly service.Choice[]) => (id: number) =>
        list.some((one) => sameValue(one.id, id))
      const added = userCompany.filter(({ id }) => !isIn(legalEntities.value)(id))
      types.value = answer.type ?? []
      legalEntities.value = userCompany
      // One that was removed meanwhile would stay chosen without being seen.
      const ids = cafe.value.legalEntityId.map((id) => (isIn(userCompany)(id) ? id : 0))
      const wasChanged = isChanged()
      cafe.value.legalEntityId = withOnly(added, ids)
      if (!wasChanged) begun = copyOf(cafe.value)
    })

    /** The only legal entity there is, or the one that was just made for the cafe, is meant. */
    function withOnly([only, another]: readonly service.Choice[], ids: number[]): number[] {
      if (!only || another || ids.includes(only.id) || !ids.includes(0)) return ids
      return ids.with(ids.indexOf(0), only.id)
    }

    const isChanged = () => !isEqual(copyOf(cafe.value), begun)

    const changeStep = (routeName: string | null) => void (currentStoreStep.value = routeName)

    const createNewCafe = () => service.createCafeNew(newCafeBody(cafe.value))

    return {
      cafe,
      typedParts,
      types,
      legalEntities,
      currentStoreStep,
      begin,
      clearState,
      isChanged,
      getState,
      changeStep,
      createNewCafe,
    }
  },
  { scope: 'user' },
)
