// @vitest-environment node
import { io } from 'socket.io-client'
import { beforeAll, beforeEach, expect, test } from 'vitest'
import { db, emptyState, replaceState } from './state.ts'
import { deviceWith, readBracelet, startVenue } from './venue.ts'

/**
 * One server answers all the tests here; its port is known only after the start.
 */
let root = ''
beforeAll(async () => {
  root = `http://127.0.0.1:${(await startVenue(0)).port}`
})
// The server stays and only its state is new: devices() fills an empty list again, so a printer
// switched off in one test is on in the next.
beforeEach(() => replaceState(emptyState()))

const page = 'http://localhost:8700'

/**
 * The given headers are spread last, so a test can replace the Origin of the allowed page with a
 * foreign one.
 */
async function post(path: string, body?: object, headers: Record<string, string> = {}) {
  const answer = await fetch(`${root}/api/${path}`, {
    method: 'POST',
    headers: { 'Content-Type': 'application/json', Origin: page, ...headers },
    body: body && JSON.stringify(body),
  })
  const text = await answer.text()
  // Success comes as the bare text OK unless the habit asks for JSON; a refusal by default is JSON
  // with its message.
  const data = (text === 'OK' ? text : JSON.parse(text)) as { error?: { message: string } }
  return { status: answer.status, data, message: data.error?.message }
}

const receipt = (total: number, paid: number, sum: number) => ({
  total,
  payments: [{ type: 'cash', sum: paid }],
  items: [{ sum }],
})

test('a register keeps its shift and takes only documents that add up', async () => {
  expect((await post('fiscal/shift-status/1')).data).toEqual({ shiftOpened: false })
  // The steps build on each other: register 1 can refuse a second opening only because the step
  // before has opened its shift. Devices 1 and 5 are fiscal, 2 is a plain printer and 9 does not
  // exist.
  const steps: [path: string, body: object, status: number, message?: string][] = [
    ['fiscal/close-shift/1', {}, 409, 'Смена не открыта'],
    ['fiscal/open-shift/1', { name: '', vatin: '' }, 200],
    ['fiscal/open-shift/1', {}, 409, 'Смена уже открыта'],
    ['fiscal/fiscal/1', receipt(100, 99.99, 100), 422, 'Итог чека не равен сумме оплат'],
    ['fiscal/fiscal/1', receipt(100, 100, 100.01), 422, 'Итог чека меньше суммы позиций'],
    ['fiscal/fiscal/2', receipt(100, 100, 100), 422, 'Устройство не фискальное'],
    ['fiscal/fiscal/9', receipt(100, 100, 100), 404, 'Устройство не найдено'],
    // Part of a receipt may be paid on other accounts: more money than goods is fine.
    ['fiscal/fiscal/5', receipt(100, 100, 70), 200],
    ['print/cancel/4', { departmentName: 'Кухня' }, 200],
  ]
  for (const [path, body, status, message] of steps) {
    // A step without a message expects none in the answer either. The path is compared too, so
    // that a failure shows which step it was.
    expect([path, await post(path, body)]).toMatchObject([path, { status, message }])
  }
  // No step opened this shift: the accepted receipt did.
  expect((await post('fiscal/shift-status/5')).data).toEqual({ shiftOpened: true })
  // Two documents from nine steps: a receipt is kept only after its checks, and shift changes are
  // not kept.
  expect(db().documents).toMatchObject([
    { path: '/api/fiscal/fiscal/5', body: { total: 100 } },
    { path: '/api/print/cancel/4', body: { departmentName: 'Кухня' } },
  ])
})

