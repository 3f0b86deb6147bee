/*
 * Builds the first cafe's shift by calling the same floor functions that seat guests, sell and
 * take payment, each at its own offset from the start of the shift. fillFloor is the normal set:
 * reference data first, then deposits, closed receipts, open receipts and bookings, and at last
 * the opening balances. The steps share db() and lean on one another's ids, prices and deposits,
 * so their order matters. fillLargeFloor tops up a floor that is already filled until it reaches
 * fixed sizes.
 */
import { accountsOf } from '../accounts.ts'
import { addBooking, confirmBooking } from '../areas/floor/bookings.ts'
import { changeDeposit, clientName } from '../areas/floor/clients.ts'
import { couponsOf, useCoupon } from '../areas/floor/coupons.ts'
import { floorOf, departmentsOf, receiptOn } from '../areas/floor/floor.ts'
import { addGuest, deleteReceipt, seat } from '../areas/floor/guests.ts'
import { pay } from '../areas/floor/payment.ts'
import { updateRecord } from '../areas/floor/picture.ts'
import { precheckReceipts } from '../areas/floor/precheck.ts'
import { menuPositionsOf } from '../areas/floor/priceList.ts'
import { addPosition, markPrinted, removeSales, sell } from '../areas/floor/sales.ts'
import { table } from '../newCafe.ts'
import { found, money, timeText } from '../rules.ts'
import { countFrom, db, nextId, type Client, type Id } from '../state.ts'
import { fillClients, fillLoyalty, fillMarketing } from './clients.ts'
import { fillMenu } from './menu.ts'
import { at, day, hour, keepingClock, minute } from './moments.ts'
import { fillPast } from './past.ts'

const cafeId = 1
/**
 * The user in whose name things are done unless a party names another.
 */
const manager = 3

function clientWith(id: Id): Client {
  return found(db().clients.find((client) => client.id === id))
}

type Line = [menuId: Id, pieces: number]

/**
 * The receipt id is fixed beforehand so that later steps can name it. With no guests, the lines
 * are sold to the table itself.
 */
interface Party {
  receiptId: Id
  /** Minutes since the start of the shift. */
  from: number
  tileId: Id
  userId?: Id
  guests: { clientId?: Id; nfcUid?: string; lines: Line[] }[]
  /** Sales that belong to nobody. */
  lines?: Line[]
}

/** Seats people and takes their orders, the way the terminal does it. */
function serve({ receiptId, from, tileId, userId = manager, guests, lines = [] }: Party): void {
  at(from * minute, () => {
    // Winds the counter to one below the wanted id, so that the receipt opened next gets exactly
    // that id: 1248 for 1249.
    db().lastIds.receipts = receiptId - 1
    for (const [index, { lines: ordered, ...person }] of guests.entries()) {
      // The first guest is seated at the table, which opens the receipt; the others join that
      // receipt.
      const place = index === 0 ? { tileId } : { receiptId }
      const { uid: customerUid } = addGuest(cafeId, { ...place, ...person }, userId)
      for (const [menuId, quantity] of ordered) {
        addPosition(cafeId, { receiptId, customerUid, menuId, quantity }, userId)
      }
    }
    for (const [menuId, quantity] of lines)
      addPosition(cafeId, { tileId, menuId, quantity }, userId)
  })
}

/**
 * Finds the guest by client among those on the floor now, so the client has to be seated before
 * this is called.
 */
function guestOf(clientId: Id) {
  return found(floorOf(cafeId).guests.find((guest) => guest.clientId === clientId))
}

/** Closes a receipt; its guest's loyalty program comes along, as in the terminal. */
function settle(receiptId: Id, clientId: Id, minutes: number, payment: object): void {
  // The precheck and the payment happen at the same minute, in this order. The payment's sums are
  // given by the caller, so they must agree with the menu prices, the discount and the coupons.
  at(minutes * minute, () => {
    precheckReceipts(cafeId, { receiptIds: [receiptId] }, manager)
    const customerToPrecheck = { uid: guestOf(clientId).uid }
    const loyaltyProgram = { id: clientWith(clientId).loyaltyProgramId }
    const precheckReceipt = { receiptId, customerToPrecheck, loyaltyProgram, ...payment }
    pay(cafeId, { precheckReceipt }, manager)
  })
}

