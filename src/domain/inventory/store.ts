import { defineStore } from 'pinia'
import { ref, shallowRef } from 'vue'
import { useLastingNotices } from '@/core/device/lastingNotices'
import { quantity } from '@/core/format/quantity'
import { isRefusal } from '@/core/http/exchange'
import { telling, unreported, type CallOptions } from '@/core/http/http'
import { latest } from '@/core/http/latest'
import { useMessages } from '@/core/i18n/messages'
import type { Catalogue } from '@/core/i18n/translator'
import { isEqual } from '@/core/mergeChanges'
import { second, sure, wait } from '@/core/sure'
import { sameValue } from '@/core/values'
import {
  makeStockFolder,
  makeStockPosition,
  type StockFolder,
  type StockPosition,
} from '@/domain/stock/records'
import {
  chosen,
  clashing,
  countedLine,
  followed,
  sent,
  undoneOf,
  unsavedOf,
  type Counts,
} from './counting'
import { useKeptCounts } from './keptCounts'
import { makeInventoryRecord, type InventoryLine, type InventoryRecord } from './records'
import * as service from './service'
import { isZeroCounted, learnZeros } from './zeros'

const keyOf = (cafeId: number, id: number) => `${cafeId}/${id}`

/** Why an inventory was neither saved nor ended. */
export type Hindrance = 'ended' | 'errorSave' | 'cafeOpened' | 'countedElsewhere' | 'booksMoved'

/** How often a save is repeated that others' saves have undone at the same moment. */
const mostTries = 4

const texts = {
  replaced: [
    'Инвентаризация «{name}»: одновременно с вами сохранял кто-то ещё, и ваши исправления не вошли. Откройте её и сохраните верные: {lines}',
    'Inventory “{name}”: somebody else saved at the same moment, and your corrections were lost. Open it and save the right ones: {lines}',
  ],
  replacedLine: ['{name}: у вас {mine}, сохранено {theirs}', '{name}: {mine}, saved {theirs}'],
} satisfies Catalogue

