import type { SelectOption } from '@/ui/form/select'
import type { DateRangeValue } from '@/ui/pickers/period'
import type { FilterCondition } from './conditions'

/** A filter that a table declares; its control writes each new choice back into `values`. */
export interface TableFilter {
  fieldName: string
  type: 'SELECT' | 'DATE_PICKER' | 'DATE_RANGE'
  label: string
  data?: SelectOption[]
  values?: unknown[] | DateRangeValue
  /** The field itself holds a list. */
  fieldType?: 'array'
  width?: string
}

/** The conditions of a choice of values; none for an empty one. */
export function selectConditions(
  { fieldName, fieldType }: TableFilter,
  values: readonly unknown[],
): FilterCondition[] {
  if (!values.length) return []
  if (fieldType !== 'array') {
    return [{ fieldName, operator: 'in', value: values, logicalOperator: '&&' }]
  }
  return values.map((value) => ({
    fieldName,
    operator: 'includes',
    value,
    logicalOperator: '||',
  }))
}

/** From the first day on, up to the last one. */
export function periodConditions(
  fieldName: string,
  { from, to }: { from: string; to: string },
): FilterCondition[] {
  return [
    { fieldName, operator: '>=', value: from, logicalOperator: '&&' },
    { fieldName, operator: '<=', value: to, logicalOperator: '&&' },
  ]
}
