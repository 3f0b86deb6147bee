import { onScopeDispose } from 'vue'
import { useRouter } from 'vue-router'
import { notify } from '@/core/device/notify'
import { useMessages } from '@/core/i18n/messages'
import { useCafeStore } from '@/domain/cafe/store'
import { bookingOnce, type Trace } from '@/domain/goods/booking'
import { useBusy } from '@/ui/form/useBusy'
import { goodsMessages } from './messages'

/** The end of a wizard: what is booked leads back to the journal, a failure leaves all as it was. */
export function useBooking() {
  const { t } = useMessages(goodsMessages)
  const { cafe } = useCafeStore()
  const { isBusy, guarded } = useBusy()
  const router = useRouter()
  const { book: bookOnce, isBookedUnheard } = bookingOnce(cafe.id)
  /** The journal may fail to load after it: then the next press only opens that. */
  let isBooked = false
  let isGone = false
  onScopeDispose(() => (isGone = true))

  return {
    isBusy,
    isBookedUnheard,
    /** `work` tells whether there is something new in the journal. */
    finishing: (work: () => Promise<boolean>) =>
      guarded(async () => {
        try {
          isBooked ||= await work()
          // The journal takes the wizard's place: a step back from there begins no second document.
          if (isBooked && !isGone) await router.replace({ name: 'moving' })
        } catch (failure) {
          // The notice says why.
          console.warn(failure)
        }
      }),
    async book<D extends object>(
      trace: Trace,
      document: D,
      send: (cafeId: number, document: D) => Promise<unknown>,
    ) {
      if (!(await bookOnce(trace, document, send))) notify.info(t('bookedBefore'))
      return true
    },
  }
}
