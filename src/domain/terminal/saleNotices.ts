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

/** Pieces of one kind, and the table where the cashier looks for them. */
export interface NamedPieces {
  name: string
  quantity: number
  place: string
}

/** "Латте ×2, Эспрессо ×1 (Стол 3); Чизкейк ×1 (Стол 5)" */
export function namesOfPieces(pieces: readonly NamedPieces[]): string {
  const places = new Map<string, Map<string, number>>()
  for (const { name, quantity, place } of pieces) {
    const counts = places.get(place) ?? new Map<string, number>()
    places.set(place, counts.set(name, (counts.get(name) ?? 0) + quantity))
  }
  return [...places]
    .map(([place, counts]) => {
      const names = [...counts].map(([name, count]) => `${name} ×${count}`).join(', ')
      return place ? `${names} (${place})` : names
    })
    .join('; ')
}

/** What the cashier is told when something pressed isn't booked, or may not be. */
export function makeSaleNotices() {
  const { t } = useMessages(floorMessages)
  let isWaiting = false

  /** Counts on what is still named on screen: one notice tells all of a kind. */
  function tally(key: 'notSold' | 'checkSold' | 'soldTwice', timeout: number) {
    let named: NamedPieces[] = []
    let shown = ''
    return (pieces: NamedPieces, reason = '') => {
      if (!removeNotice(shown)) named = []
      named.push(pieces)
      const text = pieces.name && t(key, { pieces: namesOfPieces(named) })
      shown = [text, reason].filter(Boolean).join('. ')
      notify.danger(shown, timeout)
    }
  }

  return {
    refused: tally('notSold', readable),
    /** The floor shows it, or can't show it any more: it may be somebody else's. */
    unsure: tally('checkSold', 2 * readable),
    twice: tally('soldTwice', 2 * readable),
    ofColleague: (pieces: string, name: string) =>
      notify.danger(t('unsoldOfColleague', { pieces, name }), 4 * readable),
    /** There is no connection; told once, however often it is tried again. */
    waiting() {
      if (!isWaiting) notify.danger(t('salesWait'), endless)
      isWaiting = true
    },
    goingOn() {
      if (isWaiting) removeNotice(t('salesWait'))
      isWaiting = false
    },
    isWaiting: () => isWaiting,
  }
}
