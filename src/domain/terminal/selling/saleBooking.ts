import { promiseTimeout } from '@vueuse/core'
import { isRefusal, type HttpFailure } from '@/core/http/exchange'
import { serverNow } from '@/core/http/serverClock'
import { sameValue } from '@/core/values'
import type { makeDrawing } from '../drawing'
import { isFixed, newestLine, piecesSince } from './presses'
import { isLost } from './queue'
import type { SaleLine } from '../records'
import type { AddPositionRequest, Sale, saleForms } from './sale'
import type { makeSaleNotices, NamedPieces } from './saleNotices'
import { quietly, takeTurn } from './sending'
import type { TerminalUpdate } from '../snapshot'
import type { Visit } from './visit'

interface Till {
  forms: ReturnType<typeof saleForms>
  notices: ReturnType<typeof makeSaleNotices>
  drawing: ReturnType<typeof makeDrawing>
  nameOf: (sale: Sale) => NamedPieces
  /** The price list's own price of the position. */
  priceOf: (menuId: number) => number
  /** The floor shows the sale from now on, on this line if the server has told of it. */
  hasCome: (sale: Sale, line?: Partial<SaleLine>) => void
  /** Nobody sends it any more. */
  drop: (sale: Sale) => void
  /** Looks at the floor when the present turn has ended. */
  lookNext: (visit: Visit) => void
  /** Loads the whole picture anew, the price list with it. */
  reload: (visit: Visit) => void
}

/** In so short a time, in ms, nobody else sells the same just when a page takes its request with it. */
const pageTurn = 30_000
/** After that time in ms a request that was given up shows on the floor, if it ever does. */
const lateBy = 30_000

/** Brings pressed pieces to the server, once, whatever becomes of the requests. */
export function useSaleBooking(till: Till) {
  const { forms, notices, drawing, nameOf, priceOf, hasCome, drop, lookNext, reload } = till
  /** Each piece on the floor stands for one press alone. */
  const claimed = new Set<number>()
  /** Pieces like the sale's that are there since its last request, and stand for no other press. */
  const unclaimed = (sale: Sale, picture: Pick<TerminalUpdate, 'sales'>) =>
    piecesSince(picture, forms.asShown(sale), sale.unanswered!.newest).filter(
      (id) => !claimed.has(id),
    )
  function claim(sale: Sale, picture: TerminalUpdate) {
    for (const id of unclaimed(sale, picture).slice(0, sale.quantity)) claimed.add(id)
  }

  async function book(sale: Sale, here: Visit): Promise<void> {
    sale.isSent = true
    try {
      await takeTurn(sale, here)
    } catch (failure) {
      // What has never left the device can still be joined by more of its kind.
      if (isLost(failure)) sale.isSent = sale.unanswered !== undefined
      throw failure
    }
    if (sale.wasMissed) void nameTwins(sale, here)
  }

  /** It is refused, or nobody can tell any more whether it was sold. */
  function giveUp(sale: Sale, failure: HttpFailure, here: Visit) {
    remove(sale, here)
    if (sale.unanswered) notices.unsure(nameOf(sale))
    else notices.refused(nameOf(sale), failure.message)
    lookNext(here)
    // The position may have left the price list.
    if (isRefusal(failure)) reload(here)
  }

  function remove(sale: Sale, here: Visit) {
    here.shelf.remove(sale)
    drop(sale)
  }

  /** The server has booked it, and this picture shows it. */
  function take(sale: Sale, picture: TerminalUpdate, here: Visit) {
    here.shelf.remove(sale)
    claim(sale, picture)
    const { menuId } = sale.kind
    const line = newestLine(picture, forms.asShown(sale))
    drawing.show({ data: picture, printSellingId: menuId }, () => hasCome(sale, line))
    // The list is the morning's: the next guest would be told the old price, too.
    if (line && isFixed(sale.line) && Number(line.price) !== priceOf(menuId)) reload(here)
  }

  /** After a lost answer: what the floor has got of it isn't sold a second time. */
  function isBookedIn(sale: Sale, picture: TerminalUpdate, here: Visit): boolean {
    const { isRead, sentAt } = sale.unanswered!
    const { length: found } = unclaimed(sale, picture)
    // They are sold with one request: less of them are somebody else's.
    const isThere = found >= sale.quantity
    if (!isThere && isPlaceIn(picture, forms.bodyOf(sale))) {
      if (isRead && found) {
        claim(sale, picture)
        notices.unsure({ ...nameOf(sale), quantity: found })
        sale.quantity -= found
      }
      return false
    }
    // Another till may have sold the same, or the guest has paid and gone: only the cashier knows.
    const isPageTurn = !sale.until && serverNow() - sentAt < pageTurn
    if (!isThere || !isPageTurn) notices.unsure(nameOf(sale))
    if (isThere) take(sale, picture, here)
    else drawing.show({ data: picture }, () => remove(sale, here))
    drawing.draw()
    return true
  }

  /** A server may get to the first request long after the second. Nobody can prevent that. */
  async function nameTwins(sale: Sale, here: Visit) {
    await promiseTimeout(lateBy)
    if (here.isOver()) return
    if (here.queue.isIdle()) await here.look('/receipts', quietly).catch(() => undefined)
    if (unclaimed(sale, here.picture()).length >= sale.quantity) notices.twice(nameOf(sale))
  }

  return { book, take, isBookedIn, giveUp }
}

/** Whether guest and receipt are still on the floor. */
const isPlaceIn = (
  { customers, receipts }: TerminalUpdate,
  { customerUid, receiptId }: Pick<AddPositionRequest, 'customerUid' | 'receiptId'>,
) =>
  (!customerUid || customers.some(({ uid }) => uid === customerUid)) &&
  (!receiptId || receipts.some(({ id }) => sameValue(id, receiptId)))
