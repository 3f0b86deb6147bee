import { useMessages } from '@/core/i18n/messages'

const { t, tn } = useMessages()

/** "2 ч.   5 м." for tables, else in words: " 2 часа 5 минут". */
export function formatDuration(seconds: number, format?: 'hhh:mmm'): string {
  const whole = Math.floor(Math.abs(seconds) / 60)
  const hours = Math.floor(whole / 60)
  const minutes = whole % 60
  return format === 'hhh:mmm'
    ? ` ${hours} ${t('hourShort')}   ${minutes} ${t('minuteShort')}`
    : ` ${tn('hourNth', hours)} ${tn('minuteNth', minutes)}`
}

export function splitDuration(seconds: number) {
  const whole = Math.floor(seconds)
  return {
    days: Math.floor(whole / 86_400),
    hours: Math.floor(whole / 3600) % 24,
    minutes: Math.floor(whole / 60) % 60,
    seconds: whole % 60,
  }
}

export interface DurationUnit {
  id: number
  /** "minute", "hour" or "day" */
  value: string
}

const minutesIn: Record<string, number> = { minute: 1, hour: 60, day: 1440 }

/** An item whose unit isn't in the list adds nothing. */
export function sumDurationsInMinutes(
  items: readonly { durationAmount: number; durationUnitId: number }[],
  units: readonly DurationUnit[],
): number {
  return items.reduce((sum, item) => {
    const unit = units.find(({ id }) => id === item.durationUnitId)
    return sum + item.durationAmount * (minutesIn[unit?.value ?? ''] ?? 0)
  }, 0)
}
