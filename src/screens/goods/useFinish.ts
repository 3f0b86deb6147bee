import { useIsHere } from '@/core/router/leaving'
import { goUp } from '@/core/router/trail'
import { useBusy } from '@/ui/form/useBusy'
import { journal } from './documentPages'

/**
 * The end of a wizard: what is booked leads back to the journal, a failure leaves all as it was.
 * `letGo` ends what keeps the entries.
 */
export function useFinish(letGo: () => void) {
  const { isBusy, guarded } = useBusy()
  const isHere = useIsHere()
  /** The journal may fail to load after it: then the next press only opens that. */
  let isBooked = false

  return {
    isBusy,
    /** `work` tells whether there is something new in the journal. */
    finishing: (work: () => Promise<boolean>) =>
      guarded(async () => {
        try {
          isBooked ||= await work()
          if (!isBooked) return
          letGo()
          if (isHere()) await goUp(journal)
        } catch (failure) {
          // The notice says why.
          console.warn(failure)
        }
      }),
  }
}
