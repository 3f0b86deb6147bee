import { computed, onScopeDispose, ref, shallowRef, watch } from 'vue'
import { latest } from '@/core/http/latest'
import { matchesText } from '@/core/values'
import { createDataSource, type DataSourceConfig } from '@/ui/table/dataSource'
import type { SelectOption } from './select'

/**
 * Options that a search narrows: of a given list at once, of a server's list by asking for its
 * first page a second after the last change.
 */
export function useOptions(
  given: () => readonly SelectOption[] | undefined,
  config: DataSourceConfig<SelectOption> | undefined,
) {
  const search = ref('')
  const loaded = shallowRef<SelectOption[]>([])
  /** Every option met so far: the chosen one keeps its name when a search leaves it out. */
  const known = shallowRef<SelectOption[]>([])
  const isLoading = ref(false)
  const source = config && createDataSource<SelectOption>(config)
  /** The first page of a search takes the place of the options before, whenever it comes. */
  let isFirst = true

  const loadPage = latest(
    () => source!.load({ query: search.value, ...config?.loadExtraParams }),
    (page) => {
      loaded.value = isFirst ? page.items : [...loaded.value, ...page.items]
      isFirst = false
      const isNew = ({ value }: SelectOption) => !known.value.some((one) => one.value === value)
      known.value = [...known.value, ...page.items.filter(isNew)]
    },
  )

  async function load() {
    isLoading.value = true
    try {
      if (await loadPage()) isLoading.value = false
    } catch {
      // The request layer has said so; the options stay as they were.
      isLoading.value = false
    }
  }

  let waiting: ReturnType<typeof setTimeout> | undefined
  watch(search, () => {
    if (!source) return
    isLoading.value = true
    isFirst = true
    source.reset()
    loadPage.drop()
    clearTimeout(waiting)
    waiting = setTimeout(load, 1000)
  })
  onScopeDispose(() => clearTimeout(waiting))

  return {
    search,
    isLoading,
    options: computed(() =>
      source ? loaded.value : (given() ?? []).filter(({ name }) => matchesText(name, search.value)),
    ),
    allOptions: computed(() => (source ? known.value : given())),
    onOpen: () => void (source && !loaded.value.length && load()),
    loadMore: () => void (source && !isLoading.value && load()),
  }
}
