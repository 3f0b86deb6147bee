import { randomUUID } from 'node:crypto'
import type { IncomingMessage } from 'node:http'
import type { Duplex } from 'node:stream'
import { WebSocketServer, type RawData, type WebSocket } from 'ws'
import { isKnownHost } from './hosts.ts'
import { may } from './rules.ts'
import { spoken } from './speech.ts'
import { now, type Id, type SignIn } from './state.ts'

const tokenSeconds = 600

/** What a token was given out for; a channel's token also names connection and channel. */
interface Grant {
  signIn: SignIn
  expiresAt: number
  client?: string
  channel?: string
}

interface Connection {
  socket: WebSocket
  client: string
  /** Set once a connection token has been accepted. */
  signIn: SignIn | null
  channels: Set<string>
}

interface Command {
  id?: number
  method?: number
  params?: { token?: string; channel?: string }
}

// Open connections outlive every reload of this module.
const kept = ((globalThis as { tabuloRealtime?: Kept }).tabuloRealtime ??= {
  grants: new Map(),
  connections: new Set(),
})
interface Kept {
  grants: Map<string, Grant>
  connections: Set<Connection>
}

function grant(given: Omit<Grant, 'expiresAt'>): string {
  const token = randomUUID()
  kept.grants.set(token, { ...given, expiresAt: now() + tokenSeconds * 1000 })
  return token
}

export function connectionToken(signIn: SignIn): string {
  return grant({ signIn })
}

function cafeOfChannel(channel: string): Id {
  return Number(/^\$id(\d+)-booking$/.exec(channel)?.[1] ?? 0)
}

/** Tokens for the channels that this person may hear; the others are left out. */
export function channelTokens(signIn: SignIn, client: string, channels: string[]) {
  return channels
    .filter((channel) => may(signIn.userId, cafeOfChannel(channel)))
    .map((channel) => ({ channel, token: grant({ signIn, client, channel }) }))
}

/** Ends the command with an error; the connection stays open. */
class CommandError extends Error {
  readonly code: number

  constructor(code: number, message: string) {
    super(message)
    this.code = code
  }
}

/** Ends the connection for good. */
class BadToken extends Error {}

function admit(connection: Connection, token = '') {
  const found = kept.grants.get(token)
  if (!found || found.channel || found.signIn.hasEnded) throw new BadToken()
  if (found.expiresAt <= now()) throw new CommandError(109, 'token expired')
  connection.signIn = found.signIn
  return { client: connection.client, version: 'sandbox', expires: true, ttl: tokenSeconds }
}

function subscribe(connection: Connection, channel = '', token = '') {
  const found = kept.grants.get(token)
  const isGranted =
    connection.signIn && found?.channel === channel && found.client === connection.client
  if (!isGranted || found.expiresAt <= now()) throw new CommandError(103, 'permission denied')
  connection.channels.add(channel)
  return {}
}

function run(connection: Connection, { method = 0, params }: Command): object {
  switch (method) {
    case 0:
    case 10:
      return admit(connection, params?.token)
    case 1:
      return subscribe(connection, params?.channel, params?.token)
    case 2:
      connection.channels.delete(params?.channel ?? '')
      return {}
    case 7:
      return {}
    default:
      throw new CommandError(104, 'method not found')
  }
}

/** A message holds one or more commands, one a line. */
function receive(connection: Connection, message: RawData): void {
  const { socket } = connection
  for (const line of String(message).split('\n').filter(Boolean)) {
    let id: number | undefined
    try {
      const command = JSON.parse(line) as Command
      id = command.id
      socket.send(JSON.stringify({ id, result: run(connection, command) }))
    } catch (error) {
      if (error instanceof CommandError) {
        const { code, message } = error
        socket.send(JSON.stringify({ id, error: { code, message } }))
      } else {
        const reason = error instanceof BadToken ? 'invalid token' : 'bad request'
        socket.close(3500, JSON.stringify({ reason, reconnect: false }))
        return
      }
    }
  }
}

const server = new WebSocketServer({ noServer: true, maxPayload: 64 * 1024 })

server.on('connection', (socket) => {
  const connection: Connection = {
    socket,
    client: randomUUID(),
    signIn: null,
    channels: new Set(),
  }
  kept.connections.add(connection)
  socket.on('message', (message) => receive(connection, message))
  socket.on('close', () => kept.connections.delete(connection))
  // A broken frame ends its own connection, not the process.
  socket.on('error', () => socket.terminate())
})

export function upgrade(request: IncomingMessage, socket: Duplex, head: Buffer): void {
  if (!isKnownHost(request.headers.host)) {
    socket.end('HTTP/1.1 403 Forbidden\r\nConnection: close\r\n\r\n')
    return
  }
  server.handleUpgrade(request, socket, head, (open) => server.emit('connection', open, request))
}

let bookingList: (cafeId: Id) => unknown[] = () => []

/** The terminal says how the bookings of a cafe are listed. */
export function setBookingList(list: (cafeId: Id) => unknown[]): void {
  bookingList = list
}

type BookingEvent = 'create' | 'update' | 'delete' | 'confirm' | 'sit'

/** Tells everybody who has this cafe open; call it once the booking has been changed. */
export function publishBooking(cafeId: Id, event: BookingEvent, bookingId: Id): void {
  // The author gets the answer to his own request first.
  setImmediate(() => {
    const channel = `$id${cafeId}-booking`
    const data = { event, data: { item: bookingId, items: spoken(bookingList(cafeId)) } }
    const frame = JSON.stringify({ result: { channel, data: { data } } })
    for (const { socket, channels, signIn } of kept.connections) {
      const mayHear = signIn && !signIn.hasEnded && may(signIn.userId, cafeId)
      if (mayHear && channels.has(channel)) socket.send(frame)
    }
  })
}
