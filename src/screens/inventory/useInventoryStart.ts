import { useCafeStore } from '@/domain/cafe/store'
import type { InventoryStart } from '@/domain/inventory/service'
import { useInventoryStore } from '@/domain/inventory/store'

/**
 * Begins one inventory, however often it takes. The answer to a press before, or the list after it,
 * may have got lost though the inventory was made: then the next press opens that one.
 */
export function useInventoryStart() {
  const { cafe } = useCafeStore()
  const store = useInventoryStore()
  /** Those from before the first press. */
  let known: readonly number[] | undefined
  let startedId: number | undefined

  return async function start(choice: InventoryStart): Promise<number | undefined> {
    if (known) {
      await store.get(cafe.id)
      startedId ??= store.inventory.find(
        ({ id, invName }) => !known!.includes(id) && invName === choice.invName,
      )?.id
      if (startedId) return startedId
    }
    known = store.inventory.map(({ id }) => id)
    startedId = (await store.inventoryStart(cafe.id, choice)).id
    await store.get(cafe.id)
    return startedId ?? store.inventory[0]?.id
  }
}
