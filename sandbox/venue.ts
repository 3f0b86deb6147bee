import { createServer, type Server as HttpServer } from 'node:http'
import express, {
  type ErrorRequestHandler,
  type NextFunction,
  type Request,
  type Response,
} from 'express'
import { Server as SocketServer } from 'socket.io'
import { listOf, rowOf } from './forms.ts'
import { isKnownHost } from './hosts.ts'
import { amountOf, found, isSame, money, Refusal, refuse } from './rules.ts'
import { speech } from './speech.ts'
import { db, habit, nextId, now, type Device, type Id } from './state.ts'

/** A bracelet's way through the turnstiles. */
interface Pass {
  id: Id
  nfcUid: string
  endsAt: string
}

declare module './state.ts' {
  interface State {
    passes?: Pass[]
  }
}

const machines: [name: string, kind: Device['kind']][] = [
  ['Фискальный регистратор 1', 'fiscal'],
  ['Принтер чеков, зал', 'receipts'],
  ['Принтер заказов, бар', 'receipts'],
  ['Принтер заказов, кухня', 'receipts'],
  ['Фискальный регистратор ИП', 'fiscal'],
]

/** The venue's printers; a new state finds them switched on. */
export function devices(): Device[] {
  const { devices: known } = db()
  if (!known.length) {
    for (const [index, [name, kind]] of machines.entries()) {
      known.push({ id: index + 1, name, kind, isOn: true, refusal: null, isShiftOpen: false })
    }
  }
  return known
}

export function deviceWith(id: unknown): Device {
  return found(
    devices().find((device) => isSame(device.id, id)),
    'Устройство не найдено',
  )
}

function answering(req: Request): Device {
  const device = deviceWith(req.params.id)
  return device.isOn ? device : refuse(409, `${device.name}: нет связи`)
}

function keepDocument(req: Request): void {
  db().documents.push({ at: now(), path: req.path, body: req.body })
}

function printing(req: Request): Device {
  const device = answering(req)
  return device.refusal === null ? device : refuse(409, device.refusal)
}

/**
 * Says yes. All that counts is that it does, so machines take whatever form their makers liked.
 * Habit `prints`: "html" or "json" in place of plain text.
 */
function agree(res: Response, data: object = {}): void {
  const form = habit('prints')
  if (form === 'json') res.json(data)
  else res.type(form === 'html' ? 'html' : 'text').send('OK')
}

/** Prints whatever it is given. */
function print(req: Request, res: Response): void {
  printing(req)
  keepDocument(req)
  agree(res)
}

function sumOfAll(rows: unknown): number {
  const sums = listOf(rows).map((row) => amountOf(rowOf(row).sum))
  return money(sums.reduce((total, sum) => total + sum, 0))
}

function checkFiscal({ total, payments, items }: Record<string, unknown>): void {
  const paid = money(amountOf(total))
  if (paid !== sumOfAll(payments)) refuse(422, 'Итог чека не равен сумме оплат')
  if (paid < sumOfAll(items)) refuse(422, 'Итог чека меньше суммы позиций')
}

function setShift(isOpening: boolean) {
  return (req: Request, res: Response) => {
    const device = answering(req)
    if (device.kind !== 'fiscal') refuse(422, 'Устройство не фискальное')
    if (device.isShiftOpen === isOpening) {
      refuse(409, isOpening ? 'Смена уже открыта' : 'Смена не открыта')
    }
    device.isShiftOpen = isOpening
    agree(res)
  }
}

/** The page comes from another port: it may ask when it is served by this machine. */
function allowPage(req: Request, res: Response, next: NextFunction): void {
  if (!isKnownHost(req.headers.host)) refuse(403, 'Неизвестный адрес сервера')
  const { origin } = req.headers
  if (origin) {
    if (!isPageAllowed(origin)) refuse(403, 'Страница не имеет доступа к оборудованию')
    res.set({
      'Access-Control-Allow-Origin': origin,
      'Access-Control-Allow-Methods': 'GET, POST, OPTIONS',
      'Access-Control-Allow-Headers': 'content-type, accept, app-platform',
      Vary: 'Origin',
    })
    if (req.headers['access-control-request-private-network']) {
      res.set('Access-Control-Allow-Private-Network', 'true')
    }
  }
  if (req.method === 'OPTIONS') res.status(204).end()
  else next()
}

function isPageAllowed(origin: string): boolean {
  return URL.canParse(origin) && isKnownHost(new URL(origin).host)
}

/** Russian letters have one byte each in windows-1251, in the order that they have elsewhere. */
const inWindows1251 = (text: string) =>
  Buffer.from(
    Array.from(text, (one) => one.charCodeAt(0)).map((code) => code - (code > 255 ? 848 : 0)),
  )

