import { useEventListener } from '@vueuse/core'
import { computed, shallowRef, triggerRef, watch, type Ref } from 'vue'
import { notify } from '@/core/device/notify'
import { momentOf } from '@/core/format/utc'
import { serverNow } from '@/core/http/serverClock'
import { useMessages } from '@/core/i18n/messages'
import { beforeSignOut } from '@/core/session/session'
import { sameValue } from '@/core/values'
import type { Department } from '@/domain/departments/departments'
import { makeMenuPosition, type MenuPosition } from '@/domain/menu/priceList'
import { makeDrawing } from '../drawing'
import { useExpected } from './expected'
import { useLeftSales } from './leftSales'
import { floorMessages } from '../messages'
import { makePause, type Pause } from './pause'
import type { FloorUpdate } from '../picture'
import { isFixed, withPresses, type PressedSale } from './presses'
import { preparationOf } from '../tickets/printing'
import {
  makeSaleLine,
  type Id,
  type Receipt,
  type SaleLine,
  type TerminalCustomer,
} from '../records'
import { saleForms, type AddPositionRequest, type Sale } from './sale'
import { useSaleBooking } from './saleBooking'
import { groupLines } from '../saleLines'
import { makeSaleNotices } from './saleNotices'
import { quietly, requestNow } from './sending'
import type { TerminalShift } from '../snapshot'
import { makeTile, type TileAnswer } from '../tiles'
import { hasSameContent } from '../unchanged'
import { useUnseated } from './unseated'
import { isPieces, leaveShelves, type Piece, type Unsold, type UnsoldPieces } from './unsold'
import type { Visit } from './visit'

interface SoldFloor {
  receipts: Ref<Receipt[]>
  customers: Ref<TerminalCustomer[]>
  selling: Ref<SaleLine[]>
  selectedSelling: Ref<string[]>
  menuPosition: Ref<MenuPosition[]>
  departments: Ref<Department<TileAnswer>[]>
  shift: Ref<TerminalShift>
  renameSelected(id: Id, serverId: Id): void
}

interface Server {
  visit: () => Visit
  takeAnswer: (update: FloorUpdate) => void
  /** Looks at the floor when the present turn has ended. */
  lookNext: (visit: Visit) => void
  /** Loads the whole picture anew, the price list with it. */
  reload: (visit: Visit) => void
}

/** Whose bill is to be complete: a tile's or a guest's; everybody's if none is named. */
interface SaleOwner {
  tileId?: Id | null
  customerUid?: string | null
}

/**
 * Selling is never locked: each press counts and shows at once, whatever the server and the line
 * to it are doing. Pieces go out in their order, equal whole ones together, until they are booked.
 * What the server refuses disappears again, and a notice names it.
 */
