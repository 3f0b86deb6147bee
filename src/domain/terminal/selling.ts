import { useEventListener, useTimeoutFn } from '@vueuse/core'
import { computed, shallowRef, triggerRef, type Ref } from 'vue'
import { ApplicationError } from '@/core/errors'
import { HttpFailure } from '@/core/http/exchange'
import { sameValue } from '@/core/values'
import type { Department } from '@/domain/departments/departments'
import { makeMenuPosition, type MenuPosition } from '@/domain/menu/priceList'
import { useExpected } from './expected'
import { makePause, type Pause } from './pause'
import type { FloorUpdate } from './picture'
import { bookedBetween, newestLine, withPresses, type PressedSale } from './presses'
import { preparationOf } from './printing'
import { isLost } from './queue'
import {
  makeSaleLine,
  type Id,
  type Receipt,
  type SaleLine,
  type TerminalCustomer,
} from './records'
import { groupLines } from './saleLines'
import { makeSaleNotices } from './saleNotices'
import type { TerminalUpdate } from './snapshot'
import { hasSameContent } from './unchanged'
import type { Visit } from './visit'

/** What is sold to whom; the server finds a receipt when none is named. */
export interface AddPositionRequest {
  receiptId?: Id | null
  customerUid?: string | null
  tileId?: Id | null
  menuId: number
  quantity: number
  quantityInPercent?: number
}

/** Presses of one kind, which go to the server together. */
interface Sale extends PressedSale {
  kind: Required<Omit<AddPositionRequest, 'quantity'>>
  /** The deeds pressed before it: one that comes between may change what a press means. */
  deeds: number
  receipt: Receipt
  pause?: Pause
  isSent?: boolean
  /** The last picture before a request of which nobody knows whether it was booked. */
  unsureSince?: Pick<TerminalUpdate, 'sales'>
  /** Why the rest isn't sent again. */
  refusal?: HttpFailure
  booked: Promise<void>
}

/** What a position is sold as. */
type Piece = Pick<SaleLine, 'positionName' | 'price' | 'priceTypeId' | 'printDepartment'>

