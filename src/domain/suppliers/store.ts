/*
 * Holds the suppliers of the open cafe and the user's companies. Reading replaces both; creating,
 * changing and removing wait for the server and then adjust the supplier list, so a failure leaves
 * it alone. The search in the register only returns companies and stores nothing.
 */
import { defineStore } from 'pinia'
import { ref } from 'vue'
import { latest } from '@/core/http/latest'
import { sameValue } from '@/core/values'
import { companyOf, type Company } from '@/domain/entities/companies'
import { makeSupplier, type Supplier } from './records'
import * as service from './service'

/** The suppliers of the open cafe. */
export const useSuppliersStore = defineStore(
  'cafeSuppliers',
  () => {
    const suppliers = ref<Supplier[]>([])
    /** The user's legal entities that suppliers can be bound to. */
    const userCompany = ref<{ name: string; inn: string }[]>([])

    const get = latest(service.getSuppliers, (answer) => {
      suppliers.value = (answer.suppliers ?? []).map(makeSupplier)
      userCompany.value = answer.userCompany ?? []
    })

    async function getByInn(cafeId: number, query: string): Promise<Company[]> {
      // An answer without suggestions gives an empty list.
      const { suggestions } = await service.getDataByInn(cafeId, query)
      return (suggestions ?? []).map(companyOf)
    }

    async function createSupplier(cafeId: number, supplier: Supplier) {
      // The listed record is built from the answer, not from what was sent, since the id comes
      // from the server.
      const created = makeSupplier(await service.createSupplier(cafeId, supplier))
      // An id of 0 means the answer named no record.
      if (created.id) suppliers.value.push(created)
    }

    async function updateSupplier(cafeId: number, supplier: Supplier) {
      await service.updateSupplier(cafeId, supplier)
      // The id already in the list is kept: a card may hold '7' as text where the list has the
      // number 7.
      suppliers.value = suppliers.value.map((one) =>
        sameValue(one.id, supplier.id) ? { ...supplier, id: one.id } : one,
      )
    }

    async function removeSupplier(cafeId: number, id: number) {
      await service.removeSupplier(cafeId, id)
      suppliers.value = suppliers.value.filter((one) => !sameValue(one.id, id))
    }

    return {
      suppliers,
      userCompany,
      get,
      getByInn,
      createSupplier,
      updateSupplier,
      removeSupplier,
    }
  },
  { scope: 'cafe' },
)
