import { notify } from '@/core/device/notify'
import { useMessages } from '@/core/i18n/messages'
import { cafeSettingsMessages } from './messages'

const types = ['image/png', 'image/jpeg', 'image/gif', 'image/webp']
const largest = 10 * 1024 * 1024

/** Says at once what the server would turn away only after the whole file has gone there. */
export function isAcceptedPicture({ type, size }: File): boolean {
  const { t } = useMessages(cafeSettingsMessages)
  if (!types.includes(type)) notify.danger(t('photoOfOtherType'))
  else if (size > largest) notify.danger(t('photoTooLarge'))
  else return true
  return false
}
