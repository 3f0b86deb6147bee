import dayjs from 'dayjs'
import { Comment, Fragment, type VNode } from 'vue'
import { parseDecimal } from '@/core/format/numbers'
import { valueAt } from '@/core/records'
import { TableColumn } from './TableColumn'

/** What a table knows of a column. */
export interface TableColumnModel {
  /** Path of the field that it shows; also its name for sorting. */
  show?: string
  label?: string | null
  /** "numeric", or "date:" and the field's format; else it sorts as text. */
  dataType?: string
  sortable?: boolean
  /** Sorts by another column's field. */
  sortBy?: string
  /** Its name for sorting, instead of `show`. */
  filterOn?: string
  hidden?: boolean
  cellClass?: string
  width?: string
  minWidth?: string
  align?: 'left' | 'center' | 'right'
  template?: (record: never) => VNode[]
  /** Draws the cell of a row below the record's own. */
  sub?: (part: never) => VNode[]
  /** One cell for the record and all rows below it. */
  spansParts?: boolean
}

export interface TableSort {
  fieldName: string
  order: 'asc' | 'desc'
}

/** The columns that stand as `TableColumn`s in a table's slot. */
export function columnsIn(nodes: readonly VNode[] | undefined): TableColumnModel[] {
  return (nodes ?? []).flatMap((node) => {
    if (node.type === Fragment) return columnsIn(node.children as VNode[])
    if (node.type === Comment || node.type !== TableColumn) return []
    const { default: template, sub } = (node.children ?? {}) as {
      default?: TableColumnModel['template']
      sub?: TableColumnModel['sub']
    }
    return [{ label: '', ...camelCased(node.props), template, sub }]
  })
}

const switches = new Set(['sortable', 'hidden', 'spans-parts', 'spansParts'])

function camelCased(props: Record<string, unknown> | null): TableColumnModel {
  return Object.fromEntries(
    Object.entries(props ?? {}).map(([name, value]) => [
      name.replace(/-(\w)/g, (_, letter: string) => letter.toUpperCase()),
      // A bare attribute arrives as an empty text.
      value === '' && switches.has(name) ? true : value,
    ]),
  )
}

export const sortNameOf = (column: TableColumnModel) => column.filterOn ?? column.show ?? ''

/** Rows in the order of the sort; without one, or without its column, as they came. */
export function sortRecords<T extends object>(
  records: readonly T[],
  sort: TableSort | undefined,
  columns: readonly TableColumnModel[],
): readonly T[] {
  const column = sort && columns.find((one) => sortNameOf(one) === sort.fieldName)
  if (!column) return records
  const field = column.sortBy ?? column.show ?? ''
  const dataType = columns.find((one) => one.show === field)?.dataType
  const keyed = records.map((record) => ({
    record,
    key: sortKey(valueAt(record, field), dataType),
  }))
  const direction = sort.order === 'desc' ? -1 : 1
  return keyed.sort((a, b) => direction * compareKeys(a.key, b.key)).map(({ record }) => record)
}

function sortKey(value: unknown, dataType: string | undefined): string | number {
  if (value === null || value === undefined) return ''
  // Amounts may come as text: "1000" is more than "200".
  if (dataType === 'numeric') return parseDecimal(value) ?? String(value)
  if (dataType?.startsWith('date')) {
    const date = dayjs.utc(String(value), dataType.slice('date:'.length) || undefined)
    return date.isValid() ? date.valueOf() : Infinity
  }
  return String(value)
}

const collator = new Intl.Collator(['ru', 'en'])

function compareKeys(a: string | number, b: string | number): number {
  if (typeof a === 'number' && typeof b === 'number') return a - b
  if (typeof a !== typeof b) return typeof a === 'number' ? 1 : -1
  return collator.compare(String(a), String(b))
}
