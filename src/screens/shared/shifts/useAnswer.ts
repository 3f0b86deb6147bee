import { shallowRef } from 'vue'

/**
 * A page of one answer. `load` belongs to the `SectionFrame` around what shows the answer: it waits,
 * and offers to try again after a failure.
 */
export function useAnswer<T>(ask: () => Promise<T>) {
  const answer = shallowRef<T>()
  const load = async () => void (answer.value = await ask())
  return { answer, load }
}