function fillDeposits(): void {
  // Runs in the order written: client 507 puts in 1000 before taking out 500, and client 504 has
  // the 2000 from which receipt 1251 is partly paid.
  const changes: [offset: number, clientId: Id, financeId: Id, amount: number][] = [
    [-8 * day, 504, 2, 2000],
    [-3 * day, 507, 1, 1000],
    [30 * minute, 501, 1, 1500],
    [60 * minute, 507, 1, -500],
  ]
  for (const [offset, clientId, financeId, amount] of changes) {
    at(offset, () => {
      // The sign chooses the operation and the amount goes without it: -500 becomes a withdrawal
      // of 500.
      const operation = amount > 0 ? 'replenishment' : 'withdraw'
      const change = { financeId, operation, depositAmount: Math.abs(amount) }
      changeDeposit(cafeId, manager, clientWith(clientId), change)
    })
  }
}

function fillClosedReceipts(): void {
  serve({
    receiptId: 1249,
    from: 20,
    tileId: 3,
    guests: [
      {
        clientId: 503,
        lines: [
          [107, 2],
          [123, 1],
        ],
      },
    ],
  })
  // Two of position 107 at 240 and one 123 at 290 make 770; the client's 10 % program takes off 77
  // and leaves 693.
  settle(1249, 503, 65, { discount: 77, discountLoyalty: 77, accounts: [{ id: 2, value: 693 }] })

  serve({
    receiptId: 1250,
    from: 45,
    tileId: 9,
    guests: [
      {
        clientId: 511,
        lines: [
          [104, 1],
          [108, 1],
        ],
      },
    ],
  })
  // Five minutes after the party sat down, position 108 is taken off as a mistake and the client's
  // coupon brings in position 123.
  at(50 * minute, () => {
    // Searches the whole floor by menu id. Receipt 1253 orders 108 too, so this has to run before
    // the open receipts are served.
    const mistake = floorOf(cafeId).sales.find((sale) => sale.menuId === 108)
    removeSales(cafeId, { mergedSaleIds: [mistake?.id], comment: 'Ошибка ввода' }, manager)
    const customerUid = guestOf(511).uid
    const couponId = couponsOf(511)[0]?.id
    useCoupon(cafeId, { customerUid, couponId, menuId: 123, receiptId: 1250 }, manager)
  })
  // What is left is 350 for position 104 and 290 less the coupon's 30 %, which is 203: 553
  // together.
  settle(1250, 511, 90, { accounts: [{ id: 1, value: 553 }] })

  serve({
    receiptId: 1251,
    from: 50,
    tileId: 5,
    guests: [
      {
        clientId: 504,
        lines: [
          [118, 1],
          [110, 1],
        ],
      },
    ],
  })
  // Positions 118 and 110 cost 480 + 280 = 760. Bonuses pay 100 of it, account 2 pays 360 and the
  // client's deposit 300.
  settle(1251, 504, 110, {
    discount: 100,
    discountPayedBonus: 100,
    accounts: [{ id: 2, value: 360 }],
    depositAccounts: [{ clientId: 504, financeId: 2, value: 300 }],
  })

  // A receipt with a sale but no guest, deleted five minutes later; receipt 1254 takes the same
  // table afterwards.
  serve({ receiptId: 1252, from: 80, tileId: 2, guests: [], lines: [[105, 1]] })
  at(85 * minute, () => {
    deleteReceipt(cafeId, { receiptId: 1252, comment: 'Гость ушёл' }, manager)
  })
}

