import { cut } from '@/core/format/text'
import { useMessages } from '@/core/i18n/messages'

export interface Exchange {
  url: string
  method: 'GET' | 'POST'
  headers?: Record<string, string>
  /** A form goes out as multipart, everything else as JSON. */
  body?: unknown
  timeout: number
  /** 'none': that the server says yes is enough, and a long answer isn't waited for. */
  responseType?: 'json' | 'blob' | 'none'
  /** Goes out even when its page is being left; such a body may have 64 KB. */
  keepalive?: boolean
  /** What a machine in the venue says of its troubles is meant for whoever stands before it. */
  isOfVenue?: boolean
}

export interface Answer<T = unknown> {
  status: number
  headers: Headers
  data: T
}

/**
 * A call that failed. It holds nothing of what was sent: it may end in a console, and a sign-in's
 * body is a password.
 */
export class HttpFailure extends Error {
  override readonly name = 'HttpFailure'
  readonly status: number | undefined
  /** Nobody knows whether the request has arrived. */
  readonly hasTimedOut: boolean
  /** A page has refused it: a strange network's own, or one that stands before the server. */
  readonly pageStatus: number | undefined

  constructor(
    message: string,
    status?: number,
    { hasTimedOut = false, pageStatus }: { hasTimedOut?: boolean; pageStatus?: number } = {},
  ) {
    super(message)
    this.status = status
    this.hasTimedOut = hasTimedOut
    this.pageStatus = pageStatus
  }
}

/**
 * Whether the server has said no. Anything else, a gateway's 502 included, leaves open whether the
 * request was carried out.
 */
export function isRefusal(failure: unknown): failure is HttpFailure & { status: number } {
  const status = failure instanceof HttpFailure ? (failure.status ?? 0) : 0
  return status >= 400 && status < 500
}

export function timedOut(): HttpFailure {
  return new HttpFailure(useMessages().t('timedOut'), undefined, { hasTimedOut: true })
}

/** One request and its answer; knows neither users nor notices. */
export async function exchange<T>(request: Exchange): Promise<Answer<T>> {
  const { response, data } = await answerTo(request)
  const { ok, status, headers } = response
  // The page of a guest Wi-Fi answers everything with its own sign-in, and with success; a gateway
  // refuses with one. Neither is the server's yes or no; but either may come in plain text.
  const isText = data instanceof PlainText
  const isPage = isText && data.text.startsWith('<')
  if (isPage && status < 500) {
    const pageStatus = ok ? undefined : status
    throw new HttpFailure(useMessages().t('foreignAnswer'), undefined, { pageStatus })
  }
  if (!ok) {
    // What else a server in trouble writes is meant for those who mend it.
    const isForAll = status < 500 || Boolean(request.isOfVenue && !isPage)
    throw new HttpFailure(refusalText(data, isForAll), status)
  }
  // An "OK" says yes, and holds nothing.
  return { status, headers, data: (isText ? undefined : data) as T }
}

/** The answer with its whole body, which may be lost on its way as well. */
async function answerTo(request: Exchange) {
  const { url, method, headers, body, timeout, responseType, keepalive } = request

  const isForm = body instanceof FormData
  const signal = AbortSignal.timeout(timeout)
  try {
    const response = await fetch(url, {
      method,
      headers: {
        Accept: 'application/json',
        ...(body !== undefined && !isForm && { 'Content-Type': 'application/json' }),
        ...headers,
      },
      body: body === undefined || isForm ? (body as FormData | undefined) : JSON.stringify(body),
      credentials: 'omit',
      keepalive,
      // Answers hold guests and staff: none of it stays in the browser's files.
      cache: 'no-store',
      signal,
    })
    const type = response.headers.get('Content-Type') ?? ''
    // Some servers call everything HTML, but a network's own page has no name to be saved under.
    const isPage = type.includes('html') && !response.headers.has('Content-Disposition')
    const isFile = response.ok && responseType === 'blob' && !isPage
    if (response.ok && responseType === 'none' && type.includes('json')) {
      void response.body?.cancel()
      return { response, data: undefined }
    }
    if (isFile) return { response, data: await response.blob() }
    const text = request.isOfVenue ? textOf(response, type) : response.text()
    return { response, data: readBody(await text) }
  } catch {
    // Browsers name what ends then in different ways.
    if (signal.aborted) throw timedOut()
    throw new HttpFailure(useMessages().t('noConnection'))
  }
}

/** Machines of a venue may write in the character set of their system. */
async function textOf(response: Response, type: string): Promise<string> {
  const bytes = await response.arrayBuffer()
  for (const charset of ['utf-8', /charset="?([\w-]+)/i.exec(type)?.[1]]) {
    try {
      return new TextDecoder(charset, { fatal: true }).decode(bytes)
    } catch {
      // The next one may fit.
    }
  }
  return new TextDecoder().decode(bytes)
}

/** A body that isn't JSON. */
class PlainText {
  constructor(readonly text: string) {}
}

function readBody(text: string): unknown {
  if (!text) return undefined
  try {
    return JSON.parse(text)
  } catch {
    return new PlainText(text.trim())
  }
}

/** What the server says of it, wherever in its answer that stands. */
function refusalText(data: unknown, isForAll: boolean): string {
  const { error, message, errors } = Object(data)
  const told = [Object(error).message]
  if (isForAll) {
    const plain = data instanceof PlainText ? data.text : data
    const each = typeof errors === 'string' ? [errors] : Object.values(Object(errors)).flat()
    told.push(...[message].flat(), plain, error, ...each.map((one) => Object(one).message ?? one))
  }
  const text = told.find((one) => typeof one === 'string' && one.trim())
  return text ? cut(text, 300) : noReason
}

const noReason = 'Произошла ошибка'
