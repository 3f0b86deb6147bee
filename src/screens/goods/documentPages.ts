import { canOpen } from '@/core/router/router'
import type { DocumentKind, JournalEntry } from '@/domain/goods/records'

export const journal = { name: 'moving' }

/** All others, also kinds that a newer server may know, are movements of goods. */
const pages: Partial<Record<DocumentKind, string>> = {
  supply: 'supply-detail',
  'write-off': 'writeoff-detail',
}

type Booked = Pick<JournalEntry, 'type' | 'id'>

/** Where a booked document is read. */
export const pageOf = ({ type, id }: Booked) => ({
  name: pages[type] ?? 'moving-detail',
  params: { supplyId: String(id) },
})

/** Where it is changed, if it can be, and by this user. */
export const editPageOf = (booked: Booked) =>
  booked.type === 'supply' && canOpen('supply-edit')
    ? { ...pageOf(booked), name: 'supply-edit' }
    : undefined
