import { computed, shallowReactive, shallowRef, type Ref } from 'vue'
import { sameValue } from '@/core/values'
import { makeCustomer, makeReceipt, type Id, type Receipt, type TerminalCustomer } from './records'
import type { TerminalUpdate } from './snapshot'

/** Where something is sold, or somebody sits down. */
interface Place {
  receiptId: Id | null
  tileId: Id | null
}

/** A guest who was asked in, with the receipt that he is to be on. */
interface Newcomer {
  guest: TerminalCustomer
  receipt: Receipt
}

/** The floor as the server has told it. */
interface ToldFloor {
  receipts: Ref<Receipt[]>
  customers: Ref<TerminalCustomer[]>
  renameSelected(id: Id, serverId: Id): void
}

/**
 * Guests and receipts that show before the server has told of them, under ids given here. What is
 * done with them meanwhile finds them by the ids they get.
 */
export function useExpected(floor: ToldFloor, usedReceipts: () => readonly Receipt[]) {
  const newcomers = shallowRef<readonly Newcomer[]>([])
  /** The server's ids for those given here; null until it has told them. */
  const serverIds = shallowReactive(new Map<Id, Id | null>())
  const firstIds = new Map<Id, Id>()

  const shownCustomers = computed(() => [
    ...floor.customers.value,
    ...newcomers.value.map(({ guest }) => guest),
  ])
  const shownReceipts = computed(() => {
    const used = [...newcomers.value.map(({ receipt }) => receipt), ...usedReceipts()]
    const expected = used.filter(({ id }) => serverIds.get(id) === null)
    return [...floor.receipts.value, ...new Set(expected)]
  })

  function expectReceipt(tileId: Id | null, customerUid: string | null): Receipt {
    const receipt = makeReceipt({
      tileId: tileId === null ? null : Number(tileId),
      customerUid: customerUid === null ? [] : [customerUid],
    })
    serverIds.set(receipt.id, null)
    return receipt
  }

  /** The receipt that a sale goes to: an open one, else the one that the server is to open. */
  function receiptFor({ receiptId, tileId }: Place, customerUid: string | null): Receipt {
    const isMeant = (one: Receipt) => {
      if (receiptId !== null) return sameValue(one.id, receiptId)
      if (one.readyToPay) return false
      if (customerUid !== null) return one.customerUid.includes(customerUid)
      return !one.customerUid.length && sameValue(one.tileId, tileId)
    }
    return shownReceipts.value.find(isMeant) ?? expectReceipt(tileId, customerUid)
  }

  function expectGuest(place: Place, clientId: Id | null): Newcomer {
    const guest = makeCustomer({
      fio: 'Клиент',
      clientId: clientId === null ? null : Number(clientId),
      tileId: place.tileId === null ? null : Number(place.tileId),
    })
    serverIds.set(guest.uid, null)
    const joins = place.receiptId !== null
    const receipt = joins ? receiptFor(place, null) : expectReceipt(place.tileId, guest.uid)
    guest.receiptId = [receipt.id]
    const newcomer = { guest, receipt }
    newcomers.value = [...newcomers.value, newcomer]
    return newcomer
  }

  /** The next picture tells whether he has come, and who he is. Without one he wasn't asked in. */
  function greet(newcomer: Newcomer, picture?: Pick<TerminalUpdate, 'customers'>) {
    newcomers.value = newcomers.value.filter((one) => one !== newcomer)
    const { uid, tileId, clientId } = newcomer.guest
    const guest = picture?.customers.find(
      (one) =>
        (one.tileId ?? null) === tileId &&
        (one.clientId ?? null) === clientId &&
        !floor.customers.value.some((known) => known.uid === one.uid),
    )
    if (!guest?.uid) return
    hasCome(uid, guest.uid)
    hasCome(newcomer.receipt.id, guest.receiptId?.[0])
  }

  function hasCome(id: Id, serverId: Id | undefined) {
    if (serverId === undefined || serverIds.get(id) !== null) return
    serverIds.set(id, serverId)
    firstIds.set(serverId, id)
    floor.renameSelected(id, serverId)
  }

  /** The server's id of a guest or a receipt; null while it has none. */
  function serverIdOf<T extends Id>(id: T): T | null {
    const known = serverIds.get(id) as T | null | undefined
    return known === undefined ? id : known
  }

  return {
    newcomers,
    shownCustomers,
    shownReceipts,
    receiptFor,
    expectGuest,
    greet,
    hasCome,
    serverIdOf,
    /** What a card is drawn by: the same before and after the server has told of it. */
    cardKey: (id: Id) => firstIds.get(id) ?? id,
  }
}
