import { shallowRef } from 'vue'

/** An answer that is asked for once: there is none before it comes, nor after a failure. */
export function useAnswer<T>(asked: Promise<T>) {
  const answer = shallowRef<T>()
  asked.then(
    (value) => (answer.value = value),
    // The request layer has shown the notice.
    () => {},
  )
  return answer
}
