import type { Socket } from 'socket.io-client'
import { settings } from '@/core/settings'

type NfcEvent = 'NFC_CARD_INSERTED' | 'NFC_CARD_REMOVED' | 'NFC_DEVICE_REMOVED'

type Handler = (data: { uid: string }) => void

/** The bracelet reader's service on the venue's machine: one connection for the whole client. */
let socket: Socket | undefined
/** Raised by every connect and disconnect: what loads for an earlier one goes no further. */
let attempt = 0
const handlers = new Map<NfcEvent, Set<Handler>>()

export const nfcReader = {
  isConnected: () => socket?.connected ?? false,

  /** Connects to the given address, leaving the one before; its client loads on first use. */
  async connect(service: { url: string; port: number } = settings.nfcService): Promise<void> {
    const mine = ++attempt
    const { io } = await import('socket.io-client')
    if (mine !== attempt) return
    socket?.disconnect()
    const made = io(`${service.url}:${service.port}`, { autoConnect: false, reconnection: true })
    socket = made
    // The service says "connection" when it is ready for the subscription.
    made.on('connection', () => made.emit('SUBSCRIBE_NFC_EVENT'))
    // Who was sent away by the service, as when it restarts, isn't connected anew by himself.
    made.on('disconnect', (reason) => {
      const again = () => void (socket === made && made.connect())
      if (reason === 'io server disconnect') setTimeout(again, 1000)
    })
    for (const event of handlers.keys()) listenTo(made, event)
    made.connect()
  },

  disconnect(): void {
    attempt++
    socket?.disconnect()
    socket = undefined
  },

  /** Subscribes across reconnections and changes of address; returns what ends it. */
  on(event: NfcEvent, handler: Handler): () => void {
    const subscribed = handlers.get(event)
    if (subscribed) subscribed.add(handler)
    else {
      handlers.set(event, new Set([handler]))
      if (socket) listenTo(socket, event)
    }
    return () => handlers.get(event)?.delete(handler)
  },
}

function listenTo(made: Socket, event: NfcEvent): void {
  made.on(event, (data: { uid: string }) => {
    for (const handler of [...(handlers.get(event) ?? [])]) handler(data)
  })
}
