import { useLastingNotices } from '@/core/device/lastingNotices'
import { notify } from '@/core/device/notify'
import { useMessages } from '@/core/i18n/messages'
import { floorMessages } from '../messages'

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
  const lasting = useLastingNotices()

  /** Counts on what is still named on screen: one notice tells all of a kind, and why. */
  function tally(key: 'notSold' | 'checkSold' | 'soldTwice') {
    const told = new Map<string, { named: readonly NamedPieces[]; shown: string }>()
    return (pieces: NamedPieces, reason = '') => {
      const { named, shown: former } = told.get(reason) ?? { named: [], shown: '' }
      const all = lasting.isShown(former) ? [...named, pieces] : [pieces]
      lasting.takeBack(former)
      const text = pieces.name && t(key, { pieces: namesOfPieces(all) })
      const shown = [text, reason].filter(Boolean).join('. ')
      told.set(reason, { named: all, shown })
      lasting.tell(shown)
    }
  }

  return {
    refused: tally('notSold'),
    /** The floor shows it, or can't show it any more: it may be somebody else's. */
    unsure: tally('checkSold'),
    twice: tally('soldTwice'),
    /** Told again whenever the terminal opens, for as long as it is true. */
    ofColleague: (pieces: string, name: string) =>
      notify.danger(t('unsoldOfColleague', { pieces, name }), Infinity),
  }
}
