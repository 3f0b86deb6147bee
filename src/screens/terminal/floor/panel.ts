import type { InjectionKey, Ref } from 'vue'
import type { SaleLine } from '@/domain/terminal/records'
import type { SellingGroupBy } from '@/domain/terminal/saleLines'
import type { SaleTarget } from '@/domain/terminal/selling/saleTarget'

declare module '@/core/bus' {
  interface BusEvents {
    /** The uid of a guest who was taken off the floor. */
    CUSTOMER_REMOVED: string
  }
}

/** What a panel is about: all of a tile, one guest, or one receipt. */
export type PanelMode = 'TILE' | 'CLIENT' | 'RECEIPT'

export interface PanelScope {
  mode: PanelMode
  tileId: number | string | null
  customerUid: string | null
  receiptId: number | string | null
}

/** The way from a panel to the payment. */
export interface PanelPayment {
  /** What will be charged. */
  sum: string
  /** The same while that is a part of all that is listed. */
  part: string
  /** Why there is none now. */
  obstacle: string
  isBusy: boolean
}

/** What a panel hands to every card and row inside it. */
interface PanelContext {
  groupBy: Readonly<Ref<SellingGroupBy>>
  /** Where the next position goes while nothing says it: several could take it, none is chosen. */
  next: Readonly<Ref<SaleTarget | null>>
  canAddTo: (line: SaleLine) => boolean
  /** Lines can be dragged to other guests and receipts. */
  canMove: Readonly<Ref<boolean>>
}

export const panelKey: InjectionKey<PanelContext> = Symbol('receipts panel')
