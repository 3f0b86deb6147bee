/*
 * Reads, creates, changes and deletes legal entities and searches companies by their tax number.
 * createEntity relies on getInfo, too: its list shows whether an entity like the one sent is there
 * already.
 */
import { http } from '@/core/http/http'
import { holds } from '@/core/mergeChanges'
import { gone, makeOnce } from '@/core/once'
import type { CompanyHit } from './companies'
import type { EntityCafe, EntityUser, LegalEntity } from './records'

export interface TaxChoice {
  id: number
  name: string
}

interface EntitiesAnswer {
  legalEntities?: Partial<LegalEntity>[]
  users?: EntityUser[]
  /** The user's cafes. */
  userCompany?: EntityCafe[]
  taxForm?: TaxChoice[]
  taxRate?: TaxChoice[]
}

export const getInfo = () => http.get<EntitiesAnswer>('/api/legalentity')

export const searchByInn = (query: string) =>
  http.ask<{ suggestions?: CompanyHit[] }>('/api/legalentity/search-inn', { query })

export const createEntity = makeOnce(
  'legalEntity',
  (entity: LegalEntity) => http.post('/api/legalentity/create', entity),
  {
    // An answer without the list counts as no entities.
    rows: async () => (await getInfo()).legalEntities ?? [],
    isLike: (row, entity) => holds(row, entity),
    called: ({ name }) => name,
    // No cafe is among the arguments, so the place is a fixed word.
    place: () => 'own',
  },
)

export const updateEntity = (entity: LegalEntity) => http.change('/api/legalentity/update', entity)

export const deleteEntity = gone((id: number) => http.post('/api/legalentity/delete', { id }))
