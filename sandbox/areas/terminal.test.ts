// @vitest-environment node
import { afterAll, beforeAll, beforeEach, describe, expect, test } from 'vitest'
import { db } from '../state.ts'
import { stockPositions } from './floor/goods.ts'
import { coverage } from './floor/loyalty.ts'
import { resetFloor, openFloor, setMinutes } from './floor/testFloor.ts'

/* eslint-disable @typescript-eslint/no-explicit-any -- answers are plain data */

let sandbox: Awaited<ReturnType<typeof openFloor>>
// One sandbox serves all the tests here. The reset before each test is what lets them rely on
// fixed ids and amounts, whatever an earlier test has sold, moved or repriced.
beforeAll(async () => (sandbox = await openFloor()))
afterAll(() => sandbox.close())
beforeEach(resetFloor)

const post = (path: string, body?: object, user?: number) =>
  sandbox.post(`terminal/${path}`, body, user)
const get = (path: string) => sandbox.get(`terminal/${path}`)

/** Names of the demonstration's guests, by the client or the receipt they belong to. */
async function picture() {
  // Guests are addressed by uid, so tests find the uid through the client's id. The lookup is
  // bound to this one answer: a guest who arrives later isn't in it, and an unknown client gives
  // undefined in spite of the cast.
  const { body } = await get('receipts')
  const guest = (clientId: number) =>
    body.customers.find((one: any) => one.clientId === clientId)?.uid as string
  return { ...body, guest }
}

/**
 * Filtering keeps the order of the answer's sales, which is why tests may take the first or the
 * last line of a receipt.
 */
const linesOn = (body: any, receiptId: number) =>
  body.sales.filter((line: any) => line.receiptId === receiptId)
const receiptIn = (body: any, id: number) => body.receipts.find((one: any) => one.id === id)
/**
 * Tiles lie within their departments, so they are flattened before the search.
 */
const tileIn = (body: any, id: number) =>
  body.department.flatMap((one: any) => one.tiles).find((tile: any) => tile.id === id)

