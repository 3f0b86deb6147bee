import { money } from '@/core/format/money'
import { useMessages } from '@/core/i18n/messages'
import { cashflowMessages } from './messages'

/** What a day or a receipt has brought, and what it was let off. */
export function paidFigures(paid: {
  discountPayedBonus: number
  discountSum: number
  sum: number
}) {
  const { t } = useMessages(cashflowMessages)
  return [
    { label: `${t('byBosuses')}:`, value: money(paid.discountPayedBonus) },
    { label: `${t('discounts')}:`, value: money(paid.discountSum) },
    { label: `${t('summary')}:`, value: money(paid.sum) },
  ]
}
