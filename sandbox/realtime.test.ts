// @vitest-environment node
import Centrifuge from 'centrifuge'
import { afterAll, beforeAll, beforeEach, expect, it } from 'vitest'
import { WebSocket } from 'ws'
import { buildDemonstration } from './demonstration.ts'
import { publishBooking, setBookingList } from './realtime.ts'
import { now, setClock } from './state.ts'
import { startSandbox } from './testing.ts'

let sandbox: Awaited<ReturnType<typeof startSandbox>>
let waiter: Awaited<ReturnType<typeof sandbox.signIn>>

// One server lasts for the whole file, while the data and the waiter's sign-in are made anew
// before each test.
beforeAll(async () => {
  sandbox = await startSandbox()
})
beforeEach(async () => {
  // The sign-in has to follow the rebuild, because its access token is looked up among the
  // sign-ins that the state holds.
  buildDemonstration()
  waiter = await sandbox.signIn('waiter')
})
afterAll(() => sandbox.close())

const channel = '$id1-booking'

/** A bare socket: sends commands and gives the next frame, or how the connection was closed. */
async function openSocket() {
  const socket = new WebSocket(`ws://${sandbox.address}/ws/connection/websocket`)
  const frames: unknown[] = []
  // A frame goes to the oldest reader that waits, or else into the queue, so frames and readers
  // are never both left over.
  const waiting: ((frame: unknown) => void)[] = []
  const arrive = (frame: unknown) => {
    const next = waiting.shift()
    if (next) next(frame)
    else frames.push(frame)
  }
  socket.on('message', (data) => arrive(JSON.parse(String(data))))
  // The close arrives as a frame too; a test that awaits an answer then gets the code instead of
  // hanging.
  socket.on('close', (code, reason) => arrive({ code, reason: String(reason) }))
  await new Promise((resolve) => socket.once('open', resolve))
  return {
    send: (...commands: object[]) =>
      socket.send(commands.map((command) => JSON.stringify(command)).join('\n')),
    next: () =>
      new Promise<unknown>((resolve) => {
        if (frames.length) resolve(frames.shift())
        else waiting.push(resolve)
      }),
  }
}

/**
 * The admission must be the first command: its answer carries the client id that a channel's token
 * is bound to.
 */
async function connect() {
  const { token } = (await waiter.get('/api/ws/token')).body
  const socket = await openSocket()
  socket.send({ id: 1, params: { token } })
  const answer = (await socket.next()) as { result: { client: string } }
  return { ...socket, client: answer.result.client }
}

it('gives channels to the connection and the person they were granted to, and to no other', async () => {
  const first = await connect()
  const second = await connect()
  // The waiter gets only the first: he has no job in cafe 2, and "other" doesn't fit the pattern,
  // which makes it cafe 0.
  const asked = { client: first.client, channels: [channel, '$id2-booking', 'other'] }
  const { channels } = (await waiter.post('/api/ws/subscribe', asked)).body
  expect(channels).toEqual([{ channel, token: expect.any(String) }])
  const { token } = channels[0]

  const refusal = { code: 103, message: 'permission denied' }
  // The same person asks with the same token, but it names the first connection's client id.
  second.send({ id: 2, method: 1, params: { channel, token } })
  expect(await second.next()).toEqual({ id: 2, error: refusal })
  // Three lines in one message: a refused command leaves the connection open, so the two after it
  // are still answered in order.
  first.send(
    { id: 2, method: 1, params: { channel: '$id2-booking', token } },
    { id: 3, method: 1, params: { channel, token } },
    { id: 4, method: 7 },
  )
  expect([await first.next(), await first.next(), await first.next()]).toEqual([
    { id: 2, error: refusal },
    { id: 3, result: {} },
    { id: 4, result: {} },
  ])

  // The list is read in setImmediate, after publishBooking has returned. For cafe 1 it gives the
  // single item expected below.
  setBookingList((cafeId) => [{ id: 601, cafeId }])
  publishBooking(1, 'create', 601)
  publishBooking(2, 'create', 602)
  expect(await first.next()).toEqual({
    result: {
      channel,
      data: { data: { event: 'create', data: { item: 601, items: [{ id: 601, cafeId: 1 }] } } },
    },
  })
})

it('tells an expired connection token from a bad one', async () => {
  const { token } = (await waiter.get('/api/ws/token')).body
  const start = now()
  // A token lives 600 seconds, so 601 put it one second past its end.
  setClock(start + 601_000)
  const late = await openSocket()
  late.send({ id: 1, params: { token } })
  expect(await late.next()).toMatchObject({ id: 1, error: { code: 109 } })
  setClock(start)

  await waiter.get('/api/auth/logout')
  // An ended sign-in, an unknown token and none at all each close the connection, hence a new
  // socket for each.
  for (const params of [{ token }, { token: 'none' }, {}]) {
    const socket = await openSocket()
    socket.send({ id: 1, params })
    expect(await socket.next()).toEqual({
      code: 3500,
      reason: '{"reason":"invalid token","reconnect":false}',
    })
  }
})

it('is understood by the messaging client that the web client uses', async () => {
  setBookingList(() => [])
  const messaging = new Centrifuge(`ws://${sandbox.address}/ws/connection/websocket`, {
    websocket: WebSocket,
    onPrivateSubscribe: ({ data }, callback) => {
      void waiter
        .post('/api/ws/subscribe', data)
        .then(({ body }) => callback({ status: 200, data: body }))
    },
  })
  messaging.setToken((await waiter.get('/api/ws/token')).body.token)
  const published = new Promise((resolve) => {
    const subscription = messaging.subscribe(channel, ({ data }) => resolve(data))
    // Published before the subscription is confirmed, the event would reach nobody and the promise
    // would never resolve.
    subscription.on('subscribe', () => publishBooking(1, 'delete', 7))
  })
  messaging.connect()
  // The client strips its own envelope, the outer result and data, and hands over only the event.
  expect(await published).toEqual({ event: 'delete', data: { item: 7, items: [] } })
  messaging.disconnect()
})
