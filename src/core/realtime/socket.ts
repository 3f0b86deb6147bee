import type Centrifuge from 'centrifuge'
import type { SubscribePrivateContext, SubscribePrivateResponse } from 'centrifuge'
import { http } from '@/core/http/http'
import { lateCode } from '@/core/router/newBuild'
import { refreshSession, useAuthStore } from '@/core/session/auth'
import { onSessionEnd } from '@/core/session/session'
import { settings } from '@/core/settings'

type Handler = (data: never) => void

interface Channel {
  subscription: Centrifuge.Subscription | undefined
  handlers: Set<Handler>
  /** Told when the channel is heard again: what was published meanwhile is lost. */
  returns: Set<() => void>
  wasHeard?: boolean
}

/**
 * The one connection to the service's real-time server; its client loads on first use. `centrifuge` stays
 * at 2.8: the server speaks the first form of its protocol, which later versions have left.
 */
let client: Centrifuge | undefined
const loadClient = lateCode(() => import('centrifuge'))
/** Raised by every sign-out: what began before it goes no further. */
let era = 0
const channels = new Map<string, Channel>()

/**
 * Calls back for every publication on a channel. Holders of one channel share its subscription,
 * which ends with the last of them; the returned function ends this one's part.
 */
export function subscribeChannel<T>(
  name: string,
  handler: (data: T) => void,
  onReturn = () => {},
): () => void {
  const known = channels.get(name)
  const channel: Channel = known ?? {
    subscription: undefined,
    handlers: new Set(),
    returns: new Set(),
  }
  channel.handlers.add(handler as Handler)
  channel.returns.add(onReturn)
  if (!known) {
    channels.set(name, channel)
    if (client) listen(client, name, channel)
    else void open(era)
  }
  return () => {
    channel.handlers.delete(handler as Handler)
    channel.returns.delete(onReturn)
    if (channel.handlers.size) return
    channel.subscription?.unsubscribe()
    channel.subscription?.removeAllListeners()
    if (channels.get(name) === channel) channels.delete(name)
  }
}

/** Whether what is published arrives now. */
export const isHeard = () => client?.isConnected() ?? false

function listen(connection: Centrifuge, name: string, channel: Channel): void {
  channel.subscription = connection.subscribe(name, {
    publish: ({ data }) => {
      for (const handler of [...channel.handlers]) handler(data as never)
    },
    subscribe: () => {
      if (channel.wasHeard) for (const onReturn of [...channel.returns]) onReturn()
      channel.wasHeard = true
    },
  })
}

/** The sign-in whose connection is being opened. What an earlier one waits for may never come. */
let opening: number | undefined

async function open(mine: number): Promise<void> {
  if (opening === mine) return
  opening = mine
  try {
    const [module, answer] = await Promise.all([
      untilGiven(mine, loadClient),
      untilGiven(mine, () => http.get<{ token: string }>('/api/ws/token', quietly)),
    ])
    if (mine !== era || !module || !answer) return
    client = new module.default(socketUrl(), {
      onRefresh: (_, answer) => void refreshToken(answer),
      onRefreshFailed: () => void reopen(mine),
      onPrivateSubscribe: (context, answer) => void authorise(mine, context, answer),
    })
    for (const [name, channel] of channels) listen(client, name, channel)
    // A browser closes a socket whose network has gone a minute later, and only then would it begin anew.
    client.on('disconnect', ({ reason }) => void (reason === 'no ping' && replace(mine)))
    client.setToken(answer.token)
    client.connect()
  } finally {
    if (opening === mine) opening = undefined
  }
}

function socketUrl(): string {
  if (settings.socketUrl) return settings.socketUrl
  const host = settings.serverRoot
    ? `wss://${new URL(settings.serverRoot).hostname}:8000`
    : location.origin.replace(/^http/, 'ws')
  return `${host}/ws/connection/websocket`
}

/** Asks until it is given, with waits of 1 s to 60 s; no more after a sign-out. */
async function untilGiven<T>(mine: number, ask: () => Promise<T>): Promise<T | undefined> {
  for (let wait = 1000; mine === era; wait = Math.min(wait * 2, 60_000)) {
    try {
      return await ask()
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

/** Answers with success only: after a refusal the client would leave the channels for good. */
async function authorise(
  mine: number,
  { data }: SubscribePrivateContext,
  answer: (answer: SubscribePrivateResponse) => void,
): Promise<void> {
  const channels = await untilGiven(mine, () =>
    http.post<SubscribePrivateResponse['data']>('/api/ws/subscribe', data, quietly),
  )
  if (channels) answer({ status: 200, data: channels })
}

/** The client has given its connection up: new sign-in tokens, and a connection of its own. */
async function reopen(mine: number): Promise<void> {
  // Without them, asking for the connection's token goes on until it is given.
  await refreshSession().catch(() => {})
  await replace(mine)
}

async function replace(mine: number): Promise<void> {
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
