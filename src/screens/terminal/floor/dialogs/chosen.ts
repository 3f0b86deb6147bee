import { computed } from 'vue'
import { sumOf } from '@/core/format/money'
import { dateFormat } from '@/core/format/utc'
import type { SaleLine, TerminalCustomer } from '@/domain/terminal/records'
import { namesOf } from '@/domain/terminal/sales'
import { useTerminalStore } from '@/domain/terminal/store'

/** Something that a dialog acts on, as the cashier knows it. */
export interface ChosenThing {
  key: string | number
  name: string
  sum: number
  /** "Капучино ×4, Время в зале" */
  positions?: string
}

export const thingOf = (key: string | number, name: string, lines: readonly SaleLine[]) => ({
  key,
  name,
  sum: sumOf(lines, (line) => line.amount),
  positions: namesOf(lines),
})

/** Unknown guests all have one name; each is known by when he came. */
export const guestName = ({ fio, clientId, customerStartedAt }: TerminalCustomer) =>
  clientId ? fio : `${fio}, ${dateFormat(customerStartedAt, 'HH:mm')}`

/**
 * The chosen guests who are still on the floor, with what they have by now. A dialog that has done
 * its work goes on showing them while it closes.
 */
export function useChosenGuests(chosen: () => readonly TerminalCustomer[]) {
  const store = useTerminalStore()
  const guests = () => store.customers.filter(({ uid }) => chosen().some((one) => one.uid === uid))
  const things = computed<ChosenThing[]>((former) => {
    const now = guests().map((one) =>
      thingOf(one.uid, guestName(one), store.linesOfCustomer(one.uid)),
    )
    return now.length || !former ? now : former
  })

  return {
    things,
    /** One after the other; who has gone meanwhile, or by the press before, is left out. */
    async forEach(act: (customer: TerminalCustomer) => Promise<unknown>) {
      for (const customer of guests()) await act(customer)
    },
  }
}
