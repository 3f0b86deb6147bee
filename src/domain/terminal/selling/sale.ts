import { ApplicationError } from '@/core/errors'
import type { useExpected } from './expected'
import type { Pause } from './pause'
import type { PressedSale } from './presses'
import type { Id, Receipt } from '../records'
import type { LastingDeed } from './sending'
import type { UnsoldPieces } from './unsold'

/** What is sold to whom; the server finds a receipt when none is named. */
export interface AddPositionRequest {
  receiptId?: Id | null
  customerUid?: string | null
  tileId?: Id | null
  menuId: number
  quantity: number
  quantityInPercent?: number
}

/** Presses of one kind, which go to the server together. */
export interface Sale extends PressedSale, LastingDeed {
  kind: Required<Omit<AddPositionRequest, 'quantity'>>
  /** The deeds pressed before it: one that comes between may change what a press means. */
  deeds: number
  receipt: Receipt
  pause?: Pause
  /** Nothing joins it any more. */
  isSent?: boolean
  unsold: () => UnsoldPieces
  booked: Promise<void>
}

/** Sales as the server, the screen and the device know them: guests and receipts get their ids late. */
export function saleForms({ serverIdOf }: ReturnType<typeof useExpected>) {
  const idNow = <T extends Id | null>(id: T) => (id === null ? id : (serverIdOf(id) ?? id))

  return {
    bodyOf({ kind, quantity }: Sale) {
      const customerUid = kind.customerUid && serverIdOf(kind.customerUid)
      // He wasn't let in, and the cashier has been told why.
      if (kind.customerUid && !customerUid) throw new ApplicationError('')
      const receiptId = kind.receiptId && serverIdOf(kind.receiptId)
      return { ...kind, quantity, customerUid, receiptId }
    },

    asShown({ line, quantity, quantityInPercent }: Sale): PressedSale {
      const ids = { customerUid: idNow(line.customerUid), receiptId: idNow(line.receiptId) }
      return { line: { ...line, ...ids }, quantity, quantityInPercent }
    },

    asUnsold({ kind, quantity, line, pressedAt, receipt, unanswered }: Sale): UnsoldPieces {
      const { positionName, price, priceTypeId, printDepartment } = line
      return {
        ...kind,
        customerUid: idNow(kind.customerUid),
        receiptId: idNow(kind.receiptId),
        quantity,
        piece: { positionName, price, priceTypeId, printDepartment },
        pressedAt,
        shownOn: receipt.id,
        unanswered,
      }
    },
  }
}