function tellReplaced(name: string, lines: readonly InventoryLine[], counts: Counts) {
  const { t } = useMessages(texts)
  const rows = lines.map((line) =>
    t('replacedLine', {
      name: line.name,
      mine: quantity(counts[line.id]?.invAmount),
      theirs: quantity(line.invAmount),
    }),
  )
  useLastingNotices().tell(t('replaced', { name, lines: rows.join('; ') }))
}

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
      const records = answer.inventory ?? []
      learnZeros(records)
      inventory.value = records.map((record) => {
        const isCounted = isZeroCounted(record)
        const counts = countsOf(keyOf(cafeId, record.id ?? 0))
        // What was counted as 0 here is no news from a server that says so of everything uncounted.
        return makeInventoryRecord(record, (id) => isCounted || counts[id]?.invAmount === 0)
      })
      inventoryFolder.value = (answer.stockFolder ?? []).map(makeStockFolder)
      stockPosition.value = (answer.stockPosition ?? []).map(makeStockPosition)
      departments.value = answer.productionArea ?? []
      if (answer.statusCafe && answer.statusInv) {
        statusCafe.value = answer.statusCafe
        statusInv.value = answer.statusInv
      }
      for (const { id, dateEnd, invDetail } of inventory.value) {
        const key = keyOf(cafeId, id)
        // An ended inventory takes no more counts; those that came too late are still to be told.
        if (dateEnd) setCounts(key, unsavedOf(countsOf(key)))
        else setCounts(key, followed(countsOf(key), invDetail))
      }
    }
    const get = latest<[cafeId: number, options?: CallOptions], service.InventoryAnswer>(
      service.getInventoryData,
      setInventory,
    )

    /** Whatever was asked before may still show what a save has changed. */
    async function getAnew(cafeId: number) {
      get.drop()
      setInventory(await service.getInventoryData(cafeId), cafeId)
    }

    /** Resolves with the id of the inventory that has begun. */
    async function inventoryStart(cafeId: number, start: service.InventoryStart): Promise<number> {
      const begun = makeInventoryRecord(await service.createNewInventory(cafeId, start))
      inventory.value = [begun, ...inventory.value.filter(({ id }) => id !== begun.id)]
      return begun.id
    }

    /**
     * Saves what was counted here, over what others have saved meanwhile. A count is saved when the
     * server shows it: of two saves at the same moment one may undo the other, and it goes out again.
     */
    async function save(
      cafeId: number,
      id: number,
      tries = mostTries,
    ): Promise<Hindrance | undefined> {
      const key = keyOf(cafeId, id)
      const record = find(id)
      if (!record || record.dateEnd) return 'ended'
      const own = unsavedOf(countsOf(key))
      if (!Object.keys(own).length || !tries) return undefined
      const recounted = clashing(record.invDetail, own)
      if (recounted.length) {
        setCounts(key, chosen(recounted, countsOf(key)))
        return 'countedElsewhere'
      }
      setCounts(key, { ...countsOf(key), ...sent(own) })
      const invDetail = countedLines(cafeId, id)
      const send = () =>
        service.saveCurrentInventory(cafeId, { ...record, invDetail, finish: false })
      // The server takes all lines at once: one that shows tells that they have arrived.
      const isThere = async () => {
        await getAnew(cafeId)
        return Object.keys(own).some((line) => countsOf(key)[Number(line)]?.isSaved)
      }
      await telling(sure(send, isThere))
      await getAnew(cafeId)
      return save(cafeId, id, tries - 1)
    }

    async function inventorySave(cafeId: number, id: number): Promise<Hindrance | undefined> {
      await getAnew(cafeId)
      const hindered = await save(cafeId, id)
      if (!hindered) void keepSaved(cafeId, id).catch(console.warn)
      return hindered
    }

    /**
     * A colleague's save that was under way at the same time comes in after this one, with the lines
     * as he had read them. What it has undone goes out again; where it has put back another count,
     * only the user knows which one is right.
     */
    async function keepSaved(cafeId: number, id: number, tries = mostTries): Promise<void> {
      const key = keyOf(cafeId, id)
      await wait(3 * second)
      // Another cafe may have been opened.
      if (!find(id)) return
      const shown = inventory.value
      const answer = await unreported(() => service.getInventoryData(cafeId))
      // Meanwhile as well, or something newer has been read.
      if (inventory.value === shown) setInventory(answer, cafeId)
      const record = find(id)
      if (!record || record.dateEnd) return
      const replaced = clashing(record.invDetail, undoneOf(countsOf(key)))
      if (replaced.length) {
        tellReplaced(record.invName, replaced, countsOf(key))
        setCounts(key, chosen(replaced, countsOf(key)))
      }
      const undone = undoneOf(countsOf(key))
      if (!Object.keys(undone).length || !tries) return
      const invDetail = record.invDetail.map((line) => ({
        ...line,
        invAmount: undone[line.id]?.invAmount ?? line.invAmount,
      }))
      await service.saveCurrentInventory(cafeId, { ...record, invDetail, finish: false })
      return keepSaved(cafeId, id, tries - 1)
    }

    /** An inventory's lines with what is counted of them here. */
    function countedLines(cafeId: number, id: number): InventoryLine[] {
      const counts = countsOf(keyOf(cafeId, id))
      const lines = find(id)?.invDetail ?? []
      return lines.map((line) => ({ ...line, invAmount: countedLine(line, counts).invAmount }))
    }

    /** What keeps an inventory from being ended now. */
    function hindrance(cafeId: number, id: number): Hindrance | undefined {
      const record = find(id)
      if (!record || record.dateEnd) return 'ended'
      if (countedLines(cafeId, id).some(({ invAmount }) => invAmount === null)) return 'errorSave'
      // Sales would go on while the books are set.
      return statusCafe.value === 'closed' ? undefined : 'cafeOpened'
    }

    /** Everything is counted and saved: the user can look at what the end will make of it. */
    async function inventoryCheck(cafeId: number, id: number): Promise<Hindrance | undefined> {
      await getAnew(cafeId)
      return hindrance(cafeId, id) ?? (await save(cafeId, id)) ?? hindrance(cafeId, id)
    }

    /**
     * Ends the inventory with the counts that the user has seen, and with no others; `amounts` are
     * those that he has chosen in place of a count, by line.
     */
    async function inventoryEnd(
      cafeId: number,
      id: number,
      seen: readonly InventoryLine[],
      amounts: Readonly<Record<number, number>>,
    ): Promise<Hindrance | undefined> {
      await getAnew(cafeId)
      const hindered = hindrance(cafeId, id)
      if (hindered) return hindered
      if (!isEqual(countedLines(cafeId, id), seen)) return 'booksMoved'
      const invDetail = seen.map((line) => ({
        ...line,
        invAmount: amounts[line.id] ?? line.invAmount,
      }))
      try {
        await service.endInventory(cafeId, { ...find(id)!, invDetail, finish: true })
      } catch (failure) {
        // A colleague may have been a moment quicker.
        if (isRefusal(failure)) await getAnew(cafeId)
        if (!find(id)?.dateEnd) throw failure
        return 'ended'
      }
      // It has ended, whether or not this load succeeds.
      await getAnew(cafeId).catch(console.warn)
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
      inventorySave,
      inventoryCheck,
      countedLines,
      inventoryEnd,
    }
  },
  { scope: 'cafe' },
)
