import { refuse, found, isSame } from '../../rules.ts'
import {
  db,
  nextId,
  now,
  type CafeShift,
  type Department,
  type Guest,
  type Id,
  type Receipt,
  type Sale,
} from '../../state.ts'

export type Values = Record<string, unknown>

export function groupBy<Key, Item>(items: Item[], keyOf: (item: Item) => Key): Map<Key, Item[]> {
  const groups = new Map<Key, Item[]>()
  for (const item of items) {
    const group = groups.get(keyOf(item))
    if (group) group.push(item)
    else groups.set(keyOf(item), [item])
  }
  return groups
}

export function isMissing(value: unknown): boolean {
  return value === null || value === undefined || value === ''
}

/** An id of a request, or null when it names nothing. */
export function idOf(value: unknown): Id | null {
  return isMissing(value) ? null : Number(value)
}

export function isOpen(receipt: Receipt): boolean {
  return receipt.closedAt === null && receipt.deletedAt === null
}

/**
 * The shift in which the cafe is open: without one nothing is sold, seated or paid. It goes by the
 * clock, so that past days can be lived through again.
 */
export function openShift(cafeId: Id): CafeShift {
  const time = now()
  return (
    db().cafeShifts.find(
      (shift) =>
        shift.cafeId === cafeId && shift.startedAt <= time && (shift.endedAt ?? Infinity) > time,
    ) ?? refuse(409, 'Заведение закрыто')
  )
}

/**
 * The guests, open receipts and sales of a cafe as they stand now, looked up by each other. Built
 * anew for every request: it doesn't follow what is written afterwards.
 */
export function floorOf(cafeId: Id) {
  const receipts = db().receipts.filter((one) => one.cafeId === cafeId && isOpen(one))
  const openIds = new Set(receipts.map((receipt) => receipt.id))
  const sales = db().sales.filter((one) => one.removedAt === null && openIds.has(one.receiptId))
  const guests = db().guests.filter((one) => one.cafeId === cafeId && one.leftAt === null)
  const salesByReceipt = groupBy(sales, (sale) => sale.receiptId)
  const parties = groupBy(
    guests.flatMap((guest) => guest.receiptIds.map((receiptId) => ({ receiptId, guest }))),
    ({ receiptId }) => receiptId,
  )
  return {
    cafeId,
    receipts,
    sales,
    guests,
    salesOf: (receipt: Receipt): Sale[] => salesByReceipt.get(receipt.id) ?? [],
    guestsOf: (receipt: Receipt): Guest[] =>
      (parties.get(receipt.id) ?? []).map(({ guest }) => guest),
    receiptsOf: (guest: Guest): Receipt[] =>
      receipts.filter((receipt) => guest.receiptIds.includes(receipt.id)),
  }
}

export type Floor = ReturnType<typeof floorOf>

export function receiptOn(floor: Floor, id: unknown): Receipt {
  return found(
    floor.receipts.find((receipt) => isSame(receipt.id, id)),
    'Чек не найден',
  )
}

export function guestOn(floor: Floor, uid: unknown): Guest {
  return found(
    floor.guests.find((guest) => isSame(guest.uid, uid)),
    'Гость не найден',
  )
}

/** The sales behind the lines of the screen; an id may come twice. */
export function salesOn(floor: Floor, ids: Id[]): Sale[] {
  const byId = new Map(floor.sales.map((sale) => [sale.id, sale]))
  return [...new Set(ids)].map((id) => found(byId.get(id), 'Позиция не найдена'))
}

/** What the guest has been shown to pay must stay as it is. */
export function notInPayment(receipt: Receipt): void {
  if (receipt.readyToPay) refuse(409, 'Чек уже в расчёте')
}

export function departmentsOf(cafeId: Id): Department[] {
  return db().departments.filter((one) => one.cafeId === cafeId && one.removedAt === null)
}

/** The department of a tile; a guest without a tile belongs to the reception. */
export function departmentAt(cafeId: Id, tileId: Id | null): Department {
  const departments = departmentsOf(cafeId)
  return tileId === null
    ? found(departments.find((one) => one.allowReception) ?? departments[0], 'Отдел не найден')
    : found(
        departments.find((one) => one.tiles.some((tile) => tile.id === tileId)),
        'Плитка не найдена',
      )
}

/** An empty receipt for these guests; its first sale decides for which legal entity it sells. */
export function startReceipt(cafeId: Id, userId: Id, tileId: Id | null, guests: Guest[]): Receipt {
  const receipt: Receipt = {
    id: nextId('receipts'),
    cafeId,
    cafeShiftId: openShift(cafeId).id,
    legalEntityId: null,
    tileId,
    openedAt: now(),
    openedBy: userId,
    readyToPay: false,
    closedAt: null,
    closedBy: null,
    deletedAt: null,
    deletedBy: null,
    deleteComment: '',
    guestClientIds: [],
    payment: null,
  }
  db().receipts.push(receipt)
  for (const guest of guests) guest.receiptIds.push(receipt.id)
  return receipt
}

export function leaveReceipt(guest: Guest, receipt: Receipt): void {
  guest.receiptIds = guest.receiptIds.filter((id) => id !== receipt.id)
}
