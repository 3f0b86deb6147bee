import { notify } from '@/core/device/notify'
import { useDeviceStore } from '@/core/device/store'
import { useMessages } from '@/core/i18n/messages'
import { floorMessages } from './messages'

/** Long enough for somebody who is serving a guest meanwhile. */
const readable = 15_000
const endless = 2 ** 31 - 1

/** Takes the notice off the screen; tells whether it was still there. */
export function removeNotice(text: string): boolean {
  const device = useDeviceStore()
  const notice = device.notifications.find((one) => one.text === text)
  if (notice) device.removeNotice(notice._id)
  return Boolean(notice)
}

/** What the cashier is told when something pressed isn't booked. */
export function makeSaleNotices() {
  const { t } = useMessages(floorMessages)
  const missing = new Map<string, number>()
  let refusal = ''
  let isWaiting = false

  return {
    /** Counts on what is still named on screen: one notice tells all that is missing. */
    refused(name: string, quantity: number, reason: string) {
      if (!removeNotice(refusal)) missing.clear()
      missing.set(name, (missing.get(name) ?? 0) + quantity)
      const pieces = [...missing].map(([one, count]) => `${one} ×${count}`).join(', ')
      refusal = [name && t('notSold', { pieces }), reason].filter(Boolean).join('. ')
      notify.danger(refusal, readable)
    },
    /** There is no connection; told once, however often it is tried again. */
    waiting() {
      if (!isWaiting) notify.danger(t('salesWait'), endless)
      isWaiting = true
    },
    goingOn() {
      if (isWaiting) removeNotice(t('salesWait'))
      isWaiting = false
    },
  }
}
