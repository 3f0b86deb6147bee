/*
 * Turns what is entered in the booking form into changes of the draft. Times go through the
 * helpers of bookingTimes, while positions pass through setPositions, which also moves the end
 * when they take longer or shorter. The draft is read afresh on each call, but the length keeper
 * and the chosen day live as long as the form.
 */
import type { Ref } from 'vue'
import { roundTo } from '@/core/format/money'
import { sameValue } from '@/core/values'
import { useCafeStore } from '@/domain/cafe/store'
import { plainName, type Client } from '@/domain/clients/records'
import { PriceType, type MenuPosition } from '@/domain/menu/priceList'
import {
  makeBookingPosition,
  type Booking,
  type BookingPosition,
} from '@/domain/terminal/bookings/bookings'
import type { FloorClient } from '@/domain/terminal/records'
import { useTerminalStore } from '@/domain/terminal/store'
import { keyed } from './bookingChanges'
import { dayOf, durationOf, endingAt, lengthKeeper, movedTo, startingAt } from './bookingTimes'

export const bookedFor = (client: Client | null) => ({
  client: client as FloorClient | null,
  clientId: client?.id ?? null,
  name: client ? plainName(client) : '',
  phone: client?.phone ? String(client.phone) : '',
})

/** What the fields and lists of the form do with a booking. */
export function useBookingEdits(draft: Ref<Booking>) {
  const terminal = useTerminalStore()
  const cafe = useCafeStore()
  const change = (changes: Partial<Booking>) => void Object.assign(draft.value, changes)

  const minutesOf = (positions: BookingPosition[]) => durationOf(positions, terminal.durationUnit)
  // Ordered 60, entered by hand 90: ordering up to 120 gives 120, and going back to 60 gives 90
  // again.
  const length = lengthKeeper(minutesOf(draft.value.positions))
  // The old positions must still be in the draft while the minutes are compared. Equal minutes
  // leave the end alone.
  function setPositions(positions: BookingPosition[]) {
    const minutes = minutesOf(positions)
    if (minutes !== minutesOf(draft.value.positions)) {
      draft.value.endDate = length.endFor(draft.value, minutes)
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

  /** A date that somebody has chosen counts as written, also half past midnight. */
  let chosenDay = ''

  return {
    setDay(day: string) {
      chosenDay = day
      change(movedTo(day, draft.value))
    },
    setStart(clock: string) {
      // Once the booking starts on another day than the chosen one, the cafe's working week
      // decides again.
      const isChosen = dayOf(draft.value.reservationDate) === chosenDay
      change(startingAt(clock, draft.value, isChosen ? [] : cafe.changeWeek))
    },
    // The end has to be in the draft before its length is kept. Emptying it forgets the length
    // entered before.
    setEnd(clock: string) {
      change(endingAt(clock, draft.value))
      length.keep(draft.value)
    },
    setQuantity,
    // Positions with another price type get a line of their own each time.
    addPosition(menu: MenuPosition) {
      const same = draft.value.positions.find(
        (one) => sameValue(one.menuId, menu.id) && menu.priceTypeId === PriceType.fixed,
      )
      if (same) return setQuantity(same, same.quantity + 1)
      const added = makeBookingPosition({ menuId: menu.id, quantity: 1, amount: menu.price, menu })
      setPositions([...draft.value.positions, added])
    },
    removePosition: ({ uid }: BookingPosition) =>
      setPositions(draft.value.positions.filter((one) => one.uid !== uid)),
    setClient: (client: Client | null) => change(bookedFor(client)),
    /** A new department has other tiles. */
    setDepartment(departmentId: number) {
      // Choosing the same department again must not lose the tile.
      if (!sameValue(departmentId, draft.value.departmentId)) change({ departmentId, tileId: null })
    },
  }
}
