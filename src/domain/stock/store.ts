/*
 * Keeps the open cafe's stock in memory in step with the server. A read replaces everything
 * through `setStock`. New positions and folders go through `takeWritten`, which uses the stock in
 * the answer or reads it again. Updates and removals wait for the service and then replace the
 * list concerned, so a rejected request leaves the state as it was.
 */
import { defineStore } from 'pinia'
import { ref, shallowRef } from 'vue'
import { latest } from '@/core/http/latest'
import { layWithinReach, rootFolderId } from '@/core/tree'
import { sameValue } from '@/core/values'
import {
  makeStockConversion,
  makeStockFolder,
  makeStockPosition,
  type StockConversion,
  type StockFolder,
  type StockPosition,
  type Unit,
} from './records'
import * as service from './service'
import { branchOf } from './tree'

/** The goods of the open cafe: folders, positions with their remains, and what both choose from. */
export const useStockStore = defineStore(
  'cafeStock',
  () => {
    // Replaced as a whole: thousands of records needn't be watched field by field.
    const stockFolder = shallowRef<StockFolder[]>([])
    // Only assigning a new array is noticed here; a push or a field changed in place would not
    // reach the screens.
    const stockPosition = shallowRef<StockPosition[]>([])
    const conversions = shallowRef<StockConversion[]>([])
    /** Expense items. */
    const budget = ref<NonNullable<service.StockAnswer['budget']>>([])
    const unit = ref<Unit[]>([])
    const barcodeType = ref<service.NamedEntry[]>([])
    const departments = ref<service.NamedEntry[]>([])
    const legalEntities = ref<service.NamedEntry[]>([])

    // Lists missing from the answer become empty, so nothing of an earlier answer lingers.
    // `layWithinReach` may move records to the root folder, which has to happen before the lists
    // are assigned, as later changes inside a record go unnoticed.
    function setStock(answer: service.StockAnswer) {
      const folders = (answer.stockFolder ?? []).map(makeStockFolder)
      const positions = (answer.stockPosition ?? []).map(makeStockPosition)
      layWithinReach(folders, positions, (record) => (record.stockFolderId = rootFolderId))
      stockFolder.value = folders
      stockPosition.value = positions
      budget.value = answer.budget ?? []
      unit.value = answer.unit ?? []
      barcodeType.value = answer.barcodeType ?? []
      departments.value = answer.productionArea ?? []
      legalEntities.value = answer.legalEntityIds ?? []
    }
    const get = latest(service.getByCafe, setStock)

    async function updateU(cafeId: number, changed: Unit) {
      await service.updateUnits(cafeId, changed)
      // A unit whose id isn't in the list is not added.
      unit.value = unit.value.map((one) => (one.id === changed.id ? changed : one))
    }

    const getConversion = latest(
      service.getConversion,
      (answer) => void (conversions.value = answer.map(makeStockConversion)),
    )

    /** After a lost answer the stock is read; a failure of that takes nothing back. */
    async function takeWritten(
      cafeId: number,
      write: Promise<service.StockWriteAnswer | undefined>,
    ) {
      // A rejected write throws here, before any earlier read is dropped or a new one begun.
      const stock = (await write)?.stockData
      // What was asked for before is out of date.
      get.drop()
      if (stock) setStock(stock)
      else await get(cafeId).catch(console.warn)
    }

    const storePosition = (cafeId: number, position: StockPosition) =>
      takeWritten(cafeId, service.storePosition(cafeId, position))

    /** The answer names no record: what was sent is what is stored. */
    async function updatePosition(cafeId: number, position: StockPosition) {
      // The list changes only once the server has agreed, and the record is built anew from the
      // one sent.
      await service.updatePosition(cafeId, position)
      stockPosition.value = stockPosition.value.map((one) =>
        sameValue(one.id, position.id) ? makeStockPosition(position) : one,
      )
    }

    async function removePosition(cafeId: number, id: number) {
      await service.removePosition(cafeId, id)
      stockPosition.value = stockPosition.value.filter((one) => !sameValue(one.id, id))
    }

    const storeFolder = (cafeId: number, folder: StockFolder) =>
      takeWritten(cafeId, service.storeFolder(cafeId, folder))

    async function updateFolder(cafeId: number, folder: StockFolder) {
      // The folder is found by the id in the answer, and the answered fields are laid over the old
      // ones: whatever `updData` leaves out stays.
      const { updData } = await service.updateFolder(cafeId, folder)
      stockFolder.value = stockFolder.value.map((one) =>
        sameValue(one.id, updData?.folderId) ? makeStockFolder({ ...one, ...updData }) : one,
      )
    }

    /** Whatever lies below it goes as well. */
    async function removeFolder(cafeId: number, id: number) {
      await service.removeFolder(cafeId, id)
      // The set is made before either list changes and serves both. With folder 3 inside 2,
      // removing 2 gives {2, 3}. `Number` is needed because a Set wouldn't find the number 2 by
      // the text '2'.
      const gone = branchOf(stockFolder.value, Number(id))
      stockFolder.value = stockFolder.value.filter((one) => !gone.has(one.id))
      // Positions are matched by the folder they lie in, not by their own id, which may equal a
      // folder's.
      stockPosition.value = stockPosition.value.filter((one) => !gone.has(one.stockFolderId))
    }

    return {
      stockFolder,
      stockPosition,
      conversions,
      budget,
      unit,
      barcodeType,
      departments,
      legalEntities,
      get,
      getConversion,
      storePosition,
      updatePosition,
      removePosition,
      storeFolder,
      updateFolder,
      removeFolder,
      updateU,
    }
  },
  { scope: 'cafe' },
)
