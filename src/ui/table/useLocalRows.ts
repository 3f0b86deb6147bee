import { computed, type Ref } from 'vue'
import { valueAt } from '@/core/records'
import { matchesText } from '@/core/values'
import { sortRecords, type TableColumnModel, type TableSort } from './columns'
import { keepsRecord, type FilterCondition } from './conditions'

interface LocalRowsOptions {
  data: () => readonly object[]
  columns: Readonly<Ref<readonly TableColumnModel[]>>
  sort: Readonly<Ref<TableSort | undefined>>
  search: Readonly<Ref<string>>
  searchFields: () => readonly string[]
  /** Groups of conditions; a record stays when every group holds. */
  conditions: () => readonly (readonly FilterCondition[])[]
}

/** The records of a list that the screen holds, as its table shows them. */
export function useLocalRows(options: LocalRowsOptions) {
  const sorted = computed(() =>
    sortRecords(options.data(), options.sort.value, options.columns.value),
  )
  return computed(() => {
    const groups = options.conditions().filter((group) => group.length)
    const fields = options.search.value ? options.searchFields() : []
    if (!groups.length && !fields.length) return sorted.value
    return sorted.value.filter(
      (record) =>
        groups.every((group) => keepsRecord(record, group)) &&
        (!fields.length || fields.some((field) => isFound(record, field, options.search.value))),
    )
  })
}

/** A list, such as a position's barcodes, holds the whole text; another value a part of it. */
function isFound(record: object, field: string, search: string): boolean {
  const value = valueAt(record, field)
  if (Array.isArray(value)) return value.includes(search.trim())
  return Boolean(value) && matchesText(value, search)
}