describe('selling', () => {
  test('pieces of one kind make one line that keeps its id', async () => {
    const { guest } = await picture()
    const order = { receiptId: 1253, customerUid: guest(501), tileId: null, menuId: 101 }
    // Under this habit each piece is a sale of its own, and the answer merges equal ones into a
    // line. The next test sells without it and gets a single sale for three pieces.
    await sandbox.control('habits', { sales: 'pieces' })
    const { body } = await post('menu/add', { ...order, quantity: 2, quantityInPercent: 100 })
    const [line] = linesOn(body, 1253)
    // One piece was on the receipt already: 1 + 2 = 3 pieces, and 3 × 320 = 960. The printed flags
    // below tell the old piece from the two new ones.
    expect(line).toMatchObject({ menuId: 101, quantity: 3, price: 320, amount: 960 })
    expect(line.merged).toHaveLength(3)
    expect(line.id).toBe(Math.min(...line.merged))
    expect(line.mergedWithQuantity.map((one: any) => one.isPrinted)).toEqual([1, 0, 0])

    // Removing a piece other than the one that gave the line its id must leave that id alone.
    const rest = await post('menu/delete', { mergedSaleIds: [line.merged[1]], comment: '' })
    expect(linesOn(rest.body, 1253)[0]).toMatchObject({ id: line.id, quantity: 2 })
    // Now the piece behind the line's id goes, so the line takes the id of the only piece left,
    // the third.
    const last = await post('menu/delete', { mergedSaleIds: [line.id], comment: '' })
    expect(linesOn(last.body, 1253).find((one: any) => one.menuId === 101)).toMatchObject({
      id: line.merged[2],
      quantity: 1,
    })
  })

  test('what one request sells is one sale, and time runs on one clock', async () => {
    const sold = async (menuId: number) => {
      // No receipt or guest is named here, only a tile, and the new sale is expected at the end of
      // the list.
      const { body } = await post('menu/add', { tileId: 3, menuId, quantity: 3 })
      return body.sales.at(-1).mergedWithQuantity.map((one: any) => one.quantity)
    }
    // The awaits run one after the other, so each call reads its own sale as the last one. Both
    // ask for 3: position 101 gives one sale of 3, while position 127, which is time, stays at 1.
    expect([await sold(101), await sold(127)]).toEqual([[3], [1]])
  })

  test('a share costs its part, and an older price keeps a line of its own', async () => {
    const shares = await post('menu/add', {
      tileId: 3,
      menuId: 124,
      quantity: 2,
      quantityInPercent: 30,
    })
    const { receiptId } = shares.body.sales.at(-1)
    // Two shares of 30 percent are 0.6 of a piece; at a full price of 190 that makes 114.
    expect(linesOn(shares.body, receiptId)[0]).toMatchObject({ quantity: 0.6, amount: 114 })
    // The price list is changed in the state itself, between two sales of the same position.
    Object.assign(
      db().menuPositions.find((one) => one.id === 124)!,
      { price: 200, name: 'Шар' },
    )
    const { body } = await post('menu/add', { receiptId, menuId: 124, quantity: 1 })
    // The earlier sale keeps the name and price it was sold under, so the two can't merge: 114
    // stays as it was and the new piece costs 200.
    expect(linesOn(body, receiptId)).toMatchObject([
      { positionName: 'Мороженое', amount: 114 },
      { positionName: 'Шар', amount: 200 },
    ])
  })

  test('goods of another legal entity go to a second receipt of the same guests', async () => {
    const { guest } = await picture()
    const massage = { receiptId: 1253, customerUid: guest(501), menuId: 130, quantity: 1 }
    // The same request is sent twice on purpose: the first opens the second receipt, and the other
    // must find it again instead of opening a third.
    await post('menu/add', massage)
    const { body } = await post('menu/add', massage)
    const [second, ...more] = body.receipts.filter(
      (one: any) => one.tileId === 1 && one.legalEntityId === 2,
    )
    expect(more).toEqual([])
    expect(second.customerUid).toEqual(receiptIn(body, 1253).customerUid)
    expect(second.saleId).toHaveLength(2)
    // The way back is closed too: sales of one legal entity can't be moved into a receipt of
    // another.
    const moved = await post('move/sale', { mergedSaleIds: second.saleId, receiptId: 1253 })
    expect(moved).toMatchObject({ status: 422, message: 'Чек другого юр. лица' })
  })

  test('time costs more while it runs, stands still in payment and runs on after it', async () => {
    // Asks for the receipts anew with each call, because the amount of running time is worked out
    // against the clock and an older answer would not show it.
    const time = async () =>
      linesOn((await get('receipts')).body, 1254).find((one: any) => one.menuId === 126)
    // The sandbox's clock runs on while it answers.
    const about = (amount: number) => expect.closeTo(amount, 0)
    // Opened at S+115: 85 minutes at S+200.
    setMinutes(10)
    // With the clock 10 minutes on, 95 minutes have run. The amounts are compared to within half a
    // unit, since the clock moves a little between the steps.
    expect(await time()).toMatchObject({ quantity: 1, priceTypeId: 2, amount: about(315) })
    await post('prepay/receipt', { receiptIds: [1254] })
    setMinutes(40)
    // Half an hour later the amount is still 315: the pre-check stopped the time at 09:20.
    expect(await time()).toMatchObject({
      amount: about(315),
      sellingPrepayAt: expect.stringMatching(/^2026-05-20 09:20/),
    })
    await post('prepay/receipt/cancel', { receiptIds: [1254] })
    // Cancelling counts the halted half hour after all: 30 minutes at 3 each add 90 to 315, which
    // makes 405.
    expect(await time()).toMatchObject({ amount: about(405), sellingPrepayAt: '' })
    setMinutes(600)
    // Going on at 3 a minute would lead far beyond 900, so this is the ceiling of the price. It no
    // longer moves with the clock and can be compared exactly.
    expect((await time()).amount).toBe(900)
  })
})

