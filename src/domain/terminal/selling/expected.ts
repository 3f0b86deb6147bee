import { computed, shallowReactive, shallowRef, type Ref } from 'vue'
import { momentOf } from '@/core/format/utc'
import { clockError } from '@/core/http/serverClock'
import { sameValue } from '@/core/values'
import { makeCustomer, makeReceipt, type Id, type Receipt, type TerminalCustomer } from '../records'
import type { TerminalUpdate } from '../snapshot'
import type { Place } from './unsold'

/** A guest who was asked in, with the receipt that he is to be on. */
interface Newcomer {
  guest: TerminalCustomer
  receipt: Receipt
}

/** Ids that somebody or something was given here before, on a page that is gone. */
interface FormerIds {
  uid?: string
  shownOn?: Id
}

/** The time in which a request may have been carried out. */
interface Asked {
  sentAt: number
  /** Who was there before it. */
  guests?: readonly string[]
  until: number
}

type Arrivals = Pick<TerminalUpdate, 'customers'>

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

  function expectReceipt(tileId: Id | null, customerUid: string | null, id?: Id): Receipt {
    const receipt = makeReceipt({
      id,
      tileId: tileId === null ? null : Number(tileId),
      customerUid: customerUid === null ? [] : [customerUid],
    })
    serverIds.set(receipt.id, null)
    return receipt
  }

  /** The receipt that a sale goes to: an open one, else the one that the server is to open. */
  function receiptFor(place: Place, customerUid: string | null, formerId?: Id): Receipt {
    const { receiptId, tileId } = place
    const isMeant = (one: Receipt) => {
      if (receiptId !== null) return sameValue(one.id, receiptId)
      if (one.readyToPay) return false
      if (customerUid !== null) return one.customerUid.includes(customerUid)
      return !one.customerUid.length && sameValue(one.tileId, tileId)
    }
    return shownReceipts.value.find(isMeant) ?? expectReceipt(tileId, customerUid, formerId)
  }

  function expectGuest(place: Place, clientId: Id | null, former: FormerIds = {}): Newcomer {
    const guest = makeCustomer({
      uid: former.uid,
      fio: 'Клиент',
      clientId: clientId === null ? null : Number(clientId),
      tileId: place.tileId === null ? null : Number(place.tileId),
    })
    serverIds.set(guest.uid, null)
    const joins = place.receiptId !== null
    const receipt = joins
      ? receiptFor(place, null, former.shownOn)
      : expectReceipt(place.tileId, guest.uid, former.shownOn)
    guest.receiptId = [receipt.id]
    const newcomer = { guest, receipt }
    newcomers.value = [...newcomers.value, newcomer]
    return newcomer
  }

  /**
   * The guest of a picture who was asked in last, by this till or another one: the answer to one's
   * own request ends with him. Without an answer the time tells who may be meant.
   */
  function arrivalOf({ guest }: Newcomer, { customers }: Arrivals, asked?: Asked) {
    const isFresh = ({ uid, customerStartedAt }: Partial<TerminalCustomer>) => {
      // A client is there once, whoever has asked him in.
      if (guest.clientId !== null) return true
      if (!asked) return !floor.customers.value.some((known) => known.uid === uid)
      if (asked.guests?.includes(uid!)) return false
      const arrivedAt = momentOf(customerStartedAt)
      return arrivedAt >= asked.sentAt - clockError && arrivedAt <= asked.until + clockError
    }
    return customers
      .filter(
        (one) =>
          (one.tileId ?? null) === guest.tileId &&
          (one.clientId ?? null) === guest.clientId &&
          !firstIds.has(one.uid!) &&
          isFresh(one),
      )
      .toSorted((a, b) => momentOf(a.customerStartedAt) - momentOf(b.customerStartedAt))
      .at(-1)
  }

  /** The next picture tells whether he has come, and who he is. Without one he wasn't asked in. */
  function greet(newcomer: Newcomer, picture?: Arrivals, asked?: Asked): boolean {
    const arrival = picture && arrivalOf(newcomer, picture, asked)
    if (!arrival && asked) return false
    newcomers.value = newcomers.value.filter((one) => one !== newcomer)
    if (!arrival?.uid) return false
    hasCome(newcomer.guest.uid, arrival.uid)
    hasCome(newcomer.receipt.id, arrival.receiptId?.[0])
    return true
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
