import { computed, watch } from 'vue'
import { useRoute, useRouter, type RouteLocationRaw } from 'vue-router'
import { notify } from '@/core/device/notify'
import { sumOf } from '@/core/format/money'
import { momentOf } from '@/core/format/utc'
import { serverNow } from '@/core/http/serverClock'
import { useMessages } from '@/core/i18n/messages'
import { isEqual } from '@/core/mergeChanges'
import { goUp } from '@/core/router/trail'
import { usePermissions } from '@/core/session/permissions'
import { sameValue } from '@/core/values'
import { useCafeStore } from '@/domain/cafe/store'
import { hoursOn, isWithin, workDateOf } from '@/domain/cafe/workHours'
import type { Client } from '@/domain/clients/records'
import { clientSource } from '@/domain/clients/source'
import { makeBooking, sharing, type Booking } from '@/domain/terminal/bookings/bookings'
import { useTerminalStore } from '@/domain/terminal/store'
import { terminalMessages } from '@/screens/shared/messages/terminalMessages'
import { useCard } from '@/ui/layout/useCard'
import { useBookingAnswer } from './bookingAnswer'
import { mergeBookings, opened, shownOf } from './bookingChanges'
import { bookedTime, placeAndTime, whoAndWhen } from './bookingSummary'
import { bookingsMessages } from './messages'
import { bookedFor, useBookingEdits } from './useBookingEdits'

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

  const answer = useBookingAnswer(() => mayUpdate.value)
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
    hasArrived: answer.hasArrived,
    isValid: ({ beginDate, endDate }) => momentOf(endDate) > momentOf(beginDate),
    async save(booking, before) {
      if (before) await answer.save(booking, before)
      else savedId = await terminal.bookingCreate(booking)
    },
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

  function press(given?: 'accept' | 'decline') {
    if (isBusy.value) return
    // The form may have been left open since yesterday; guests who are late still come.
    if (isNew && momentOf(draft.value.endDate) <= serverNow()) {
      return notify.danger(t('timeHasPassed'), 10_000)
    }
    answer.give(given, draft.value)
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

  /** Two couples may share a table on purpose; what is just being saved isn't its own neighbour. */
  const alreadyBooked = computed((before?: string): string => {
    if (isBusy.value) return before ?? ''
    const others = sharing(draft.value, terminal.departmentBooking)
    return others.length ? t('alreadyBooked', { bookings: others.map(whoAndWhen).join('; ') }) : ''
  })

  const tellMade = (booking: Booking) =>
    notify.success(t('bookingMade', { name: booking.name, time: bookedTime(booking) }))

  /** Back to where the form was opened, else to where the booking is in sight. */
  function leave(isDone = true): Promise<unknown> {
    const { backUrl } = route.query
    const booking = bookingWith(savedId ?? route.params.bookingId)
    if (backUrl) {
      // The floor beside which a client's card was open doesn't show his booking.
      if (savedId && clientId && booking) tellMade(booking)
      return goUp(String(backUrl))
    }
    const place = booking ? placeOf(booking) : { name: 'cafe-terminal-calendar' }
    // The step back from there must not lead into a form that is done.
    if (isDone && booking) return router.replace(place)
    // Nothing was saved: the day that was looked at stays, and the next booking lands on it.
    return goUp(place)
  }

  /** A calendar holds what has one of its tiles, at an hour at which the cafe is open. */
  function placeOf(booking: Booking): RouteLocationRaw {
    const { id, tileId, reservationDate } = booking
    const start = momentOf(reservationDate)
    const date = workDateOf(cafe.changeWeek, start)
    const hours = hoursOn(cafe.changeWeek, date)
    const department = terminal.departmentOfTile(tileId ?? 0)
    if (department && isWithin(start, hours)) {
      const params = { departmentId: String(department.id) }
      return { name: 'cafe-terminal-calendar', params, query: { bookingId: String(id), date } }
    }
    if (savedId) tellMade(booking)
    return { name: 'cafe-terminal-tiles', query: { tab: 'booking' } }
  }

  return {
    draft,
    isNew,
    isMissing,
    isBusy,
    isChanged: card.isChanged,
    isLocked: !mayUpdate.value,
    alreadyBooked,
    total: computed(() => sumOf(draft.value.positions, ({ amount }) => amount)),
    ...useBookingEdits(draft),
    leave: () => leave(false),
    save: () => press(),
    accept: () => press('accept'),
    decline: () => press('decline'),
    remove: card.remove,
  }
}

export type BookingForm = ReturnType<typeof useBookingForm>