test('a device that is off or refuses says so', async () => {
  // The test shares the server's process, so this changes the very device that the server asks.
  deviceWith(2).isOn = false
  // The check reports a device that is off with success and false, while printing on it is refused
  // with 409.
  const check = await fetch(`${root}/api/printer/2/check-connection?showNotifyError=false`)
  expect(await check.json()).toEqual({ status: false })
  expect((await post('fiscal/precheck/2', {})).status).toBe(409)
  deviceWith(3).refusal = 'Нет бумаги'
  expect((await post('fiscal/precheck/3', {})).message).toBe('Нет бумаги')
  db().habits.printRefusals = 'text'
  const plain = await fetch(`${root}/api/fiscal/precheck/3`, { method: 'POST' })
  // The bytes are decoded by hand, as text() would read them as UTF-8 and spoil the Russian
  // letters.
  const read = new TextDecoder('windows-1251').decode(await plain.arrayBuffer())
  expect([plain.status, read]).toEqual([500, 'Нет бумаги'])
  expect(db().documents).toEqual([])
})

test('a bracelet keeps its card', async () => {
  // A plain OK would not carry the id of the pass.
  db().habits.prints = 'json'
  const pass = (nfcUid?: string) =>
    post('perco/create', { nfcCard: nfcUid && { nfcUid }, fio: '', endDatetime: '' })
  // Awaited one after another, so the ids come in order: the second '04' finds pass 1 again, while
  // calls without a card get a new pass each, 3 and 4.
  const ids = [await pass('04'), await pass('05'), await pass('04'), await pass(), await pass()]
  expect(ids.map(({ data }) => data)).toEqual([1, 2, 1, 3, 4].map((id) => ({ id })))
  const endDatetime = '2026-05-20 12:00:00'
  const removals = [await post('perco/remove/04', { endDatetime }), await post('perco/remove/FF')]
  expect(removals.map(({ status }) => status)).toEqual([200, 404])
})

test('only pages of this machine may ask', async () => {
  const preflight = await fetch(`${root}/api/printer`, {
    method: 'OPTIONS',
    headers: { Origin: page, 'Access-Control-Request-Private-Network': 'true' },
  })
  // The preflight ends in allowPage and reaches no route.
  expect(preflight.status).toBe(204)
  expect(preflight.headers.get('Access-Control-Allow-Origin')).toBe(page)
  expect(preflight.headers.get('Access-Control-Allow-Private-Network')).toBe('true')
  expect((await post('perco/create', {}, { Origin: 'https://example.com' })).status).toBe(403)
})

test('the reader tells its subscribers which bracelet it has read', async () => {
  const socket = io(root, { transports: ['websocket'] })
  // This event is the venue's own message, not the client's 'connect'.
  await new Promise((resolve) => socket.once('connection', () => resolve(null)))
  const read = new Promise((resolve) => socket.once('NFC_CARD_INSERTED', resolve))
  socket.emit('SUBSCRIBE_NFC_EVENT')
  // The subscription has no answer of its own: read until it has arrived.
  const reading = setInterval(() => readBracelet('04A1B2C303'), 10)
  // The first reading settles the promise; those that the interval repeats change nothing.
  expect(await read).toEqual({ uid: '04A1B2C303' })
  clearInterval(reading)
  socket.close()
})

test('the reader tells a foreign page nothing', async () => {
  // Both ways in are tried, since a browser's CORS rules do not hold back a WebSocket.
  for (const transport of ['websocket', 'polling']) {
    const socket = io(root, {
      transports: [transport],
      extraHeaders: { Origin: 'https://example.com' },
      reconnection: false,
    })
    // Without reconnection the first of the two events is the final answer.
    const answer = await new Promise((resolve) => {
      socket.once('connect', () => resolve('connected'))
      socket.once('connect_error', () => resolve('refused'))
    })
    expect([transport, answer]).toEqual([transport, 'refused'])
    socket.close()
  }
})

// The second venue also takes over the reader that readBracelet uses. A reader test placed after
// this one would wait on the first server for readings that go to the second.
test('a taken port gives way to the next free one', async () => {
  const taken = Number(new URL(root).port)
  expect((await startVenue(taken)).port).toBeGreaterThan(taken)
})
