import { defineStore } from 'pinia'
import { computed, ref } from 'vue'
import { sumOf } from '@/core/format/money'
import { latest } from '@/core/http/latest'
import { makeUserProfile, type UserProfile } from '@/core/session/records'
import { useCafeStore } from '@/domain/cafe/store'
import type { BudgetAccount, BudgetItem } from './records'
import * as service from './service'

/** The money of the open cafe: its accounts, and what it is paid and spent for. */
export const useBudgetStore = defineStore(
  'finance',
  () => {
    const finance = ref<BudgetAccount[]>([])
    const income = ref<BudgetItem[]>([])
    const expenses = ref<BudgetItem[]>([])
    /** Whom a salary can be paid to. */
    const workers = ref<UserProfile[]>([])

    const balanceAll = computed(() => sumOf(finance.value, ({ accountBalance }) => accountBalance))

    const get = latest(service.getBudget, (summary) => {
      finance.value = summary.finance ?? []
      income.value = summary.getBudgetName.income ?? []
      expenses.value = summary.getBudgetName.expenses ?? []
      workers.value = (summary.getUserFromSalary ?? []).map(makeUserProfile)
    })

    /** Booked or refused: the balances may be others than the page shows. */
    const renewing =
      <Sent extends unknown[]>(deed: (cafeId: number, ...sent: Sent) => Promise<unknown>) =>
      async (cafeId: number, ...sent: Sent) => {
        try {
          await deed(cafeId, ...sent)
        } finally {
          // Another cafe may have been opened meanwhile: its balances stay.
          if (cafeId === useCafeStore().cafe.id) get(cafeId).catch(console.warn)
        }
      }

    return {
      finance,
      income,
      expenses,
      workers,
      balanceAll,
      get,
      paymentAdd: renewing(service.paymentAdd),
      transferAdd: renewing(service.transferAdd),
      deletePayment: renewing(service.deletePayment),
    }
  },
  { scope: 'cafe' },
)
