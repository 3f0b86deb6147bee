import { sameValue } from '@/core/values'
import type { CafeSummary } from '@/domain/cafe/records'
import type { WorkerProfile } from '@/domain/workers/records'
import type { JobRow } from './JobRows.vue'

/** Jobs in cafes that share an internal name stand together; cafes that the user hasn't got don't show. */
export function jobsByOrganisation(
  { jobs }: WorkerProfile,
  cafes: readonly Pick<CafeSummary, 'id' | 'ltd' | 'cafeName'>[],
): { name: string; rows: JobRow[] }[] {
  const groups = new Map<string, JobRow[]>()
  for (const job of jobs) {
    const cafe = cafes.find(({ id }) => sameValue(id, job.cafe.id))
    if (!cafe) continue
    const row = { job, name: job.name, note: cafe.cafeName }
    groups.set(cafe.ltd, [...(groups.get(cafe.ltd) ?? []), row])
  }
  return [...groups].map(([name, rows]) => ({ name, rows }))
}
