import { computed, ref, toValue, type InjectionKey, type MaybeRefOrGetter } from 'vue'
import { useRoute } from 'vue-router'

/** A pane as its container knows it. */
export interface TabPane {
  header: () => string
  headerCounter: () => number | string | null | undefined
  name: () => string
  isDisabled: () => boolean
  hasFault: () => boolean
  isShown: () => boolean
  routeQuery: string | undefined
  element: () => HTMLElement | null
  setActive: (isActive: boolean) => void
}

interface TabsContext {
  add: (pane: TabPane) => { place: () => void; remove: () => void }
  /** Brings a pane to the front. */
  select: (pane: TabPane) => void
  allowMultipleRendered: boolean
}

export const tabsKey: InjectionKey<TabsContext> = Symbol('tabs')

/** The address names its tab in this query key; capitals make no difference. */
export const tabQueryKey = 'tab'

export function isTabOfQuery(routeQuery: string | undefined, query: unknown): boolean {
  return Boolean(routeQuery) && routeQuery!.toLowerCase() === String(query).toLowerCase()
}

/** A tab described as data, for those who draw the same tabs in several ways. */
export interface TabEntry {
  name: string
  text: string
  icon?: string
  counter?: number
  /** false leaves the tab out: the user lacks its right, or its screen isn't built. */
  isAllowed?: boolean
  routeQuery?: string
}

/** The tabs that may be shown and the one that is, at first the one that the address names. */
export function useTabs(entries: MaybeRefOrGetter<readonly TabEntry[]>) {
  const query = useRoute().query[tabQueryKey]
  const tabs = computed(() => toValue(entries).filter((tab) => tab.isAllowed !== false))
  const wanted = query && tabs.value.find((tab) => isTabOfQuery(tab.routeQuery ?? tab.name, query))
  const chosen = ref(wanted ? wanted.name : tabs.value[0]?.name)
  const activeTab = computed(
    () => tabs.value.find((tab) => tab.name === chosen.value) ?? tabs.value[0],
  )
  return {
    tabs,
    activeTab,
    select: (name: string) => void (chosen.value = name),
  }
}
