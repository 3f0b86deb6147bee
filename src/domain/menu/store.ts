import { defineStore } from 'pinia'
import { ref, shallowRef } from 'vue'
import { rootFolderId } from '@/core/tree'
import { sameValue } from '@/core/values'
import {
  makeStockFolder,
  makeStockPosition,
  type StockFolder,
  type StockPosition,
} from '@/domain/stock/records'
import type { MenuFolderDraft, MenuPositionDraft } from './editing'
import { makeMenuFolder, makeMenuPosition, type MenuFolder, type MenuPosition } from './priceList'
import * as service from './service'

/** The price list of the open cafe. */
export const useMenuStore = defineStore(
  'cafeMenu',
  () => {
    // Replaced as a whole: thousands of records needn't be watched field by field.
    const menuFolder = shallowRef<MenuFolder[]>([])
    const menuPosition = shallowRef<MenuPosition[]>([])
    const stockFolder = shallowRef<StockFolder[]>([])
    const stockPosition = shallowRef<StockPosition[]>([])
    const departments = ref<service.NamedEntry[]>([])
    const legalEntities = ref<NonNullable<service.PriceListAnswer['userCompany']>>([])
    const taxForm = ref<service.NamedEntry[]>([])
    const taxRate = ref<service.NamedEntry[]>([])
    const barcodeType = ref<service.NamedEntry[]>([])
    /** The folder that is being looked at: what is new is made there. */
    const parentFolderId = ref<number>(rootFolderId)

    function setState(answer: service.PriceListAnswer) {
      menuFolder.value = (answer.menuFolder ?? []).map(makeMenuFolder)
      menuPosition.value = (answer.menuPosition ?? []).map(makeMenuPosition)
      stockFolder.value = (answer.stockFolder ?? []).map(makeStockFolder)
      stockPosition.value = (answer.stockPosition ?? []).map(makeStockPosition)
      departments.value = answer.department ?? []
      legalEntities.value = answer.userCompany ?? []
      taxForm.value = answer.taxForm ?? []
      taxRate.value = answer.taxRate ?? []
      barcodeType.value = answer.barcodeType ?? []
    }

    let lastAsked = 0
    let lastTaken = 0

    /** Reads and writes all bring the whole list: one that was asked for earlier is out of date. */
    async function take(answer: Promise<service.PriceListAnswer | undefined>) {
      const asked = ++lastAsked
      const list = await answer
      if (!list || asked < lastTaken) return
      lastTaken = asked
      setState(list)
    }

    const get = (cafeId: number) => take(service.getPriceList(cafeId))

    /** After a lost answer the price list is read; a failure of that takes nothing back. */
    async function takeWritten(cafeId: number, write: Promise<service.WriteAnswer | undefined>) {
      const list = write.then((answer) => answer?.menuData)
      await take(list)
      if (!(await list)) await get(cafeId).catch(console.warn)
    }

    const savePosition = (cafeId: number, position: MenuPositionDraft) =>
      takeWritten(
        cafeId,
        (position.id ? service.updatePosition : service.storePosition)(cafeId, position),
      )

    const saveFolder = (cafeId: number, folder: MenuFolderDraft) =>
      takeWritten(cafeId, (folder.id ? service.updateFolder : service.storeFolder)(cafeId, folder))

    async function removePosition(cafeId: number, id: number) {
      await service.removePosition(cafeId, id)
      menuPosition.value = menuPosition.value.filter((one) => !sameValue(one.id, id))
    }

    /** What lay in it goes as well; the next load leaves it out. */
    async function removeFolder(cafeId: number, id: number) {
      await service.removeFolder(cafeId, id)
      menuFolder.value = menuFolder.value.filter((one) => !sameValue(one.id, id))
    }

    return {
      menuFolder,
      menuPosition,
      stockFolder,
      stockPosition,
      departments,
      legalEntities,
      taxForm,
      taxRate,
      barcodeType,
      parentFolderId,
      get,
      savePosition,
      saveFolder,
      removePosition,
      removeFolder,
    }
  },
  { scope: 'cafe' },
)
