import { apiPath } from '@/core/http/apiPath'
import { http, unreported, type CallOptions } from '@/core/http/http'
import { makeOnce } from '@/core/once'
import { sameValue } from '@/core/values'
import type { StockFolder, StockPosition } from '@/domain/stock/records'
import type { InventoryRecord } from './records'

export interface InventoryDepartment {
  id: number
  name: string
  /** Set once it has been removed. */
  deletedAt: string | null
}

export interface InventoryAnswer {
  /** The newest comes first. */
  inventory?: Partial<InventoryRecord>[]
  stockFolder?: Partial<StockFolder>[]
  stockPosition?: Partial<StockPosition>[]
  productionArea?: InventoryDepartment[]
  /** Only "closed" allows an inventory to begin or to end. */
  statusCafe?: string
  statusInv?: string
}

/** What an inventory is begun with. */
export interface InventoryStart {
  departmentId: number
  invName: string
  stockFolder: { id: number }[]
}

export const getInventoryData = (cafeId: number, options?: CallOptions) =>
  http.get<InventoryAnswer>(apiPath`/api/cafe/${cafeId}/stock/inventory`, options)

/** The names of the goods that such an inventory counts. */
function countedGoods(
  positions: readonly Partial<StockPosition>[],
  { departmentId, stockFolder }: InventoryStart,
): string {
  const isCounted = ({ stockFolderId, departmentAmount }: Partial<StockPosition>) =>
    stockFolder.some(({ id }) => sameValue(id, stockFolderId)) &&
    departmentAmount?.some((one) => sameValue(one.departmentId, departmentId))
  return inOrder(positions.filter(isCounted).map(({ stockName }) => stockName))
}

const inOrder = (texts: unknown[]) => JSON.stringify(texts.toSorted())

/**
 * An inventory names neither its department nor its folders: its lines tell whether it counts what
 * was chosen.
 */
export const createNewInventory = makeOnce(
  'inventory',
  async (cafeId: number, start: InventoryStart) => {
    const path = apiPath`/api/cafe/${cafeId}/stock/inventory/create`
    // Some servers only say that it has begun.
    const begun = await http.post<Partial<InventoryRecord> | undefined>(path, start)
    if (begun?.id) return begun
    const { inventory } = await unreported(() => getInventoryData(cafeId))
    return inventory?.toSorted((a, b) => Number(b.id) - Number(a.id))[0]
  },
  {
    rows: async (cafeId: number, start: InventoryStart) => {
      const { inventory, stockPosition } = await getInventoryData(cafeId)
      const wanted = countedGoods(stockPosition ?? [], start)
      return (inventory ?? []).map((record) => ({ record, wanted, id: record.id }))
    },
    isLike: ({ record, wanted }, _, { invName }) =>
      record.invName === invName &&
      inOrder((record.invDetail ?? []).map(({ name }) => name)) === wanted,
    called: (_, { invName }) => invName,
    answer: ({ record }) => record,
  },
)

export const saveCurrentInventory = (cafeId: number, record: InventoryRecord) =>
  http.change(apiPath`/api/cafe/${cafeId}/stock/inventory/update`, record)

const amountsOf = ({ invDetail }: Partial<InventoryRecord>) =>
  inOrder((invDetail ?? []).map(({ id, invAmount }) => `${id}: ${Number(invAmount)}`))

/** The books take over what was counted; that can't be taken back. */
export const endInventory = makeOnce('inventory-end', saveCurrentInventory, {
  rows: async (cafeId: number, { id }: InventoryRecord) => {
    const { inventory } = await getInventoryData(cafeId)
    return (inventory ?? []).filter((one) => sameValue(one.id, id) && one.dateEnd)
  },
  isLike: (ended, _, record) => amountsOf(ended) === amountsOf(record),
  called: (_, { invName }) => invName,
  shown: () => [],
  place: (cafeId, { id }) => `${cafeId}/${id}`,
})
