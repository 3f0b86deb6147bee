import { mostMoney } from '@/core/format/money'
import { parseDecimal } from '@/core/format/numbers'
import { withDefaults } from '@/core/records'
import { nextKey } from '@/core/uuid'

/** What one unit costs: always the same, or by the time it takes. */
export const PriceType = { fixed: 1, dynamic: 2 } as const
export type PriceType = (typeof PriceType)[keyof typeof PriceType]

/**
 * What lets folders and positions stand in one tree and in one table. Taken when the record is
 * built; a form that changes the folder or the name builds its record anew.
 */
export interface TreeRecord {
  parentId: number
  name: string
  _inventoryType: 'folder' | 'position'
}

export interface DepartmentAmount {
  departmentId: number
  amount: number
}

export interface Barcode {
  _id: string
  id: number
  barcodeTypeId: number
  value: string
  _inArray: boolean
}

export function makeBarcode(source?: Partial<Barcode>): Barcode {
  const barcode = withDefaults<Barcode>(source, {
    _id: '',
    id: 0,
    barcodeTypeId: 0,
    value: '',
    _inArray: false,
  })
  // A text, whatever it was sent as: searches compare it with what is typed or scanned.
  return { ...barcode, value: String(barcode.value), _id: nextKey() }
}

/**
 * What tells an entry of a time price from the others. A stored one keeps it however often it is
 * read: else each reading would look like a change.
 */
const identityOf = ({ id }: { id: number }) => (id ? String(id) : nextKey())

/** One step of a time price: between two points of the stay a unit of time costs this much. */
export interface PriceByTime {
  _id: string
  id: number
  timeStart: number
  timeEnd: number
  price: number
  durationUnitId: number
  _inArray: boolean
}

export function makePriceByTime(source?: Partial<PriceByTime>): PriceByTime {
  const step = withDefaults<PriceByTime>(source, {
    _id: '',
    id: 0,
    timeStart: 0,
    timeEnd: 0,
    price: 0,
    durationUnitId: 0,
    _inArray: false,
  })
  return { ...step, _id: identityOf(step) }
}

/** A time of the day with a price of its own; both ends are "HH:mm" in UTC, or empty. */
export interface PriceTimeRange {
  _id: string
  id: number
  timeRangeStart: string
  timeRangeEnd: string
  priceTime: PriceByTime[]
}

export function makePriceTimeRange(source?: Partial<PriceTimeRange>): PriceTimeRange {
  const range = withDefaults<PriceTimeRange>(source, {
    _id: '',
    id: 0,
    timeRangeStart: '',
    timeRangeEnd: '',
    priceTime: [],
  })
  return { ...range, _id: identityOf(range), priceTime: range.priceTime.map(makePriceByTime) }
}

/** Stock that one sold unit uses up. */
export interface StockWriteOffLine {
  _id: string
  stockId: number
  amount: number | null
  name: string
  unit: string
  unitId: number
  departmentId: number | null
}

export function makeStockWriteOffLine(source?: Partial<StockWriteOffLine>): StockWriteOffLine {
  return {
    stockId: 0,
    name: '',
    unit: '',
    unitId: 0,
    departmentId: null,
    ...source,
    // The server gives lines no id. A position names each goods once, so these tell them apart,
    // also when the record is read anew while it is being edited.
    _id: String(source?.stockId ?? 0),
    amount: parseDecimal(source?.amount),
  }
}

export function isValidStockWriteOffLine(line: StockWriteOffLine): boolean {
  return Number(line.amount) > 0 && Number(line.amount) <= mostMoney
}

export interface MenuFolder extends TreeRecord {
  _inventoryType: 'folder'
  _id: string
  _isExpanded: boolean
  id: number
  parentFolderId: number
  folderName: string
  photo: string
  visibleInClientApp: boolean
  canChangeQuantity: boolean
  taxRateId: number
  taxFormId: number
  departmentId: number[]
  legalEntityId: number | ''
}

/** What a record takes from its source; the rest follows from that. */
type Own<T extends TreeRecord> = Omit<T, keyof TreeRecord | 'barcodeIds'>

const folderDefaults: Own<MenuFolder> = {
  _id: '',
  _isExpanded: false,
  id: 0,
  parentFolderId: 1,
  folderName: '',
  photo: '',
  visibleInClientApp: false,
  canChangeQuantity: false,
  taxRateId: 0,
  taxFormId: 0,
  departmentId: [],
  legalEntityId: '',
}

export function makeMenuFolder(source?: Partial<MenuFolder> | null): MenuFolder {
  const folder = withDefaults(source, folderDefaults)
  return {
    ...folder,
    _id: nextKey(),
    departmentId: [...folder.departmentId],
    parentId: folder.parentFolderId,
    name: folder.folderName,
    _inventoryType: 'folder',
  }
}

/** Something that the cafe sells. */
export interface MenuPosition extends TreeRecord {
  _inventoryType: 'position'
  _id: string
  id: number
  parentFolderId: number
  positionName: string
  amount: number
  price: number
  costPrice: number
  priceTypeId: PriceType
  unitId: number
  unitAmount: number
  stockWriteOff: StockWriteOffLine[]
  canChangeQuantity: boolean
  amountInPercent: number
  description: string
  visibleInClientApp: boolean
  visible: boolean
  durationDefault: boolean
  durationBooking: boolean
  /** Unit of the default duration; time prices count in `durationUnitTimeId`. */
  durationUnitId: number | ''
  durationUnitTimeId: number
  priceTimeRange: PriceTimeRange[]
  durationAmount: number | null
  photo: string | null
  taxRateId: number
  taxFormId: number
  legalEntityId: number | ''
  departmentId: number[]
  barcode: Barcode[]
  /** Values of the barcodes as they were when the record was built; searches look here. */
  barcodeIds: string[]
  /** The most that a time price can come to; 0 is no limit. */
  stopCheck: number
  departmentAmount: DepartmentAmount[]
}

const positionDefaults: Own<MenuPosition> = {
  _id: '',
  id: 0,
  parentFolderId: 1,
  positionName: '',
  amount: 0,
  price: 0,
  costPrice: 0,
  priceTypeId: PriceType.dynamic,
  unitId: 1,
  unitAmount: 1,
  stockWriteOff: [],
  canChangeQuantity: false,
  amountInPercent: 100,
  description: '',
  visibleInClientApp: false,
  visible: true,
  durationDefault: false,
  durationBooking: false,
  durationUnitId: '',
  durationUnitTimeId: 1,
  priceTimeRange: [],
  durationAmount: null,
  photo: null,
  taxRateId: 0,
  taxFormId: 0,
  legalEntityId: '',
  departmentId: [],
  barcode: [],
  stopCheck: 0,
  departmentAmount: [],
}

export function makeMenuPosition(source?: Partial<MenuPosition> | null): MenuPosition {
  const position = withDefaults(source, positionDefaults)
  // Filled in place: a price list has thousands of them.
  return Object.assign(position, {
    _id: nextKey(),
    // A form's lines end as they do in mail; those of a text area don't.
    description: position.description.replaceAll('\r\n', '\n'),
    departmentId: [...position.departmentId],
    stockWriteOff: position.stockWriteOff.map(makeStockWriteOffLine),
    priceTimeRange: position.priceTimeRange.map(makePriceTimeRange),
    barcode: position.barcode.map(makeBarcode),
    barcodeIds: position.barcode.map((barcode) => String(barcode.value)),
    visible: true,
    parentId: position.parentFolderId,
    name: position.positionName,
    _inventoryType: 'position' as const,
  })
}
