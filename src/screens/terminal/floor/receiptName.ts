import { useMessages } from '@/core/i18n/messages'
import type { Receipt } from '@/domain/terminal/records'

/** "Чек #1253"; one that the server is only about to open has no number. */
export function receiptName({ id }: Pick<Receipt, 'id'>): string {
  const { t } = useMessages()
  return Number(id) ? `${t('receipt')} #${id}` : t('receipt')
}
