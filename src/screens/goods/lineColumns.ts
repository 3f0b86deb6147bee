import { useDeviceStore } from '@/core/device/store'
import { money } from '@/core/format/money'
import { useMessages } from '@/core/i18n/messages'
import {
  isAboveZero,
  positionAmount,
  positionPrice,
  remainsOf,
  type SupplyPosition,
  type TypedField,
} from '@/domain/goods/records'
import { quantity } from '@/core/format/quantity'
import { goodsMessages } from './messages'

/** `pieces` counts packages, `quantity` the position's own unit. */
export type LineColumn = 'packaging' | 'pieces' | 'price' | 'total' | 'sum' | 'quantity' | 'remains'

export interface LineColumnModel {
  label: () => string
  width: string
  /** Typed in its cell; other columns show a text. */
  field?: TypedField
  text: (line: SupplyPosition) => string
  /** A text that says nothing yet is grey. */
  isNothing?: (line: SupplyPosition) => boolean
  /** More is typed than there is. */
  isShort?: (line: SupplyPosition) => boolean
}

/** The columns of a document's lines; a field's text is what stands behind the figure. */
export function useLineColumns(departmentId: () => number | undefined) {
  const { t } = useMessages(goodsMessages)
  const device = useDeviceStore()
  const unitOf = ({ unit }: SupplyPosition) => unit

  const columns: Record<LineColumn, LineColumnModel> = {
    packaging: { label: () => t('packing'), width: '11.6rem', field: 'packaging', text: unitOf },
    pieces: {
      label: () => t('tableHeaderAmount'),
      width: '11.6rem',
      field: 'amount',
      text: ({ packaging, unpacked, unit }) => (packaging || !unpacked ? t('pieces') : unit),
    },
    quantity: {
      label: () => t('tableHeaderAmount'),
      width: '14rem',
      field: 'amount',
      text: unitOf,
    },
    price: {
      label: () => t('forOne'),
      width: '12.8rem',
      field: 'price',
      text: () => device.currency.symbol,
    },
    total: {
      label: () => t('final'),
      width: '11rem',
      text: (line) => `${quantity(positionAmount(line))} ${line.unit}`,
    },
    remains: {
      label: () => t('currentBalance'),
      width: '15rem',
      text: (line) => `${quantity(remainsOf(line, departmentId()))} ${line.unit}`,
      isShort: (line) => isAboveZero(line.amount) && line.amount! > remainsOf(line, departmentId()),
    },
    sum: {
      label: () => t('productSummary'),
      width: '15.6rem',
      text: (line) => money(positionPrice(line)),
      isNothing: (line) => !positionPrice(line),
    },
  }
  return columns
}