interface SoldFloor {
  receipts: Ref<Receipt[]>
  customers: Ref<TerminalCustomer[]>
  selling: Ref<SaleLine[]>
  menuPosition: Ref<MenuPosition[]>
  departments: Ref<Department[]>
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

/** No progress bar, and notices of its own; a page that is left takes nothing back. */
const quietly = { counted: false, silent: true, keepalive: true }

/**
 * Selling is never locked: each press counts and shows at once, whatever the server and the line
 * to it are doing. Pieces go out in their order, equal ones together, until they are booked. What
 * the server refuses disappears again, and a notice names it.
 */
export function useSelling(floor: SoldFloor, server: Server) {
  const { visit, takeAnswer, lookNext, reload } = server
  const sales = shallowRef<readonly Sale[]>([])
  const expected = useExpected(floor, () => sales.value.map(({ receipt }) => receipt))
  const { serverIdOf } = expected
  const notices = makeSaleNotices()
  const pressedLine = shallowRef<SaleLine>()

  // Drawing a whole floor takes a slow till several frames, and shows nothing new of what was
  // pressed: while one press follows the other it waits until the finger rests.
  const rest = useTimeoutFn(draw, 250, { immediate: false })
  let isHurried = false
  let undrawn: FloorUpdate | undefined
  const untilPicture: (() => void)[] = []

  const linesByReceipt = computed(() => groupLines(floor.selling.value, 'RECEIPTS'))
  const linesByCustomer = computed(() => groupLines(floor.selling.value, 'CLIENTS'))
  const pressed = computed(() => sales.value.map(asShown))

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

  function press(request: AddPositionRequest, piece: Piece, pause?: Pause): Promise<void> {
    const { receiptId = null, customerUid = null, tileId = null, menuId } = request
    const { quantity, quantityInPercent = 100 } = request
    const kind = { receiptId, customerUid, tileId, menuId, quantityInPercent }
    const sale = waitingSale(kind) ?? addSale(kind, piece, pause)
    sale.quantity += quantity
    if (pause) sale.pause?.begin()
    else sale.pause?.end()
    triggerRef(sales)
    pressedLine.value = lineWith(asShown(sale))
    isHurried = rest.isPending.value
    rest.start()
    return sale.booked.then(untilDrawn)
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

  function addSale(kind: Sale['kind'], piece: Piece, pause?: Pause): Sale {
    const here = visit()
    const { menuId, customerUid, quantityInPercent } = kind
    const receipt = expected.receiptFor(kind, customerUid)
    const place = { receiptId: receipt.id, tileId: receipt.tileId, customerUid }
    const { positionName, price, priceTypeId, printDepartment } = piece
    const look = { positionName, price, priceTypeId, printDepartment }
    const sale: Sale = {
      kind,
      deeds: here.queue.deeds(),
      receipt,
      line: makeSaleLine({ menuId, ...look, ...place }),
      quantity: 0,
      quantityInPercent,
      pause,
      booked: here.queue.add(
        async () => {
          await pause?.over
          await book(sale, here)
        },
        { lasts: true, hurry: pause?.end },
      ),
    }
    sales.value = [...sales.value, sale]
    return sale
  }

  async function book(sale: Sale, here: Visit): Promise<void> {
    sale.isSent = true
    try {
      if (sale.unsureSince) await findBooked(sale, here)
      if (sale.quantity) await send(sale, here)
      notices.goingOn()
    } catch (failure) {
      if (isLost(failure)) {
        notices.waiting()
        throw failure
      }
      const { status, message } = failure as HttpFailure
      // A server in trouble may have booked it all the same.
      if (status && status >= 500 && !sale.refusal) {
        sale.refusal = failure as HttpFailure
        return book(sale, here)
      }
      sales.value = sales.value.filter((one) => one !== sale)
      notices.refused(sale.line.positionName, sale.quantity, message)
      lookNext(here)
      // The position may have left the price list.
      if (status === 404) reload(here)
      throw failure
    }
  }

  async function send(sale: Sale, here: Visit): Promise<void> {
    const { customerUid } = sale.kind
    // He wasn't let in, and the cashier has been told why.
    if (customerUid && !serverIdOf(customerUid)) throw new ApplicationError('')
    const before = here.picture()
    try {
      const picture = await here.post('menu/add', bodyOf(sale), quietly)
      take(sale, picture, sale.quantity, here)
    } catch (failure) {
      sale.unsureSince = before
      throw failure
    }
  }

  /** After a lost answer: what the floor has got of it isn't sold a second time. */
  async function findBooked(sale: Sale, here: Visit): Promise<void> {
    const picture = await here.see(quietly)
    take(sale, picture, bookedBetween(sale.unsureSince!, picture, asShown(sale)), here)
    draw()
    sale.unsureSince = undefined
    if (sale.quantity && sale.refusal) throw sale.refusal
  }

  function take(sale: Sale, picture: TerminalUpdate, booked: number, here: Visit) {
    const { menuId } = sale.kind
    const line = booked ? newestLine(picture, asShown(sale)) : undefined
    untilPicture.push(() => {
      if (line?.receiptId) expected.hasCome(sale.receipt.id, line.receiptId)
      sale.quantity -= booked
      sales.value = sales.value.filter((one) => one.quantity > 0)
    })
    undrawn = { data: picture, printSellingId: [undrawn?.printSellingId ?? [], menuId].flat() }
    if (!isHurried || !rest.isPending.value) draw()
    // The list is the morning's: the next guest would be told the old price, too.
    if (line && Number(line.price) !== Number(listed(menuId).price)) reload(here)
  }

  const untilDrawn = () =>
    undrawn && new Promise<void>((resolve) => void untilPicture.push(resolve))

  function draw() {
    const update = undrawn
    undrawn = undefined
    if (update) takeAnswer(update)
    // A picture of a cafe that has been left isn't taken in.
    makeRoom()
  }

  /** A picture comes in: from now on it shows what has been booked of the pressed pieces. */
  function makeRoom() {
    for (const end of untilPicture.splice(0)) end()
  }

  const bodyOf = ({ kind, quantity }: Sale) => ({
    ...kind,
    quantity,
    customerUid: kind.customerUid && serverIdOf(kind.customerUid),
    receiptId: kind.receiptId && serverIdOf(kind.receiptId),
  })

  /** Its guest and its receipt may have got the server's ids since the press. */
  function asShown({ line, quantity, quantityInPercent }: Sale): PressedSale {
    const { customerUid, receiptId } = line
    const ids = {
      customerUid: customerUid && (serverIdOf(customerUid) ?? customerUid),
      receiptId: serverIdOf(receiptId) ?? receiptId,
    }
    return { line: { ...line, ...ids }, quantity, quantityInPercent }
  }

  const listed = (id: number) =>
    floor.menuPosition.value.find((one) => sameValue(one.id, id)) ?? makeMenuPosition({ id })

  function pieceOf(menuId: number): Piece {
    const position = listed(menuId)
    const preparation = preparationOf(new Map([[menuId, position]]), floor.departments.value)
    return { ...position, ...preparation({ menuId }) }
  }

  /** Resolves when all that was pressed is booked; rejects when any of it was refused. */
  async function settleSales(): Promise<void> {
    const booked = sales.value.map((sale) => sale.booked)
    if (!booked.length) return
    await visit().rest()
    draw()
    await Promise.all(booked)
  }

  useEventListener('pagehide', () => {
    for (const sale of sales.value.filter((one) => !one.isSent)) {
      visit()
        .post('menu/add', bodyOf(sale), quietly)
        .catch(() => {})
      // For a page that the browser brings back as it was.
      sale.unsureSince = visit().picture()
    }
  })
  useEventListener('beforeunload', (event) => {
    if (sales.value.some((sale) => sale.unsureSince)) event.preventDefault()
  })

  const { newcomers, expectGuest, greet, shownCustomers, shownReceipts, cardKey } = expected
  return {
    expectGuest,
    greet,
    serverIdOf,
    makeRoom,
    dropPresses() {
      sales.value = []
      newcomers.value = []
    },
    shownCustomers,
    shownReceipts,
    cardKey,
    linesOfReceipt,
    linesOfCustomer,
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
  }
}
