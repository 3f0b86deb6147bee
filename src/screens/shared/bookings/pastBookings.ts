import { computed } from 'vue'
import { momentOf } from '@/core/format/utc'
import { useServerNow } from '@/core/http/serverClock'
import { useCafeStore } from '@/domain/cafe/store'
import { startOfWorkDay } from '@/domain/cafe/workHours'
import type { Booking } from '@/domain/terminal/bookings/bookings'

/** Tells which bookings were over before today: nobody ends those of guests who never came. */
export function useIsPast() {
  const cafe = useCafeStore()
  const now = useServerNow(60_000)
  const begin = computed(() => startOfWorkDay(cafe.changeWeek, now.value))
  return ({ endDate }: Booking) => momentOf(endDate) <= begin.value
}
