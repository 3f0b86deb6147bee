/*
 * Answers the client's HTTP requests through one express app, in which the order of the middleware
 * is the logic. A request passes the host check and finds the demonstration built, then has its
 * body parsed, is noted, may meet a planned fault, and only then reaches the files or the API.
 * Steps refuse by throwing, and the error handler at the end turns that into JSON with a Russian
 * message. The log, the planned faults and the sign-ins are all kept in the state behind db().
 */
import express, {
  Router,
  type ErrorRequestHandler,
  type NextFunction,
  type Request,
  type Response,
} from 'express'
import { analyses } from './areas/analyses.ts'
import { bracelets } from './areas/bracelets.ts'
import { budget } from './areas/budget.ts'
import { cafes } from './areas/cafes.ts'
import { cashflow } from './areas/cashflow.ts'
import { clients } from './areas/clients.ts'
import { departments } from './areas/departments.ts'
import { goods } from './areas/goods.ts'
import { inventory } from './areas/inventory.ts'
import { legalEntities } from './areas/legalEntities.ts'
import { loyalty } from './areas/loyalty.ts'
import { menu } from './areas/menu.ts'
import { partner } from './areas/partner.ts'
import { promotions } from './areas/promotions.ts'
import { roles } from './areas/roles.ts'
import { salary } from './areas/salary.ts'
import { schedule } from './areas/schedule.ts'
import { entrance, session } from './areas/session.ts'
import { settings } from './areas/settings.ts'
import { shifts } from './areas/shifts.ts'
import { statistics } from './areas/statistics.ts'
import { stock } from './areas/stock.ts'
import { suppliers } from './areas/suppliers.ts'
import { terminal } from './areas/terminal.ts'
import { workers } from './areas/workers.ts'
import { controls } from './controls.ts'
import { buildDemonstration } from './demonstration.ts'
import { downloads, pictures } from './files.ts'
import { readForm } from './forms.ts'
import { isKnownHost } from './hosts.ts'
import { mapTiles } from './mapTiles.ts'
import { Refusal, refuse, signedIn } from './rules.ts'
import { refusalIn, speech } from './speech.ts'
import { db, now, type NoticedRequest, type PlannedFault } from './state.ts'

export { startEquipment } from './equipment.ts'
export { upgrade } from './realtime.ts'

/** Every endpoint below /api belongs to one of these. */
const areas = [
  session,
  cafes,
  departments,
  settings,
  partner,
  legalEntities,
  menu,
  stock,
  inventory,
  goods,
  suppliers,
  bracelets,
  clients,
  terminal,
  shifts,
  statistics,
  workers,
  roles,
  salary,
  schedule,
  loyalty,
  promotions,
  analyses,
  budget,
  cashflow,
]

function knownHostOnly(req: Request, _res: Response, next: NextFunction): void {
  if (!isKnownHost(req.headers.host)) refuse(403, 'Неизвестный адрес сервера')
  next()
}

function withDemonstration(_req: Request, _res: Response, next: NextFunction): void {
  // An empty list of people means that nothing has been built yet; later requests keep what
  // earlier ones have changed.
  if (!db().people.length) buildDemonstration()
  next()
}

/**
 * Works on a copy made through JSON, so the endpoint still gets the real values. Names match at
 * any depth and in any case: "accessToken" is masked, "code" only as the whole name. Empty values
 * stay visible.
 */
function withoutSecrets(value: unknown): unknown {
  const isSecret = /password|token|authorization|cookie|^code$/i
  const text = JSON.stringify(value ?? null, (key, member: unknown) =>
    isSecret.test(key) && member ? '***' : member,
  )
  return JSON.parse(text) as unknown
}

/** Keeps the last 500 requests for whoever wants to know what the client has sent. */
function noticeRequest(req: Request, res: Response, next: NextFunction): void {
  const { requests } = db()
  const noticed: NoticedRequest = {
    at: new Date(now()).toISOString(),
    method: req.method,
    path: req.originalUrl.split('?')[0] ?? '',
    query: withoutSecrets(req.query) as Record<string, unknown>,
    headers: withoutSecrets(req.headers) as Record<string, unknown>,
    body: withoutSecrets(req.body),
    status: 0,
  }
  requests.push(noticed)
  // With 501 noted the oldest one goes; with fewer than 500 the count is negative and splice
  // removes nothing.
  requests.splice(0, requests.length - 500)
  // Until the answer is finished the status reads 0, and it stays 0 when the line is cut.
  res.on('finish', () => (noticed.status = res.statusCode))
  next()
}

