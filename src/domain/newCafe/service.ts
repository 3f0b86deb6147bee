/*
 * Reads what a new cafe can choose from and founds the cafe, with the user's cafe list as the
 * place to look for one that is already there.
 */
import { http } from '@/core/http/http'
import { holds } from '@/core/mergeChanges'
import { makeOnce } from '@/core/once'
import { getCafeList } from '@/domain/cafe/service'
import type { NewCafeForm } from './records'

export interface Choice {
  id: number
  name: string
}

/** What a new cafe chooses from: its type and the user's legal entities. */
export const getCafeNew = () =>
  http.get<{ type?: Choice[]; userCompany?: Choice[] }>('/api/cafe/new')

export const createCafeNew = makeOnce(
  'newCafe',
  (form: NewCafeForm) => http.post('/api/cafe/new/add', form),
  {
    rows: getCafeList,
    // The list calls ltd what the form calls internalName; both names must match.
    isLike: (row, { cafeName, internalName }) => holds(row, { cafeName, ltd: internalName }),
    called: ({ cafeName }) => cafeName,
    place: () => 'own',
  },
)
