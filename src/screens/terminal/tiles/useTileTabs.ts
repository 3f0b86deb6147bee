import { computed, shallowRef } from 'vue'
import { useRoute, useRouter } from 'vue-router'
import { bus, useBus } from '@/core/bus'
import { notify } from '@/core/device/notify'
import { useDevice } from '@/core/device/useDevice'
import { useMessages } from '@/core/i18n/messages'
import { isFormHeld } from '@/core/router/leaving'
import { usePermissions } from '@/core/session/permissions'
import { sameValue } from '@/core/values'
import type { CustomerCoupon, TerminalCustomer } from '@/domain/terminal/records'
import { useTerminalStore } from '@/domain/terminal/store'
import { useTabs } from '@/ui/layout/tabs'
import { terminalMessages } from '@/screens/shared/messages/terminalMessages'
import type { SeatingQuestion } from '../bookings/SeatingDialog.vue'
import { showGuest, shownClients } from '../clients/clientsView'
import { floorClientsMessages } from '../clients/messages'
import { whereabouts } from '../reception/guestRows'
import { tilesMessages } from './messages'

type TileTab = 'TILE' | 'PRICELIST' | 'CLIENTS' | 'BOOKING' | 'COUPONS'

interface Visit {
  tileId: number
  /** The screen is on its way to another one: nothing navigates any more. */
  hasLeft(): boolean
  /** Offers to put a free bracelet on a guest; gives the one who wears it then. */
  attachBracelet(uid: string): Promise<TerminalCustomer | undefined>
}

/** The tabs of a tile's screen and what they show; a tap, a bracelet or the address brings one up. */
export function useTileTabs({ tileId, hasLeft, attachBracelet }: Visit) {
  const terminal = useTerminalStore()
  const route = useRoute()
  const router = useRouter()
  const { can } = usePermissions()
  const { phone } = useDevice()
  const { t } = useMessages(tilesMessages, floorClientsMessages, terminalMessages)

  const isHere = (one: { tileId: number | null }) => sameValue(one.tileId, tileId)
  const newBookings = computed(
    () => terminal.departmentBooking.filter((one) => one.status === 0 && isHere(one)).length,
  )
  const openCoupons = computed(
    () =>
      terminal.customers
        .filter(isHere)
        .flatMap((customer) => customer.coupons.filter((coupon) => !coupon.dateWriteOff)).length,
  )

  const { tabs, activeTab, select } = useTabs(() => [
    // On wider screens the receipts stand beside the tabs.
    { name: 'TILE', text: t('tile'), icon: 'tiles', routeQuery: 'tiles', isAllowed: phone.value },
    { name: 'PRICELIST', text: t('priceList'), icon: 'price-check', routeQuery: 'price-list' },
    {
      name: 'CLIENTS',
      text: t('clients'),
      icon: 'users',
      isAllowed: can('terminal_tab_clients_view'),
    },
    {
      name: 'BOOKING',
      text: t(phone.value ? 'bookingShort' : 'bookings'),
      icon: 'calendar-2',
      counter: newBookings.value,
      isAllowed: can('terminal_booking_view'),
    },
    {
      name: 'COUPONS',
      text: t('coupons'),
      icon: 'percent',
      counter: phone.value ? 0 : openCoupons.value,
      isAllowed: can('terminal_operation_coupons_view'),
    },
  ])

  const clients = shownClients()
  /** The one that is being written off. */
  const coupon = shallowRef<CustomerCoupon | null>(null)
  /** The client on screen, and only he: a bracelet is bound to nobody else. */
  const shownClientId = computed(() =>
    activeTab.value?.name === 'CLIENTS' && clients.view === 'DETAIL' ? clients.clientId : null,
  )

  function showTab(name: TileTab) {
    if (tabs.value.some((tab) => tab.name === name)) select(name)
  }
  /** On a phone a tab takes the whole screen: what the cashier didn't ask for must not. */
  function showTabBeside(name: TileTab) {
    if (!phone.value) showTab(name)
  }

  /** What is sold next is his, and his bill is paid. One of another table is told where he sits. */
  function letOrder(customer: TerminalCustomer) {
    if (isHere(customer)) return terminal.letOrder(customer)
    // Notices wait for each other, and the next press would be his.
    notify.takeBack(t('positionAdded'))
    notify.info(whereabouts(customer))
  }

  function openCustomer(customer: TerminalCustomer) {
    if (!hasLeft()) void router.push({ query: { customerUid: customer.uid } })
    showGuest(clients, customer)
  }

  /** The details that the cashier asks for. */
  function showCustomer(customer: TerminalCustomer) {
    if (isFormHeld()) notify.info(t('finishClient'))
    else openCustomer(customer)
    showTab('CLIENTS')
  }

  function writeOffCoupon({ id }: { id: number }) {
    const held = terminal.customers.flatMap(({ coupons }) => coupons).find((one) => one.id === id)
    if (!held) return
    coupon.value = held
    showTabBeside('COUPONS')
  }

  const { query } = route
  // The address still names a guest who has moved to another tile.
  const asked = terminal.customers.find((one) => one.uid === query.customerUid && isHere(one))
  if (asked) {
    letOrder(asked)
    openCustomer(asked)
  }
  if (!query.tab && (asked || query.activeTab === 'CLIENTS')) showTabBeside('CLIENTS')

  /** A booking that is to be seated here, with the question that the list of bookings left open. */
  const seating = shallowRef<SeatingQuestion>()
  const booking = terminal.departmentBooking.find(({ id }) => sameValue(id, query.bookingId))
  const kind = (['replaceClient', 'applyToClient'] as const).find(
    (one) => one === query.bookingPopup,
  )
  if (booking && kind) seating.value = { kind, booking, tileId }

  useBus('CUSTOMER_REMOVED', (uid) => {
    if (uid === clients.customerUid) clients.customerUid = null
  })

  useBus('NFC_CARD_INSERTED', async ({ uid }) => {
    const wearer = terminal.customers.find((customer) => sameValue(customer.nfcUid, uid))
    if (wearer) letOrder(wearer)
    if (wearer?.clientId) {
      Object.assign(clients, { view: 'LIST', search: uid })
      showTabBeside('CLIENTS')
      bus.emit('CLIENT_SEARCH', uid)
    }
    if (wearer || !can('terminal_operation_customer_identification_nfc')) return
    const known = new Set(terminal.customers.map((customer) => customer.uid))
    const newWearer = await attachBracelet(uid)
    if (newWearer) letOrder(newWearer)
    // A guest who was added with the bracelet has no details yet.
    if (!newWearer || !known.has(newWearer.uid) || isFormHeld()) return
    openCustomer(newWearer)
    showTabBeside('CLIENTS')
  })

  return {
    tabs,
    activeTab,
    select,
    clients,
    coupon,
    seating,
    shownClientId,
    showCustomer,
    writeOffCoupon,
  }
}
