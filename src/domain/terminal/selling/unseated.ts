/*
 * Shows a new guest at once and lets the visit's queue send the request when its turn comes. Until
 * the floor's answer has been taken in or the deed is given up, the guest stays on the shelf, and
 * so on the device. A guest passed as `left` keeps its press time and its open request, so the
 * floor is searched for it before anything is sent again.
 */
import { tellFailure } from '@/core/http/http'
import type { useExpected } from './expected'
import type { FloorUpdate } from '../picture'
import type { Id } from '../records'
import { takeTurn, type LastingDeed } from './sending'
import type { TerminalUpdate } from '../snapshot'
import type { Place, UnseatedGuest } from './unsold'
import type { Visit } from './visit'

interface Server {
  visit: () => Visit
  takeAnswer: (update: FloorUpdate) => void
  lookNext: (visit: Visit) => void
  /** The moment of a press. */
  pressedAt: () => number
}

/** New guests show at once and can be sold to; they are let in as soon as there is a connection. */
export function useUnseated(
  expected: ReturnType<typeof useExpected>,
  { visit, takeAnswer, lookNext, pressedAt }: Server,
) {
  const { expectGuest, greet, serverIdOf } = expected

  function seat(place: Place, clientId: Id | null, left?: UnseatedGuest): Promise<void> {
    const here = visit()
    const newcomer = expectGuest(place, clientId, left)
    const { receiptId, tileId } = place

    const deed: LastingDeed & { unsold: () => UnseatedGuest } = {
      path: 'customer/add',
      // Built anew for each sending: a receipt that has got its server id since the press goes out
      // under that one.
      body: () => ({
        receiptId: receiptId && serverIdOf(receiptId),
        clientId,
        tileId,
        nfcUid: null,
      }),
      pressedAt: left?.pressedAt ?? pressedAt(),
      unanswered: left?.unanswered,
      keep: here.shelf.keep,
      take(picture) {
        greet(newcomer, picture)
        takeIn(picture)
      },
      isDoneIn(picture, until) {
        // `wasDone` asks only while `unanswered` is set, and hands in the end of the wait, which
        // the stored request lacks.
        const isHere = greet(newcomer, picture, { ...deed.unanswered!, until })
        if (isHere) takeIn(picture)
        return isHere
      },
      giveUp(failure) {
        here.shelf.remove(deed)
        greet(newcomer)
        tellFailure(failure)
        lookNext(here)
      },
      // Read at each write of the shelf, so it shows the request as it stands then.
      unsold: () => ({
        uid: newcomer.guest.uid,
        clientId,
        tileId,
        receiptId: receiptId && (serverIdOf(receiptId) ?? receiptId),
        shownOn: newcomer.receipt.id,
        pressedAt: deed.pressedAt,
        unanswered: deed.unanswered,
      }),
    }

    function takeIn(picture: TerminalUpdate) {
      here.shelf.remove(deed)
      takeAnswer({ data: picture })
    }

    here.shelf.add(deed)
    // Adding alone writes nothing; this puts the guest on the device before its turn comes.
    here.shelf.keep()
    return here.queue.add(() => takeTurn(deed, here), { lasts: true })
  }

  return { seat }
}
