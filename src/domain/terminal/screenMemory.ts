import { ref, shallowRef } from 'vue'
import { sameValue } from '@/core/values'
import type { Id, TerminalCustomer } from './records'

/** How the plan of a hall was left: zoom in percent, the rest in pixels. */
interface SchemaView {
  zoom: number
  x: number
  y: number
}

interface TileMark {
  status: 'hover' | 'edit'
  tileId: Id | null
}

/** What one screen of the terminal leaves for another. */
export function useScreenMemory() {
  /** A tile to highlight, such as that of the booking under the pointer. */
  const tileUIStatus = ref<TileMark | null>(null)
  /** The guest whose page is open. */
  const customerDetail = shallowRef<TerminalCustomer | null>(null)
  const schemesData = ref<Record<string, SchemaView>>({})

  return {
    tileUIStatus,
    customerDetail,
    schemesData,
    setTileUIStatus: (mark: TileMark) => void (tileUIStatus.value = mark),
    removeTileUIStatus: (tileId: Id | null) => {
      if (sameValue(tileUIStatus.value?.tileId, tileId)) tileUIStatus.value = null
    },
    removeAllTileUIStatus: () => void (tileUIStatus.value = null),
    setCustomerDetail: (customer: TerminalCustomer | null) =>
      void (customerDetail.value = customer),
    getSchemaDataByDepartmentId: (id: Id) => schemesData.value[id],
    setSchemaData: ({ departmentId, data }: { departmentId: Id; data: SchemaView }) =>
      void (schemesData.value[departmentId] = data),
    clearSchemaData: () => void (schemesData.value = {}),
  }
}
