/*
 * Runs the credential calls against a small server kept in memory, whose answers can be dropped. A
 * test sets the account with `prepare`, lists in `fates` what becomes of the coming requests, and
 * lets `press` run a deed and turn its outcome into a text. The stubbed `fetch` changes `account`
 * and `liveCodes` or throws as a broken connection does, so a request that was carried out unseen
 * can be told from one that never got there.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { changePassword, confirmEmail, finishRecovery, register } from './credentials'

const email = 'oleg@example.com'
const form = {
  firstName: 'Олег',
  middleName: '',
  lastName: 'Новиков',
  email,
  phone: '79160000000',
  password: 'first-word',
  passwordConfirm: 'first-word',
}

let account: { password: string; isConfirmed: boolean } | undefined
let liveCodes: string[]
/**
 * One entry is used up by each request other than a sign-in or a look at the recovery code; once
 * the list is empty, requests are answered normally.
 */
let fates: ('lost' | 'never arrived')[]

type Body = Record<'password' | 'currentPassword' | 'newPassword', string>

/** What the server answers, and does. */
const paths: Record<string, (body: Body) => number> = {
  '/api/auth/register'({ password }) {
    // A second registration is refused even if the first one's answer was lost, so only a sign-in
    // can show that it went through.
    if (account) return 422
    account = { password, isConfirmed: false }
    return 200
  },
  '/api/auth/login'({ password }) {
    if (account?.password !== password) return 401
    // 403 means that the password is right but the address unconfirmed, which `register` takes as
    // proof.
    return account.isConfirmed ? 200 : 403
  },
  '/api/auth/email-confirm/code'() {
    if (!liveCodes.length) return 404
    liveCodes = []
    account!.isConfirmed = true
    return 200
  },
  '/api/auth/recovery/code/confirm'({ password }) {
    if (!liveCodes.length) return 404
    liveCodes = []
    account!.password = password
    return 200
  },
  '/api/profile/password-change'({ currentPassword, newPassword }) {
    // After 'first-word' has become 'second-word', the same change sent again gets 422, while
    // 'second-word' to 'second-word' gets 200.
    if (account!.password !== currentPassword) return 422
    account!.password = newPassword
    return 200
  },
}

const passwords = { password: 'second-word', passwordConfirm: 'second-word' }
const deeds = {
  registration: () => register(form),
  'confirmation of the address': () => confirmEmail('code'),
  'new password by link': () => finishRecovery('code', passwords),
  'changed password': () => changePassword('first-word', 'second-word'),
}
type Deed = keyof typeof deeds
const all = Object.keys(deeds) as Deed[]

beforeEach(() => {
  vi.useFakeTimers()
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  liveCodes = ['code']
  fates = []
  vi.stubGlobal('fetch', async (path: string, { body }: RequestInit) => {
    if (path === '/api/auth/recovery/code') {
      return new Response(JSON.stringify({ status: liveCodes.length > 0 }))
    }
    const isLook = path.endsWith('/login')
    const fate = isLook ? undefined : fates.shift()
    if (fate === 'never arrived') throw new TypeError('Failed to fetch')
    // The handler runs before a lost answer throws: the account has changed although the caller
    // sees only a failure.
    const status = paths[path]!(JSON.parse(String(body ?? '{}')) as Body)
    if (fate) throw new TypeError('Failed to fetch')
    return new Response('{}', { status })
  })
})
afterEach(() => vi.useRealTimers())

const prepare = (deed: Deed) =>
  void (account =
    deed === 'registration' ? undefined : { password: 'first-word', isConfirmed: false })

async function press(deed: Deed): Promise<string> {
  const outcome = deeds[deed]().then(
    () => 'done',
    (failure: Error) => failure.message,
  )
  // Both handlers are attached before the clock moves, so a failure in these ten seconds is no
  // unhandled rejection.
  await vi.advanceTimersByTimeAsync(10_000)
  return outcome
}

/**
 * The confirmation of an address is left out: opened again after a lost answer, its used-up code
 * gets 404.
 */
const lookedFor = ['registration', 'new password by link', 'changed password'] as const

test.each(lookedFor)('a %s whose answer is lost is told as done', async (deed) => {
  prepare(deed)
  fates = ['lost']
  expect(await press(deed)).toBe('done')
})

test.each(lookedFor)(
  'a %s that never arrived is no success, and the next press sends it',
  async (deed) => {
    prepare(deed)
    fates = ['never arrived']
    expect(await press(deed)).toBe('Нет соединения')
    expect(await press(deed)).toBe('done')
    expect(account?.password).toBe(deed === 'registration' ? 'first-word' : 'second-word')
  },
)

test('a link that was dead before has set no password', async () => {
  prepare('new password by link')
  // The code is dead before the press, so finding it dead afterwards must not count as success.
  liveCodes = []
  fates = ['never arrived']
  expect(await press('new password by link')).toBe('Нет соединения')
})

test('no password gets onto the device', async () => {
  const write = vi.spyOn(Storage.prototype, 'setItem')
  for (const deed of all) {
    prepare(deed)
    fates = ['never arrived', 'never arrived']
    await press(deed)
  }
  // Both passwords end in '-word', so one search covers them.
  expect(JSON.stringify(write.mock.calls)).not.toContain('-word')
})
