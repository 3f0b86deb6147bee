import { useDebounceFn } from '@vueuse/core'
import { ref, watch } from 'vue'
import { bus } from '@/core/bus'

/** The text in a table's search field, and the one that its rows follow half a second later. */
export function useTableSearch(
  initial: string,
  /** As a step back has found it. */
  typed: string,
  onTyping: () => void,
  onSearch: (text: string) => void,
) {
  const search = ref(typed)
  const appliedSearch = ref(initial)

  const apply = useDebounceFn((text: string) => {
    appliedSearch.value = text
    onSearch(text)
  }, 500)
  watch(search, (text) => {
    onTyping()
    void apply(text)
  })

  return {
    search,
    appliedSearch,
    setSearch(text: string) {
      search.value = text
      // On phones the field is folded away.
      bus.emit('OPEN_SEARCH')
    },
  }
}