describe('guests and receipts', () => {
  test('who leaves a shared receipt takes his sales along', async () => {
    const { guest } = await picture()
    const customerUid = guest(501)
    // Receipt 1253 is shared. Moving one guest to another tile must split it: his positions 101
    // and 114 go to a new receipt, and 108 stays with those who remain.
    const { body } = await post('move/customer', { customerUid, tileId: 12 })
    const own = body.receipts.find((one: any) => one.tileId === 12)
    expect(own.customerUid).toEqual([customerUid])
    expect(linesOn(body, own.id).map((one: any) => one.menuId)).toEqual([101, 114])
    expect(linesOn(body, 1253).map((one: any) => one.menuId)).toEqual([108])
    expect(tileIn(body, 12)).toMatchObject({ status: 'busy', numberOfCustomers: 1, amount: 810 })

    // A null tile takes the guest off the tile but not off his receipt. The answer shows 0 where
    // there is no tile, and the tile he left is free with its opening time and amount cleared.
    const off = await post('move/customer', { customerUid, tileId: null })
    expect(receiptIn(off.body, own.id).tileId).toBe(0)
    expect(tileIn(off.body, 12)).toMatchObject({ status: 'free', openedAt: '', amount: 0 })
    const moved = off.body.customers.find((one: any) => one.uid === customerUid)
    expect(moved).toMatchObject({ tileId: 0, departmentId: 6, receiptId: [own.id] })
  })

  test('a receipt without guests and sales disappears, its removals stay known', async () => {
    const [waters] = linesOn(await picture(), 1255)
    const removal = { mergedSaleIds: waters.merged, comment: 'Ошибка' }
    // Sent as user 4, because the statistics must name the one who removed the sales. All the
    // waters go at once, which leaves the receipt empty.
    const { body } = await post('menu/delete', removal, 4)
    expect(receiptIn(body, 1255)).toBeUndefined()
    // The receipt is gone from the floor, yet its statistics still answer by the same id, with the
    // removed sales and the comment given.
    const detail = await get('statistics/receipt/1255')
    expect(detail.body.salesDeleted).toMatchObject([
      {
        priceName: 'Вода 0,5 л',
        quantity: 3,
        comment: 'Ошибка',
        sellingDeletedUserFio: 'Крылов Денис Олегович',
      },
    ])
  })

  test('a removed guest goes with his sales, a removed receipt leaves its guests', async () => {
    const { guest } = await picture()
    const without = await post('customer/delete', { customerUid: guest(501), comment: '' })
    // Only position 108 is left on the shared receipt, as it belongs to someone else; the removed
    // guest's own sales went with him.
    expect(linesOn(without.body, 1253).map((one: any) => one.menuId)).toEqual([108])
    expect(without.body.customers.some((one: any) => one.clientId === 501)).toBe(false)
    const { body } = await post('receipt/delete', { receiptId: 1254, comment: 'Ушёл' })
    expect(receiptIn(body, 1254)).toBeUndefined()
    // A guest without a receipt has 0 here, whereas one with receipts has an array of their ids.
    // Code that reads this field has to cope with both.
    expect(body.customers.find((one: any) => one.clientId === 502).receiptId).toBe(0)
  })
})

describe('coupon', () => {
  test('sells one piece at its price and comes back with it', async () => {
    const { guest } = await picture()
    const [coupon] = (await get('customer/client/502/coupon')).body
    expect(coupon.dateEnd).toBe('2026-06-29')
    const list = await post('menu/coupon/list', { couponId: 702, search: '', limit: 9999 })
    // The prices are those after the coupon: position 124 costs 190 in full, and 190 less 30
    // percent is 133.
    expect(list.body.map((one: any) => [one.id, one.priceWithDiscount])).toEqual([
      [123, 203],
      [124, 133],
      [125, 189],
    ])
    const use = { customerUid: guest(502), couponId: 702, menuId: 125, receiptId: 1254 }
    const { body } = await post('menu/coupon', use)
    const line = linesOn(body, 1254).at(-1)
    expect(line).toMatchObject({ price: 189, amount: 189, coupon: { id: 702, uid: 'TM702' } })
    // The very same request again: the first use has written the coupon off, so it can't pay for a
    // second piece.
    expect((await post('menu/coupon', use)).message).toBe('Купон уже списан')
    // Deleting the sale must undo the write-off as well, so both its date and its receipt are
    // empty again.
    const after = await post('menu/delete', { mergedSaleIds: line.merged, comment: '' })
    const { coupons } = after.body.customers.find((one: any) => one.clientId === 502)
    expect(coupons).toMatchObject([{ dateWriteOff: '', receiptIdWriteOff: null }])
  })
})

