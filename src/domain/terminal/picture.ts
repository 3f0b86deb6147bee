import { computed, reactive, ref, shallowRef, toRaw } from 'vue'
import { asMeant } from '@/core/records'
import { sameValue } from '@/core/values'
import { nextKey } from '@/core/uuid'
import {
  makeMenuFolder,
  makeMenuPosition,
  type MenuFolder,
  type MenuPosition,
} from '@/domain/menu/priceList'
import { makeDepartment, type Department } from '@/domain/departments/departments'
import { readProgram } from '@/domain/payment/loyalty'
import { takeBookings, type Booking } from './bookings/bookings'
import { preparationOf, ticketMarks } from './tickets/printing'
import {
  makeCustomer,
  makeSaleLine,
  type Id,
  type Receipt,
  type SaleLine,
  type TerminalCustomer,
} from './records'
import { isRunning } from './saleLines'
import {
  closedShift,
  defaultCafeSettings,
  readShift,
  type Lookups,
  type TerminalSnapshot,
  type TerminalUpdate,
} from './snapshot'
import { makeTile, type Tile, type TileAnswer } from './tiles'
import { hasSameContent, keepUnchanged } from './unchanged'

export interface FloorUpdate {
  data: TerminalUpdate
  /** The price-list positions that were just sold: their lines wait for department tickets. */
  printSellingId?: number | readonly number[]
}

