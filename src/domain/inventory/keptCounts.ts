import { useEventListener } from '@vueuse/core'
import { shallowRef } from 'vue'
import { isEqual } from '@/core/mergeChanges'
import { putCount, type Count, type Counts } from './counting'

/** "count/1/5/45": cafe, inventory and line. */
const keyPattern = /^count\/(\d+\/\d+)\/(\d+)$/
const keyOf = (inventory: string, line: number | string) => `count/${inventory}/${line}`

/**
 * What was counted on this device and isn't saved yet: hours of work that have to outlive the page.
 * Each line has an entry of its own, so that windows side by side don't write over each other's.
 */
export function useKeptCounts() {
  const counts = shallowRef<Readonly<Record<string, Counts>>>(kept())

  const countsOf = (inventory: string): Counts => counts.value[inventory] ?? {}

  function setCounts(inventory: string, own: Counts) {
    const before = countsOf(inventory)
    if (isEqual(before, own)) return
    counts.value = { ...counts.value, [inventory]: own }
    for (const line of Object.keys({ ...before, ...own }).map(Number)) {
      if (!isEqual(before[line], own[line])) keep(keyOf(inventory, line), own[line])
    }
  }

  useEventListener(window, 'storage', ({ key, newValue }: StorageEvent) => {
    const [, inventory, line] = keyPattern.exec(key ?? '') ?? []
    if (!inventory) return
    const count = newValue ? (JSON.parse(newValue) as Count) : undefined
    const own = putCount(countsOf(inventory), Number(line), count)
    counts.value = { ...counts.value, [inventory]: own }
  })

  return { countsOf, setCounts }
}

function kept(): Record<string, Counts> {
  const found: Record<string, Record<number, Count>> = {}
  try {
    for (const [key, text] of Object.entries<string>(localStorage)) {
      const [, inventory, line] = keyPattern.exec(key) ?? []
      if (inventory) (found[inventory] ??= {})[Number(line)] = JSON.parse(text) as Count
    }
  } catch (error) {
    // Without storage, counts live as long as the page.
    console.warn(error)
  }
  return found
}

function keep(key: string, count: Count | undefined): void {
  try {
    if (count) localStorage.setItem(key, JSON.stringify(count))
    else localStorage.removeItem(key)
  } catch (error) {
    console.warn(error)
  }
}