describe('pre-check of a part', () => {
  test('chosen sales go to a receipt of their own with their guest', async () => {
    const { guest, ...before } = await picture()
    const [tea] = linesOn(before, 1253)
    // The ids are sent twice over, and the new receipt must still list each sale once.
    const { body } = await post('prepay/position', { saleIds: [...tea.merged, ...tea.merged] })
    const part = body.receipts.find((one: any) => one.tileId === 1 && one.readyToPay)
    expect(part).toMatchObject({ saleId: tea.merged, customerUid: [guest(501)], legalEntityId: 1 })
    expect(receiptIn(body, 1253)).toMatchObject({ readyToPay: false })
    // The guest now stands on both receipts, because position 114 of his is still on the old one.
    expect(receiptIn(body, 1253).customerUid).toContain(guest(501))
    // One receipt ready for payment is enough to mark the tile, although the other receipt on it
    // is still open.
    expect(tileIn(body, 1).status).toBe('prepay')
  })

  test('the chosen guest pays alone, the whole party pays the receipt itself', async () => {
    const { guest, ...before } = await picture()
    const { body } = await post('prepay/customer', { customerUids: [guest(501)] })
    // His sales have left for a receipt of their own, so 11 and 12 are what the others still have
    // to pay.
    expect(receiptIn(body, 1253)).toMatchObject({ readyToPay: false, saleId: [11, 12] })
    expect(body.customers.find((one: any) => one.clientId === 501).receiptId).not.toContain(1253)

    // The second half needs the untouched floor again, and the guests are read anew after the
    // reset, so that no uid from the changed floor is used.
    resetFloor()
    const again = await picture()
    const party = receiptIn(again, 1253).customerUid
    const whole = await post('prepay/customer', { customerUids: party })
    expect(receiptIn(whole.body, 1253).readyToPay).toBe(true)
    // When the whole party pays there is nothing to split off: the receipt itself becomes ready,
    // and no receipt is added. The count from before the reset still holds, as the reset brings
    // the same floor back.
    expect(whole.body.receipts).toHaveLength(before.receipts.length)
  })
})

describe('bookings', () => {
  test('seats the party with its order and goes with the receipt', async () => {
    // This answer is the bare list of bookings, so the floor has to be asked for separately.
    const sat = await post('booking/sit', { id: 603, tileId: 12 })
    expect(sat.body.find((one: any) => one.id === 603)).toMatchObject({ tileId: 12 })
    const { body } = await get('receipts')
    const receipt = body.receipts.find((one: any) => one.tileId === 12)
    expect(receipt.customerUid).toHaveLength(3)
    // What was ordered with the booking turns into sales on the party's receipt.
    expect(linesOn(body, receipt.id)).toMatchObject([
      { menuId: 110, quantity: 2 },
      { menuId: 114, quantity: 1 },
    ])

    // Seating the same booking a second time moves the party. Equal counts prove that neither its
    // guests nor its order were entered twice.
    await post('booking/sit', { id: 603, tileId: 11 })
    const again = await get('receipts')
    expect(again.body.sales).toHaveLength(body.sales.length)
    expect(again.body.customers).toHaveLength(body.customers.length)
    const { receiptId } = again.body.customers.find((one: any) => one.clientId === 509)
    // The booking lives as long as the receipt of its party: once that is deleted, 603 is missing
    // from the list.
    await post('receipt/delete', { receiptId: receiptId[0], comment: '' })
    const left = (await sandbox.get('terminal')).body.booking.map((one: any) => one.id)
    expect(left).toEqual([601, 602, 604, 605, 606])
  })

  test('a booking without a tile is used up by a client who is already here', async () => {
    const clientId = 507
    const { body } = await post('booking/add', {
      id: 0,
      name: 'Гусев Тимур',
      clientId,
      reservationDate: '2026-05-20 12:00',
      endDate: '2026-05-20 13:00',
      positions: [{ menuId: 113, quantity: 2, amount: 240 }],
    })
    expect(body.changed).toMatchObject({ status: 0, client: { id: clientId }, source: 'call' })
    // The request gave only the id of the position; the answer carries its menu record, with the
    // name.
    expect(body.changed.positions[0].menu.positionName).toBe('Вода 0,5 л')
    const sat = await post('booking/sit', { id: body.changed.id, tileId: 3 })
    // Unlike booking 603, which stays listed with its tile, this one disappears as soon as it is
    // seated.
    expect(sat.body.some((one: any) => one.id === body.changed.id)).toBe(false)
    const after = await picture()
    // The client was at the venue before, so seating must reuse that guest and not add another.
    // The tile then has one guest and the 240 of the booked order.
    expect(after.customers.filter((one: any) => one.clientId === clientId)).toHaveLength(1)
    expect(tileIn(after, 3)).toMatchObject({ numberOfCustomers: 1, amount: 240 })
  })
})

