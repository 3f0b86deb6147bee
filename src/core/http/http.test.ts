/*
 * Drives the http layer and the session store together against a fake fetch, whose replies the
 * tests set through a shared variable. Calls are recorded as they go out, so that a test can count
 * refreshes and see which token a request carried. Before each test the store gets a fresh pair of
 * tokens, and the http layer is tied to that store. The groups cover expired tokens, the wording
 * of failures, empty answers, answers dropped for a former cafe, and paths.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { useDeviceStore } from '@/core/device/store'
import { isRefreshing, refreshSession, useAuthStore } from '@/core/session/auth'
import { apiPath } from './apiPath'
import { dropAnswers, http, noticeSignOut, useSession } from './http'

interface Sent {
  url: string
  token: string | null
  body: unknown
}

let sent: Sent[]
/** What the server answers to a call; a function may wait. */
let answer: (
  call: Sent,
) => { status?: number; body?: unknown } | Promise<{ status?: number; body?: unknown }>

const signedOut = vi.fn()

beforeEach(() => {
  sent = []
  signedOut.mockClear()
  // A call is recorded before its answer is awaited, so the list keeps the order of departure.
  // Strings go out as they are, which lets a test answer with a page or plain text; other bodies
  // become JSON.
  vi.stubGlobal('fetch', async (url: string, init: RequestInit) => {
    const headers = new Headers(init.headers)
    const call = { url, token: headers.get('Authorization'), body: init.body }
    sent.push(call)
    const { status = 200, body = {} } = await answer(call)
    return new Response(typeof body === 'string' ? body : JSON.stringify(body), { status })
  })
  const auth = useAuthStore()
  auth.saveTokens({ accessToken: 'old', refreshToken: 'r1', expiresIn: 1800 })
  useSession({
    // A function, not a value: the token changes during a test and has to be read at the time of
    // asking.
    accessToken: () => auth.token,
    refresh: refreshSession,
    isRefreshing,
    // Clears the store as well as calling the spy, so the state after a forced sign-out is the
    // signed-out one.
    end: () => {
      auth.clearTokens()
      signedOut()
    },
  })
})
afterEach(() => vi.unstubAllGlobals())

const isRefresh = ({ url }: Sent) => url.endsWith('/refresh-token')
const expired = { status: 401, body: { error: { message: 'Войдите в систему' } } }
const newTokens = { body: { accessToken: 'new', refreshToken: 'r2', expiresIn: 1800 } }

