// @vitest-environment node
import { afterAll, beforeAll, beforeEach, expect, it, vi } from 'vitest'
import { buildDemonstration } from './demonstration.ts'
import { startSandbox } from './testing.ts'

/**
 * Assigned only in beforeAll, so the it.each tables, which are read while tests are collected,
 * hold plain names and the sign-in happens inside each test.
 */
let sandbox: Awaited<ReturnType<typeof startSandbox>>
/**
 * The spy silences console.log and also records its arguments, from which the registration test
 * reads the printed link.
 */
const letters = vi.spyOn(console, 'log').mockImplementation(() => {})

beforeAll(async () => {
  sandbox = await startSandbox()
})
// Data is rebuilt for each test while the server keeps running. That is why fixed ids such as cafe
// 1 or user 9 can be written out, and why letters are counted from none.
beforeEach(() => buildDemonstration())
afterAll(() => sandbox.close())

/**
 * Takes the code of the newest letter, so call it before another one goes out. With no letters at
 * all, `at(-1)` is undefined and this throws.
 */
async function lastCode(): Promise<string> {
  const { body } = await sandbox.nobody.get('/sandbox/letters')
  return body.at(-1).code
}

// Both a missing sign-in and missing rights give 401, so only the message tells them apart. An
// unknown path is 401 for nobody but 404 for the owner: the sign-in is checked before the path.
it.each([
  ['nobody', '/api/profile', 401, 'Войдите в систему'],
  ['nobody', '/api/no/such/path', 401, 'Войдите в систему'],
  ['owner', '/api/no/such/path', 404, 'Адрес не найден'],
  ['owner', '/api/cafe/99/profile', 404, 'Заведение не найдено'],
  ['owner', '/api/cafe/3/profile', 401, 'Недостаточно прав'],
  ['waiter', '/api/cafe/1/settings/finance', 401, 'Недостаточно прав'],
])('refuses %s at %s', async (name, path, status, message) => {
  const person = name === 'nobody' ? sandbox.nobody : await sandbox.signIn(name)
  expect(await person.get(path)).toEqual({ status, body: { error: { message } } })
})

it('lets no browser keep what it answers', async () => {
  // A bare fetch, because the sandbox's own callers hand back just status and body, without
  // headers.
  const answer = await fetch(`http://${sandbox.address}/api/auth/timezone`)
  expect(answer.headers.get('cache-control')).toBe('no-store')
})

it('refuses unreadable and oversized bodies with words of its own', async () => {
  const send = (body: string) =>
    fetch(`http://${sandbox.address}/api/auth/login`, {
      method: 'POST',
      headers: { 'Content-Type': 'application/json' },
      body,
    })
  const broken = await send('{"email":')
  expect([broken.status, await broken.json()]).toEqual([
    400,
    { error: { message: 'Не удалось прочитать запрос' } },
  ])
  // This is valid JSON of 6,000,002 bytes, quotes included, so its size alone can be the reason
  // for the refusal.
  expect((await send(JSON.stringify('x'.repeat(6_000_000)))).status).toBe(413)
})

it('keeps a sign-in alive through its refresh tokens until it is ended', async () => {
  // The capitals make this login depend on addresses being compared without regard to case.
  const login = { email: 'OWNER@example.com', password: 'sandbox1' }
  const first = (await sandbox.nobody.post('/api/auth/login', login)).body
  const { refreshToken } = first

  // Expiry hits the access token alone: the old one gets 401 at once, while the refresh token
  // still works below.
  await sandbox.nobody.post('/sandbox/expire', {})
  expect((await sandbox.caller(first.accessToken).get('/api/profile')).status).toBe(401)

  // Two windows refresh with the same token.
  const windows = [
    await sandbox.nobody.post('/api/auth/refresh-token', { refreshToken }),
    await sandbox.nobody.post('/api/auth/refresh-token', { refreshToken }),
  ].map(({ body }) => sandbox.caller(body.accessToken))
  // Both must work: the second refresh may neither fail because the token was used before nor put
  // out the access token of the first.
  for (const window of windows) expect((await window.get('/api/profile')).status).toBe(200)

  // Logging out in one window ends the whole sign-in, so the other window's access token and the
  // shared refresh token die with it.
  await windows[0]?.get('/api/auth/logout')
  expect((await windows[1]?.get('/api/profile'))?.status).toBe(401)
  expect(await sandbox.nobody.post('/api/auth/refresh-token', { refreshToken })).toMatchObject({
    status: 400,
  })
})

/**
 * A registration that is accepted as it stands, even with an empty middle name, so each refusal
 * below comes from the one fault laid over it.
 */
const newcomer = {
  firstName: 'Ия',
  middleName: '',
  lastName: 'Новая',
  email: 'new@example.com',
  phone: '70005559999',
  password: 'secret-1',
  passwordConfirm: 'secret-1',
}