test('a booking without positions joins what its client has ordered already', async () => {
  const { body } = await post('booking/add', {
    name: 'Воронцова Анна',
    clientId: 501,
    howManyPeople: 2,
    reservationDate: '2026-05-20 12:00',
    endDate: '2026-05-20 13:00',
  })
  const before = await picture()
  // The client already has receipt 1253 on this tile. The party joins it, so the number of
  // receipts stays the same and 1253 has three guests.
  await post('booking/sit', { id: body.changed.id, tileId: 1 })
  const after = await picture()
  expect(after.receipts).toHaveLength(before.receipts.length)
  expect(receiptIn(after, 1253).customerUid).toHaveLength(3)
})

test('programs and costs follow the price list and the stock', async () => {
  const { menu } = (await sandbox.get('terminal')).body
  const drinks = menu.menuFolder.find((one: any) => one.id === 2)
  const program = db().loyaltyPrograms.find((one) => one.id === 4)!
  // As the client sends it: whole records.
  program.values.excludeMenuFolders = [drinks]
  const { loyaltyPrograms } = (await sandbox.get('terminal')).body
  // The fourth program is the one with id 4. The folder must come back exactly as it was stored,
  // as a whole record and not as an id.
  expect(loyaltyPrograms[3].excludeMenuFolders).toEqual([drinks])
  // From a program this makes a test for menu positions: 101 lies in the excluded folder and
  // doesn't count, 114 does.
  const counts = coverage(program)
  const isCounted = (id: number) => counts(db().menuPositions.find((one) => one.id === id)!)
  expect([isCounted(101), isCounted(114)]).toEqual([false, true])

  const costOfCoffee = (answer: any) =>
    answer.menuPosition.find((one: any) => one.id === 107).costPrice
  expect(costOfCoffee(menu)).toBe(27.9)
  // Only a stock price changes, and the cost of the coffee follows in the next answer, from 27.9
  // to 29.4. A cost kept from the first answer would fail here.
  stockPositions().find((one) => one.id === 205)!.costPrice = 0.1
  expect(costOfCoffee((await sandbox.get('terminal')).body.menu)).toBe(29.4)
})

describe('clients', () => {
  test('one list for search and guests, saved under its rules', async () => {
    const search = { skip: 0, limit: 50, query: 'мельник', extend: [507], type: [] }
    const found = await post('customer/client/list', search)
    // The client asked for under extend comes first, ahead of those found by the query.
    expect(found.body.map((one: any) => one.id)).toEqual([507, 506, 510])
    const card = { firstName: 'Пётр', phone: '70005559000', loyaltyId: 4, bonusBalance: 5000 }
    const saved = await post('customer/client/add', card, 4)
    expect(saved.body.insertData).toMatchObject({ loyaltyId: 4, numberOfVisits: 0 })
    // The same card without an id is a second new client, and the phone number already taken is
    // the reason to refuse.
    const twice = await post('customer/client/add', card)
    expect(twice.message).toBe('Клиент с таким телефоном уже есть')
    const { id } = saved.body.insertData
    // A waiter neither changes cards nor gives bonuses.
    expect((await post('customer/client/add', { ...card, id }, 2)).status).toBe(401)
  })

  test('a deposit is money on its account until it is taken out', async () => {
    // The amount comes as text here and as a number further down; both forms have to work.
    const change = { clientId: 501, financeId: 1, depositAmount: '500.50' }
    const { body } = await post('customer/client/deposit', {
      ...change,
      operation: 'replenishment',
    })
    expect(body[0].deposit).toMatchObject([{ financeId: 1, depositBalance: 2000.5 }])
    const { finance } = (await sandbox.get('terminal')).body
    // The money shows up twice: in the client's balance, which goes from 1500 to 2000.5, and on
    // the account it was paid into.
    expect(finance[0].accountBalance).toBe(66573 + 500.5)
    // Half a unit more than the balance of 2000.5 is already too much to take out.
    const over = { ...change, operation: 'withdraw', depositAmount: 2001 }
    expect((await post('customer/client/deposit', over)).status).toBe(422)
    expect((await post('customer/client/delete', { id: 504 })).message).toBe(
      'У клиента есть депозит',
    )
  })
})

