/*
 * Writes a promotion's period as two dates with a dash between them.
 */
import { dateFormat } from '@/core/format/utc'
import { useMessages } from '@/core/i18n/messages'
import type { Promotion } from '@/domain/promotions/records'
import { promotionsMessages } from './messages'

const day = (text: string) => dateFormat(text, 'DD.MM.YYYY')

export function periodText({ dateStart, dateEnd }: Promotion): string {
  const { t } = useMessages(promotionsMessages)
  // An end date that formats to an empty text is replaced by the word for "unlimited".
  return `${day(dateStart)} - ${day(dateEnd) || t('unlimited')}`
}