function fillOpenReceipts(): void {
  const parties: Party[] = [
    {
      receiptId: 1253,
      from: 100,
      tileId: 1,
      guests: [
        {
          clientId: 501,
          lines: [
            [101, 1],
            [114, 1],
          ],
        },
        {
          lines: [
            [108, 1],
            [108, 1],
          ],
        },
      ],
    },
    {
      receiptId: 1254,
      from: 115,
      tileId: 2,
      guests: [
        {
          clientId: 502,
          nfcUid: '04A1B2C301',
          lines: [
            [126, 1],
            [106, 1],
          ],
        },
      ],
    },
    { receiptId: 1255, from: 130, tileId: 4, guests: [], lines: [[113, 3]] },
    {
      receiptId: 1256,
      from: 90,
      tileId: 6,
      guests: [
        {
          clientId: 505,
          lines: [
            [120, 1],
            [111, 2],
          ],
        },
      ],
    },
    {
      receiptId: 1257,
      from: 165,
      tileId: 10,
      guests: [
        {
          lines: [
            [107, 1],
            [123, 1],
          ],
        },
        { lines: [] },
      ],
    },
    {
      receiptId: 1258,
      from: 140,
      tileId: 18,
      userId: 7,
      guests: [{ clientId: 506, lines: [[131, 1]] }],
    },
  ]
  parties.forEach(serve)
  // The sales of receipt 1257 are left out, so they stay unprinted while the rest of the floor is
  // marked.
  const printed = floorOf(cafeId).sales.filter((sale) => sale.receiptId !== 1257)
  markPrinted(cafeId, { mergedSaleIds: printed.map((sale) => sale.id) })
  at(150 * minute, () => {
    // This client is seated without a table and is given the second bracelet.
    seat(cafeId, { tileId: null, client: clientWith(507), nfcUid: '04A1B2C302' })
  })
  // Prechecked but not paid, so among the open receipts there is one at that stage.
  at(170 * minute, () => precheckReceipts(cafeId, { receiptIds: [1256] }, manager))
  // Serving moves the counter by hand, so it is set here to the highest id in the table; keep the
  // two in step when adding a party.
  countFrom('receipts', 1258)
}

interface Reservation {
  /**
   * Milliseconds from the start of the shift, while the length below is a plain number of hours.
   */
  after: number
  hours: number
  tileId?: Id
  /**
   * Either a client's id or the name and phone of somebody who is not a client.
   */
  who: Id | [name: string, phone: string]
  howManyPeople: number
  isConfirmed?: boolean
  positions?: { menuId: Id; quantity: number }[]
  comment?: string
}

const reservations: Reservation[] = [
  {
    after: 8 * hour,
    hours: 2,
    tileId: 7,
    who: 508,
    howManyPeople: 4,
    isConfirmed: true,
    comment: 'День рождения',
  },
  { after: 9 * hour, hours: 2, tileId: 11, who: ['Игорь', '70005556002'], howManyPeople: 2 },
  {
    after: 7 * hour,
    hours: 2,
    who: 509,
    howManyPeople: 3,
    positions: [
      { menuId: 110, quantity: 2 },
      { menuId: 114, quantity: 1 },
    ],
  },
  {
    after: 7.5 * hour,
    hours: 1,
    tileId: 18,
    who: 511,
    howManyPeople: 1,
    isConfirmed: true,
    positions: [{ menuId: 130, quantity: 1 }],
  },
  { after: 29 * hour, hours: 3, tileId: 8, who: 512, howManyPeople: 6, isConfirmed: true },
  { after: 30 * hour, hours: 2, tileId: 12, who: ['Мария', '70005556006'], howManyPeople: 2 },
]

function fillBookings(): void {
  countFrom('bookings', 600)
  // The fields taken out here are worked into the body below; the rest, such as the table and the
  // number of people, is passed on as it is.
  for (const { after, hours, who, isConfirmed, ...given } of reservations) {
    const start = db().shiftStart + after
    const client = typeof who === 'number' ? clientWith(who) : null
    const [name, phone] = typeof who === 'number' ? ['', ''] : who
    const body = {
      ...given,
      reservationDate: timeText(start),
      endDate: timeText(start + hours * hour),
      clientId: client?.id,
      name: client ? clientName(client) : name,
      phone: client?.phone ?? phone,
    }
    // The bookings are all made at minute 10, clients by call and others by app. Those not marked
    // as confirmed stay as addBooking leaves them.
    at(10 * minute, () => {
      const { id } = addBooking(cafeId, body, manager, client ? 'call' : 'app')
      if (isConfirmed) confirmBooking(cafeId, { id, status: 1 })
    })
  }
}

