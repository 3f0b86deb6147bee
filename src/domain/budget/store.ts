import { defineStore } from 'pinia'
import { computed, ref } from 'vue'
import { sumOf } from '@/core/format/money'
import { latest } from '@/core/http/latest'
import { makeUserProfile, type UserProfile } from '@/core/session/records'
import { useCafeStore } from '@/domain/cafe/store'
import { useBudgetBooking, type BudgetDeed } from './booking'
import type { BudgetAccount, BudgetItem, BudgetOperation } from './records'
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

    const balanceAll = computed(() =>
      sumOf(finance.value, ({ accountBalance }) => Number(accountBalance)),
    )

    const get = latest(service.getBudget, (summary) => {
      finance.value = summary.finance
      income.value = summary.getBudgetName.income
      expenses.value = summary.getBudgetName.expenses
      workers.value = summary.getUserFromSalary.map(makeUserProfile)
    })

    /** What is booked stays booked, whether or not the new balances can be read. */
    function renew(cafeId: number) {
      // Another cafe may have been opened meanwhile: its balances stay.
      if (cafeId === useCafeStore().cafe.id) get(cafeId).catch(console.warn)
    }

    /** Resolves with what is booked now: after a lost answer it may be what was sent before. */
    async function book(deed: BudgetDeed): Promise<BudgetDeed> {
      const booked = await useBudgetBooking().book(deed)
      renew(deed.cafeId)
      return booked
    }

    async function deletePayment(cafeId: number, payment: BudgetOperation) {
      await service.deletePayment(cafeId, payment)
      renew(cafeId)
    }

    return { finance, income, expenses, workers, balanceAll, get, renew, book, deletePayment }
  },
  { scope: 'cafe' },
)
