import { localClock } from '@/core/format/utc'
import { roundTo, sumOf } from '@/core/format/money'
import { useMessages } from '@/core/i18n/messages'
import { sameValue } from '@/core/values'
import {
  tileTitle,
  type Department,
  type DepartmentPrinter,
} from '@/domain/departments/departments'
import type { OrderTicket } from '@/domain/printing/printService'
import type { MergedSale, SaleLine } from '../records'
import { partsOf, piecesIn, shareIn } from '../sales'
import type { Tile } from '../tiles'

/** What a department's printer puts on paper: an order, or why it is taken back. */
export interface Ticket {
  printer: DepartmentPrinter
  body: OrderTicket & { comment?: string }
}

export interface DepartmentTicket extends Ticket {
  departmentId: number
  /** With the ticket's own pieces alone. */
  lines: SaleLine[]
}

type FloorDepartment = Pick<Department<Partial<Tile>>, 'id' | 'name' | 'printer' | 'tiles'>

interface TicketSource {
  lines: readonly SaleLine[]
  departments: readonly FloorDepartment[]
  /** Whether a department's printer has had the piece. */
  hasHad: (departmentId: number, sale: MergedSale) => boolean
  /** Full name of the one who prints. */
  employee: string
  /** Why the lines were removed; orders have none. */
  comment?: string
}

/**
 * One ticket for every department whose printer is on: it orders what that one hasn't had yet. With
 * a comment it takes back what it has had.
 */
export function ticketsFor(source: TicketSource): DepartmentTicket[] {
  const { departments, hasHad, employee, comment } = source
  const isCancelled = comment !== undefined
  const date = localClock().format('DD.MM.YYYY HH:mm')
  return departments
    .filter((department) => department.printer.status === 1)
    .map(({ id, name, printer }) => {
      const meant = source.lines.filter((line) =>
        line.departmentId.some((one) => sameValue(one, id)),
      )
      const lines = partsOf(meant, (sale) => hasHad(id, sale) === isCancelled)
      const receipts = [...new Set(lines.map((line) => line.receiptId))]
      const body = {
        departmentName: name,
        tileName: tileNames(lines, departments),
        employee,
        receiptId: isCancelled ? receipts.join(',') : receipts[0]!,
        date,
        selling: lines.flatMap(ticketRows),
        comment,
      }
      return { departmentId: id, printer, lines, body }
    })
    .filter((ticket) => ticket.lines.length > 0)
}

/** A line as the cooks read it: half a portion isn't a whole one. */
export function ticketRows({ positionName, price, mergedWithQuantity: pieces }: SaleLine) {
  const shares = [...new Set(pieces.map(shareIn))]
  return shares.map((share) => ({
    name: share === 1 ? positionName : `${positionName} ${roundTo(share * 100)}%`,
    quantity: String(
      sumOf(
        pieces.filter((sale) => shareIn(sale) === share),
        piecesIn,
      ),
    ),
    price,
  }))
}

/** Where the lines are to be brought. */
export function tileNames(
  lines: readonly SaleLine[],
  departments: readonly FloorDepartment[],
): string {
  const { t } = useMessages()
  const tiles = departments.flatMap((department) => department.tiles)
  const titles = lines.map((line) => {
    const tile = line.tileId && tiles.find((one) => sameValue(one.id, line.tileId))
    return tile ? tileTitle({ tileTypeId: 'table', ...tile }) : t('reception')
  })
  return [...new Set(titles)].join(', ')
}
