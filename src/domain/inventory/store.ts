import { defineStore } from 'pinia'
import { ref, shallowRef } from 'vue'
import { isRefusal } from '@/core/http/exchange'
import { tellFailure, unreported, type CallOptions } from '@/core/http/http'
import { latest } from '@/core/http/latest'
import { isEqual } from '@/core/mergeChanges'
import { lookFor } from '@/core/once'
import { sameValue } from '@/core/values'
import {
  makeStockFolder,
  makeStockPosition,
  type StockFolder,
  type StockPosition,
} from '@/domain/stock/records'
import { chosen, clashing, finalAmount, followed, unsavedOf, type Counts } from './counting'
import { useKeptCounts } from './keptCounts'
import { makeInventoryRecord, type InventoryLine, type InventoryRecord } from './records'
import * as service from './service'

const keyOf = (cafeId: number, id: number) => `${cafeId}/${id}`

/** Why an inventory was neither saved nor ended. */
export type Hindrance = 'ended' | 'errorSave' | 'cafeOpened' | 'countedElsewhere' | 'booksMoved'

/** How often a save is repeated that others' saves have undone at the same moment. */
const mostTries = 4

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
    let readAt = 0

    const find = (id: unknown) => inventory.value.find((one) => sameValue(one.id, id))

    function setInventory(answer: service.InventoryAnswer, cafeId: number) {
      const before = new Map(
        inventory.value.map(({ id, invDetail }) => [id, { at: readAt, lines: invDetail }]),
      )
      readAt = Date.now()
      inventory.value = (answer.inventory ?? []).map(makeInventoryRecord)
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
        else setCounts(key, followed(countsOf(key), invDetail, before.get(id)))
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

    /** What was typed after the request had gone out is still to be saved. */
    function markSaved(key: string, sent: Counts, lines: readonly InventoryLine[]) {
      const amounts = new Map(lines.map(({ id, invAmount }) => [id, invAmount]))
      const now = Object.entries(countsOf(key)).map(([id, count]) => {
        const isSent = isEqual(count, sent[Number(id)])
        return [id, isSent ? { ...count, saved: amounts.get(Number(id)) ?? null } : count]
      })
      setCounts(key, Object.fromEntries(now) as Counts)
    }

    /** Sends all lines; a lost answer is looked for. */
    async function send(cafeId: number, record: InventoryRecord, sent: Counts) {
      const isThere = async () => {
        const { inventory = [] } = await unreported(() => service.getInventoryData(cafeId))
        const lines = inventory.find(({ id }) => id === record.id)?.invDetail ?? []
        const held = new Map(
          makeInventoryRecord({ invDetail: lines }).invDetail.map((l) => [l.id, l]),
        )
        return record.invDetail.every(
          ({ id, invAmount }) => !sent[id] || held.get(id)?.invAmount === invAmount,
        )
      }
      try {
        await unreported(() => service.saveCurrentInventory(cafeId, record))
      } catch (failure) {
        if (!isRefusal(failure) && (await lookFor(isThere, failure))) return
        tellFailure(failure)
        throw failure
      }
    }

    /**
     * Saves what was counted here, over what others have saved meanwhile. The server takes all lines
     * at once, so of two saves at the same moment one may undo the other: it is looked at again.
     */
    async function save(
      cafeId: number,
      id: number,
      tries = mostTries,
    ): Promise<Hindrance | undefined> {
      const key = keyOf(cafeId, id)
      const record = find(id)
      if (!record || record.dateEnd) return 'ended'
      const sent = unsavedOf(countsOf(key))
      const recounted = clashing(record.invDetail, sent)
      if (recounted.length) {
        setCounts(key, chosen(recounted, countsOf(key)))
        return 'countedElsewhere'
      }
      if (!Object.keys(sent).length) return undefined
      const invDetail = record.invDetail.map((line) =>
        sent[line.id] ? { ...line, invAmount: finalAmount(line, sent) } : line,
      )
      await send(cafeId, { ...record, invDetail, finish: false }, sent)
      markSaved(key, sent, invDetail)
      await getAnew(cafeId)
      const isUndone = Object.keys(sent).some((line) => {
        const count = countsOf(key)[Number(line)]
        return count?.at === sent[Number(line)]!.at && count?.saved === undefined
      })
      return isUndone && tries > 1 ? save(cafeId, id, tries - 1) : undefined
    }

    async function inventorySave(cafeId: number, id: number): Promise<Hindrance | undefined> {
      await getAnew(cafeId)
      return save(cafeId, id)
    }

    /** What keeps an inventory from being ended now. */
    function hindrance(cafeId: number, id: number): Hindrance | undefined {
      const record = find(id)
      if (!record || record.dateEnd) return 'ended'
      const counts = countsOf(keyOf(cafeId, id))
      const isMissing = record.invDetail.some((line) => finalAmount(line, counts) === null)
      if (isMissing) return 'errorSave'
      // Sales would go on while the books are set.
      return statusCafe.value === 'closed' ? undefined : 'cafeOpened'
    }

    /** Everything is counted and saved: the user can look at what the end will make of it. */
    async function inventoryCheck(cafeId: number, id: number): Promise<Hindrance | undefined> {
      await getAnew(cafeId)
      return hindrance(cafeId, id) ?? (await save(cafeId, id)) ?? hindrance(cafeId, id)
    }

    const finalLines = (cafeId: number, id: number) => {
      const counts = countsOf(keyOf(cafeId, id))
      return (find(id)?.invDetail ?? []).map((line) => ({
        ...line,
        invAmount: finalAmount(line, counts),
      }))
    }

    /** Ends the inventory with the amounts that the user has seen, and with no others. */
    async function inventoryEnd(
      cafeId: number,
      id: number,
      seen: readonly InventoryLine[],
    ): Promise<Hindrance | undefined> {
      await getAnew(cafeId)
      const hindered = hindrance(cafeId, id)
      if (hindered) return hindered
      const invDetail = finalLines(cafeId, id)
      if (!isEqual(invDetail, seen)) return 'booksMoved'
      try {
        await service.endInventory(cafeId, { ...find(id)!, invDetail, finish: true })
      } catch (failure) {
        // A colleague may have been a moment quicker.
        if (isRefusal(failure)) await getAnew(cafeId)
        if (!find(id)?.dateEnd) throw failure
        return 'ended'
      }
      // It has ended, whether or not this load succeeds.
      setCounts(keyOf(cafeId, id), {})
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
      finalLines,
      inventoryEnd,
    }
  },
  { scope: 'cafe' },
)