describe('an expired token', () => {
  it('is refreshed once for many calls, which are all sent again', async () => {
    answer = (call) => {
      if (isRefresh(call)) return newTokens
      // Only the new token is served, so an answer with a path proves that the call was sent again
      // after the refresh.
      return call.token === 'Bearer new' ? { body: { path: call.url } } : expired
    }
    const answers = await Promise.all([
      http.get('/api/a'),
      http.get('/api/b'),
      http.post('/api/c', {}),
    ])
    expect(answers).toEqual([{ path: '/api/a' }, { path: '/api/b' }, { path: '/api/c' }])
    expect(sent.filter(isRefresh)).toHaveLength(1)
    // The three 401s on the way leave no trace: the count of running calls is back at zero, and no
    // notice was shown.
    expect(useDeviceStore().loading).toBe(0)
    expect(useDeviceStore().notifications).toEqual([])
  })

  // The two bodies fail differently: plain text keeps its status 401, while a page has none and
  // carries the 401 as pageStatus. Both have to lead to a refresh.
  it.each(['Unauthorized', '<h1>401</h1>'])('is refreshed after a "%s", too', async (body) => {
    answer = (call) => {
      if (isRefresh(call)) return newTokens
      return call.token === 'Bearer new' ? { body: { id: 1 } } : { status: 401, body }
    }
    expect(await http.get('/api/a')).toEqual({ id: 1 })
  })

  it('outlives a refresh that is refused by a page', async () => {
    answer = (call) => (isRefresh(call) ? { status: 401, body: '<h1>Wi-Fi</h1>' } : expired)
    // A 401 that comes as a page isn't the server's no to the refresh token, so the failure has no
    // status and the sign-in stays.
    await expect(http.get('/api/a')).rejects.toMatchObject({ status: undefined })
    expect(signedOut).not.toHaveBeenCalled()
  })

  it('starts no refresh for a call that went out before the last one', async () => {
    let release = () => {}
    // Holds back the 401 of a call that left with the old token until the quick call has brought a
    // new one. The late call then needs only to be sent again, so one refresh is counted.
    const late = new Promise<void>((resolve) => (release = resolve))
    answer = async (call) => {
      if (isRefresh(call)) return newTokens
      if (call.token === 'Bearer new') return {}
      if (call.url === '/api/late') await late
      return expired
    }
    const slow = http.get('/api/late')
    await http.get('/api/quick')
    release()
    await slow
    expect(sent.filter(isRefresh)).toHaveLength(1)
  })

  it.each([400, 401, 403])('ends the sign-in when the refresh gets a %i', async (status) => {
    const refused = { status, body: { error: { message: 'Сеанс завершён' } } }
    answer = (call) => (isRefresh(call) ? refused : expired)
    await expect(http.get('/api/a')).rejects.toThrow('Сеанс завершён')
    expect(signedOut).toHaveBeenCalledOnce()
    // One notice only, in the words of the refused refresh and not those of the expired call.
    expect(useDeviceStore().notifications.map(({ text }) => text)).toEqual(['Сеанс завершён'])
  })

  it('sends nothing again under the name of whoever signs in meanwhile', async () => {
    answer = (call) => {
      if (!isRefresh(call)) return expired
      // The sign-out falls between the refresh request and its answer. A payment repeated after
      // that would run under another user's token, so the list must end with the refresh.
      noticeSignOut()
      return newTokens
    }
    await expect(http.post('/api/pay')).rejects.toThrow()
    expect(sent.map(({ url }) => url)).toEqual(['/api/pay', expect.stringMatching('refresh')])
  })

  it('leaves whoever has signed in since alone', async () => {
    answer = (call) => {
      if (isRefresh(call)) {
        // The next user's tokens are saved while the old refresh is still under way. Its 401
        // speaks of the former session and must not clear them.
        useAuthStore().saveTokens({ accessToken: 'next', refreshToken: 'n', expiresIn: 1800 })
      }
      return expired
    }
    await expect(http.get('/api/a')).rejects.toThrow()
    expect(signedOut).not.toHaveBeenCalled()
    expect(useAuthStore().token).toBe('next')
  })

  it.each([500, 429])(
    'keeps the tokens, and refuses nothing, after a refresh with %i',
    async (status) => {
      answer = (call) => (isRefresh(call) ? { status } : expired)
      const calls = [http.get('/api/a'), http.post('/api/b')]
      // Without a status isRefusal is false, so a caller can't take the failed write for a no of
      // the server. That holds for 429 as well, though it lies in the range of refusals.
      for (const call of calls) await expect(call).rejects.toMatchObject({ status: undefined })
      expect(signedOut).not.toHaveBeenCalled()
      expect(useAuthStore().token).toBe('old')
    },
  )

  it('ends the sign-in when refreshes have got nothing but a 500 for a minute', async () => {
    // Only Date is faked, so the minute can be skipped while real timers go on running.
    vi.useFakeTimers({ toFake: ['Date'] })
    let status = 500
    answer = (call) => (isRefresh(call) ? { status } : expired)
    const callAfter = async (seconds: number) => {
      vi.advanceTimersByTime(seconds * 1000)
      await http.get('/api/a').catch(() => {})
    }
    // The refreshes fall at 0, 50, 70, 120 and 140 seconds. The 502 at 50 breaks the run of 500s,
    // which starts anew at 70: at 120 it has lasted 50 seconds, at 140 it has lasted 70, and the
    // sign-in ends.
    await callAfter(0)
    status = 502
    await callAfter(50)
    status = 500
    await callAfter(20)
    await callAfter(50)
    expect(signedOut).not.toHaveBeenCalled()
    await callAfter(20)
    expect(signedOut).toHaveBeenCalledOnce()
    vi.useRealTimers()
  })

  it('outlives a refresh whose answer is lost, whatever was said a minute before', async () => {
    vi.useFakeTimers({ toFake: ['Date'] })
    answer = (call) => (isRefresh(call) ? { status: 500 } : expired)
    await http.get('/api/a').catch(() => {})
    vi.advanceTimersByTime(90_000)
    // A rejected fetch is a lost connection, not a second 500, so the 90 seconds since the first
    // one don't count against the sign-in.
    answer = (call) => (isRefresh(call) ? Promise.reject(new TypeError()) : expired)
    await http.get('/api/a').catch(() => {})
    expect(signedOut).not.toHaveBeenCalled()
    vi.useRealTimers()
  })

  it('is none where a call is refused in spite of new tokens: it lacks a right', async () => {
    answer = (call) => (isRefresh(call) ? newTokens : expired)
    // The repeated call gets a 401 with a fresh token; the caller sees it as 403, and no sign-out
    // follows.
    await expect(http.post('/api/a')).rejects.toMatchObject({ status: 403 })
    expect(signedOut).not.toHaveBeenCalled()
  })

  it('is no matter for a refused log-in', async () => {
    answer = () => ({ status: 401, body: { error: { message: 'Неверный пароль' } } })
    await expect(http.post('/api/auth/login', { password: 'secret' })).rejects.toThrow(
      'Неверный пароль',
    )
    // Neither a refresh nor a second log-in was sent.
    expect(sent).toHaveLength(1)
  })

  it('lets a call through whose refresh succeeds, however many have failed before', async () => {
    answer = (call) => (isRefresh(call) ? { status: 503 } : expired)
    for (let time = 0; time < 4; time++) await refreshSession().catch(() => {})
    answer = () => newTokens
    await refreshSession()
    expect(useAuthStore().token).toBe('new')
    expect(useAuthStore().tokenRefreshCountAttempts).toBe(0)
  })

  it('is kept from other windows until they see the new one, and holds up nobody here', async () => {
    vi.useFakeTimers()
    let isLocked = false
    // Like the browser's lock manager, this holds the lock until the promise of the work settles.
    // The flag thus shows whether the refresh still keeps other windows out.
    const request = async (_: string, work: () => Promise<void>) => {
      isLocked = true
      await work()
      isLocked = false
    }
    vi.stubGlobal('navigator', { locks: { request } })
    answer = () => newTokens
    await refreshSession()
    // The caller already has its token while the lock is still held; with faked timers it can't
    // run out before this check.
    expect([useAuthStore().token, isLocked]).toEqual(['new', true])
    await vi.advanceTimersByTimeAsync(1000)
    expect(isLocked).toBe(false)
    vi.useRealTimers()
  })

  it('stays signed out when the new tokens come after a sign-out', async () => {
    answer = () => {
      // Signs out while the answer is on its way; saving the tokens then would sign the user in
      // again.
      useAuthStore().clearTokens()
      return newTokens
    }
    await expect(refreshSession()).rejects.toThrow()
    expect(useAuthStore().token).toBeNull()
  })
})

