import { computed, nextTick, onScopeDispose, ref, shallowRef } from 'vue'
import { sameValue } from '@/core/values'
import { createDataSource, type DataSourceConfig } from './dataSource'

interface RemoteRowsOptions {
  config: () => DataSourceConfig | undefined
  params: () => Record<string, unknown>
  hasRoom: () => boolean
  keyOf: (record: object) => unknown
}

/**
 * The records of a server's list. Each start begins a new run with one load under way at most;
 * an answer of an earlier run is dropped, so pages come in order and none comes twice.
 */
export function useRemoteRows({ config, params, hasRoom, keyOf }: RemoteRowsOptions) {
  const records = shallowRef<object[]>([])
  const pending = ref(false)
  const hasFailed = ref(false)
  let source: ReturnType<typeof createDataSource<object>> | undefined
  let run = 0
  /** The run's first page takes the place of all rows. */
  const isFirst = ref(true)

  const find = (key: unknown) => records.value.findIndex((one) => sameValue(keyOf(one), key))
  /** A record that has moved down since comes again with the next page. */
  const isNew = (record: object) => keyOf(record) === undefined || find(keyOf(record)) < 0

  async function loadPage(): Promise<void> {
    const mine = run
    const from = source
    if (!from) return
    pending.value = true
    hasFailed.value = false
    try {
      const page = await from.load({ ...params() })
      if (mine !== run) return
      records.value = isFirst.value ? page.items : [...records.value, ...page.items.filter(isNew)]
      isFirst.value = false
      pending.value = false
      await nextTick()
      if (mine === run) await fill()
    } catch (error) {
      // The rows stay, and the next scroll tries again.
      if (mine === run) {
        pending.value = false
        hasFailed.value = true
      }
      console.warn(error)
    }
  }

  /**
   * What lies below an area that isn't full can't be scrolled to. It stays so when the area grows,
   * and when a page has lost its records to the screen's own choice.
   */
  async function fill(): Promise<void> {
    if (!pending.value && !hasFailed.value && source?.hasMore() && hasRoom()) await loadPage()
  }

  /** From the first page on, with the configuration as it is now; `atLeast` so many records. */
  async function start(atLeast = 0): Promise<void> {
    run++
    const given = config()
    source = given && createDataSource<object>(given as DataSourceConfig<object>)
    isFirst.value = true
    await loadPage()
    const mine = run
    while (mine === run && !hasFailed.value && records.value.length < atLeast && source?.hasMore())
      await loadPage()
  }

  function loadMore(): void {
    if (!pending.value && source && !source.hasEnded()) void loadPage()
  }

  onScopeDispose(() => run++)

  return {
    records,
    pending,
    hasFailed,
    /** The rows belong to what was asked for before. */
    isStale: computed(
      () => isFirst.value && (pending.value || hasFailed.value) && records.value.length > 0,
    ),
    start,
    loadMore,
    /** Puts records in the place of one; none takes it out, and the next page begins one earlier. */
    replace(key: unknown, ...others: object[]) {
      const index = find(key)
      if (index < 0) return
      records.value = records.value.toSpliced(index, 1, ...others)
      source?.move(others.length - 1)
    },
    add(record: object, isAtTop = false) {
      if (!isNew(record)) return
      records.value = isAtTop ? [record, ...records.value] : [...records.value, record]
      source?.move(1)
    },
    clear() {
      records.value = []
    },
    /** What was asked for before belongs to nothing shown any more. */
    drop() {
      run++
      isFirst.value = true
      pending.value = true
    },
  }
}
