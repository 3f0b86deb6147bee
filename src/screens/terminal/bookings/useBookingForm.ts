import { computed, watch } from 'vue'
import { useRoute, useRouter } from 'vue-router'
import { notify } from '@/core/device/notify'
import { roundTo, sumOf } from '@/core/format/money'
import { momentOf } from '@/core/format/utc'
import { useMessages } from '@/core/i18n/messages'
import { isEqual } from '@/core/mergeChanges'
import { copyOf } from '@/core/records'
import { goUp } from '@/core/router/trail'
import { usePermissions } from '@/core/session/permissions'
import { sameValue } from '@/core/values'
import { plainName, type Client } from '@/domain/clients/records'
import { PriceType, type MenuPosition } from '@/domain/menu/priceList'
import {
  makeBooking,
  makeBookingPosition,
  type Booking,
  type BookingPosition,
} from '@/domain/terminal/bookings'
import type { FloorClient } from '@/domain/terminal/records'
import { useTerminalStore } from '@/domain/terminal/store'
import { terminalMessages } from '@/screens/shared/messages/terminalMessages'
import { useCard } from '@/ui/layout/useCard'
import { keyed, mergeBookings, opened, shownOf } from './bookingChanges'
import { placeAndTime } from './bookingSummary'
import { dayOf, durationOf, endAfter } from './bookingTimes'
import { bookingsMessages } from './messages'

/** One booking, new or stored, edited on a copy. */
export function useBookingForm() {
  const terminal = useTerminalStore()
  const route = useRoute()
  const router = useRouter()
  const { t } = useMessages(bookingsMessages, terminalMessages)
  const { can } = usePermissions()
  const mayUpdate = can('terminal_booking_update')
  const calendar = 'cafe-terminal-calendar'

  const isNew = route.name === 'cafe-terminal-booking-new'
  function stored(): Booking | undefined {
    const { bookingId } = route.params
    const found = terminal.departmentBooking.find(({ id }) => sameValue(id, bookingId))
    return found && opened(found)
  }
  const isMissing = !isNew && !stored()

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

  /** What a press answers the guests, besides saving. */
  let answer: 'accept' | 'decline' | undefined
  /** The booking as it stood on the screen at that press. */
  let pressed: Booking
  let savedId: number | undefined
  /** Removed here, or told to be. */
  let isGone = isMissing

  const card = useCard<Booking>({
    isNew,
    record: () => stored() ?? makeBooking(),
    make: begun,
    async reread() {
      await terminal.readBookings()
      return stored()
    },
    merge: mergeBookings,
    isValid: ({ beginDate, endDate }) => momentOf(endDate) > momentOf(beginDate),
    save,
    async remove(booking) {
      isGone = true
      await terminal.bookingRemove(booking)
    },
    cardOf: ({ id }) => ({
      name: 'cafe-terminal-booking-edit',
      params: { departmentId: route.params.departmentId, bookingId: String(id) },
      query: { backUrl: route.query.backUrl },
    }),
    leave,
  })
  const { draft, isBusy } = card
  if (!card.isEditing.value) card.edit()

  async function save(booking: Booking, before: Booking | undefined) {
    if (!before) {
      savedId = await terminal.bookingCreate(booking)
      return
    }
    if (answer && !isEqual(shownOf(booking), shownOf(pressed))) {
      // Nobody may be promised another time than the one that was read.
      const change = placeAndTime(booking)
      notify.danger(t('bookingChangedFirst', { change }), 10_000)
      throw new Error('The booking was changed before it was answered')
    }
    const isChanged = !isEqual(shownOf(booking), shownOf(before))
    if (mayUpdate && (isChanged || !answer)) await terminal.bookingUpdate(booking)
    if (answer === 'accept') await terminal.bookingAccept(booking)
    if (answer === 'decline') await terminal.bookingDecline(booking)
  }

  function press(given?: typeof answer) {
    if (isBusy.value) return
    answer = given
    pressed = copyOf(draft.value)
    return card.save()
  }

  // The terminal hears of what is done elsewhere.
  watch(
    () => terminal.departmentBooking,
    () => {
      if (isNew || isBusy.value) return
      if (!stored()) {
        if (!isGone) notify.danger(t('goneMeanwhile'), 10_000)
        isGone = true
        return
      }
      const before = shownOf(draft.value)
      card.follow()
      if (isEqual(shownOf(draft.value), before)) return
      notify.info(t('bookingChanged', { change: placeAndTime(draft.value) }), 10_000)
    },
  )

  /** Back to where the form was opened, else to the booking in the calendar. */
  function leave(): Promise<unknown> {
    const { backUrl } = route.query
    if (backUrl) return goUp(String(backUrl))
    const bookingId = savedId ?? (stored() && draft.value.id)
    const query = bookingId && { bookingId, date: dayOf(draft.value.reservationDate) }
    // The step back from there must not lead into a form that is done.
    return router.replace({ name: calendar, query: query || undefined })
  }

  function setPositions(positions: BookingPosition[]) {
    const { durationUnit } = terminal
    const minutes = durationOf(positions, durationUnit)
    // An end that was entered by hand stays as long as no ordered time changes.
    if (minutes !== durationOf(draft.value.positions, durationUnit)) {
      draft.value.endDate = endAfter(draft.value.reservationDate, minutes)
    }
    draft.value.positions = keyed(positions)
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
      name: client ? plainName(client) : '',
      phone: client?.phone ? String(client.phone) : '',
    })
  }

  /** A new department has other tiles. */
  function setDepartment(departmentId: number) {
    if (sameValue(departmentId, draft.value.departmentId)) return
    Object.assign(draft.value, { departmentId, tileId: null })
  }

  return {
    draft,
    isNew,
    isMissing,
    isBusy,
    isChanged: card.isChanged,
    isLocked: !mayUpdate,
    total: computed(() => sumOf(draft.value.positions, ({ amount }) => Number(amount))),
    addPosition,
    setQuantity,
    removePosition,
    setClient,
    setDepartment,
    leave,
    save: () => press(),
    accept: () => press('accept'),
    decline: () => press('decline'),
    remove: card.remove,
  }
}

export type BookingForm = ReturnType<typeof useBookingForm>
