import { withDefaults } from '@/core/records'
import type { PassBracelet } from './pass'

/** A bracelet or card that the cafe hands to its guests. */
export interface Bracelet extends PassBracelet {
  cafeId: number
  name: string
  /** As printed on it: it may begin with 0. */
  number: number | string
}

export const makeBracelet = (source?: Partial<Bracelet>): Bracelet =>
  withDefaults<Bracelet>(
    source,
    { cafeId: 0, nfcUid: '', name: '', number: 0, outsideId: null },
    { texts: ['number'] },
  )
