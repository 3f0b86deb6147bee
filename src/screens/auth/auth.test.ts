/*
 * Drives the sign-in, registration, recovery and confirmation pages through the real auth routes,
 * with only fetch replaced. Each test sets refusals or answers by path, opens an address, fills
 * the form by position and then checks the address reached, the notices and the recorded calls.
 * The device store and the router are reached through the app's own accessors, so the tests see
 * the state that the pages change.
 */
import { flushPromises, mount, type VueWrapper } from '@vue/test-utils'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { h } from 'vue'
import { RouterView } from 'vue-router'
import { useDeviceStore } from '@/core/device/store'
import { appRouter, createAppRouter } from '@/core/router/router'
import { useAuthStore } from '@/core/session/auth'
import FrameShell from '@/ui/layout/FrameShell.vue'
import { authRoutes } from './routes'

const blank = { render: () => null }
/**
 * The profile gets the real frame, because the sign-in test also looks at the state of the menu.
 */
const framed = { render: () => h(FrameShell, { items: [] }) }
let page: VueWrapper
let calls: { path: string; body: unknown }[]
/** Refusals by path; every other call succeeds. */
let refusals: Record<string, string>
/**
 * Successful bodies by path; a path without an entry is answered with an empty object.
 */
let answers: Record<string, object>

beforeEach(() => {
  calls = []
  refusals = {}
  answers = {
    '/api/auth/login': { accessToken: 'a', refreshToken: 'r', expiresIn: 1800 },
    '/api/profile': { id: 1 },
  }
  vi.stubGlobal(
    'fetch',
    vi.fn(async (path: string, { body }: RequestInit) => {
      // A request without a body is recorded with `body: undefined`, as the profile call in the
      // sign-in test shows.
      calls.push({ path, body: body && JSON.parse(String(body)) })
      const message = refusals[path]
      if (message) return new Response(JSON.stringify({ error: { message } }), { status: 401 })
      return new Response(JSON.stringify(answers[path] ?? {}))
    }),
  )
  vi.spyOn(console, 'warn').mockImplementation(() => {})
})

// The page is attached to the document, so without unmounting it its fields would still be there
// in the next test.
afterEach(() => {
  page.unmount()
  vi.unstubAllGlobals()
  vi.restoreAllMocks()
})

/**
 * The address is pushed before mounting, so the first render already has a route to show.
 */
async function open(path: string) {
  const router = createAppRouter([
    authRoutes,
    { path: '/', redirect: { name: 'infopanel' } },
    { path: '/infopanel', name: 'infopanel', component: blank },
    { path: '/worker/profile', name: 'worker-profile', component: framed },
  ])
  await router.push(path)
  page = mount(RouterView, { attachTo: document.body, global: { plugins: [router] } })
  await flushPromises()
}

const fields = () => page.findAll<HTMLInputElement>('input:not([readonly])')
/**
 * Values go in by position, and the fields are looked up afresh for each one. Fields beyond the
 * given values keep their content, so `fill('secrets')` changes the first field alone.
 */
const fill = async (...values: string[]) => {
  for (const [index, value] of values.entries()) await fields()[index]!.setValue(value)
}
const submit = () => page.find('form').trigger('submit')
const notices = () => useDeviceStore().notifications.map(({ text }) => text)
/**
 * Polls for up to five seconds, since pages are imported on demand and flushing promises may not
 * be enough to finish a navigation.
 */
const isAt = (path: string) =>
  vi.waitFor(() => expect(appRouter().currentRoute.value.path).toBe(path), 5000)

test.each([1440, 390])('a sign-in at %i px opens the own profile and the menu', async (width) => {
  useDeviceStore().setWidth(width)
  await open('/auth/login')
  // Closed beforehand, so that an open menu at the end can only come from the sign-in.
  useDeviceStore().menuOpen = false
  await fill(' owner@example.com ', 'secret')
  // The second submit comes before the first has finished; the exact list of calls below allows a
  // single login request, with the spaces around the address gone.
  await Promise.all([submit(), submit()])
  await isAt('/worker/profile')
  await flushPromises()
  expect(useDeviceStore().menuOpen).toBe(true)
  expect(calls).toEqual([
    { path: '/api/auth/login', body: { email: 'owner@example.com', password: 'secret' } },
    { path: '/api/profile', body: undefined },
  ])
})

test('a refused sign-in says why and leaves what was typed', async () => {
  refusals['/api/auth/login'] = 'Неверный e-mail или пароль'
  await open('/auth/login')
  await fill('owner@example.com', 'wrong')
  await submit()
  await flushPromises()
  expect(page.get('[role=alert]').text()).toBe('Неверный e-mail или пароль')
  // The refusal is to stand in the form alone, not in a corner notice as well.
  expect(notices()).toEqual([])
  expect(fields().map(({ element }) => element.value)).toEqual(['owner@example.com', 'wrong'])
  expect(page.find<HTMLButtonElement>('[type=submit]').element.disabled).toBe(false)
})

