import { loading, notify } from '@/core/device/notify'
import { ApplicationError } from '@/core/errors'
import { useMessages } from '@/core/i18n/messages'
import { isPhoneBuild, settings } from '@/core/settings'
import { exchange, HttpFailure, type Answer, type Exchange } from './exchange'
import { readClock } from './serverClock'

export interface CallOptions {
  /** Query parameters; `showNotifyError` among them decides whether a failure is reported. */
  params?: Record<string, unknown>
  /** Whether the progress bar counts the call (true). */
  counted?: boolean
  /** No notice for a failure: the caller handles it. */
  silent?: boolean
  timeout?: number
  responseType?: Exchange['responseType']
  /** For what is sent while the page is being left. */
  keepalive?: boolean
}

/** What the calls need of the sign-in; the session hands it over at start. */
interface CallerSession {
  accessToken(): string | null
  /** Gives new tokens, or joins a refresh under way. */
  refresh(): Promise<unknown>
  isRefreshing(): boolean
  /** The server takes neither token any more. */
  end(): void
}

let session: CallerSession | undefined

export function useSession(given: CallerSession): void {
  session = given
}

// A 401 on these is a refusal like any other.
const openPaths = /^\/api\/auth\/(login|register|recovery|email-confirm)(\/|$)/

interface Call extends CallOptions {
  method: Exchange['method']
  path: string
  body?: unknown
  /** A POST that only asks: its answer is dropped with those of the GET calls. */
  isReading?: boolean
  /** Nobody waits for the answer any more. */
  isDropped?: boolean
}

let signOuts = 0
/** What was sent before isn't repeated under the next one's name. */
export const noticeSignOut = () => void signOuts++

let tellRefusedRight = () => {}

/** Calls back when the server has refused a call for a missing right. */
export function onRefusedRight(callback: () => void): void {
  tellRefusedRight = callback
}

const readings = new Set<Call>()

/**
 * Answers to reading calls under this path that are still on their way are dropped: their promises
 * never settle, so that nobody goes on with data of a former cafe or user.
 */
export function dropAnswers(under: string): void {
  for (const call of readings) call.isDropped ||= call.path.startsWith(under)
}

/** How calls go out at this moment, unless they say so themselves. */
let usual = { silent: false, counted: true }

function sending<T>(manner: Partial<typeof usual>, work: () => Promise<T>): Promise<T> {
  const before = usual
  usual = { ...before, ...manner }
  try {
    return work()
  } finally {
    usual = before
  }
}

/** Calls that `work` sends at once give no notice of a failure: whoever tries again tells how it ends. */
export const unreported = <T>(work: () => Promise<T>) => sending({ silent: true }, work)

/** Calls that `work` sends at once move no progress bar, and hold no press back. */
export const uncounted = <T>(work: () => Promise<T>) => sending({ counted: false }, work)

/** Calls under the server root, with the signed-in user's token. */
export const http = {
  get: async <T>(path: string, options?: CallOptions) =>
    (await send<T>({ ...options, method: 'GET', path })).data,
  /** A question that needs a body: it changes nothing, and may be asked as often as one likes. */
  ask: async <T>(path: string, body?: unknown, options?: CallOptions) =>
    contentOf(await send<T>({ ...options, method: 'POST', path, body, isReading: true })),
  /** Asks for a list, with a body or without one: a server may write null for an empty one. */
  async list<T>(path: string, body?: unknown, options?: CallOptions): Promise<T[]> {
    const call = { ...options, method: body ? 'POST' : 'GET', path, body, isReading: true } as const
    return contentOf(await send<T[] | null | undefined>(call)) ?? []
  },
  /** Sets something to what is sent: sent twice, it is the same. */
  change: async <T>(path: string, body?: unknown, options?: CallOptions) =>
    (await send<T>({ ...options, method: 'POST', path, body })).data,
  /**
   * Makes, moves or removes something, for those who see to it that it happens once: `makeOnce`,
   * `moveOnce`, `gone` and the till's queue. They tell how it has ended.
   */
  post: async <T>(path: string, body?: unknown, options?: CallOptions) =>
    (await send<T>({ silent: true, ...options, method: 'POST', path, body })).data,
  /** A file that the server makes of what it holds, with the headers that name it. */
  file: (path: string, body?: unknown) =>
    send<Blob>({
      method: body ? 'POST' : 'GET',
      path,
      body,
      responseType: 'blob',
      timeout: longTimeout,
    }),
}

/**
 * An answer without content doesn't say that there is nothing: what was booked would be booked again, and
 * a report show zeros.
 */