// The short password is given in both fields; otherwise the inequality could be what is refused.
it.each([
  ['a malformed address', { email: 'new@' }],
  ['an address in use', { email: 'Owner@Example.com' }],
  ['a short password', { password: 'abcd', passwordConfirm: 'abcd' }],
  ['unequal passwords', { passwordConfirm: 'secret-2' }],
  ['no last name', { lastName: ' ' }],
])('registers nobody with %s', async (_, fault) => {
  const { status } = await sandbox.nobody.post('/api/auth/register', { ...newcomer, ...fault })
  expect(status).toBe(422)
  // A refused registration must not have sent its letter either.
  expect((await sandbox.nobody.get('/sandbox/letters')).body).toEqual([])
})

it('lets a new person in once the address is confirmed, and again after a forgotten password', async () => {
  const { nobody } = sandbox
  const logIn = (password: string) =>
    nobody.post('/api/auth/login', { email: newcomer.email, password })

  await nobody.post('/api/auth/register', newcomer)
  // 403 means the password is right but the address unconfirmed; a wrong password gives 401, as
  // the end of this test shows.
  expect((await logIn('secret-1')).status).toBe(403)
  const confirmation = await lastCode()
  expect(letters.mock.lastCall?.[0]).toContain(`/#/auth/email-confirm/${confirmation}`)
  expect((await nobody.get(`/api/auth/email-confirm/${confirmation}`)).status).toBe(200)
  // A confirmation code works once; the second visit finds nothing.
  expect((await nobody.get(`/api/auth/email-confirm/${confirmation}`)).status).toBe(404)
  // Kept until after the password change, where this same token must have stopped working.
  const before = sandbox.caller((await logIn('secret-1')).body.accessToken)
  expect((await before.get('/api/profile')).body).toMatchObject({
    isNewUser: true,
    canCreateNewCafe: false,
    appointment: [],
  })

  // Unknown addresses get the same answer, but no letter.
  expect(await nobody.post('/api/auth/recovery', { email: 'who@example.com' })).toEqual(
    await nobody.post('/api/auth/recovery', { email: newcomer.email }),
  )
  // One confirmation and one recovery letter; a third would mean that the unknown address had been
  // written to.
  expect((await nobody.get('/sandbox/letters')).body).toHaveLength(2)
  const code = await lastCode()
  const path = `/api/auth/recovery/${code}`
  // Asking about a code doesn't use it up: it is still good for the confirm that follows, and only
  // then turns false.
  expect((await nobody.get(path)).body).toEqual({ status: true })
  const passwords = { password: 'secret-3', passwordConfirm: 'secret-3' }
  expect((await nobody.post(`${path}/confirm`, passwords)).status).toBe(200)
  expect((await nobody.get(path)).body).toEqual({ status: false })
  expect((await before.get('/api/profile')).status).toBe(401)
  expect((await logIn('secret-1')).status).toBe(401)
  expect((await logIn('secret-3')).status).toBe(200)
})

it('lets in whoever lost the letter of his registration and asks for a new password', async () => {
  const { nobody } = sandbox
  const { email } = newcomer
  await nobody.post('/api/auth/register', newcomer)
  await nobody.post('/api/auth/recovery', { email })
  const change = { password: 'secret-2', passwordConfirm: 'secret-2' }
  // The newest letter is the recovery one. The confirmation code is never used, so the 200 below
  // shows that a recovery confirms the address as well; without that, login would answer 403.
  await nobody.post(`/api/auth/recovery/${await lastCode()}/confirm`, change)
  const login = { email, password: 'secret-2' }
  expect((await nobody.post('/api/auth/login', login)).status).toBe(200)
})

it('puts out whoever came in by the former password, or holds a link for a new one', async () => {
  // Two separate sign-ins of one person: the one that changes the password survives, the other is
  // ended.
  const [here, elsewhere] = [await sandbox.signIn('owner'), await sandbox.signIn('owner')]
  await sandbox.nobody.post('/api/auth/recovery', { email: 'owner@example.com' })
  // Fetched before the password changes, since the point is that a link already sent goes dead.
  const code = await lastCode()
  const change = { currentPassword: 'sandbox1', newPassword: 'secret-4' }
  expect((await here.post('/api/profile/password-change', change)).status).toBe(200)
  expect((await here.get('/api/profile')).status).toBe(200)
  expect((await elsewhere.get('/api/profile')).status).toBe(401)
  expect((await sandbox.nobody.get(`/api/auth/recovery/${code}`)).body).toEqual({ status: false })
})

