import { computed, ref, watch } from 'vue'

/**
 * A field whose figure leads to another one, such as a per cent to rounded money. It keeps what was
 * typed until something else changes the outcome; then it shows the outcome itself.
 */
export function useTypedFigure(outcome: () => number) {
  const kept = ref<{ typed: number; outcome: number }>()

  watch(outcome, (now) => {
    if (kept.value?.outcome !== now) kept.value = undefined
  })

  return {
    shown: computed(() => kept.value?.typed ?? outcome()),
    /** To be called when the typed figure has taken its effect. */
    keep: (typed: number) => void (kept.value = { typed, outcome: outcome() }),
    release: () => void (kept.value = undefined),
  }
}
