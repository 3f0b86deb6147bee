import { parseDecimal } from '@/core/format/numbers'
import { withDefaults } from '@/core/records'

/** One stock position that is to be counted. */
export interface InventoryLine {
  id: number
  /** Remains by the books. */
  amount: number
  /** null while nobody has counted it; 0 is a count. */
  invAmount: number | null
  name: string
  price: number
  /** Names of the folders that hold it, as one text. */
  path: string
  unitName: string
}

/** Tells of a line whose count is 0 whether somebody has counted it. */
type ZeroTest = (lineId: number) => boolean

function makeInventoryLine(source: Partial<InventoryLine>, isCounted: ZeroTest): InventoryLine {
  const line = withDefaults<InventoryLine>(source, {
    id: 0,
    amount: 0,
    invAmount: null,
    name: '',
    price: 0,
    path: '',
    unitName: '',
  })
  const invAmount = parseDecimal(source.invAmount)
  return { ...line, invAmount: invAmount === 0 && !isCounted(line.id) ? null : invAmount }
}

/** A stock-taking of one department over chosen folders. */
export interface InventoryRecord {
  id: number
  dateCreate: string
  /** null while it runs. */
  dateEnd: string | null
  dateStart: string
  fioUserEnd: string
  fioUserStart: string
  invName: string
  /** Its state in the server's words. */
  invStatus: string
  finish: boolean
  invDetail: InventoryLine[]
}

export function makeInventoryRecord(
  source?: Partial<InventoryRecord>,
  isCounted: ZeroTest = () => false,
): InventoryRecord {
  const record = withDefaults<InventoryRecord>(source, {
    id: 0,
    dateCreate: '',
    dateEnd: null,
    dateStart: '',
    fioUserEnd: '',
    fioUserStart: '',
    invName: '',
    invStatus: '',
    finish: false,
    invDetail: [],
  })
  return {
    ...record,
    invDetail: record.invDetail.map((line) => makeInventoryLine(line, isCounted)),
  }
}