it('turns an accepted invitation into a job', async () => {
  const person = await sandbox.signIn('newcomer')
  const { invite } = (await person.get('/api/infopanel')).body
  expect(invite).toMatchObject([
    {
      id: 52,
      inviteId: 2,
      fio: 'Орлова Марина Сергеевна',
      email: 'owner@example.com',
      cafe: { name: 'Туманика' },
      role: { name: 'Официант' },
    },
  ])
  // An invitation is answered by its `inviteId`, here 2, and not by the `id` 52 that stands beside
  // it.
  const accept = (id: number) => person.post('/api/infopanel/invite', { id, status: 'accept' })
  // Invitation 1 isn't among this person's, and gets the same 404 as one already accepted.
  expect((await accept(1)).status).toBe(404)
  expect((await accept(2)).status).toBe(200)
  expect((await accept(2)).status).toBe(404)

  const profile = (await person.get('/api/profile')).body
  expect(profile).toMatchObject({
    isNewUser: false,
    groupName: 'Официант',
    appointment: [{ id: 4, cafeId: 1, departments: [{ id: 1, name: 'Зал' }], isCeo: false }],
  })
  expect(profile.appointment[0].permissions.map(({ slug }: { slug: string }) => slug)).toContain(
    'terminal_operation_price_add',
  )
  expect((await person.get('/api/cafe')).body).toMatchObject([{ id: 1, type: 'timeCafe' }])
  const { department } = (await person.get('/api/cafe/1/settings/terminal/department')).body
  // The new job must also show from the department's side, where the newcomer is user 9.
  expect(department[0].employees).toContainEqual({ userId: 9 })
})

it('lets nobody back in by an older invitation once he has been dismissed', async () => {
  const owner = await sandbox.signIn('owner')
  const people = '/api/employees/employees'
  // Invites somebody who already has an invitation waiting, so two are open at once.
  const again = { cafeId: 1, roleId: 3, departmentId: 0, email: 'Newcomer@example.com' }
  expect((await owner.post(`${people}/invite`, again)).status).toBe(200)
  const person = await sandbox.signIn('newcomer')
  const invited = async () => (await person.get('/api/infopanel')).body.invite
  const [first, second] = await invited()
  const accept = async ({ inviteId: id }: { inviteId: number }) =>
    (await person.post('/api/infopanel/invite', { id, status: 'accept' })).status
  expect(await accept(first)).toBe(200)
  // Accepting one clears both from view, but `second` is still held here and is tried after the
  // dismissal.
  expect(await invited()).toEqual([])
  expect((await owner.post(`${people}/delete`, { cafeId: 1, userId: 9 })).status).toBe(200)
  expect(await accept(second)).toBe(404)
})

it('keeps the only head of a cafe, and lets others go with their tokens and jobs', async () => {
  const owner = await sandbox.signIn('owner')
  expect((await owner.post('/api/profile/suicide')).status).toBe(422)
  const waiter = await sandbox.signIn('waiter')
  expect((await waiter.post('/api/profile/suicide')).status).toBe(200)
  expect((await waiter.get('/api/profile')).status).toBe(401)
  const { appointmentUserInCafe } = (await owner.get('/api/cafe/1/profile')).body
  // The waiter was the last with this role in cafe 1, so no entry of that group may remain.
  expect(appointmentUserInCafe).not.toContainEqual(
    expect.objectContaining({ groupName: 'Официант' }),
  )
})

it('lists requests without their secrets and plays planned faults once', async () => {
  const owner = await sandbox.signIn('owner')
  const fault = { method: 'GET', path: '/api/cafe*', status: 503, message: 'Перерыв' }
  // Planned after the sign-in and without `times`, the fault strikes the next matching request and
  // is then spent: 503 first, 200 after.
  await sandbox.nobody.post('/sandbox/next', fault)
  expect(await owner.get('/api/cafe')).toEqual({
    status: 503,
    body: { error: { message: 'Перерыв' } },
  })
  expect((await owner.get('/api/cafe')).status).toBe(200)

  const { body } = await sandbox.nobody.get('/sandbox/requests')
  // Arrays must match in length too, so exactly three requests are listed and the calls to
  // /sandbox/ paths are not among them.
  expect(body).toMatchObject([
    { path: '/api/auth/login', body: { email: 'owner@example.com', password: '***' }, status: 200 },
    { path: '/api/cafe', status: 503 },
    { path: '/api/cafe', status: 200 },
  ])
  // Searching the whole text also covers members that the pattern above doesn't name, such as
  // headers.
  expect(JSON.stringify(body)).not.toContain(owner.token)
})

it('refuses controls that a foreign page could send', async () => {
  // A string body without a stated type goes out as text/plain, which browsers let a page send to
  // another origin without asking first; JSON would need a preflight.
  const reset = await fetch(`http://${sandbox.address}/sandbox/reset`, {
    method: 'POST',
    body: 'now=',
  })
  expect(reset.status).toBe(415)
})
