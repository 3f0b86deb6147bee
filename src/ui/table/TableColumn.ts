import type { FunctionalComponent, VNode } from 'vue'
import type { TableColumnModel } from './columns'

/** Declares a column of the table around it and draws nothing; its slot draws the cells. */
export const TableColumn: FunctionalComponent<
  Omit<TableColumnModel, 'template' | 'sub'>,
  Record<string, never>,
  // eslint-disable-next-line @typescript-eslint/no-explicit-any -- each table has records of its own
  { default?: (record: any) => VNode[]; sub?: (part: any) => VNode[] }
> = () => null
