import { localClock, utcToLocal } from '@/core/format/utc'
import { settings } from '@/core/settings'
import type { BillPreview } from '@/domain/cafe/records'
import { piecePrice, precheckSums, type PrecheckReceipt } from './precheck'

/** What a guest sees before he pays; the printer of pre-checks takes it as it stands. */
export interface PrecheckBill {
  billNumber: number
  dateOpen: string
  dateClose: string
  /** The price is that of one piece. */
  positions: { name: string; quantity: string; price: number }[]
  /** Whole, since the printer has no page to start from. */
  qrUrlString: string
  discount: number
  total: number
  toPay: number
  billFooter: string[]
  billHeader: string[]
}

function wholeAddress(path: string): string {
  if (!path) return ''
  const address = path.startsWith('/') ? settings.serverRoot + path : path
  return new URL(address, location.href).href
}

const billTime = 'DD.MM.YYYY HH:mm:ss'

export function makePrecheckBill(receipt: PrecheckReceipt, preview: BillPreview): PrecheckBill {
  const { sellingSum, toPay } = precheckSums(receipt)
  return {
    billNumber: Number(receipt.receiptId),
    dateOpen: utcToLocal(receipt.receipt.receiptOpenedAt, billTime),
    dateClose: localClock().format(billTime),
    positions: receipt.selling.map((line) => ({
      name: line.positionName,
      quantity: String(line.quantity),
      price: piecePrice(line),
    })),
    qrUrlString: preview.billPrintQrCodeReview ? wholeAddress(preview.billQrCodeReview) : '',
    discount: receipt.discount,
    total: sellingSum,
    toPay,
    billFooter: preview.billFooter,
    billHeader: preview.billHeader,
  }
}