test('a refusal says why and changes nothing', async () => {
  const { guest } = await picture()
  const customerUid = guest(501)
  // A row holds the path, the body, the expected status and message and, where rights matter, the
  // user. Sales 9 and 16 are sent together in both orders: one of them is on a receipt in payment,
  // and that must stop the whole request before the other is touched.
  const cases: [path: string, body: object, status: number, message: string, user?: number][] = [
    ['menu/add', { receiptId: 1256, menuId: 101, quantity: 1 }, 409, 'Чек уже в расчёте'],
    ['menu/add', { receiptId: 1253, menuId: 101, quantity: 0 }, 422, 'Неверное количество'],
    ['menu/add', { receiptId: 1249, menuId: 101, quantity: 1 }, 404, 'Чек не найден'],
    ['menu/add', { menuId: 101, quantity: 1 }, 422, 'Выберите плитку, гостя или чек'],
    ['menu/delete', { mergedSaleIds: [16, 9] }, 409, 'Чек уже в расчёте'],
    ['move/sale', { mergedSaleIds: [9], receiptId: 1256 }, 409, 'Чек уже в расчёте'],
    [
      'move/sale',
      { mergedSaleIds: [9], receiptId: 1254, customerUid },
      422,
      'Гостя нет в этом чеке',
    ],
    ['customer/add', { tileId: 3, clientId: 501 }, 409, 'Этот клиент уже в зале'],
    ['customer/add', { tileId: 99 }, 404, 'Плитка не найдена'],
    ['customer/identification', { customerUid, clientId: 502 }, 409, 'Этот клиент уже в зале'],
    [
      'customer/identification/nfc',
      { customerUid, nfcUid: '04A1B2C301' },
      409,
      'Браслет уже занят',
    ],
    ['customer/identification/nfc', { customerUid, nfcUid: 'FF' }, 404, 'Браслет не найден'],
    ['menu/coupon', { customerUid, couponId: 702, menuId: 123 }, 422, 'Это купон другого клиента'],
    [
      'menu/coupon',
      { customerUid, couponId: 701, menuId: 123 },
      422,
      'Купон не действует на эту позицию',
    ],
    ['prepay/tile', { tileId: 3 }, 422, 'Нет позиций для расчёта'],
    ['prepay/position', { saleIds: [] }, 422, 'Нет позиций для расчёта'],
    ['prepay/position', { saleIds: [9, 16] }, 409, 'Чек уже в расчёте'],
    [
      'booking/add',
      { name: 'Я', reservationDate: '2026-05-20 12:00', endDate: '2026-05-20 12:00' },
      422,
      'Конец брони должен быть позже начала',
    ],
    ['booking/sit', { id: 603, tileId: 99 }, 404, 'Плитка не найдена'],
    ['prepay/tile', { tileId: 1 }, 401, 'Недостаточно прав', 2],
  ]
  // Taken as text, because the records are changed in place: kept references would only be
  // compared with themselves.
  const before = JSON.stringify([
    db().receipts,
    db().sales,
    db().guests,
    db().bookings,
    db().coupons,
  ])
  // The cases run one after the other on the same floor without a reset, so each relies on the
  // refusals before it having changed nothing.
  for (const [path, body, status, message, user] of cases) {
    const answer = await post(path, body, user)
    // The path is compared along with the answer only so that a failure shows which row it belongs
    // to.
    expect([path, answer.status, answer.message]).toEqual([path, status, message])
  }
  const after = JSON.stringify([
    db().receipts,
    db().sales,
    db().guests,
    db().bookings,
    db().coupons,
  ])
  expect(after).toBe(before)
})

test('the large floor has what the client is measured with', async () => {
  // Swaps the demonstration's floor for a big one. The exact counts matter, since measurements can
  // only be compared on a floor of the same size.
  await sandbox.control('large-floor')
  const { body } = await sandbox.get('terminal')
  expect(body.department.flatMap((one: any) => one.tiles)).toHaveLength(200)
  expect(body.customers).toHaveLength(60)
  expect(body.sales).toHaveLength(500)
  expect(body.menu.menuPosition).toHaveLength(2000)
})