describe('a failure', () => {
  it('shows the message of the server, else a text of its own', async () => {
    answer = () => ({ status: 500, body: {} })
    await expect(http.get('/api/a')).rejects.toThrow('Произошла ошибка')
    expect(useDeviceStore().notifications).toHaveLength(1)
  })

  // Without a status a row runs with 422. A plain "error" ranks behind "message", so
  // "Unprocessable Entity" loses to it. With 500 only the message inside "error" is told, which
  // keeps the SQLSTATE text from the user.
  it.each([
    ['Кофе закончился', 'Кофе закончился'],
    [{ message: 'Кофе закончился' }, 'Кофе закончился'],
    [{ errors: { name: ['Имя занято', 'Короткое имя'], phone: ['Нет'] } }, 'Имя занято'],
    [{ errors: [{ field: 'name', message: 'Имя занято' }] }, 'Имя занято'],
    [{ errors: 'Имя занято' }, 'Имя занято'],
    [{ error: 'Unprocessable Entity', message: 'Имя занято' }, 'Имя занято'],
    ['!'.repeat(1000), `${'!'.repeat(300)}...`],
    ['', 'Произошла ошибка'],
    [{ message: 'SQLSTATE[23000]' }, 'Произошла ошибка', 500],
    [{ error: { message: 'Касса закрыта' } }, 'Касса закрыта', 500],
  ])('is told in the words that the server has for it: %j', async (body, text, status = 422) => {
    answer = () => ({ status, body })
    await expect(http.get('/api/a')).rejects.toMatchObject({ status, message: text })
  })

  it('says so when the answer breaks off', async () => {
    // The headers arrive and the body fails afterwards, so reading the body has to be guarded like
    // the request itself.
    const lost = new ReadableStream({ start: (body) => body.error(new TypeError('terminated')) })
    vi.stubGlobal('fetch', async () => new Response(lost))
    await expect(http.get('/api/a')).rejects.toThrow('Нет соединения')
  })

  it.each([200, 403])('is no answer of the server in a network’s own page (%i)', async (status) => {
    const headers = { 'Content-Type': 'text/html; charset=utf-8' }
    vi.stubGlobal('fetch', async () => new Response('<h1>Wi-Fi</h1>', { status, headers }))
    // HTML without a Content-Disposition is read as text even where a file is wanted, so the page
    // is recognised instead of being saved.
    for (const ask of [http.get, http.file]) {
      const failure = await ask('/api/a').catch((error: unknown) => error)
      expect(failure).toMatchObject({ name: 'HttpFailure', status: undefined })
    }
  })

  it('is kept quiet by the call or by its query', async () => {
    answer = () => ({ status: 500 })
    await expect(http.get('/api/a', { silent: true })).rejects.toThrow()
    await expect(http.get('/api/a', { params: { showNotifyError: false } })).rejects.toThrow()
    // The query switch also goes out to the server as part of the address.
    expect(sent.at(-1)!.url).toBe('/api/a?showNotifyError=false')
    expect(useDeviceStore().notifications).toEqual([])
  })

  it('carries neither body nor token', async () => {
    answer = () => ({ status: 422 })
    const failure: unknown = await http
      .post('/api/x', { password: 'secret' })
      .catch((error) => error)
    // An error's message and stack aren't enumerable; listing the property names makes
    // JSON.stringify write them too.
    expect(JSON.stringify(failure, Object.getOwnPropertyNames(failure))).not.toMatch(/secret|old/)
  })
})

