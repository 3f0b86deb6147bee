import { defineStore } from 'pinia'
import { ref, shallowRef } from 'vue'
import { holds } from '@/core/mergeChanges'
import { layWithinReach, rootFolderId } from '@/core/tree'
import { sameValue } from '@/core/values'
import {
  makeStockFolder,
  makeStockPosition,
  type StockFolder,
  type StockPosition,
} from '@/domain/stock/records'
import type { MenuFolderDraft, MenuPositionDraft } from './editing'
import { folderAsStored, positionAsStored } from './forms'
import { makeMenuFolder, makeMenuPosition, type MenuFolder, type MenuPosition } from './priceList'
import * as service from './service'

/** Ids of new entries, the address of a picture, costs and remains of the goods behind it. */
const hasServerWork = (position: MenuPositionDraft, before: MenuPositionDraft) =>
  Boolean(position.newPhoto) ||
  !(['barcode', 'priceTimeRange', 'stockWriteOff'] as const).every((list) =>
    holds(before[list], position[list]),
  )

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
      const folders = (answer.menuFolder ?? []).map(makeMenuFolder)
      const positions = (answer.menuPosition ?? []).map(makeMenuPosition)
      layWithinReach(folders, positions, (record) => (record.parentFolderId = rootFolderId))
      menuFolder.value = folders
      menuPosition.value = positions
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

    /**
     * A stored record was read right before its save (`before`), and the list with it. So it is read
     * again only for what the server works out.
     */
    async function savePosition(
      cafeId: number,
      position: MenuPositionDraft,
      before?: MenuPositionDraft,
    ) {
      if (!position.id) return takeWritten(cafeId, service.storePosition(cafeId, position))
      const isWorkedOut = !before || hasServerWork(position, before)
      const write = service.updatePosition(cafeId, position, isWorkedOut)
      if (isWorkedOut) return takeWritten(cafeId, write)
      await write
      menuPosition.value = withRecord(
        menuPosition.value,
        makeMenuPosition(positionAsStored(position)),
      )
    }

    async function saveFolder(cafeId: number, folder: MenuFolderDraft, before?: MenuFolderDraft) {
      if (!folder.id) return takeWritten(cafeId, service.storeFolder(cafeId, folder))
      const isWorkedOut = !before || Boolean(folder.newPhoto)
      const write = service.updateFolder(cafeId, folder, isWorkedOut)
      if (isWorkedOut) return takeWritten(cafeId, write)
      await write
      menuFolder.value = withRecord(menuFolder.value, makeMenuFolder(folderAsStored(folder)))
    }

    /** A list that was asked for before is out of date. */
    function withRecord<T extends { id: number }>(records: readonly T[], changed: T): T[] {
      lastTaken = ++lastAsked
      return records.map((one) => (sameValue(one.id, changed.id) ? changed : one))
    }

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
