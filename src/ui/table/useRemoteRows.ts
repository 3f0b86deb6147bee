import { nextTick, onScopeDispose, ref, shallowRef } from 'vue'
import { createDataSource, type DataSourceConfig } from './dataSource'

/**
 * The records of a server's list. Each start begins a new run with one load under way at most;
 * an answer of an earlier run is dropped, so pages come in order and none comes twice.
 */
export function useRemoteRows(
  config: () => DataSourceConfig | undefined,
  params: () => Record<string, unknown>,
  hasRoom: () => boolean,
) {
  const records = shallowRef<object[]>([])
  const pending = ref(false)
  let source: ReturnType<typeof createDataSource<object>> | undefined
  let run = 0

  async function loadPage(isFirst: boolean): Promise<void> {
    const mine = run
    const from = source
    if (!from) return
    pending.value = true
    try {
      const page = await from.load({ ...params() })
      if (mine !== run) return
      records.value = isFirst ? page.items : [...records.value, ...page.items]
      pending.value = false
      await nextTick()
      // What lies below an area that isn't full can't be scrolled to.
      if (mine === run && page.items.length && !from.hasEnded() && hasRoom()) await loadPage(false)
    } catch (error) {
      // The rows stay, and the next scroll tries again.
      if (mine === run) pending.value = false
      console.warn(error)
    }
  }

  /** From the first page on, with the configuration as it is now. */
  function start(): Promise<void> {
    run++
    const given = config()
    source = given && createDataSource<object>(given as DataSourceConfig<object>)
    return loadPage(true)
  }

  function loadMore(): void {
    if (!pending.value && source && !source.hasEnded()) void loadPage(false)
  }

  onScopeDispose(() => run++)

  return {
    records,
    pending,
    start,
    loadMore,
    /** What was asked for before belongs to nothing shown any more. */
    drop() {
      run++
      pending.value = true
    },
  }
}
