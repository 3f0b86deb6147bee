/*
 * Builds what the terminal sees of a cafe: a full snapshot when it opens and a smaller update
 * after each operation. Both draw receipts, guests, departments and sale lines from a single
 * floor, so ids named in one part refer to the same state as the others. Sales are grouped into
 * lines here, and each line carries the ids of its pieces. The functions only read the state, so a
 * change must be made before the record is built.
 */
import { accountRecord, accountsOf } from '../../accounts.ts'
import { durationUnits, taxForms, taxRates, units } from '../../data/lookups.ts'
import { avatarOf, personWith } from '../../people.ts'
import { timeText } from '../../rules.ts'
import {
  db,
  habit,
  type Cafe,
  type Guest,
  type Id,
  type Receipt,
  type Sale,
  type Tile,
} from '../../state.ts'
import { departmentRecord } from '../departments.ts'
import { printerRows } from '../settings.ts'
import { shiftRecord } from '../shifts.ts'
import { bookingRecords } from './bookings.ts'
import { clientRecord } from './clients.ts'
import { couponsOf } from './coupons.ts'
import { departmentsOf, floorOf, groupBy, type Floor, type Values } from './floor.ts'
import { programRecords } from './loyalty.ts'
import { sumOf } from './money.ts'
import { priceList } from './priceList.ts'
import { amountNow } from './sales.ts'

/** What isn't there: many databases keep 0 and "" for it. The habit `none: 'null'` says null. */
const orNone = <T>(value: T | null, none: 0 | '') =>
  value ?? (habit('none') === 'null' ? null : none)

export function braceletRecords(cafeId: Id): Values[] {
  return db()
    .bracelets.filter((one) => one.cafeId === cafeId)
    .map((one) => ({
      cafeId,
      nfcUid: one.uid,
      name: one.name,
      number: one.number,
      outsideId: one.percoCardId,
    }))
}

/**
 * Tiles of another type have no employee and give null. An employee's tile whose person isn't
 * found still gets a full record, with id 0 and empty names.
 */
function employeeOf(tile: Tile) {
  if (tile.tileTypeId !== 'employee') return null
  const person = personWith(tile.userId ?? 0)
  const { id = 0, firstName = '', lastName = '' } = person ?? {}
  return { id, firstName, lastName, avatar: avatarOf(person) }
}

/** Departments with what happens on their tiles. */
function departmentRecords(floor: Floor): Values[] {
  // Grouped once for the whole floor, so each tile looks up its receipts and guests without a
  // search.
  const receipts = groupBy(floor.receipts, (receipt) => receipt.tileId)
  const guests = groupBy(floor.guests, (guest) => guest.tileId)
  const tileRecord = (tile: Tile) => {
    const onTile = receipts.get(tile.id) ?? []
    const seated = guests.get(tile.id) ?? []
    // A tile is taken if it has a receipt or a guest, and its time runs from the earliest of them:
    // a guest since 14:05 and a receipt since 14:10 show 14:05. An empty list means a free tile,
    // and Math.min must not see it, as it would give Infinity.
    const since = [...onTile.map((one) => one.openedAt), ...seated.map((one) => one.startedAt)]
    // One receipt in payment marks the whole tile, even while others on it are still running.
    const isInPayment = onTile.some((receipt) => receipt.readyToPay)
    return {
      ...tile,
      employee: employeeOf(tile),
      status: isInPayment ? 'prepay' : since.length ? 'busy' : 'free',
      numberOfCustomers: seated.length,
      openedAt: since.length ? timeText(Math.min(...since)) : '',
      amount: sumOf(onTile.flatMap(floor.salesOf).map(amountNow)),
    }
  }
  // The records with live data replace the plain `tiles` that a department's record may bring, so
  // they have to come after the spread.
  return departmentsOf(floor.cafeId).map((department) => ({
    ...departmentRecord(department),
    tiles: department.tiles.map(tileRecord),
  }))
}

function guestRecords(floor: Floor): Values[] {
  const clients = new Map(db().clients.map((client) => [client.id, client]))
  const openIds = new Set(floor.receipts.map((receipt) => receipt.id))
  return floor.guests.map((guest: Guest) => {
    const client = clients.get(guest.clientId ?? 0)
    // Receipts that are no longer on the floor are left out, though the guest may still hold their
    // ids.
    const receiptIds = guest.receiptIds.filter((id) => openIds.has(id))
    // Without a receipt `receiptId` is 0, or an empty list under the null habit, where `??`
    // catches the null. Otherwise it is a list, even for a single receipt.
    return {
      uid: guest.uid,
      nfcUid: guest.nfcUid,
      // A client has his name, and others have one only if it was booked.
      fio: client ? '' : guest.name,
      clientId: orNone(guest.clientId, 0),
      client: client ? clientRecord(client) : orNone(null, ''),
      receiptId: receiptIds.length ? receiptIds : (orNone(null, 0) ?? []),
      tileId: orNone(guest.tileId, 0),
      departmentId: guest.departmentId,
      customerStartedAt: timeText(guest.startedAt),
      coupons: client ? couponsOf(client.id) : [],
    }
  })
}