/**
 * Habit `printRefusals`: "text" is a service that only knows 500 and the encoding of its system,
 * "task" one that has taken the task, and tells with success that it has failed.
 */
const answerError: ErrorRequestHandler = (error: unknown, _req, res, next) => {
  if (res.headersSent) return next(error)
  const { status = 500 } = error as { status?: number }
  if (!(error instanceof Refusal) && status >= 500) console.error(error)
  const message = error instanceof Refusal ? error.message : 'Не удалось прочитать запрос'
  const form = habit('printRefusals')
  if (form === 'text') {
    res
      .status(500)
      .set('Content-Type', 'text/plain; charset=windows-1251')
      .end(inWindows1251(message))
  } else if (form === 'task') res.json({ status: 'FAIL', message })
  else res.status(status).json({ error: { message } })
}

const app = express().disable('x-powered-by').disable('etag')
app.use(speech((data) => data))
app.use(allowPage, express.json({ limit: '5mb' }))
app.use((req, _res, next) => {
  req.body ??= {}
  next()
})

app.get('/api/printer', (_req, res) => {
  res.json(devices().map(({ id, name }) => ({ id, name })))
})
app.get('/api/printer/:id/check-connection', (req, res) => {
  res.json({ status: deviceWith(req.params.id).isOn })
})
app.post('/api/fiscal/shift-status/:id', (req, res) => {
  res.json({ shiftOpened: answering(req).isShiftOpen })
})
app.post('/api/fiscal/open-shift/:id', setShift(true))
app.post('/api/fiscal/close-shift/:id', setShift(false))
app.post('/api/fiscal/fiscal/:id', (req, res) => {
  const device = printing(req)
  if (device.kind !== 'fiscal') refuse(422, 'Устройство не фискальное')
  checkFiscal(req.body)
  device.isShiftOpen = true
  keepDocument(req)
  agree(res)
})
app.post('/api/fiscal/precheck/:id', print)
app.post('/api/fiscal/deposit/:id', print)
app.post('/api/print/cancel/:id', print)

app.post('/api/perco/create', (req, res) => {
  const passes = (db().passes ??= [])
  const nfcUid = String(rowOf(req.body.nfcCard).nfcUid ?? '')
  const known = passes.find((pass) => nfcUid !== '' && pass.nfcUid === nfcUid)
  const pass = known ?? { id: nextId('passes'), nfcUid, endsAt: '' }
  pass.endsAt = String(req.body.endDatetime ?? '')
  if (!known) passes.push(pass)
  keepDocument(req)
  agree(res, { id: pass.id })
})
app.post('/api/perco/remove/:nfcUid', (req, res) => {
  keepDocument(req)
  const pass = db().passes?.find((one) => one.nfcUid === req.params.nfcUid)
  found(pass, 'Карта не найдена').endsAt = String(req.body.endDatetime ?? '')
  agree(res)
})
app.use(() => refuse(404, 'Адрес не найден'))
app.use(answerError)

// The running server outlives a reload of this module and then answers by the new one.
const kept = ((globalThis as { tabuloVenue?: Kept }).tabuloVenue ??= { answer: app, reader: null })
interface Kept {
  answer: typeof app
  reader: SocketServer | null
}
kept.answer = app

/** The reader reads this bracelet. */
export function readBracelet(uid: string): void {
  kept.reader?.to('reads').emit('NFC_CARD_INSERTED', { uid })
}

function startReader(server: HttpServer): void {
  const reader = new SocketServer(server, {
    cors: { origin: (origin, allow) => allow(null, !origin || isPageAllowed(origin)) },
    // A socket opens without asking for CORS: the page's origin has to be looked at here.
    allowRequest: ({ headers: { host, origin } }, decide) =>
      decide(null, isKnownHost(host) && (!origin || isPageAllowed(origin))),
  })
  reader.on('connection', (socket) => {
    socket.emit('connection')
    socket.on('SUBSCRIBE_NFC_EVENT', () => socket.join('reads'))
  })
  kept.reader = reader
}

/** The port, or the next free one. */
function listen(server: HttpServer, port: number): Promise<number> {
  return new Promise((resolve, reject) => {
    const failed = (error: NodeJS.ErrnoException) => {
      if (error.code === 'EADDRINUSE' && port < 65535) resolve(listen(server, port + 1))
      else reject(error)
    }
    server.once('error', failed)
    server.listen(port, '127.0.0.1', () => {
      server.off('error', failed)
      const address = server.address()
      resolve(typeof address === 'object' && address ? address.port : port)
    })
  })
}

/** Starts the machines of the venue: printers, bracelet reader, turnstiles. */
export async function startVenue(port: number): Promise<{ port: number }> {
  const server = createServer((req, res) => kept.answer(req, res))
  startReader(server)
  return { port: await listen(server, port) }
}
