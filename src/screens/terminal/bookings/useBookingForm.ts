import { computed, onScopeDispose, ref } from 'vue'
import { useRoute, useRouter } from 'vue-router'
import { creatingOnce } from '@/core/creatingOnce'
import { momentOf } from '@/core/format/utc'
import { roundTo, sumOf } from '@/core/format/money'
import { isEqual, mergeChanges } from '@/core/mergeChanges'
import { usePermissions } from '@/core/session/permissions'
import { sameValue } from '@/core/values'
import { clientName, type Client } from '@/domain/clients/records'
import { PriceType, type MenuPosition } from '@/domain/menu/priceList'
import {
  makeBooking,
  makeBookingPosition,
  type Booking,
  type BookingPosition,
} from '@/domain/terminal/bookings'
import type { FloorClient } from '@/domain/terminal/records'
import { useTerminalStore } from '@/domain/terminal/store'
import { useBusy } from '@/ui/form/useBusy'
import { copyOf } from '@/core/records'
import { holdForm } from '../useBraceletRoutes'
import { dayOf, durationOf, endAfter } from './bookingTimes'

/** One booking, new or stored, edited on a copy. */
export function useBookingForm() {
  const terminal = useTerminalStore()
  const route = useRoute()
  const router = useRouter()
  const { can } = usePermissions()
  const { isBusy, guarded } = useBusy()

  const isNew = route.name === 'cafe-terminal-booking-new'
  const stored = () =>
    terminal.departmentBooking.find(({ id }) => sameValue(id, route.params.bookingId))
  let loaded = copyOf(isNew ? begun() : stored())
  const isMissing = !loaded
  const draft = ref<Booking>(copyOf(loaded ?? makeBooking()))

  /** What the address says of a new booking; an empty tile is none. */
  function begun(): Booking {
    const { tileId, date } = route.query
    const start = Number.isNaN(momentOf(date)) ? undefined : String(date)
    return makeBooking({
      departmentId: Number(route.params.departmentId),
      tileId: terminal.departmentOfTile(String(tileId)) ? Number(tileId) : null,
      ...(start && { reservationDate: start, beginDate: start }),
    })
  }

  const isChanged = () => !isEqual(copyOf(draft.value), loaded)
  holdForm(isChanged)

  function setPositions(positions: BookingPosition[]) {
    const { durationUnit } = terminal
    const minutes = durationOf(positions, durationUnit)
    // An end that was entered by hand stays as long as no ordered time changes.
    if (minutes !== durationOf(draft.value.positions, durationUnit)) {
      draft.value.endDate = endAfter(draft.value.reservationDate, minutes)
    }
    draft.value.positions = positions
  }

  function setQuantity(changed: BookingPosition, quantity: number) {
    const amount = roundTo(Number(changed.menu?.price ?? 0) * quantity)
    setPositions(
      draft.value.positions.map((one) =>
        one.uid === changed.uid ? { ...one, quantity, amount } : one,
      ),
    )
  }

  function addPosition(menu: MenuPosition) {
    const same = draft.value.positions.find(
      (one) => sameValue(one.menuId, menu.id) && menu.priceTypeId === PriceType.fixed,
    )
    if (same) return setQuantity(same, same.quantity + 1)
    const added = makeBookingPosition({ menuId: menu.id, quantity: 1, amount: menu.price, menu })
    setPositions([...draft.value.positions, added])
  }

  const removePosition = ({ uid }: BookingPosition) =>
    setPositions(draft.value.positions.filter((one) => one.uid !== uid))

  function setClient(client: Client | null) {
    Object.assign(draft.value, {
      client: client as FloorClient | null,
      clientId: client?.id ?? null,
      name: client ? clientName(client).trim().replace(/\s+/g, ' ') : '',
      phone: client?.phone ? String(client.phone) : '',
    })
  }

  /** A new department has other tiles. */
  function setDepartment(departmentId: number) {
    if (sameValue(departmentId, draft.value.departmentId)) return
    Object.assign(draft.value, { departmentId, tileId: null })
  }

  let isOpen = true
  onScopeDispose(() => (isOpen = false))

  /** Back to where the form was opened, else to the booking in the calendar. */
  function leave(bookingId = draft.value.id) {
    if (!isOpen) return
    const { backUrl } = route.query
    const date = dayOf(draft.value.reservationDate)
    // The step back from there must not lead into a form that is done.
    void router.replace(
      backUrl
        ? String(backUrl)
        : { name: 'cafe-terminal-calendar', query: { bookingId: bookingId || undefined, date } },
    )
  }

  /** Others may have changed the booking since the form was opened. */
  async function update() {
    const fresh = copyOf(stored() ?? loaded!)
    await terminal.bookingUpdate(
      mergeChanges(keyed(loaded!), keyed(copyOf(draft.value)), keyed(fresh)),
    )
    loaded = copyOf(stored())
    if (loaded) draft.value = copyOf(loaded)
  }

  const create = bookingOnce()

  const leaveAfter = (work: () => Promise<number | void>) =>
    guarded(async () => {
      try {
        leave((await work()) || undefined)
      } catch (failure) {
        // The notice says why, and the form can be sent again.
        console.warn(failure)
      }
    })

  async function saveChanges() {
    if (can('terminal_booking_update') && isChanged()) await update()
  }

  return {
    draft,
    isNew,
    isMissing,
    isBusy,
    isChanged,
    isLocked: !can('terminal_booking_update'),
    total: computed(() => sumOf(draft.value.positions, ({ amount }) => Number(amount))),
    addPosition,
    setQuantity,
    removePosition,
    setClient,
    setDepartment,
    leave,
    save: leaveAfter(() => (isNew ? create(copyOf(draft.value)) : update())),
    accept: leaveAfter(async () => {
      await saveChanges()
      await terminal.bookingAccept(draft.value)
    }),
    decline: leaveAfter(async () => {
      await saveChanges()
      await terminal.bookingDecline(draft.value)
    }),
  }
}

export type BookingForm = ReturnType<typeof useBookingForm>

/** Ordered positions have no ids: the same one of the price list is the same entry, each in turn. */
function keyed(booking: Booking): Booking {
  const counts = new Map<number, number>()
  return {
    ...booking,
    positions: booking.positions.map((position) => {
      const count = (counts.get(position.menuId) ?? 0) + 1
      counts.set(position.menuId, count)
      return { ...position, uid: '', _id: `${position.menuId}-${count}` }
    }),
  }
}

/** Makes the booking once, and gives its id. */
function bookingOnce() {
  const terminal = useTerminalStore()
  let known: ReadonlySet<number>

  return creatingOnce<Booking, number>({
    create(booking) {
      known = new Set(terminal.departmentBooking.map(({ id }) => id))
      return terminal.bookingCreate(booking)
    },
    async find(sent) {
      await terminal.getState()
      return terminal.departmentBooking.find(
        (one) =>
          !known.has(one.id) &&
          one.name === sent.name &&
          sameValue(one.tileId ?? 0, sent.tileId ?? 0) &&
          momentOf(one.reservationDate) === momentOf(sent.reservationDate),
      )?.id
    },
    async change(id, booking) {
      await terminal.bookingUpdate({ ...booking, id })
      return id
    },
  })
}
