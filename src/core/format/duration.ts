/*
 * Turns a number of seconds into hours and minutes, worded by the message catalogue.
 */
import { useMessages } from '@/core/i18n/messages'

const { t, tn } = useMessages()

/** "2 ч.   5 м." for tables, else in words: " 2 часа 5 минут". */
export function formatDuration(seconds: number, format?: 'hhh:mmm'): string {
  // Sign and begun minutes are dropped: -7530 gives 125, hence 2 hours 5 minutes.
  const whole = Math.floor(Math.abs(seconds) / 60)
  const hours = Math.floor(whole / 60)
  const minutes = whole % 60
  return format === 'hhh:mmm'
    ? ` ${hours} ${t('hourShort')}   ${minutes} ${t('minuteShort')}`
    : ` ${tn('hourNth', hours)} ${tn('minuteNth', minutes)}`
}
