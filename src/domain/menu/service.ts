/*
 * Reads the price list of a cafe and adds, updates and deletes its folders and positions over
 * HTTP. Adds and updates send the forms built from a draft, and their answer may bring the whole
 * list back under `menuData`. An add goes through `makeOnce`, which is also given the way to read
 * the list and to recognise the sent record among its rows.
 */
import { apiPath } from '@/core/http/apiPath'
import { http } from '@/core/http/http'
import { holds } from '@/core/mergeChanges'
import { gone, makeOnce } from '@/core/once'
import type { StockFolder, StockPosition } from '@/domain/stock/records'
import type { MenuFolderDraft, MenuPositionDraft } from './editing'
import { folderForm, positionForm, sentFolder, sentPosition } from './forms'
import { makeMenuPosition, type MenuFolder, type MenuPosition } from './priceList'
import { useMenuStore } from './store'

export interface NamedEntry {
  id: number
  name: string
}

/** The whole price list, with the stock that its positions use up and all they choose from. */
export interface PriceListAnswer {
  /**
   * Entries are partial: a field may be missing, so they go through the make functions before they
   * are used as records.
   */
  menuFolder?: Partial<MenuFolder>[]
  menuPosition?: Partial<MenuPosition>[]
  stockFolder?: Partial<StockFolder>[]
  stockPosition?: Partial<StockPosition>[]
  department?: NamedEntry[]
  userCompany?: { legalEntityId: number; name: string }[]
  taxForm?: NamedEntry[]
  taxRate?: NamedEntry[]
  barcodeType?: NamedEntry[]
}

/**
 * `menuData` is optional, so a caller must be ready for a write that brings no list.
 */
export interface WriteAnswer {
  menuData?: PriceListAnswer
}

export const getPriceList = (cafeId: number) =>
  http.get<PriceListAnswer>(apiPath`/api/cafe/${cafeId}/price`)

/** The names of what takes one of these goods from the stock when it is sold. */
export async function positionsUsing(cafeId: number, goods: ReadonlySet<number>) {
  const { menuPosition } = await getPriceList(cafeId)
  return (menuPosition ?? [])
    .filter(({ stockWriteOff }) => stockWriteOff?.some(({ stockId }) => goods.has(stockId)))
    .map(({ positionName = '' }) => positionName)
}

/** The server works these out itself. */
const workedOut = {
  amount: undefined,
  costPrice: undefined,
  barcodeIds: undefined,
  departmentAmount: undefined,
}

export const storePosition = makeOnce(
  'menuPosition',
  (cafeId: number, position: MenuPositionDraft) =>
    http.post<WriteAnswer>(apiPath`/api/cafe/${cafeId}/price/position/add`, positionForm(position)),
  {
    rows: async (cafeId: number) => (await getPriceList(cafeId)).menuPosition ?? [],
    // The raw row is first built into a record and then into what would be sent, so both sides
    // have the same shape: '\r\n' becomes '\n' and missing fields get their defaults. `workedOut`
    // has to be spread last, since its undefined values must replace the four figures that the
    // draft sent.
    isLike: (row, _, position) =>
      holds(sentPosition(makeMenuPosition(row)), { ...sentPosition(position), ...workedOut }),
    called: (_, { positionName }) => positionName,
    // A function, so the store is looked up when it is needed and not while this module loads.
    shown: () => useMenuStore().menuPosition,
  },
)

/** The answer is the whole price list again: megabytes that aren't always worth waiting for. */
const answerIf = (isWanted: boolean) => ({ responseType: isWanted ? 'json' : 'none' }) as const

/**
 * With `withList` false no body is asked for, and the caller has to bring its own copy of the list
 * up to date. The same goes for updateFolder.
 */
export const updatePosition = (cafeId: number, position: MenuPositionDraft, withList = true) =>
  http.change<WriteAnswer | undefined>(
    apiPath`/api/cafe/${cafeId}/price/position/update`,
    positionForm(position),
    answerIf(withList),
  )

/**
 * Only the id is sent, not a form of the whole position.
 */
export const removePosition = gone((cafeId: number, id: number) =>
  http.post(apiPath`/api/cafe/${cafeId}/price/position/delete`, { id }),
)

export const storeFolder = makeOnce(
  'menuFolder',
  (cafeId: number, folder: MenuFolderDraft) =>
    http.post<WriteAnswer>(apiPath`/api/cafe/${cafeId}/price/folder/add`, folderForm(folder)),
  {
    // An answer without folders counts as an empty list, so the search for the sent folder simply
    // finds nothing.
    rows: async (cafeId: number) => (await getPriceList(cafeId)).menuFolder ?? [],
    isLike: (row, _, folder) => holds(row, sentFolder(folder)),
    called: (_, { folderName }) => folderName,
    shown: () => useMenuStore().menuFolder,
  },
)

export const updateFolder = (cafeId: number, folder: MenuFolderDraft, withList = true) =>
  http.change<WriteAnswer | undefined>(
    apiPath`/api/cafe/${cafeId}/price/folder/update`,
    folderForm(folder),
    answerIf(withList),
  )

export const removeFolder = gone((cafeId: number, id: number) =>
  http.post(apiPath`/api/cafe/${cafeId}/price/folder/delete`, { id }),
)