function receiptRecord(floor: Floor, receipt: Receipt): Values {
  // `customerUid` and `saleId` are lists in spite of their singular names, and empty when the
  // receipt has no guests or sales.
  return {
    id: receipt.id,
    legalEntityId: orNone(receipt.legalEntityId, 0),
    tileId: orNone(receipt.tileId, 0),
    customerUid: floor.guestsOf(receipt).map((guest) => guest.uid),
    saleId: floor.salesOf(receipt).map((sale) => sale.id),
    receiptOpenedAt: timeText(receipt.openedAt),
    readyToPay: receipt.readyToPay,
  }
}

/**
 * Pieces of one kind for one guest make one line. Time and coupons stay by themselves; so do
 * pieces sold at an older price, or the line's sum wouldn't fit its price.
 */
function lineOf(sale: Sale): string {
  // Two pieces at 150 and one at 120 of the same position for one guest make two lines. A lone id
  // can't collide with a joined key, which has spaces in it.
  return sale.tariff || sale.couponId !== null
    ? String(sale.id)
    : [sale.receiptId, sale.customerUid, sale.menuId, sale.price].join(' ')
}

function saleLines(floor: Floor): Values[] {
  // The lookups aren't limited to positions still on sale, so a sale of a removed one keeps its
  // tax rate and unit.
  const positions = new Map(db().menuPositions.map((position) => [position.id, position]))
  const tiles = new Map(floor.receipts.map((receipt) => [receipt.id, receipt.tileId]))
  const coupons = new Map(db().coupons.map((coupon) => [coupon.id, coupon]))
  const promotions = new Map(db().promotions.map((promotion) => [promotion.id, promotion]))
  return [...groupBy(floor.sales, lineOf).values()].flatMap((pieces) => {
    // The first piece speaks for the line. Receipt, guest, position and price are equal in all its
    // pieces, but name and times may differ, and then the first one's are shown.
    const first = pieces[0]
    if (!first) return []
    const position = positions.get(first.menuId)
    const coupon = coupons.get(first.couponId ?? 0)
    // Quantity and amount are added up over the pieces, while `merged` keeps their sale ids. Those
    // ids matter at payment: spreadDiscount finds the sales behind a line by them and puts the
    // discount on, which is why the line itself says 0.
    return {
      id: first.id,
      positionName: first.name,
      type: 'menu',
      tileId: orNone(tiles.get(first.receiptId) ?? null, 0),
      receiptId: first.receiptId,
      menuId: first.menuId,
      customerUid: orNone(first.customerUid, ''),
      sellingOpenedAt: timeText(first.soldAt),
      sellingPrepayAt: orNone(timeText(first.prepayAt), ''),
      quantity: sumOf(pieces.map((sale) => sale.quantity)),
      // One piece of time costs what it has come to.
      price: first.tariff ? amountNow(first) : first.price,
      priceTypeId: first.tariff ? 2 : 1,
      amount: sumOf(pieces.map(amountNow)),
      discount: 0,
      merged: pieces.map((sale) => sale.id),
      mergedWithQuantity: pieces.map((sale) => ({
        saleId: sale.id,
        quantity: sale.quantity,
        isPrinted: sale.isPrinted ? 1 : 0,
      })),
      taxRateId: position?.taxRateId ?? 0,
      unitId: position?.unitId ?? 1,
      coupon: coupon
        ? {
            id: coupon.id,
            uid: coupon.uid,
            name: promotions.get(coupon.promotionId)?.name ?? '',
          }
        : orNone(null, ''),
    }
  })
}

/** What every operation of the floor answers: always the whole cafe. */
export function updateRecord(cafeId: Id) {
  // Read once and handed to all four parts, so they describe the same moment.
  const floor = floorOf(cafeId)
  return {
    receipts: floor.receipts.map((receipt) => receiptRecord(floor, receipt)),
    customers: guestRecords(floor),
    department: departmentRecords(floor),
    sales: saleLines(floor),
  }
}

/** What the terminal loads when it opens. */
export function snapshotRecord(cafe: Cafe) {
  // Account switches go out as the numbers 0 and 1, except `useInDeposit`, which becomes the text
  // "0" or "1". They are set after the spread so that they replace the account's own values. The
  // parts of the update keep their names here, so the terminal can read both answers alike.
  return {
    shift: shiftRecord(cafe.id),
    booking: bookingRecords(cafe.id),
    menu: priceList(cafe.id),
    ...updateRecord(cafe.id),
    cafeSettings: cafe.terminalRules,
    loyaltyPrograms: programRecords(cafe.id),
    taxForm: taxForms,
    taxRate: taxRates,
    unit: units,
    durationUnit: durationUnits,
    finance: accountsOf(cafe.id)
      .map(accountRecord)
      .map((account) => ({
        ...account,
        isFiscal: Number(account.isFiscal),
        showInPos: Number(account.showInPos),
        isElectronic: Number(account.isElectronic),
        useInDeposit: String(Number(account.useInDeposit)),
      })),
    settingsKkm: printerRows(cafe),
    nfc: braceletRecords(cafe.id),
  }
}
