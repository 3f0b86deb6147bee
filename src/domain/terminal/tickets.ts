import { localClock } from '@/core/format/utc'
import { roundTo } from '@/core/format/money'
import { useMessages } from '@/core/i18n/messages'
import { sameValue } from '@/core/values'
import {
  tileTitle,
  type Department,
  type DepartmentPrinter,
} from '@/domain/departments/departments'
import type { SaleLine } from './records'
import { unprintedCount } from './saleLines'
import type { Tile } from './tiles'

/** What a department's printer puts on paper. */
export interface TicketBody {
  departmentName: string
  tileName: string
  employee: string
  receiptId: number | string
  /** Local time of the venue. */
  date: string
  selling: { name: string; quantity: string; price: number }[]
  /** Why the lines were removed; orders have none. */
  comment?: string
}

export interface Ticket {
  departmentId: number
  printer: DepartmentPrinter
  lines: SaleLine[]
  body: TicketBody
}

type FloorDepartment = Pick<Department<Partial<Tile>>, 'id' | 'name' | 'printer' | 'tiles'>

interface TicketSource {
  lines: readonly SaleLine[]
  departments: readonly FloorDepartment[]
  /** Full name of the one who prints. */
  employee: string
}

/** Tickets that tell the departments what was sold since the last ones. */
export function orderTickets(source: TicketSource): Ticket[] {
  return ticketsFor(source, 0).map((ticket) => {
    const receiptId = ticket.lines[0]!.receiptId
    return { ...ticket, body: { ...ticket.body, receiptId } }
  })
}

/** Tickets that take back what the departments' printers have had already. */
export function cancelTickets({ comment, ...source }: TicketSource & { comment: string }) {
  return ticketsFor(source, 1).map((ticket) => {
    const receipts = new Set(ticket.lines.map((line) => line.receiptId))
    return { ...ticket, body: { ...ticket.body, receiptId: [...receipts].join(','), comment } }
  })
}

/**
 * The sales to report as printed after the tickets have gone out. Lines on a ticket that failed
 * stay waiting; those of departments without a printer have nothing to wait for.
 */
export function printedSales(lines: readonly SaleLine[], failed: readonly Ticket[]): number[] {
  const stillWaiting = new Set(failed.flatMap((ticket) => ticket.lines.map((line) => line.uid)))
  return lines
    .filter((line) => unprintedCount(line) > 0 && !stillWaiting.has(line.uid))
    .flatMap((line) => line.mergedWithQuantity.filter((sale) => !sale.isPrinted))
    .map((sale) => sale.saleId)
}

/** A line as the cooks read it: half a portion isn't a whole one. */
export function ticketRows(line: SaleLine, isPrinted: 0 | 1 = 0) {
  const pieces = line.mergedWithQuantity.filter((sale) => Number(sale.isPrinted) === isPrinted)
  const shares = [...new Set(pieces.map((sale) => sale.quantity))]
  return shares.map((share) => ({
    name: share === 1 ? line.positionName : `${line.positionName} ${roundTo(share * 100)}%`,
    quantity: String(pieces.filter((sale) => sale.quantity === share).length),
    price: line.price,
  }))
}

/**
 * One ticket for every department whose printer is on, with its lines that have something to say:
 * pieces that were printed before, or that weren't.
 */
function ticketsFor({ lines, departments, employee }: TicketSource, isPrinted: 0 | 1): Ticket[] {
  const date = localClock().format('DD.MM.YYYY HH:mm')
  const counted = lines.filter((line) => ticketRows(line, isPrinted).length)
  return departments
    .filter((department) => department.printer.status === 1)
    .map((department) => {
      const own = counted.filter((line) =>
        line.departmentId.some((id) => sameValue(id, department.id)),
      )
      const body: TicketBody = {
        departmentName: department.name,
        tileName: tileNames(own, departments),
        employee,
        receiptId: '',
        date,
        selling: own.flatMap((line) => ticketRows(line, isPrinted)),
      }
      return { departmentId: department.id, printer: department.printer, lines: own, body }
    })
    .filter((ticket) => ticket.lines.length > 0)
}

/** Where the lines are to be brought. */
function tileNames(lines: readonly SaleLine[], departments: readonly FloorDepartment[]): string {
  const { t } = useMessages()
  const tiles = departments.flatMap((department) => department.tiles)
  const titles = lines.map((line) => {
    const tile = line.tileId && tiles.find((one) => sameValue(one.id, line.tileId))
    return tile ? tileTitle({ tileTypeId: 'table', ...tile }) : t('reception')
  })
  return [...new Set(titles)].join(', ')
}
