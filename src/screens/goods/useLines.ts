import { shallowReactive, watch } from 'vue'
import type { SupplyPosition } from '@/domain/goods/records'
import { useGoodsStore } from '@/domain/goods/store'
import type { StockPosition } from '@/domain/stock/records'

/**
 * A document's lines, one for each of the goods. An invoice brings some that are made in another
 * window while it is typed: they join the others when the stock is read again.
 */
export function useLines(
  make: (position: StockPosition) => SupplyPosition,
  begun?: SupplyPosition[],
): SupplyPosition[] {
  const store = useGoodsStore()
  const lines = shallowReactive(begun ?? store.stockPosition.map(make))
  watch(
    () => store.stockPosition,
    (stock) => {
      const known = new Set(lines.map(({ stockId }) => stockId))
      lines.push(...stock.filter(({ id }) => !known.has(id)).map(make))
    },
  )
  return lines
}
