/*
 * Ties the store's calls together so that a repeated attempt finds the program made before and
 * changes it.
 */
import { creatingOnce } from '@/core/creatingOnce'
import type { LoyaltyProgram } from './records'
import { useLoyaltyStore } from './store'

/** Makes a new program once, also when the first answer was lost on its way. */
export function programOnce(cafeId: number) {
  const store = useLoyaltyStore()
  // Taken when `programOnce` is called, so the list must be loaded by then: `find` would otherwise
  // take an older program of the same title for the new one.
  const known = new Set(store.loyaltyPrograms.map(({ id }) => id))

  return creatingOnce<LoyaltyProgram, number | undefined>({
    async create(program) {
      await store.create(cafeId, program)
      return undefined
    },
    async find({ title }) {
      await store.getState(cafeId)
      const isMade = (one: Partial<LoyaltyProgram>) =>
        !known.has(one.id) && one.title?.trim() === title.trim()
      return store.loyaltyPrograms.find(isMade)?.id
    },
    async change(id, program) {
      await store.update(cafeId, { ...program, id: id! })
      return id
    },
  })
}