/** The accounts were given as they stand now: whatever has moved is already in them. */
function startAccountsBefore(): void {
  // Takes the account's own movements off the given sum: 10000 with movements of +1500 and -500
  // opens at 9000. It has to run once and last, since a second run would subtract the same
  // movements again and later ones would be missed.
  for (const account of accountsOf(cafeId)) {
    const own = db().movements.filter((movement) => movement.accountId === account.id)
    account.opening = money(own.reduce((rest, { amount }) => rest - amount, account.opening))
  }
}

/** Price list, clients and shifts of the first cafe. */
export function fillFloor(hasPast: boolean): void {
  // The menu comes before the marketing data, whose promotions collect folders and positions, and
  // the clients before the deposits and receipts that look them up.
  fillMenu(cafeId)
  fillClients()
  fillLoyalty()
  fillMarketing()
  keepingClock(() => {
    if (hasPast) fillPast()
    fillDeposits()
    fillClosedReceipts()
    fillOpenReceipts()
    fillBookings()
  })
  startAccountsBefore()
}

/**
 * Copies position 101 under new ids and names. The copy is shallow, so the new positions share one
 * values object with it, and a change made inside that object shows in all of them.
 */
function addPositions(count: number): void {
  const { menuFolders, menuPositions } = db()
  const model = found(menuPositions.find((position) => position.id === 101))
  for (let added = 0; added < count; added += 1) {
    // Opens a new folder before the positions 0, 100, 200 and so on; 1,964 positions make 20
    // folders.
    if (added % 100 === 0) {
      const id = nextId('menuFolders')
      const folder = found(menuFolders.find((one) => one.id === model.parentFolderId))
      menuFolders.push({ ...folder, id, parentFolderId: 1, name: `Раздел ${id}` })
    }
    const id = nextId('menuPositions')
    // The last folder id given out is that of the folder opened just above.
    const parentFolderId = db().lastIds.menuFolders ?? 1
    const price = 100 + (id % 40) * 10
    menuPositions.push({ ...model, id, parentFolderId, name: `Позиция ${id}`, price })
  }
}

/** A floor to measure the client with: 200 tiles, 60 guests, 500 sale lines, 2,000 positions. */
export function fillLargeFloor(): void {
  addPositions(2000 - menuPositionsOf(cafeId).length)
  const hall = found(departmentsOf(cafeId)[0])
  // Tables are counted over all departments, but the new ones go to the first.
  const tileCount = departmentsOf(cafeId).reduce((sum, one) => sum + one.tiles.length, 0)
  for (let count = tileCount; count < 200; count += 1) {
    const number = hall.tiles.length + 1
    hall.tiles.push(table(number, `Стол ${number}`, 4))
  }
  // Skips the first eight tables of the hall and seats one new guest at each of those that follow.
  const freeTiles = hall.tiles.slice(8)
  const guests = Array.from({ length: 60 - floorOf(cafeId).guests.length }, (_, index) =>
    addGuest(cafeId, { tileId: freeTiles[index]?.id }, manager),
  )
  const floor = floorOf(cafeId)
  // 136 is the last id of the regular menu, so this keeps to the added positions.
  const positions = menuPositionsOf(cafeId).filter((position) => position.id > 136)
  const missing = 500 - updateRecord(cafeId).sales.length
  for (let count = 0; count < missing; count += 1) {
    // Guests take turns while the position changes with each sale. With no guests or too few
    // positions the next check ends the filling early.
    const guest = guests[count % guests.length]
    const position = positions[count]
    if (!guest || !position) return
    sell(receiptOn(floor, guest.receiptIds[0]), { position, guest, userId: manager })
  }
}
