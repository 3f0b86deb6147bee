import { onScopeDispose } from 'vue'

/**
 * Events between screens that don't hold each other, with the value each carries. An area that
 * brings an event of its own adds it to this interface.
 */
export interface BusEvents {
  /** A table's search text was set from outside: phones open their search row. */
  OPEN_SEARCH: undefined
  /** The moderation report was loaded anew. */
  contentChanged: undefined
  /** A bracelet that the cafe knows was read. */
  NFC_CARD_INSERTED: { uid: string }
}

type Handler = (value: never) => void
const handlers = new Map<keyof BusEvents, Set<Handler>>()

export const bus = {
  /** Calls every handler subscribed now, in the order of subscription. */
  emit<E extends keyof BusEvents>(
    event: E,
    ...[value]: BusEvents[E] extends undefined ? [] : [BusEvents[E]]
  ): void {
    for (const handler of [...(handlers.get(event) ?? [])]) handler(value as never)
  },

  /** Subscribes and returns the function that ends the subscription. */
  on<E extends keyof BusEvents>(event: E, handler: (value: BusEvents[E]) => void): () => void {
    const subscribed = handlers.get(event) ?? new Set()
    handlers.set(event, subscribed.add(handler as Handler))
    return () => subscribed.delete(handler as Handler)
  },
}

/** A subscription that ends with its component. */
export function useBus<E extends keyof BusEvents>(
  event: E,
  handler: (value: BusEvents[E]) => void,
): void {
  onScopeDispose(bus.on(event, handler))
}
