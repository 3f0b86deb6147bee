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
      typedParts.value = undefined
      types.value = []
      legalEntities.value = []
      currentStoreStep.value = null
    }

    const getState = latest(service.getCafeNew, ({ type = [], userCompany = [] }) => {
      types.value = type
      legalEntities.value = userCompany
      // One that was removed meanwhile would stay chosen without being seen.
      const isThere = (id: number) => userCompany.some((one) => sameValue(one.id, id))
      cafe.value.legalEntityId = cafe.value.legalEntityId.map((id) => (isThere(id) ? id : 0))
    })

    const isChanged = () => !isEqual(copyOf(cafe.value), makeNewCafeForm())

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
