import type Centrifuge from 'centrifuge'
import type { SubscribePrivateContext, SubscribePrivateResponse } from 'centrifuge'
import { http } from '@/core/http/http'
import { refreshSession, useAuthStore } from '@/core/session/auth'
import { onSessionEnd } from '@/core/session/session'
import { settings } from '@/core/settings'

type Handler = (data: never) => void

interface Channel {
  subscription: Centrifuge.Subscription | undefined
  handlers: Set<Handler>
}

/** The one connection to the service's real-time server; its client loads on first use. */
let client: Centrifuge | undefined
/** Raised by every sign-out: what began before it goes no further. */
let era = 0
const channels = new Map<string, Channel>()

/**
 * Calls back for every publication on a channel. Holders of one channel share its subscription,
 * which ends with the last of them; the returned function ends this one's part.
 */
export function subscribeChannel<T>(name: string, handler: (data: T) => void): () => void {
  const known = channels.get(name)
  const channel = known ?? { subscription: undefined, handlers: new Set() }
  channel.handlers.add(handler as Handler)
  if (!known) {
    channels.set(name, channel)
    if (client) listen(client, name, channel)
    else void open(era)
  }
  return () => {
    channel.handlers.delete(handler as Handler)
    if (channel.handlers.size) return
    channel.subscription?.unsubscribe()
    channel.subscription?.removeAllListeners()
    if (channels.get(name) === channel) channels.delete(name)
  }
}

function listen(connection: Centrifuge, name: string, channel: Channel): void {
  channel.subscription = connection.subscribe(name, ({ data }: { data: never }) => {
    for (const handler of [...channel.handlers]) handler(data)
  })
}

let isOpening = false

async function open(mine: number): Promise<void> {
  if (isOpening) return
  isOpening = true
  try {
    const [{ default: Client }, token] = await Promise.all([
      import('centrifuge'),
      connectionToken(mine),
    ])
    if (mine !== era || token === undefined) return
    client = new Client(socketUrl(), {
      onRefresh: (_, answer) => void refreshToken(answer),
      onRefreshFailed: () => void reopen(mine),
      onPrivateSubscribe: (context, answer) => void authorise(context, answer),
    })
    for (const [name, channel] of channels) listen(client, name, channel)
    client.setToken(token)
    client.connect()
  } finally {
    isOpening = false
    // A sign-out in the meantime has left the next user's channels waiting.
    if (mine !== era && channels.size && !client) void open(era)
  }
}

function socketUrl(): string {
  if (settings.socketUrl) return settings.socketUrl
  const root = settings.serverRoot || location.origin
  return `${root.replace(/^http/, 'ws')}/ws/connection/websocket`
}

/** Asked for until it is given, with waits of 1 s to 60 s; none after a sign-out. */
async function connectionToken(mine: number): Promise<string | undefined> {
  for (let wait = 1000; mine === era; wait = Math.min(wait * 2, 60_000)) {
    try {
      const options = { silent: true, counted: false }
      return (await http.get<{ token: string }>('/api/ws/token', options)).token
    } catch {
      await new Promise((resolve) => setTimeout(resolve, wait))
    }
  }
  return undefined
}

/** Silent calls: a connection that is lost for a while is no news for the cashier. */
const quietly = { silent: true, counted: false }

async function refreshToken(answer: (answer: Centrifuge.RefreshResponse) => void): Promise<void> {
  try {
    const data = await http.post<{ token: string }>('/api/ws/refresh', undefined, quietly)
    answer({ status: 200, data })
  } catch {
    answer({ status: 500, data: { token: '' } })
  }
}

async function authorise(
  { data }: SubscribePrivateContext,
  answer: (answer: SubscribePrivateResponse) => void,
): Promise<void> {
  try {
    answer({ status: 200, data: await http.post('/api/ws/subscribe', data, quietly) })
  } catch {
    answer({ status: 500, data: { channels: [] } })
  }
}

/** The client has given its connection up: new sign-in tokens, and a connection of its own. */
async function reopen(mine: number): Promise<void> {
  try {
    await refreshSession()
  } catch {
    return
  }
  if (mine !== era || !useAuthStore().token) return
  client?.disconnect()
  client = undefined
  await open(era)
}

function close(): void {
  era++
  client?.disconnect()
  client = undefined
  channels.clear()
}
onSessionEnd(close)