it('takes null for an empty list, but no answer without content', async () => {
  // "null" is parsed to null and counts as an empty list; an empty body gives undefined, as does
  // plain text sent with success.
  const bodies = ['null', '']
  vi.stubGlobal('fetch', async () => new Response(bodies.shift()))
  expect(await http.list('/api/a')).toEqual([])
  await expect(http.list('/api/a')).rejects.toThrow('Ответил не сервер')
  vi.stubGlobal('fetch', async () => new Response('Профилактика'))
  await expect(http.ask('/api/a', {})).rejects.toThrow('Ответил не сервер')
})

it('drops answers of a former cafe, but not those to writes', async () => {
  const taken = vi.fn()
  answer = () => ({})
  void http.get('/api/cafe/1/profile').then(taken)
  void http.ask('/api/cafe/1/report', {}).then(taken)
  const write = http.post('/api/cafe/1/x')
  dropAnswers('/api/cafe/')
  await write
  // Lets the promise callbacks that are due run first; without this wait the check could pass too
  // early.
  await new Promise((resolve) => setTimeout(resolve))
  expect(taken).not.toHaveBeenCalled()
})

it('puts values into paths as single segments', () => {
  expect(apiPath`/api/cafe/${5}/x/${'a/../b?c'}`).toBe('/api/cafe/5/x/a%2F..%2Fb%3Fc')
  // An address parser would resolve the dots and so lead to another path; encoding leaves them
  // unchanged, hence the error.
  for (const value of ['', '.', '..']) expect(() => apiPath`/api/${value}`).toThrow()
})
