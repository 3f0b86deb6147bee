import type { MenuPosition } from '@/domain/menu/priceList'
import type { Department } from '@/domain/departments/departments'
import type { SaleLine } from '../records'

/** Tells which departments prepare what a sale sells, and whether one of them prints its orders. */
export function preparationOf(
  positions: ReadonlyMap<number | undefined, MenuPosition>,
  departments: readonly Pick<Department, 'id' | 'printer'>[],
) {
  const printing = new Set(
    departments.filter((one) => one.printer.status === 1).map(({ id }) => id),
  )
  return (sale: Partial<SaleLine>) => {
    const departmentId = positions.get(sale.menuId)?.departmentId ?? []
    return { departmentId, printDepartment: departmentId.some((id) => printing.has(id)) }
  }
}

/**
 * How much of a line the department tickets have had. Answers don't say it: what was just sold
 * waits for its ticket, a line that was waiting goes on waiting, all others count as printed.
 */
export function ticketMarks(
  sale: Partial<SaleLine>,
  before: Pick<SaleLine, 'isPrinted' | 'printAmount'> | undefined,
  isJustSold: boolean,
) {
  const isPrinted = !isJustSold && (before?.isPrinted ?? true)
  return { isPrinted, printAmount: isPrinted ? sale.quantity : (before?.printAmount ?? 0) }
}
