import { computed, onMounted } from 'vue'
import { notify } from '@/core/device/notify'
import { money } from '@/core/format/money'
import { useMessages } from '@/core/i18n/messages'
import { isEqual } from '@/core/mergeChanges'
import { useBudgetBooking, type BudgetDeed } from '@/domain/budget/booking'
import { useBudgetStore } from '@/domain/budget/store'
import { useCafeStore } from '@/domain/cafe/store'
import { financeMessages } from './messages'

/** Books what a form of the budget page holds, and clears the form once that is booked. */
export function useBudgetForm(type: BudgetDeed['type'], clear: () => void) {
  const { t } = useMessages(financeMessages)
  const { cafe } = useCafeStore()
  const budget = useBudgetStore()
  const booking = useBudgetBooking()
  const form = { cafeId: cafe.id, type }
  const isBusy = computed(() => booking.isRunning(form))

  const tellBooked = ({ body }: BudgetDeed) =>
    notify.info(t('bookedBefore', { sum: money(body.amount) }), 10_000)

  // Whoever has left the page without an answer learns here what became of it.
  onMounted(async () => {
    if (isBusy.value) return
    try {
      const earlier = await booking.findBooked(form)
      if (!earlier) return
      tellBooked(earlier)
      budget.renew(cafe.id)
    } catch (failure) {
      console.warn(failure)
    }
  })

  async function book(deed: BudgetDeed) {
    if (isBusy.value) return
    try {
      const booked = await budget.book(deed)
      // Another sum has gone out before: whether this one is still wanted is for the user to say.
      if (!isEqual(booked, deed)) return tellBooked(booked)
    } catch (failure) {
      // The notice says why; what was typed stays.
      return console.warn(failure)
    }
    notify.success(t('succesTransfer'))
    clear()
  }

  const accounts = computed(() =>
    budget.finance.map(({ id, accountName }) => ({ id, name: accountName })),
  )

  return { t, cafe, budget, accounts, isBusy, book }
}
