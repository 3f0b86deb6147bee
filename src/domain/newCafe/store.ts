import { defineStore } from 'pinia'
import { ref } from 'vue'
import { latest } from '@/core/http/latest'
import { sameValue } from '@/core/values'
import type { CafeSummary } from '@/domain/cafe/records'
import { getCafeList } from '@/domain/cafe/service'
import { makeNewCafeForm, newCafeBody, type NewCafeForm } from './records'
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

    /** What went out from this form, and the cafes that there were before. */
    let sent: NewCafeForm[] = []
    let before: CafeSummary[] = []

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
      sent = []
    }

    const getState = latest(service.getCafeNew, ({ type = [], userCompany = [] }) => {
      types.value = type
      legalEntities.value = userCompany
      // One that was removed meanwhile would stay chosen without being seen.
      const isThere = (id: number) => userCompany.some((one) => sameValue(one.id, id))
      cafe.value.legalEntityId = cafe.value.legalEntityId.map((id) => (isThere(id) ? id : 0))
    })

    const changeStep = (routeName: string | null) => void (currentStoreStep.value = routeName)

    /**
     * Founds the cafe once, however often it is asked to: an answer may have been lost after the
     * server had done it all, and only the list of cafes tells.
     */
    async function createNewCafe() {
      const cafes = await getCafeList()
      if (!sent.length) before = cafes
      const isOurs = (one: CafeSummary) =>
        !before.some(({ id }) => id === one.id) &&
        sent.some(
          ({ cafeName, internalName }) =>
            cafeName.trim() === one.cafeName.trim() && internalName.trim() === one.ltd.trim(),
        )
      if (cafes.some(isOurs)) return
      const body = newCafeBody(cafe.value)
      sent.push(body)
      await service.createCafeNew(body)
    }

    return {
      cafe,
      typedParts,
      types,
      legalEntities,
      currentStoreStep,
      begin,
      clearState,
      getState,
      changeStep,
      createNewCafe,
    }
  },
  { scope: 'user' },
)