function contentOf<T>({ status, data }: Answer<T>): T {
  if (data === undefined && status !== 204) {
    throw new ApplicationError(useMessages().t('foreignAnswer'))
  }
  return data
}

function send<T>(given: Call): Promise<Answer<T>> {
  const call = {
    ...given,
    silent: given.silent ?? usual.silent,
    counted: given.counted ?? usual.counted,
  }
  // A deed that looks for its own traces has to come to an end.
  const isReading = call.method === 'GET' || call.isReading
  if (isReading && !usual.silent) readings.add(call)
  return new Promise((resolve, reject) => {
    sendWithRefresh<T>(call)
      .finally(() => readings.delete(call))
      .then(
        (answer) => call.isDropped || resolve(answer),
        (failure) => call.isDropped || reject(report(call, failure)),
      )
  })
}

async function sendWithRefresh<T>(call: Call): Promise<Answer<T>> {
  const token = session?.accessToken() ?? null
  const before = signOuts
  try {
    return await attempt<T>(call, token)
  } catch (failure) {
    if (failure instanceof HttpFailure && failure.status === 403) tellRefusedRight()
    const isExpired =
      failure instanceof HttpFailure && (failure.status ?? failure.pageStatus) === 401
    if (!session || !token || !isExpired || openPaths.test(call.path)) throw failure
    // Another call may have refreshed while this one was on its way.
    if (session.accessToken() === token) await refresh(session, call, failure)
    if (!session.accessToken() || signOuts !== before) throw failure
    return attempt<T>(call, session.accessToken()).catch((again) => {
      // Refused in spite of new tokens, it lacks a right, and asking for more tokens helps nobody.
      if (!(again instanceof HttpFailure && again.status === 401)) throw again
      tellRefusedRight()
      throw new HttpFailure(again.message, 403)
    })
  }
}

async function refresh(session: CallerSession, call: Call, refusal: HttpFailure): Promise<void> {
  const token = session.accessToken()
  const isShared = session.isRefreshing()
  try {
    await session.refresh()
  } catch (failure) {
    const status = failure instanceof HttpFailure ? failure.status : undefined
    // Somebody may have signed in anew while the former sign-in's refresh was on its way.
    const isSameSession = session.accessToken() === token
    if (isSameSession && status === 401) {
      // The end drops all answers but this one, which has to say what happened.
      readings.delete(call)
      session.end()
      // Also for a call in the background: the sign-in page says why it is there.
      tellFailure(failure)
    }
    const told = isShared ? refusal : (failure as Error)
    if (status === 401) throw told
    // Whatever keeps the sign-in from being renewed is no word on what was asked.
    throw new HttpFailure(told.message)
  }
}

async function attempt<T>(call: Call, token: string | null): Promise<Answer<T>> {
  if (call.counted) loading.start()
  try {
    const answer = await exchange<T>({
      url: settings.serverRoot + call.path + queryOf(call.params),
      method: call.method,
      headers: {
        'app-platform': isPhoneBuild ? 'mobile' : 'web',
        ...(token && { Authorization: `Bearer ${token}` }),
      },
      body: call.body,
      timeout: call.timeout ?? (hasFile(call.body) ? longTimeout : settings.httpTimeout),
      responseType: call.responseType,
      keepalive: call.keepalive,
    })
    readClock(answer.headers)
    return answer
  } finally {
    if (call.counted) loading.finish()
  }
}

/** A phone's picture takes its time, and so does a year's report. */
const longTimeout = 60_000
const hasFile = (body: unknown) =>
  body instanceof FormData && [...body.values()].some((value) => value instanceof Blob)

export function queryOf(params: Record<string, unknown> | undefined): string {
  const given = Object.entries(params ?? {}).filter(([, value]) => value !== undefined)
  if (!given.length) return ''
  const query = new URLSearchParams()
  for (const [name, value] of given) {
    for (const one of Array.isArray(value) ? value : [value]) query.append(name, String(one ?? ''))
  }
  return `?${query}`
}

const told = new WeakSet<object>()

/** Says once what went wrong, whoever hears of the failure after it. */
export function tellFailure(failure: unknown): void {
  if (told.has(failure as object)) return
  told.add(failure as object)
  notify.danger((failure as Error).message || 'Произошла ошибка')
}

/** For a deed that nobody looks after: it has failed as soon as its request has. */
export async function telling<T>(work: Promise<T>): Promise<T> {
  try {
    return await work
  } catch (failure) {
    tellFailure(failure)
    throw failure
  }
}

function report({ silent = false, params }: Call, failure: unknown): unknown {
  const isReported = params && 'showNotifyError' in params ? params.showNotifyError : !silent
  if (isReported) tellFailure(failure)
  return failure
}
