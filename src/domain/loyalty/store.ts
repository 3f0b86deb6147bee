/*
 * Keeps the cafe's loyalty programs together with the folders and positions that came in the same
 * answer. Loading replaces all three lists. Changes go to the server first and reach the list only
 * once it has agreed, so a failed update or removal leaves the list as it was. A creation doesn't
 * touch the list, so a load has to follow it.
 */
import { defineStore } from 'pinia'
import { ref, shallowRef } from 'vue'
import { latest } from '@/core/http/latest'
import { asMeant } from '@/core/records'
import { sameValue } from '@/core/values'
import type { PriceListFolder, PriceListPosition } from '@/domain/menu/menuNodes'
import { loyaltyProgramBody, makeLoyaltyProgram, type LoyaltyProgram } from './records'
import * as service from './service'

/** The loyalty programs of the open cafe, and the price list that they may leave out parts of. */
export const useLoyaltyStore = defineStore(
  'cafeLoyalty',
  () => {
    const loyaltyPrograms = ref<Partial<LoyaltyProgram>[]>([])
    // Shallow, as the price list is only ever replaced as a whole here; a change within a record
    // wouldn't be noticed.
    const menuFolder = shallowRef<PriceListFolder[]>([])
    const menuPosition = shallowRef<PriceListPosition[]>([])

    const getState = latest(service.getLoyalty, (answer) => {
      loyaltyPrograms.value = (answer.loyaltyPrograms ?? []).map((one) =>
        asMeant(one, { isSystem: false, default: 0 }),
      )
      menuFolder.value = answer.menuFolder ?? []
      menuPosition.value = answer.menuPosition ?? []
    })

    /** A copy to work on. */
    function getById(id: unknown): LoyaltyProgram | undefined {
      const found = loyaltyPrograms.value.find((one) => sameValue(one.id, id))
      return found && makeLoyaltyProgram(found)
    }

    /** The answer doesn't tell the new program's id: it comes with the next load. */
    const create = (cafeId: number, program: LoyaltyProgram) =>
      service.createProgram(cafeId, loyaltyProgramBody(program))

    async function update(cafeId: number, program: LoyaltyProgram) {
      // The body that was sent is also what goes into the list, with its steps sorted and the
      // empty rows gone, so both sides hold the same.
      const sent = loyaltyProgramBody(program)
      await service.updateProgram(cafeId, sent)
      loyaltyPrograms.value = loyaltyPrograms.value.map((one) =>
        sameValue(one.id, sent.id) ? sent : one,
      )
    }

    async function remove(cafeId: number, id: number) {
      await service.removeProgram(cafeId, id)
      loyaltyPrograms.value = loyaltyPrograms.value.filter((one) => !sameValue(one.id, id))
    }

    async function setDefault(cafeId: number, id: number) {
      try {
        await service.setDefault(cafeId, id)
      } catch (failure) {
        // It may have been done all the same.
        await getState(cafeId).catch(console.warn)
        // The first failure goes on to the caller even if the reload worked. A reload that fails
        // is only logged, so it can't take its place.
        throw failure
      }
      // The others lose the mark in the same pass: with 5 and 7 in the list, choosing 7 gives them
      // 0 and 1.
      loyaltyPrograms.value = loyaltyPrograms.value.map((one) => ({
        ...one,
        default: sameValue(one.id, id) ? 1 : 0,
      }))
    }

    return {
      loyaltyPrograms,
      menuFolder,
      menuPosition,
      getState,
      getById,
      create,
      update,
      remove,
      setDefault,
    }
  },
  { scope: 'cafe' },
)
