import { notify } from '@/core/device/notify'
import { useMessages } from '@/core/i18n/messages'
import { useIsHere } from '@/core/router/leaving'
import { goUp } from '@/core/router/trail'
import { useBusy } from '@/ui/form/useBusy'
import { journal } from './documentPages'
import { goodsMessages } from './messages'

/**
 * The end of a wizard: what is booked leads back to the journal, a failure leaves all as it was. The
 * journal comes as it was left, and may not show the document: a notice tells what it is `called`.
 * `letGo` ends what keeps the entries.
 */
export function useFinish(called: () => string, letGo: () => void) {
  const { t } = useMessages(goodsMessages)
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
          if (!isBooked) {
            isBooked = await work()
            if (!isBooked) return
            notify.success(t('booked', { name: called() }))
            letGo()
          }
          if (isHere()) await goUp(journal)
        } catch (failure) {
          // The notice says why.
          console.warn(failure)
        }
      }),
  }
}
