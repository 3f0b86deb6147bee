import { sumOf } from '@/core/format/money'
import { utcToLocal } from '@/core/format/utc'
import { sameValue } from '@/core/values'
import { tileTitle } from '@/domain/departments/departments'
import { customerAvatar, type TerminalCustomer } from '@/domain/terminal/records'
import { useTerminalStore } from '@/domain/terminal/store'
import { braceletOf, nameWithBracelet } from './bracelets'

/** A guest as the reception lists him. Plain values: a row that shows the same isn't drawn again. */
export interface GuestRow {
  /** The guest's uid. */
  id: string
  fio: string
  picture: string
  /** "HH:mm" */
  arrived: string
  sum: number
  department: { name: string; photo: string } | null
  /** Number and name of his tile, if it has one. */
  tile: string
  /** What his place is called: the tile, else the department. */
  place: string
  hasBracelet: boolean
  /** Number and name of a bracelet that the cafe knows. */
  bracelet: string
}

export function guestRow(customer: TerminalCustomer): GuestRow {
  const terminal = useTerminalStore()
  const department = terminal.departments.find(({ id }) => sameValue(id, customer.departmentId))
  const tile = department?.tiles.find(({ id }) => sameValue(id, customer.tileId))
  const bracelet = braceletOf(customer.nfcUid)
  const place = tile
    ? tileTitle({ tileTypeId: 'table', ...tile }) || String(tile.tileNumber)
    : department?.name
  return {
    id: customer.uid,
    fio: customer.fio,
    picture: customerAvatar(customer),
    arrived: utcToLocal(customer.customerStartedAt, 'HH:mm'),
    sum: sumOf(terminal.linesOfCustomer(customer.uid), (line) => line.amount),
    department: department
      ? { name: department.name, photo: String(department.photo ?? '') }
      : null,
    tile: tile?.value ? `${tile.tileNumber} (${tile.value})` : '',
    place: place ?? '',
    hasBracelet: Boolean(customer.nfcUid),
    bracelet: bracelet ? `${bracelet.number} ${bracelet.name}` : '',
  }
}

/** Who has laid his bracelet down, and where he is served. */
export function whereabouts(customer: TerminalCustomer): string {
  const { tile, place } = guestRow(customer)
  return [nameWithBracelet(customer), tile || place].filter(Boolean).join(': ')
}
