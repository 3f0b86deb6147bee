import { computed } from 'vue'
import { dateFormat } from '@/core/format/utc'
import { useMessages } from '@/core/i18n/messages'
import type { SaleLine, TerminalCustomer } from '@/domain/terminal/records'
import { namesOf } from '@/domain/terminal/sales'
import { useTerminalStore } from '@/domain/terminal/store'
import { linesToPay } from '@/domain/terminal/toPay'
import { floorMessages } from '../messages'

/** Something that a dialog acts on, as the cashier knows it. */
export interface ChosenThing {
  key: string | number
  name: string
  lines: readonly SaleLine[]
  /** "Капучино ×4, Время в зале" */
  positions?: string
}

export const thingOf = (key: string | number, name: string, lines: readonly SaleLine[]) => ({
  key,
  name,
  lines,
  positions: namesOf(lines),
})

/** Unknown guests all have one name; each is known by when he came. */
export const guestName = ({ fio, clientId, customerStartedAt }: TerminalCustomer) =>
  clientId ? fio : `${fio}, ${dateFormat(customerStartedAt, 'HH:mm')}`

/**
 * The chosen guests who are still on the floor, with what they have by now. A dialog that has done
 * its work goes on showing them while it closes.
 */
export function useChosenGuests(
  chosen: () => readonly TerminalCustomer[],
  { areMoved = false } = {},
) {
  const store = useTerminalStore()
  const { t } = useMessages(floorMessages)
  const guests = () => store.customers.filter(({ uid }) => chosen().some((one) => one.uid === uid))

  /** A receipt moves with all of its guests, and what is nobody's on it as well. */
  function nobodys(): ChosenThing[] {
    const receipts = store.receipts.map((one) => ({ ...one, lines: store.linesOfReceipt(one.id) }))
    const selectedCustomers = guests().map(({ uid }) => uid)
    const lines = linesToPay(receipts, { selectedCustomers, selectedSelling: [] })
    const shared = lines.filter((line) => !line.customerUid)
    return shared.length ? [thingOf('', t('nobodys'), shared)] : []
  }

  const things = computed<ChosenThing[]>((former) => {
    const now = guests().map((one) =>
      thingOf(one.uid, guestName(one), store.linesOfCustomer(one.uid)),
    )
    if (!now.length) return former ?? []
    return areMoved ? [...now, ...nobodys()] : now
  })

  return {
    things,
    /** One after the other; who has gone meanwhile, or by the press before, is left out. */
    async forEach(act: (customer: TerminalCustomer) => Promise<unknown>) {
      for (const customer of guests()) await act(customer)
    },
  }
}
