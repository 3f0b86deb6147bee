import { useRoute, useRouter, type RouteLocationRaw } from 'vue-router'
import type { TerminalCustomer } from '@/domain/terminal/records'
import { useTerminalStore } from '@/domain/terminal/store'
import { goToTile } from '@/screens/shared/goTo'

/** The ways from the reception to where a guest is served. */
export function useGuestPlace() {
  const terminal = useTerminalStore()
  const route = useRoute()
  const router = useRouter()

  function open(customer: TerminalCustomer, ownPage: string, query?: Record<string, string>) {
    const { uid, tileId } = customer
    const place: RouteLocationRaw | undefined = tileId
      ? goToTile(tileId, { backUrl: route.fullPath, ...query })
      : { name: ownPage, params: { customerUid: uid } }
    if (place) void router.push(place)
  }

  return {
    /** By his bracelet: his tile, where he orders and pays next, else his own page. */
    openGuest: (customer: TerminalCustomer) =>
      open(customer, 'cafe-terminal-customer', { customerUid: customer.uid }),
    /** The same, but a guest who is about to pay is served at his pre-check. */
    openGuestOrPayment(customer: TerminalCustomer) {
      const isPaying = terminal.receipts.some(
        ({ readyToPay, customerUid }) => readyToPay && customerUid.includes(customer.uid),
      )
      open(customer, isPaying ? 'cafe-terminal-precheck-customer' : 'cafe-terminal-customer')
    },
  }
}
