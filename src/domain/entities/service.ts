import { http } from '@/core/http/http'
import type { CompanyHit } from './companies'
import type { EntityCafe, EntityUser, LegalEntity } from './records'

export interface TaxChoice {
  id: number
  name: string
}

export interface EntitiesAnswer {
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

export const createEntity = (entity: LegalEntity) => http.post('/api/legalentity/create', entity)

export const updateEntity = (entity: LegalEntity) => http.post('/api/legalentity/update', entity)

export const deleteEntity = (id: number) => http.post('/api/legalentity/delete', { id })
