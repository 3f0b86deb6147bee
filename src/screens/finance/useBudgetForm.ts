import { computed, useTemplateRef } from 'vue'
import { notify } from '@/core/device/notify'
import { isSum } from '@/core/format/money'
import { serverNow } from '@/core/http/serverClock'
import { useMessages } from '@/core/i18n/messages'
import { holdForm } from '@/core/router/leaving'
import type { BudgetForm } from '@/domain/budget/records'
import { useBudgetStore } from '@/domain/budget/store'
import { useCafeStore } from '@/domain/cafe/store'
import type FormGroup from '@/ui/form/FormGroup.vue'
import { useBusy } from '@/ui/form/useBusy'
import { financeMessages } from './messages'

/**
 * A form of the budget page, in a `FormGroup` named "form": it is cleared once its sum is booked.
 * `isEmpty` tells whether all that was typed is deleted again, `isHeldBack` what the server would
 * take and mustn't.
 */
export function useBudgetForm(
  clear: () => void,
  isEmpty: () => boolean,
  isHeldBack: () => boolean | Promise<boolean> = () => false,
) {
  const { t } = useMessages(financeMessages)
  const { cafe } = useCafeStore()
  const budget = useBudgetStore()
  const { isBusy, guarded } = useBusy()
  const group = useTemplateRef<InstanceType<typeof FormGroup>>('form')
  const openedAt = serverNow()
  holdForm(() => group.value?.isChanged === true && !isEmpty())
  /** Why the last press was refused; the next one answers for itself. */
  let refusal = ''

  /** `from` and `to` are the names of what was chosen. */
  const book = guarded(
    async <Sent extends { amount: number | null }>(
      add: (cafeId: number, sent: Sent, form: BudgetForm) => Promise<unknown>,
      sent: Sent,
      from = '',
      to = '',
    ) => {
      notify.takeBack(refusal)
      // It marks what is wrong; what is missing the server says.
      group.value?.validate()
      const amount = Number(sent.amount)
      // The server would cut "1,234" down to 1,23.
      if (!isSum(amount) || (await isHeldBack())) return
      try {
        await add(cafe.id, sent, { from, to, openedAt })
      } catch (failure) {
        if (failure instanceof Error) refusal = failure.message
        // The notice says why; what was typed stays.
        return console.warn(failure)
      }
      notify.success(t('succesTransfer'))
      clear()
      group.value?.reset()
    },
  )

  const accounts = computed(() =>
    budget.finance.map(({ id, accountName }) => ({ id, name: accountName })),
  )

  return { t, budget, accounts, isBusy, book }
}
