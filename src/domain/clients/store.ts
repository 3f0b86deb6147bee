import { defineStore } from 'pinia'
import { ref } from 'vue'
import { latest } from '@/core/http/latest'
import type { Client, DepositAccount } from './records'
import * as service from './service'

/** What the client pages offer for choice; the clients themselves are read page by page. */
export const useClientsStore = defineStore(
  'cafeClients',
  () => {
    const loyalty = ref<{ id: number; title: string }[]>([])
    const cohort = ref<{ id: number; name: string }[]>([])
    const merge = ref<service.ClientMerge[]>([])
    const finance = ref<DepositAccount[]>([])

    const getState = latest(service.get, (answer) => {
      loyalty.value = answer.loyalty ?? []
      cohort.value = answer.cohort ?? []
      merge.value = answer.merge ?? []
    })
    const getFinance = latest(service.getFinanceList, (accounts) => {
      finance.value = accounts
    })

    async function mergeCrmToMobile(cafeId: number, crmClient: Client, mobileClient: Client) {
      await service.mergeCrmToMobile(cafeId, crmClient, mobileClient)
      // The merge stands, whether or not its history can be read now.
      getState(cafeId).catch(() => {})
    }

    return { loyalty, cohort, merge, finance, getState, getFinance, mergeCrmToMobile }
  },
  { scope: 'cafe' },
)