/** Delays and refuses what POST /sandbox/next has asked for. */
async function plannedFault(req: Request, res: Response, next: NextFunction): Promise<void> {
  const path = req.originalUrl.split('?')[0] ?? ''
  const fault = db().faults.find(
    (one) =>
      one.times > 0 &&
      one.method === req.method &&
      (one.path.endsWith('*') ? path.startsWith(one.path.slice(0, -1)) : path === one.path),
  )
  if (fault) {
    // Counted down before the wait, so that a second request arriving meanwhile can't use up the
    // same turn.
    fault.times -= 1
    // This kind only wraps the answer and lets the endpoint do its work; the other kind strikes
    // before the endpoint runs.
    if (fault.isAfter) answerByFault(fault, res)
    else {
      await new Promise((resolve) => setTimeout(resolve, fault.delay))
      // Status 0 cuts the line, so it is tested apart from a missing status, which means a delay
      // and nothing else.
      if (fault.status === 0) return cutLine(res)
      if (fault.status) refuse(fault.status, fault.message)
    }
  }
  next()
}

/** In the middle of an answer: a browser sends again by itself what was cut off before it. */
function cutLine(res: Response): void {
  // Promises 1000 bytes and sends one. The line is broken in the callback, once that byte has been
  // handed on.
  res.writeHead(200, { 'Content-Length': 1000 })
  res.write('{', () => res.destroy())
}

/** The deed is done, but its answer is delayed, replaced by a refusal, or never comes. */
function answerByFault({ delay, status, message }: PlannedFault, res: Response): void {
  // The real end is taken before it is replaced; the wrapper would otherwise call itself.
  const end = res.end.bind(res) as (...rest: unknown[]) => Response
  res.end = ((...rest: unknown[]) => {
    setTimeout(() => {
      if (status === 0) return cutLine(res)
      if (!status) return end(...rest)
      const { type, body } = refusalIn(message)
      // The endpoint may have set the length of its own body. Bytes are counted, not characters,
      // as a Cyrillic letter takes two in UTF-8.
      res
        .status(status)
        .type(type)
        .set('Content-Length', String(Buffer.byteLength(body)))
      end(body)
    }, delay)
    return res
  }) as typeof res.end
}

/** Words for what goes wrong before an endpoint is reached. */
const messages: Record<number, string> = {
  400: 'Не удалось прочитать запрос',
  413: 'Слишком большой файл или запрос',
}

const answerError: ErrorRequestHandler = (error: unknown, _req, res, next) => {
  // An answer already begun can't become JSON any more; express then closes the connection.
  if (res.headersSent) return next(error)
  // The body parsers put a status on their errors, such as 413 for too large a body; an error
  // without one counts as 500.
  const { status = 500 } = error as { status?: number }
  if (status >= 500 && !(error instanceof Refusal)) console.error(error)
  const message = error instanceof Refusal ? error.message : messages[status]
  res.status(status).json({ error: { message: message ?? 'Ошибка сервера' } })
}

function apiRouter(): Router {
  const api = Router()
  // Open paths are registered before signedIn; every area after it can count on a caller.
  entrance(api)
  api.use(signedIn)
  for (const area of areas) area(api)
  return api
}

export const app = express()
app.disable('x-powered-by').disable('etag')
app.use((_req, res, next) => {
  res.set('X-Content-Type-Options', 'nosniff')
  next()
})
// Guests' data has no place on a till's disk.
app.use('/api', (_req, res, next) => {
  // The sandbox's clock may be set apart from the machine's, and the client is told the sandbox's
  // time.
  res.set('Date', new Date(now()).toUTCString())
  res.set('Cache-Control', 'no-store')
  next()
})
app.use('/api', speech())
app.use(knownHostOnly, withDemonstration)
// Stands before the log and the faults, so what the controls answer is neither noted nor
// disturbed.
app.use('/sandbox', controls)
// Not strict, so a bare value such as 5 or null is accepted as a body.
app.use(express.json({ limit: '5mb', strict: false }))
app.use(express.raw({ limit: '10mb', type: 'multipart/form-data' }), readForm)
app.use((req, _res, next) => {
  // No body, or a JSON null, becomes an empty object, so endpoints can read fields without a
  // check.
  req.body ??= {}
  next()
})
// After the parsers, because the log reads the parsed body, and before every route that a fault
// may be planned for.
app.use(noticeRequest, plannedFault)
app.use('/upload', pictures())
app.use('/download', downloads())
app.use('/map', mapTiles())
app.use('/api', apiRouter())
// Below /api an unknown path gets here only with a valid sign-in; without one it has already been
// refused with 401.
app.use(() => refuse(404, 'Адрес не найден'))
// Express hands an error only to handlers registered after the step that failed, so this one stays
// last.
app.use(answerError)
