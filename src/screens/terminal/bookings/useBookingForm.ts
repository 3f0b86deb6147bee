import { computed, watch } from 'vue'
import { useRoute, useRouter, type RouteLocationRaw } from 'vue-router'
import { notify } from '@/core/device/notify'
import { roundTo, sumOf } from '@/core/format/money'
import { momentOf } from '@/core/format/utc'
import { useMessages } from '@/core/i18n/messages'
import { isEqual } from '@/core/mergeChanges'
import { copyOf } from '@/core/records'
import { goUp } from '@/core/router/trail'
import { usePermissions } from '@/core/session/permissions'
import { sameValue } from '@/core/values'
import { useCafeStore } from '@/domain/cafe/store'
import { plainName, type Client } from '@/domain/clients/records'
import { clientSource } from '@/domain/clients/source'
import { PriceType, type MenuPosition } from '@/domain/menu/priceList'
import {
  makeBooking,
  makeBookingPosition,
  type Booking,
  type BookingPosition,
} from '@/domain/terminal/bookings'
import { utcNow, type FloorClient } from '@/domain/terminal/records'
import { useTerminalStore } from '@/domain/terminal/store'
import { terminalMessages } from '@/screens/shared/messages/terminalMessages'
import { useCard } from '@/ui/layout/useCard'
import { hoursOn, isWithin, workDateOf } from '../calendar/workHours'
import { keyed, mergeBookings, opened, shownOf } from './bookingChanges'
import { bookedTime, placeAndTime } from './bookingSummary'
import { dayOf, durationOf, endingAt, lengthKeeper, movedTo, startingAt } from './bookingTimes'
import { bookingsMessages } from './messages'

const bookedFor = (client: Client | null) => ({
  client: client as FloorClient | null,
  clientId: client?.id ?? null,
  name: client ? plainName(client) : '',
  phone: client?.phone ? String(client.phone) : '',
})

/** One booking, new or stored, edited on a copy. */
export function useBookingForm() {
  const terminal = useTerminalStore()
  const route = useRoute()
  const router = useRouter()
  const { t } = useMessages(bookingsMessages, terminalMessages)
  const { can } = usePermissions()
  const mayUpdate = computed(() => can('terminal_booking_update'))
  const cafe = useCafeStore()

  const isNew = route.name === 'cafe-terminal-booking-new'
  const bookingWith = (bookingId: unknown) =>
    terminal.departmentBooking.find(({ id }) => sameValue(id, bookingId))
  function stored(): Booking | undefined {
    const found = bookingWith(route.params.bookingId)
    return found && opened(found)
  }
  const isMissing = !isNew && !stored()

  /** Whose card the new booking was begun from. */
  let client: Client | null = null

  /** What the address says of a new booking; an empty tile is none. */
  function begun(): Booking {
    const { tileId, date } = route.query
    const start = Number.isNaN(momentOf(date)) ? undefined : String(date)
    return makeBooking({
      departmentId: Number(route.params.departmentId),
      tileId: terminal.departmentOfTile(String(tileId)) ? Number(tileId) : null,
      ...(start && { reservationDate: start, beginDate: start }),
      ...bookedFor(client),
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

  const clientId = Number(isNew && route.query.clientId)
  if (clientId && can('terminal_tab_clients_view')) {
    clientSource('terminal', terminal.cafeId)
      .getClientDetails(clientId)
      .then((found) => {
        client = found
        if (!card.isChanged()) card.edit()
      })
      // The notice says why; he can be chosen by hand.
      .catch(console.warn)
  }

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
    if (mayUpdate.value && (isChanged || !answer)) await terminal.bookingUpdate(booking)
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

  const tellMade = (booking: Booking) =>
    notify.success(t('bookingMade', { name: booking.name, time: bookedTime(booking) }))

  /** Back to where the form was opened, else to where the booking is in sight. */
  function leave(): Promise<unknown> {
    const { backUrl } = route.query
    const booking = bookingWith(savedId ?? route.params.bookingId)
    if (backUrl) {
      // The floor beside which a client's card was open doesn't show his booking.
      if (savedId && clientId && booking) tellMade(booking)
      return goUp(String(backUrl))
    }
    // The step back from there must not lead into a form that is done.
    return router.replace(booking ? placeOf(booking) : { name: 'cafe-terminal-calendar' })
  }

  /** A calendar holds what has one of its tiles, at an hour at which the cafe is open. */
  function placeOf(booking: Booking): RouteLocationRaw {
    const { id, tileId, reservationDate } = booking
    const start = momentOf(reservationDate)
    const hours = hoursOn(cafe.changeWeek, workDateOf(cafe.changeWeek, start))
    const department = terminal.departmentOfTile(tileId ?? 0)
    if (department && isWithin(start, hours)) {
      const params = { departmentId: String(department.id) }
      const query = { bookingId: String(id), date: dayOf(reservationDate) }
      return { name: 'cafe-terminal-calendar', params, query }
    }
    if (savedId) tellMade(booking)
    return { name: 'cafe-terminal-tiles', query: { tab: 'booking' } }
  }

  const minutesOf = (positions: BookingPosition[]) => durationOf(positions, terminal.durationUnit)
  const length = lengthKeeper(minutesOf(draft.value.positions))
  function setPositions(positions: BookingPosition[]) {
    const minutes = minutesOf(positions)
    if (minutes !== minutesOf(draft.value.positions)) {
      draft.value.endDate = length.endFor(draft.value, minutes)
    }
    draft.value.positions = keyed(positions)
  }

  /**
   * The day that was asked for, and the start it has led to. An hour after midnight shows the next
   * date by itself: whoever then goes back to the evening still means this one.
   */
  let asked = {
    day: dayOf(utcNow()),
    start: isNew && !route.query.date && draft.value.reservationDate,
  }
  function ask(day: string, times: ReturnType<typeof movedTo>) {
    Object.assign(draft.value, times)
    asked = { day, start: times.reservationDate }
  }
  const setDay = (day: string) => ask(day, movedTo(day, draft.value, cafe.changeWeek))
  function setStart(clock: string) {
    const { reservationDate } = draft.value
    const day = reservationDate === asked.start ? asked.day : dayOf(reservationDate)
    ask(day, startingAt(clock, draft.value, cafe.changeWeek, Date.now(), day))
  }
  function setEnd(clock: string) {
    Object.assign(draft.value, endingAt(clock, draft.value))
    length.keep(draft.value)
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

  const setClient = (client: Client | null) => Object.assign(draft.value, bookedFor(client))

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
    isLocked: !mayUpdate.value,
    total: computed(() => sumOf(draft.value.positions, ({ amount }) => Number(amount))),
    addPosition,
    setQuantity,
    removePosition,
    setClient,
    setDepartment,
    setDay,
    setStart,
    setEnd,
    leave,
    save: () => press(),
    accept: () => press('accept'),
    decline: () => press('decline'),
    remove: card.remove,
  }
}

export type BookingForm = ReturnType<typeof useBookingForm>
