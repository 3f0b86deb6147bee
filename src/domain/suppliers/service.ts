/*
 * Sends the supplier requests of one cafe: the list, the search in the register, creating,
 * changing and removing. Creating goes through `makeOnce`, which is also given the list request to
 * look for the supplier among the stored ones.
 */
import { apiPath } from '@/core/http/apiPath'
import { http } from '@/core/http/http'
import { holds } from '@/core/mergeChanges'
import { gone, makeOnce } from '@/core/once'
import type { CompanyHit } from '@/domain/entities/companies'
import type { Supplier } from './records'

interface SuppliersAnswer {
  /**
   * Rows may lack fields, so they need `makeSupplier` before use.
   */
  suppliers?: Partial<Supplier>[]
  userCompany?: { name: string; inn: string }[]
}

export const getSuppliers = (cafeId: number) =>
  http.get<SuppliersAnswer>(apiPath`/api/cafe/${cafeId}/stock/suppliers`)

export const getDataByInn = (cafeId: number, query: string) =>
  http.ask<{ suggestions?: CompanyHit[] }>(
    apiPath`/api/cafe/${cafeId}/stock/suppliers/search-inn`,
    { query },
  )

export const createSupplier = makeOnce(
  'supplier',
  (cafeId: number, supplier: Supplier) =>
    http.post<Partial<Supplier>>(apiPath`/api/cafe/${cafeId}/stock/suppliers/create`, supplier),
  {
    // The list is read anew for the comparison; a row that holds what was sent counts as the
    // created supplier and serves as the answer.
    rows: async (cafeId: number) => (await getSuppliers(cafeId)).suppliers ?? [],
    isLike: (row, _, supplier) => holds(row, supplier),
    // The cafe's own name for the supplier comes first, the official one when that is empty.
    called: (_, { nameAlias, name }) => nameAlias || name,
    answer: (row) => row,
  },
)

export const updateSupplier = (cafeId: number, supplier: Supplier) =>
  http.change(apiPath`/api/cafe/${cafeId}/stock/suppliers/update`, supplier)

export const removeSupplier = gone((cafeId: number, id: number) =>
  http.post(apiPath`/api/cafe/${cafeId}/stock/suppliers/remove`, { id }),
)
