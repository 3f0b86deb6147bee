import { useMessages } from '@/core/i18n/messages'

const types = ['image/png', 'image/jpeg', 'image/gif', 'image/webp']
const largest = 10 * 1024 * 1024

export const acceptedTypes = types.join()

/** Why the server would turn a picture away, which it says only after the whole file has gone there. */
export function reasonAgainst({ type, size }: File): string | undefined {
  const { t } = useMessages()
  if (!types.includes(type)) return t('photoOfOtherType')
  return size > largest ? t('photoTooLarge') : undefined
}
