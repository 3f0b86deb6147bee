import { defineStore } from 'pinia'
import { ref, shallowRef } from 'vue'
import { latest } from '@/core/http/latest'
import { isEqual } from '@/core/mergeChanges'
import { sameValue } from '@/core/values'
import {
  makeStockFolder,
  makeStockPosition,
  type StockFolder,
  type StockPosition,
} from '@/domain/stock/records'
import { countedLine, type Counts } from './counting'
import { useKeptCounts } from './keptCounts'
import { makeInventoryRecord, type InventoryRecord } from './records'
import * as service from './service'

const keyOf = (cafeId: number, id: number) => `${cafeId}/${id}`

/** The inventories of the open cafe, and what was counted on this device. */
export const useInventoryStore = defineStore(
  'cafeInventory',
  () => {
    const inventory = shallowRef<InventoryRecord[]>([])
    const statusCafe = ref('')
    const statusInv = ref('')
    const inventoryFolder = shallowRef<StockFolder[]>([])
    const stockPosition = shallowRef<StockPosition[]>([])
    const departments = shallowRef<service.InventoryDepartment[]>([])
    const { countsOf, setCounts } = useKeptCounts()

    const find = (id: unknown) => inventory.value.find((one) => sameValue(one.id, id))

    function setInventory(answer: service.InventoryAnswer, cafeId: number) {
      inventory.value = (answer.inventory ?? []).map(makeInventoryRecord)
      inventoryFolder.value = (answer.stockFolder ?? []).map(makeStockFolder)
      stockPosition.value = (answer.stockPosition ?? []).map(makeStockPosition)
      departments.value = answer.productionArea ?? []
      if (answer.statusCafe && answer.statusInv) {
        statusCafe.value = answer.statusCafe
        statusInv.value = answer.statusInv
      }
      // An ended inventory takes no more counts.
      for (const { id, dateEnd } of inventory.value) {
        if (dateEnd) setCounts(keyOf(cafeId, id), {})
      }
    }
    const get = latest(service.getInventoryData, setInventory)

    /** Resolves with the id of the inventory that has begun. */
    async function inventoryStart(cafeId: number, start: service.InventoryStart): Promise<number> {
      const begun = makeInventoryRecord(await service.createNewInventory(cafeId, start))
      inventory.value = [begun, ...inventory.value.filter(({ id }) => id !== begun.id)]
      return begun.id
    }

    /**
     * Saves what was counted here, over what others have saved meanwhile, or ends the inventory with
     * it. Gives the reason when nothing was sent.
     */
    async function inventoryEnd(
      cafeId: number,
      id: number,
      finish: boolean,
    ): Promise<'ended' | 'errorSave' | 'cafeOpened' | undefined> {
      setInventory(await service.getInventoryData(cafeId), cafeId)
      const record = find(id)
      if (!record || record.dateEnd) return 'ended'
      const sent = countsOf(keyOf(cafeId, id))
      const invDetail = record.invDetail.map((line) => countedLine(line, sent))
      if (finish && invDetail.some(({ invAmount }) => invAmount === null)) return 'errorSave'
      // Sales have changed the books since: the night's amounts would undo them.
      if (finish && statusCafe.value !== 'closed') return 'cafeOpened'
      await service.saveCurrentInventory(cafeId, { ...record, invDetail, finish })

      const saved = { ...record, invDetail }
      inventory.value = inventory.value.map((one) => (one.id === record.id ? saved : one))
      // What was typed after the request had gone out is still to be saved.
      const later = Object.entries(countsOf(keyOf(cafeId, id))).filter(
        ([line, count]) => !isEqual(count, sent[Number(line)]),
      )
      setCounts(keyOf(cafeId, id), Object.fromEntries(later))
      // It has ended, whether or not this load succeeds.
      if (finish) await get(cafeId).catch(console.warn)
    }

    return {
      inventory,
      statusCafe,
      statusInv,
      inventoryFolder,
      stockPosition,
      departments,
      find,
      countsOf: (cafeId: number, id: number) => countsOf(keyOf(cafeId, id)),
      setCounts: (cafeId: number, id: number, own: Counts) => setCounts(keyOf(cafeId, id), own),
      get,
      inventoryStart,
      inventoryEnd,
    }
  },
  { scope: 'cafe' },
)
