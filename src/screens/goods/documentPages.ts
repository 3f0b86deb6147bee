import type { JournalEntry } from '@/domain/goods/records'

export const journal = { name: 'moving' }

const pages: Record<string, string> = { supply: 'supply-detail', 'write-off': 'writeoff-detail' }

/** Where a booked document is read. */
export const pageOf = ({ type, id }: Pick<JournalEntry, 'type' | 'id'>) => ({
  name: pages[type] ?? 'moving-detail',
  params: { supplyId: String(id) },
})
