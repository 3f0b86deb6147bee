import { defineStore } from 'pinia'
import { ref } from 'vue'
import { latest } from '@/core/http/latest'
import { mergeChanges } from '@/core/mergeChanges'
import { sameValue } from '@/core/values'
import { useCafeStore } from '@/domain/cafe/store'
import { makeBracelet, type Bracelet } from './records'
import * as service from './service'

/** The bracelets of the open cafe. */
export const useNfcStore = defineStore(
  'nfc',
  () => {
    const bracelets = ref<Bracelet[]>([])

    /** All answers replace the same list: they share one order, and none outlives its cafe. */
    const take = latest(
      (_cafeId: number, request: () => Promise<Partial<Bracelet>[]>) => request(),
      (answer, cafeId) => {
        if (sameValue(cafeId, useCafeStore().cafe.id)) bracelets.value = answer.map(makeBracelet)
      },
    )

    const getNFCList = (cafeId: number) => take(cafeId, () => service.getList(cafeId))

    const createNFC = (cafeId: number, bracelet: Partial<Bracelet>) =>
      take(
        cafeId,
        // After a lost answer there is no list, but the bracelet is stored as it was sent.
        async () => (await service.create(cafeId, bracelet)) ?? [...bracelets.value, bracelet],
      )

    /** Only what was changed is: a colleague may have renamed it meanwhile. */
    function updateNFC(cafeId: number, bracelet: Partial<Bracelet>) {
      const own = (list: Partial<Bracelet>[]) =>
        makeBracelet(list.find(({ nfcUid }) => sameValue(nfcUid, bracelet.nfcUid)))
      const loaded = own(bracelets.value)
      return take(cafeId, async () => {
        const fresh = own(await service.getList(cafeId))
        return service.update(cafeId, mergeChanges(loaded, makeBracelet(bracelet), fresh))
      })
    }

    const deleteNFC = (cafeId: number, bracelet: Bracelet) =>
      take(cafeId, async () => {
        await service.remove(cafeId, bracelet)
        return bracelets.value.filter(({ nfcUid }) => nfcUid !== bracelet.nfcUid)
      })

    /** Takes over what the turnstiles know better; what was saved before a failure stays saved. */
    async function percoSync(cafeId: number) {
      const known = await service.getList(cafeId)
      const { cafeSettingsNfc } = useCafeStore().cafe
      const answer = await service.percoSync(cafeSettingsNfc, known)
      for (const bracelet of answer.toUpdateCRM ?? []) {
        await take(cafeId, () => service.update(cafeId, bracelet))
      }
      for (const bracelet of answer.toImportCRM ?? []) {
        await createNFC(cafeId, { ...bracelet, cafeId })
      }
    }

    return { bracelets, getNFCList, createNFC, updateNFC, deleteNFC, percoSync }
  },
  { scope: 'cafe' },
)
