/*
 * Holds the lists that goods documents choose from, filled by one request to the goods service.
 * `get` spreads a single answer over all the lists, so they belong to the same cafe and moment.
 */
import { defineStore } from 'pinia'
import { shallowRef } from 'vue'
import { latest } from '@/core/http/latest'
import {
  makeStockFolder,
  makeStockPosition,
  type StockFolder,
  type StockPosition,
} from '@/domain/stock/records'
import * as service from './service'

/** What the goods documents of the open cafe choose from. */
export const useGoodsStore = defineStore(
  'cafeSupply',
  () => {
    // A shallow ref notices only a new value: a list has to be replaced, as `get` does, since a
    // push into it would redraw nothing.
    const stockFolder = shallowRef<StockFolder[]>([])
    const stockPosition = shallowRef<StockPosition[]>([])
    const suppliers = shallowRef<NonNullable<service.GoodsAnswer['getSuppliers']>>([])
    const accounts = shallowRef<service.MoneyAccount[]>([])
    const departments = shallowRef<NonNullable<service.GoodsAnswer['productionArea']>>([])
    const legalEntities = shallowRef<NonNullable<service.GoodsAnswer['legalEntity']>>([])

    // A field that the answer lacks empties its list instead of leaving the former one.
    const get = latest(service.get, (answer) => {
      stockFolder.value = (answer.stockFolder ?? []).map(makeStockFolder)
      stockPosition.value = (answer.stockPosition ?? []).map(makeStockPosition)
      suppliers.value = answer.getSuppliers ?? []
      accounts.value = answer.balance ?? []
      departments.value = (answer.productionArea ?? []).filter(({ deletedAt }) => !deletedAt)
      legalEntities.value = answer.legalEntity ?? []
    })

    return { stockFolder, stockPosition, suppliers, accounts, departments, legalEntities, get }
  },
  { scope: 'cafe' },
)
