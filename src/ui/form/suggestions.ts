import { onScopeDispose, ref, watch } from 'vue'

export interface Suggestion {
  /** Shown in the list. */
  value: string
  /** Put into the field when it is chosen. */
  unrestricted_value: string
  data?: unknown
}

export type SuggestionSource =
  readonly Suggestion[] | ((text: string) => readonly Suggestion[] | Promise<readonly Suggestion[]>)

/**
 * Suggestions for a text that someone types: asked for after a pause, one request at a time. The
 * text that stands when a request ends is asked for if it has changed since.
 */
export function useSuggestions(
  text: () => string,
  source: () => SuggestionSource | undefined,
  wait: () => number,
) {
  const suggestions = ref<readonly Suggestion[]>([])
  let timer: ReturnType<typeof setTimeout> | undefined
  let isAsking = false

  async function ask() {
    const asked = text()
    const from = source()
    if (isAsking || !asked || !from) return
    isAsking = true
    clearTimeout(timer)
    try {
      const answer = typeof from === 'function' ? await from(asked) : from
      if (asked === text()) suggestions.value = answer.slice(0, 5)
    } catch {
      // The request layer has said so; the typed text stands without suggestions.
      if (asked === text()) suggestions.value = []
    }
    isAsking = false
    if (asked !== text()) void ask()
  }

  watch(text, (now) => {
    clearTimeout(timer)
    if (!now) suggestions.value = []
    else timer = setTimeout(ask, wait())
  })
  onScopeDispose(() => clearTimeout(timer))

  return { suggestions }
}
