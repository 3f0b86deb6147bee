import { defineComponent, h, onMounted, useTemplateRef, watch, type PropType, type Slot } from 'vue'
import { valueAt } from '@/core/records'
import { keepMiddleButton, pressWithCtrl } from '@/core/router/secondTab'
import type { TableColumnModel } from './columns'

/** One record of a table, with what the screen adds to its row. */
export interface TableRowModel<T extends object = Record<string, unknown>> {
  data: T
  options: { backgroundColor?: string }
}

/** Draws one row. Written as a plain render function: a table may hold thousands of them. */
export const TableRow = defineComponent({
  name: 'TableRow',
  props: {
    row: { type: Object as PropType<TableRowModel>, required: true },
    columns: { type: Array as PropType<readonly TableColumnModel[]>, required: true },
    index: { type: Number, required: true },
    isSelected: Boolean,
    warning: Boolean,
    /** The screen's own drawing of the cells. A slot would draw every row anew with the table. */
    draw: Function as PropType<Slot>,
    /** Rows below the record, such as its amount in each department. */
    parts: Function as PropType<(record: object) => readonly object[]>,
  },
  emits: ['rowClick', 'createdRow', 'mountedRow'],
  setup(props, { emit }) {
    const element = useTemplateRef<HTMLElement>('element')
    // Data that came again has new rows under the same keys: they are coloured anew.
    watch(
      () => props.row,
      (row) => emit('createdRow', { row }),
      { immediate: true },
    )
    onMounted(() => emit('mountedRow', { el: element.value, row: props.row }))

    return () => {
      const parts = props.parts?.(props.row.data) ?? []
      const own = h(
        'tr',
        {
          ref: 'element',
          class: [
            'table__row',
            {
              table__row_selected: props.isSelected,
              table__row_warning: props.warning,
              table__row_parted: parts.length,
            },
          ],
          style: { backgroundColor: props.row.options.backgroundColor },
          'aria-rowindex': props.index + 1,
          'aria-selected': props.isSelected,
          // The Tab key stops at the first row, the arrows go on from there.
          tabindex: props.index ? -1 : 0,
          onClick: () => emit('rowClick', props.row),
          onMousedown: keepMiddleButton,
          onAuxclick: pressWithCtrl,
        },
        props.draw?.({ row: props.row.data, columns: props.columns }) ??
          props.columns.map((column, index) => cell(props.row, column, index, parts.length)),
      )
      if (!parts.length) return own
      const below = parts.map((part, at) =>
        h(
          'tr',
          {
            key: at,
            class: ['table__part', { table__part_last: at === parts.length - 1 }],
            onClick: () => emit('rowClick', props.row),
          },
          props.columns
            .filter(({ hidden, spansParts }) => !hidden && !spansParts)
            .map(({ sub, align, cellClass }) =>
              h(
                'td',
                { class: ['table__cell', cellClass], style: { textAlign: align } },
                sub?.(part as never),
              ),
            ),
        ),
      )
      return [own, ...below]
    }
  },
})

function cell({ data }: TableRowModel, column: TableColumnModel, index: number, parts: number) {
  if (column.hidden) return undefined
  const { cellClass, width, minWidth, align, template, show } = column
  return h(
    'td',
    {
      class: ['table__cell', cellClass],
      rowspan: parts && column.spansParts ? parts + 1 : undefined,
      style: { width, minWidth, textAlign: align },
      'aria-colindex': index + 1,
    },
    template ? template(data as never) : show && String(valueAt(data, show) ?? ''),
  )
}