export function useSelling(floor: SoldFloor, server: Server) {
  const { visit } = server
  const { t } = useMessages(floorMessages)
  const sales = shallowRef<readonly Sale[]>([])
  const expected = useExpected(floor, () => sales.value.map(({ receipt }) => receipt))
  const forms = saleForms(expected)
  const { newcomers, shownCustomers, shownReceipts, cardKey } = expected
  const notices = makeSaleNotices()
  const drawing = makeDrawing(server.takeAnswer)
  const pressedLine = shallowRef<SaleLine>()
  /** Ids that the server has given to the lines of presses, until the floor shows them. */
  const lineIds = new Map<string, number | undefined>()

  const linesByReceipt = computed(() => groupLines(floor.selling.value, 'RECEIPTS'))
  const linesByCustomer = computed(() => groupLines(floor.selling.value, 'CLIENTS'))
  const pressed = computed(() => sales.value.map(forms.asShown))
  // On a clock that was just set back it is still no press of a former shift.
  const pressedAt = () => Math.max(serverNow(), momentOf(floor.shift.value.shiftCafe.start) || 0)

  // A press leaves the cards of all others as they are.
  const linesOfReceipt = (id: Id) =>
    withPresses(
      linesByReceipt.value.get(String(id)) ?? [],
      pressed.value.filter((sale) => sameValue(sale.line.receiptId, id)),
    )
  const linesOfCustomer = (uid: string) =>
    withPresses(
      linesByCustomer.value.get(uid) ?? [],
      pressed.value.filter((sale) => sale.line.customerUid === uid),
    )
  const waitingLines = computed(() => {
    const receipts = new Set(pressed.value.map(({ line }) => line.receiptId))
    return [...receipts].flatMap(linesOfReceipt).filter((line) => !line.id)
  })

  const drop = (sale: Sale) => void (sales.value = sales.value.filter((one) => one !== sale))
  const { book, take, isBookedIn, giveUp } = useSaleBooking({
    ...server,
    forms,
    notices,
    drawing,
    drop,
    nameOf: (sale) => namePieces(forms.asUnsold(sale)),
    priceOf: (menuId) => listed(menuId).price,
    hasCome(sale, line) {
      if (line?.receiptId) expected.hasCome(sale.receipt.id, line.receiptId)
      lineIds.set(sale.line.uid, line?.id)
      drop(sale)
    },
  })

  function press(request: AddPositionRequest, piece: Piece, pause?: Pause): Promise<void> {
    const { receiptId = null, customerUid = null, tileId = null, menuId } = request
    const { quantity, quantityInPercent = 100 } = request
    const kind = { receiptId, customerUid, tileId, menuId, quantityInPercent }
    // Servers may keep what one request sells as one sale: time would run on one clock, and two
    // halves be a whole piece.
    const isJoined = isFixed(piece) && quantityInPercent === 100
    const sale = (isJoined && waitingSale(kind)) || addSale(kind, piece, { pause })
    sale.quantity += quantity
    sale.keep()
    if (pause) sale.pause?.begin()
    else sale.pause?.end()
    triggerRef(sales)
    pressedLine.value = lineWith(forms.asShown(sale))
    drawing.press()
    return sale.booked.then(drawing.untilDrawn)
  }

  const lineWith = ({ line: { receiptId, menuId, customerUid } }: PressedSale) =>
    linesOfReceipt(receiptId).findLast(
      (line) => line.menuId === menuId && line.customerUid === customerUid,
    )

  const waitingSale = (kind: Sale['kind']) =>
    sales.value.find(
      (sale) =>
        !sale.isSent && sale.deeds === visit().queue.deeds() && hasSameContent(sale.kind, kind),
    )

  function addSale(
    kind: Sale['kind'],
    { positionName, price, priceTypeId, printDepartment }: Piece,
    { pause, left }: { pause?: Pause; left?: UnsoldPieces },
  ): Sale {
    const here = visit()
    const { menuId, customerUid, quantityInPercent } = kind
    const receipt = expected.receiptFor(kind, customerUid, left?.shownOn)
    const place = { receiptId: receipt.id, tileId: receipt.tileId, customerUid }
    const look = { positionName, price, priceTypeId, printDepartment }
    const sale: Sale = {
      kind,
      deeds: here.queue.deeds(),
      pressedAt: left?.pressedAt ?? pressedAt(),
      receipt,
      line: makeSaleLine({ menuId, ...look, ...place }),
      quantity: left?.quantity ?? 0,
      quantityInPercent,
      pause,
      path: 'menu/add',
      body: () => forms.bodyOf(sale),
      unanswered: left?.unanswered,
      isSent: left?.unanswered !== undefined,
      keep: here.shelf.keep,
      take: (picture) => take(sale, picture, here),
      isDoneIn: (picture) => isBookedIn(sale, picture, here),
      giveUp: (failure) => giveUp(sale, failure, here),
      unsold: () => forms.asUnsold(sale),
      booked: here.queue.add(
        async () => {
          await pause?.over
          await book(sale, here)
        },
        { lasts: true, hurry: pause?.end },
      ),
    }
    here.shelf.add(sale)
    sales.value = [...sales.value, sale]
    return sale
  }

  /** A line that was chosen before the server had told of it stays chosen. */
  function keepChosen() {
    const chosen = floor.selectedSelling
    if (chosen.value.some((uid) => lineIds.has(uid))) {
      const uidOf = (id?: number) => floor.selling.value.find((line) => line.id === id)?.uid ?? []
      chosen.value = chosen.value.flatMap((uid) =>
        lineIds.has(uid) ? uidOf(lineIds.get(uid)) : uid,
      )
    }
    lineIds.clear()
  }

  const listed = (id: number) =>
    floor.menuPosition.value.find((one) => sameValue(one.id, id)) ?? makeMenuPosition({ id })

  function pieceOf(menuId: number): Piece {
    const position = listed(menuId)
    const preparation = preparationOf(new Map([[menuId, position]]), floor.departments.value)
    return { ...position, ...preparation({ menuId }) }
  }

  function namePieces({ piece, quantity, shownOn, tileId }: UnsoldPieces) {
    const id = expected.shownReceipts.value.find((one) => one.id === shownOn)?.tileId ?? tileId
    const tiles = floor.departments.value.flatMap((department) => department.tiles)
    const tile = tiles.find((one) => sameValue(one.id, id))
    return { name: piece.positionName, quantity, place: tile ? makeTile(tile).title : '' }
  }

  /** Resolves when all that was pressed is booked; rejects when any of the owner's was refused. */
  async function settleSales({ tileId, customerUid }: SaleOwner = {}): Promise<void> {
    if (!sales.value.length) return
    const isMeant = ({ line }: PressedSale) => {
      if (tileId) return sameValue(line.tileId, tileId)
      return !customerUid || line.customerUid === customerUid
    }
    const booked = sales.value
      .filter((sale) => isMeant(forms.asShown(sale)))
      .map((sale) => sale.booked)
    await visit().rest()
    drawing.draw()
    await Promise.all(booked)
  }

  const { seat } = useUnseated(expected, { ...server, pressedAt })

  /** Goes on with what another page or an earlier sign-in has left. */
  function resume(left: Unsold) {
    if (!isPieces(left)) return void seat(left, left.clientId, left).catch(() => {})
    const { customerUid, receiptId, tileId, menuId, quantityInPercent } = left
    const kind = { customerUid, receiptId, tileId, menuId, quantityInPercent }
    addSale(kind, left.piece, { left }).booked.catch(() => {})
    // The record that it comes from goes now, and its last request may take a while to be looked for.
    visit().shelf.keep()
  }

  const { takeOverSales, mayLeaveSales } = useLeftSales({
    shift: floor.shift,
    visit,
    notices,
    namePieces,
    resume,
  })
  beforeSignOut(mayLeaveSales)

  /** Told for as long as something waits for a line that is down. */
  const isWaiting = computed(
    () => sales.value.length + newcomers.value.length > 0 && visit().queue.isStuck(),
  )
  watch(isWaiting, (isTrue, _before, onCleanup) => {
    if (!isTrue) return
    const text = t('salesWait')
    notify.danger(text, Infinity)
    onCleanup(() => notify.takeBack(text))
  })

  useEventListener('pagehide', () => {
    const here = visit()
    const isKnown = ({ kind }: Sale) =>
      kind.customerUid === null || expected.serverIdOf(kind.customerUid) !== null
    // Where the line is down the next page sends them, in turn: sent all at once, equal ones couldn't
    // be told apart afterwards.
    for (const sale of navigator.onLine && !isWaiting.value ? sales.value : []) {
      if (sale.isSent || !isKnown(sale)) continue
      // The next page looks for it, and so does this one if the browser brings it back as it was.
      sale.isSent = true
      sale.unanswered = requestNow(here)
      here.post(sale.path, sale.body(), quietly).catch(() => {})
    }
    leaveShelves()
  })
  // While the window is closed nobody sends them.
  useEventListener('beforeunload', (event) => {
    if (isWaiting.value) event.preventDefault()
  })

  return {
    expected,
    seat,
    makeRoom: drawing.makeRoom,
    keepChosen,
    takeOverSales,
    dropPresses() {
      sales.value = []
      newcomers.value = []
    },
    /** What the screens see and do. */
    selling: {
      shownCustomers,
      shownReceipts,
      cardKey,
      linesOfReceipt,
      linesOfCustomer,
      /** Lines on screen that the server hasn't told of. */
      waitingLines,
      /** The line that shows the last press; a new record with each. */
      pressedLine,
      addPosition: (request: AddPositionRequest) => press(request, pieceOf(request.menuId)),
      /** One more of a line; the presses of a second go together. */
      addPiece(line: SaleLine) {
        const { menuId, receiptId, tileId, customerUid } = line
        const sale = { menuId, receiptId, tileId, customerUid, quantity: 1 }
        return press(sale, line, makePause())
      },
      settleSales,
    },
  }
}