/** The floor of one cafe, as the server has described it last. */
export function usePicture() {
  const cafeId = ref(0)
  const departmentId = ref<Id>(0)
  const tileId = ref<Id>(0)
  const shift = shallowRef(closedShift())
  const cafeSettings = shallowRef(defaultCafeSettings())

  const customers = ref<TerminalCustomer[]>([])
  const selling = ref<SaleLine[]>([])
  const booking = ref<Booking[]>([])
  // These are only ever replaced whole, so nothing inside them has to be watched: the price list
  // alone may hold thousands of positions.
  const departments = shallowRef<Department<TileAnswer>[]>([])
  const receipts = shallowRef<Receipt[]>([])
  const menuFolder = shallowRef<MenuFolder[]>([])
  const menuPosition = shallowRef<MenuPosition[]>([])
  const finance = shallowRef<Lookups['finance']>([])
  const loyaltyPrograms = shallowRef<Lookups['loyaltyPrograms']>([])
  const taxForm = shallowRef<Lookups['taxForm']>([])
  const taxRate = shallowRef<Lookups['taxRate']>([])
  const unit = shallowRef<Lookups['unit']>([])
  const durationUnit = shallowRef<Lookups['durationUnit']>([])
  const settingsKkm = shallowRef<Lookups['settingsKkm']>([])
  const nfc = shallowRef<Lookups['nfc']>([])

  const department = computed(() =>
    departments.value.find((one) => sameValue(one.id, departmentId.value)),
  )
  const departmentTiles = computed<Tile[]>((former) =>
    keepUnchanged(former ?? [], (department.value?.tiles ?? []).map(makeTile)),
  )
  const tile = computed(() => departmentTiles.value.find((one) => sameValue(one.id, tileId.value)))

  /** The price list as it was sent: thousands of positions aren't built anew for nothing. */
  let menu: TerminalSnapshot['menu'] | undefined

  const positionsById = computed(
    () => new Map(menuPosition.value.map((position) => [position.id, position])),
  )
  const departmentsByTile = computed(
    () =>
      new Map(
        departments.value.flatMap((one) =>
          one.tiles.map((tile) => [String(tile.id), one] as const),
        ),
      ),
  )

  const setCafeId = (id: Id) => void (cafeId.value = Number(id))
  const setDepartmentId = (id: Id) => void (departmentId.value = id)
  const setTileId = (id: Id) => void (tileId.value = id)

  function clearState() {
    shift.value = closedShift()
    cafeSettings.value = defaultCafeSettings()
    const lists = [customers, selling, booking, departments, receipts, menuFolder, menuPosition]
    const lookups = [finance, loyaltyPrograms, taxForm, taxRate, unit, settingsKkm, nfc]
    for (const list of [...lists, ...lookups]) list.value = []
  }

  /** Takes in all that the terminal loads when it opens. */
  function setState(snapshot: TerminalSnapshot) {
    shift.value = readShift(snapshot.shift)
    cafeSettings.value = asMeant(snapshot.cafeSettings, defaultCafeSettings())
    booking.value = takeBookings(booking.value, snapshot.booking)
    if (!menuPosition.value.length || !hasSameContent(menu, snapshot.menu)) {
      menuFolder.value = (snapshot.menu.menuFolder ?? []).map(makeMenuFolder)
      menuPosition.value = (snapshot.menu.menuPosition ?? []).map(makeMenuPosition)
      menu = snapshot.menu
    }
    finance.value = snapshot.finance
    loyaltyPrograms.value = (snapshot.loyaltyPrograms ?? []).map(readProgram)
    taxForm.value = snapshot.taxForm
    taxRate.value = snapshot.taxRate
    unit.value = snapshot.unit
    durationUnit.value = snapshot.durationUnit
    settingsKkm.value = snapshot.settingsKkm
    // The bridge has told its number for a bracelet's pass to this device alone.
    const passes = new Map(nfc.value.map((bracelet) => [bracelet.nfcUid, bracelet.outsideId]))
    nfc.value = snapshot.nfc.map((bracelet) => ({
      ...bracelet,
      outsideId: bracelet.outsideId ?? passes.get(bracelet.nfcUid) ?? null,
    }))
    setPeople(snapshot)
    const preparation = preparationOf(positionsById.value, departments.value)
    // Without its departments a line could neither be ordered there nor taken back.
    selling.value = snapshot.sales.map((sale) =>
      makeSaleLine(sale.departmentId?.length ? sale : Object.assign(sale, preparation(sale))),
    )
  }

  /** Takes in what an operation was answered with. */
  function applyPicture({ data, printSellingId }: FloorUpdate) {
    setPeople(data)
    const preparation = preparationOf(positionsById.value, departments.value)
    const justSold = [printSellingId ?? []].flat()
    const formerById = new Map([...toRaw(selling.value)].reverse().map((line) => [line.id, line]))
    selling.value = data.sales.map((sale) => {
      const before = formerById.get(sale.id!)
      const isJustSold = justSold.some((id) => sameValue(sale.menuId, id))
      Object.assign(sale, preparation(sale), ticketMarks(sale, before, isJustSold))
      return before && isAsBefore(before, sale) ? renew(before) : makeSaleLine(sale)
    })
  }

  function setPeople(answer: TerminalUpdate) {
    departments.value = keepUnchanged(departments.value, answer.department.map(makeDepartment))
    receipts.value = keepUnchanged(receipts.value, answer.receipts)
    customers.value = keepUnchanged(toRaw(customers.value), answer.customers.map(makeCustomer))
  }

  const departmentOfTile = (id: Id) => departmentsByTile.value.get(String(id))

  return {
    cafeId,
    departmentId,
    tileId,
    shift,
    cafeSettings,
    departments,
    receipts,
    customers,
    selling,
    booking,
    menuFolder,
    menuPosition,
    finance,
    loyaltyPrograms,
    taxForm,
    taxRate,
    unit,
    durationUnit,
    settingsKkm,
    nfc,
    department,
    departmentTiles,
    tile,
    departmentOfTile,
    setCafeId,
    setDepartmentId,
    setTileId,
    clearState,
    setState,
    applyPicture,
  }
}

function isAsBefore(before: SaleLine, sale: Partial<SaleLine>): boolean {
  // The time on a running line is drawn anew with every answer.
  if (isRunning(before)) return false
  const fields = Object.keys(sale) as (keyof SaleLine)[]
  return fields.every((field) => !(field in before) || hasSameContent(before[field], sale[field]))
}

/** An unchanged line keeps its record, but never its `uid`: no answer leaves a line selected. */
function renew(line: SaleLine): SaleLine {
  reactive(line).uid = nextKey()
  return line
}