test('the sign-in page goes on when another window has signed in', async () => {
  await open('/auth/login')
  // Saving tokens straight into the store plays the part of the other window; the form itself is
  // never sent.
  useAuthStore().saveTokens({ accessToken: 'a', refreshToken: 'r', expiresIn: 1800 })
  await isAt('/infopanel')
})

test('a registration asks for both consents in turn and outlives a refusal', async () => {
  await open('/auth/register')
  await submit()
  // Three of the four fields complain; the middle name is optional and is left empty below.
  expect(page.findAll('.field_wrong [role=alert]').map((one) => one.text())).toEqual(
    Array(3).fill('Обязательное поле'),
  )
  await fill('Новиков', 'Пётр', '', 'petr@example.com')
  await submit()
  await vi.waitFor(() => expect(page.find('[type=tel]').exists()).toBe(true), 5000)
  await fill('abc', 'abcd', '79160001122')

  // The first submit has no box ticked and asks for the personal data consent; the second has that
  // one ticked and asks for the user agreement. Neither may reach the server.
  await submit()
  await page.findAll('[type=checkbox]')[0]!.setValue(true)
  await submit()
  expect(notices()).toEqual([
    'Примите соглашение по обработке персональных данных',
    'Примите пользовательское соглашение',
  ])
  expect(calls).toEqual([])

  refusals['/api/auth/register'] = 'Пароли не совпадают'
  await page.findAll('[type=checkbox]')[1]!.setValue(true)
  await submit()
  await flushPromises()
  expect(fields()[0]!.element.value).toBe('abc')

  refusals = {}
  await submit()
  await isAt('/auth/register/complete')
  // Comparing the JSON text also fixes the order of the keys, which toEqual would ignore. Index 1
  // is the repeated attempt, as index 0 was the refused one.
  expect(JSON.stringify(calls[1]!.body)).toBe(
    JSON.stringify({
      lang: 'ru',
      firstName: 'Пётр',
      middleName: '',
      lastName: 'Новиков',
      email: 'petr@example.com',
      phone: '79160001122',
      password: 'abc',
      passwordConfirm: 'abcd',
    }),
  )
})

test('a new password is sent only when it was typed alike twice', async () => {
  answers['/api/auth/recovery/code'] = { status: true }
  await open('/auth/recovery/code')
  await fill('secret', 'secrets')
  await submit()
  expect(page.text()).toContain('Пароли не совпадают')
  // The one call so far is the check of the code when the page opened; the unequal passwords added
  // none.
  expect(calls).toHaveLength(1)
  await fill('secrets')
  await submit()
  await isAt('/auth/login')
  expect(calls.at(-1)).toEqual({
    path: '/api/auth/recovery/code/confirm',
    body: { password: 'secrets', passwordConfirm: 'secrets' },
  })
})

test('a dead recovery link is reported, whether the server answers or refuses', async () => {
  answers['/api/auth/recovery/old'] = { status: false }
  refusals['/api/auth/recovery/broken'] = 'Нет'
  await open('/auth/recovery/old')
  expect(notices()).toEqual([expect.stringContaining('Ссылка для восстановления недействительна')])
  useDeviceStore().notifications = []
  // Only the code in the address changes, a move for which vue-router by itself keeps the mounted
  // page, so the new code has to be noticed without a fresh mount. This time the server's own
  // message comes before the page's notice.
  await appRouter().push('/auth/recovery/broken')
  await flushPromises()
  expect(notices()).toEqual(['Нет', expect.stringContaining('недействительна')])
})

test('a confirmation that got no answer is tried again with the same link', async () => {
  // Replaces the stub for one call only. That call is rejected before anything is recorded, so the
  // single entry expected in `calls` is the second attempt.
  vi.mocked(fetch).mockRejectedValueOnce(new TypeError('Failed to fetch'))
  await open('/auth/email-confirm/code')
  await isAt('/auth/login')
  expect(notices()).toEqual([expect.stringContaining('успешно подтвержден')])
  expect(calls.map(({ path }) => path)).toEqual(['/api/auth/email-confirm/code'])
})

test('after a dead confirmation link the right one works in the same window', async () => {
  refusals['/api/auth/email-confirm/old'] = 'Ссылка недействительна'
  await open('/auth/email-confirm/old')
  expect(page.text()).toContain('Если адрес подтверждён, войдите')
  await appRouter().push('/auth/email-confirm/new')
  await isAt('/auth/login')
  expect(useDeviceStore().notifications.at(-1)).toMatchObject({
    status: 'success',
    timeout: 30_000,
  })
})
