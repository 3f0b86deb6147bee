/*
 * Runs the real profile routes, stores and dialogues against a stubbed `fetch`, and checks both
 * what is sent and what the page then shows. Before each test the stores, `answers` and `calls`
 * are made anew; `open` then signs in, goes to the profile and fills `page`, which the helpers and
 * the clean-up rely on. A test steers the server by changing `answers` along the way, since the
 * stub looks a reply up only when a request arrives.
 */
import { flushPromises, mount, type VueWrapper } from '@vue/test-utils'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { createApp, h } from 'vue'
import { RouterView } from 'vue-router'
import { useDeviceStore } from '@/core/device/store'
import { displayZone } from '@/core/format/zone'
import { appRouter, createAppRouter } from '@/core/router/router'
import { useAuthStore } from '@/core/session/auth'
import { useUserStore } from '@/core/session/user'
import { readStored } from '@/core/storage'
import { createStores } from '@/core/stores'
import PortalTarget from '@/ui/portal/PortalTarget.vue'
import { profileRoutes } from './routes'

// Loaded here, the page doesn't use up the time of the first test.
import.meta.glob('./*.vue', { eager: true })

/**
 * `vi.mock` is moved above the imports, so what its factory uses has to be hoisted with it; an
 * ordinary constant wouldn't be initialised yet.
 */
const build = vi.hoisted(() => ({ isPhone: false }))
vi.mock('@/core/settings', async (original) => ({
  ...(await original<object>()),
  // A getter, so that a test can switch the build after the modules are loaded. A copied value
  // would stay `false`.
  get isPhoneBuild() {
    return build.isPhone
  },
}))

/**
 * The empty middle name matters: it leaves the trailing space in the full name "Белов Илья " that
 * the save test expects.
 */
const profile = {
  id: 1,
  firstName: 'Илья',
  lastName: 'Белов',
  middleName: '',
  email: 'waiter@example.com',
  phone: '70005550002',
  timezone: 'Europe/Moscow',
}
const zones = [
  { timezone: 'Europe/Moscow', name: 'Москва' },
  { timezone: 'Asia/Krasnoyarsk', name: 'Красноярск' },
  { timezone: 'Asia/Omsk', name: 'Омск' },
]

let page: VueWrapper
/**
 * Replies by exact path. An `Error` becomes a 422 with its message, a `Response` goes out as it
 * is, anything else is sent as JSON, and a path without an entry gets `{}`.
 */
let answers: Record<string, unknown>
let calls: { path: string; body: unknown }[]

beforeEach(() => {
  // Installing the stores on an app that is never mounted lets the tests call `useUserStore` and
  // the others outside a component.
  createApp({}).use(createStores())
  calls = []
  answers = { '/api/profile': profile, '/api/auth/timezone': zones }
  vi.stubGlobal('fetch', async (path: string, { body }: RequestInit) => {
    calls.push({ path, body })
    const answer = await answers[path]
    if (answer instanceof Error) {
      return new Response(JSON.stringify({ error: { message: answer.message } }), { status: 422 })
    }
    // The body of a `Response` can be read once, so a ready one in `answers` serves a single
    // request, while plain values get a new one each time.
    return answer instanceof Response ? answer : new Response(JSON.stringify(answer ?? {}))
  })
  // The console is silenced but still recorded: the password test goes through these calls.
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  vi.spyOn(console, 'error').mockImplementation(() => {})
})

afterEach(() => {
  page.unmount()
  build.isPhone = false
  vi.useRealTimers()
  vi.unstubAllGlobals()
  vi.restoreAllMocks()
})

async function open({ width = 1440 } = {}) {
  useDeviceStore().setWidth(width)
  useAuthStore().saveTokens({ accessToken: 'a', refreshToken: 'r', expiresIn: 1 })
  const blank = async () => ({ default: { render: () => null } })
  const router = createAppRouter([
    profileRoutes,
    { path: '/auth/login', name: 'login', component: blank, meta: { isPublic: true } },
  ])
  await router.push('/worker/profile')
  // Dialogues and popups are rendered into these targets, not into the page itself. They come
  // after the view, so a dialogue's buttons are last in document order, which `button` counts on.
  const frame = () => [
    h(RouterView),
    h(PortalTarget, { name: 'popup', multiple: true }),
    h(PortalTarget, { name: 'modalbox' }),
  ]
  // Attached to the document because a click on a submit button does nothing for a form outside
  // it.
  page = mount(frame, { attachTo: document.body, global: { plugins: [router] } })
  await vi.waitFor(() => expect(page.text()).toContain('Личные данные'))
  await flushPromises()
}

/** A dialog stands behind the page, so its button is meant where both have one. */
function button(name: string) {
  // A button without words is found by its title. Of several matches the last counts: in the
  // removal test "Удалить аккаунт" is first the page's button and then the dialogue's.
  const all = page.findAll('button')
  const found = all.filter((one) => [one.text(), one.attributes('title')].includes(name)).at(-1)
  if (!found) throw new Error(`There is no button "${name}"`)
  return found
}

/**
 * Presses one after another and lets the page settle in between, so a later name may belong to a
 * dialogue that an earlier press has opened.
 */
async function press(...names: string[]) {
  for (const name of names) {
    await button(name).trigger('click')
    await flushPromises()
  }
}

/** A button takes no second press within this time. */
const doubleClickIsOver = () => new Promise((resolve) => setTimeout(resolve, 310))

function field(label: string) {
  const box = page.findAll('.field').find((one) => one.find('.field__label').text() === label)
  // Throws when no field has the label, which is what makes `vi.waitFor` try again until a
  // dialogue has rendered it.
  return box!.get<HTMLInputElement>('input')
}

/**
 * Opens the list and filters it, but picks nothing; the caller clicks one of the options returned.
 */
async function chooseZone(search: string) {
  await page.get('[role=combobox][aria-label="Часовой пояс"]').trigger('click')
  await page.get('input[placeholder="Поиск"]').setValue(search)
  return page.findAll('[role=option]')
}

/**
 * Compares whole paths, so "/api/profile" doesn't count requests to "/api/profile/update".
 */
const sentTo = (path: string) => calls.filter((call) => call.path === path)
const notices = () => useDeviceStore().notifications.map(({ text }) => text)
const isEditing = () => page.text().includes('Сменить тему')

test.each([
  ['the button', 1440, 'сохранить'],
  ['the button of a large phone', 600, 'сохранить'],
  ["a phone's tick", 390, 'Подтвердить'],
])('%s saves names and zone, even if the reload fails', async (_, width, save) => {
  await open({ width })
  await press('редактировать')
  await field('Имя').setValue('Пётр')
  await (await chooseZone('крас'))[0]!.trigger('click')
  // Reading this answer is what breaks the next profile load: the getter swaps in the error and
  // yields `undefined`, which goes out as a successful `{}`. The save is thus accepted and only
  // the reload after it fails.
  Object.defineProperty(answers, '/api/profile/update', {
    get: () => void (answers['/api/profile'] = new Error('Сервер занят')),
  })
  // Both presses start before either request is answered, and the single body expected below shows
  // that the second one is dropped.
  await Promise.all([press(save), press(save)])

  // Compared as text, so the order of the members counts. `fullname` still has the stored first
  // name while `firstName` has the new one, because the request builds it from the user before the
  // change.
  expect(sentTo('/api/profile/update').map(({ body }) => body)).toEqual([
    JSON.stringify({
      avatar: '',
      phone: '70005550002',
      timezone: 'Asia/Krasnoyarsk',
      email: '',
      fullName: '',
      fullname: 'Белов Илья ',
      mail: 'waiter@example.com',
      firstName: 'Пётр',
      middleName: '',
      lastName: 'Белов',
    }),
  ])
  expect(notices()).toEqual(['Информация обновлена', 'Сервер занят'])
  expect(isEditing()).toBe(false)
  // The reload has failed, so the new name can only come from the fields that the save merged into
  // the stored user.
  expect(page.text()).toContain('Белов Пётр')
  expect(page.text()).toContain('Красноярск  (GMT +07:00)')
  expect(displayZone.value).toBe('Asia/Krasnoyarsk')
})

test('a refused save leaves the editor as it is, and cancelling drops what was typed', async () => {
  await open()
  answers['/api/profile/update'] = new Error('Укажите имя')
  await press('редактировать')
  await field('Имя').setValue('')
  await press('сохранить')
  expect(notices()).toEqual(['Укажите имя'])
  expect(field('Имя').element.value).toBe('')

  await press('отмена')
  expect(page.text()).toContain('Белов Илья')
  await press('редактировать')
  expect(field('Имя').element.value).toBe('Илья')
})

test('a profile that arrives late renews the editor but takes nothing typed away', async () => {
  await open()
  await press('редактировать')
  await field('Имя').setValue('Пётр')
  // The late profile differs in a field that wasn't touched, so the draft has to take the middle
  // name over and keep the typed first name.
  answers['/api/profile'] = { ...profile, middleName: 'Андреевич' }
  await useUserStore().fetchProfile()
  await flushPromises()
  expect(field('Имя').element.value).toBe('Пётр')
  expect(field('Отчество').element.value).toBe('Андреевич')
})

// The search covers offsets as well as names, ignores case, and takes ".*" as plain characters,
// not as a pattern that would match every zone.
test.each([
  ['+07:00', ['Красноярск']],
  ['(gmt', ['Москва', 'Красноярск', 'Омск']],
  ['МОСК', ['Москва']],
  ['.*', []],
])('the search "%s" finds the zones %j', async (search, names) => {
  await open()
  await press('редактировать')
  const found = await chooseZone(search)
  expect(found.map((one) => one.text().split(' ')[0])).toEqual(names)
})

async function choosePhoto() {
  const file = new File(['x'], 'me.png', { type: 'image/png' })
  const input = page.get('input[type=file]')
  // `files` accepts no plain array by assignment, so the property is redefined on the element.
  Object.defineProperty(input.element, 'files', { value: [file] })
  await input.trigger('change')
  return file
}

test('an uploaded photo survives cancelling', async () => {
  await open()
  await press('редактировать')
  const file = await choosePhoto()
  await vi.waitFor(() => expect(sentTo('/api/profile/upload-photo')).toHaveLength(1), 3000)
  expect((sentTo('/api/profile/upload-photo')[0]!.body as FormData).get('avatar')).toEqual(file)
  await flushPromises()

  // Opening the page has already loaded the profile, hence the comparison with a count taken
  // before. Cancelling must load it exactly once more to show the uploaded photo.
  const before = sentTo('/api/profile').length
  await press('отмена')
  expect(sentTo('/api/profile')).toHaveLength(before + 1)
})

test('a refused photo gives way to the one that the server has', async () => {
  // Every picture can be loaded here.
  vi.stubGlobal(
    'Image',
    class {
      onload?: () => void
      address = ''
      get src() {
        return this.address
      }
      set src(address: string) {
        this.address = address
        // Deferred, so that a handler assigned after `src` is still called.
        queueMicrotask(() => this.onload?.())
      }
    },
  )
  answers['/api/profile'] = { ...profile, avatar: '/upload/ilya.png' }
  await open()
  await press('редактировать')
  const shown = () => page.get<HTMLElement>('[role=img]').element.style.backgroundImage
  expect(shown()).toContain('ilya.png')

  answers['/api/profile/upload-photo'] = new Error('Файл слишком большой')
  await choosePhoto()
  await vi.waitFor(() => expect(notices()).toEqual(['Файл слишком большой']), 3000)
  await flushPromises()
  expect(shown()).toContain('ilya.png')
})

test('the password is changed with the repetition right, and is left nowhere', async () => {
  await open()
  await press('Сменить пароль')
  await field('Введите текущий пароль').setValue('old-secret')
  await field('Введите новый пароль').setValue('new-secret')
  await field('Повторите новый пароль').setValue('new-secre')
  expect(button('сохранить').attributes()).toHaveProperty('disabled')
  expect(page.find('.field_wrong').exists()).toBe(false)
  // Submitting the form directly goes past the disabled button and reaches the form's own check,
  // which is also what brings up the message.
  await page.get('[role=dialog] form').trigger('submit')
  expect(page.get('.field_wrong').text()).toContain('Пароли не совпадают')
  expect(sentTo('/api/profile/password-change')).toEqual([])

  answers['/api/profile/password-change'] = new Error('Неверный текущий пароль')
  await field('Повторите новый пароль').setValue('new-secret')
  await press('сохранить')
  expect(field('Введите новый пароль').element.value).toBe('new-secret')

  answers['/api/profile/password-change'] = {}
  await page.get('[role=dialog] form').trigger('submit')
  await flushPromises()
  expect(sentTo('/api/profile/password-change').at(-1)!.body).toBe(
    JSON.stringify({ currentPassword: 'old-secret', newPassword: 'new-secret' }),
  )
  expect(notices()).toEqual(['Неверный текущий пароль', 'Пароль изменен успешно'])
  // Each logged value is turned into text in two ways below, because `JSON.stringify` gives `{}`
  // for an `Error` and only `String` shows its message.
  const said = [vi.mocked(console.warn), vi.mocked(console.error)].flatMap(({ mock }) => mock.calls)
  expect(
    said
      .flat()
      .map((one) => JSON.stringify(one) + String(one))
      .join(),
  ).not.toContain('secret')
  expect(JSON.stringify(localStorage)).not.toContain('secret')
  await press('Сменить пароль')
  expect(field('Введите текущий пароль').element.value).toBe('')
})

test('the phone changes by a code of each number, and another code comes after two minutes', async () => {
  await open()
  await press('редактировать')
  // The clock is faked only once the editor is open. The countdown measures by
  // `performance.now()`, so moving the clock moves the time left.
  vi.useFakeTimers()
  await press('Сменить телефон')
  const dialog = () => page.get('[role=dialog]')
  const goOn = async () => {
    await dialog().get('form').trigger('submit')
    await flushPromises()
  }
  expect(button('Отправить код').attributes()).toHaveProperty('disabled')
  await vi.waitFor(() => field('Введите новый телефон'))
  // Ten digits, one too few, so nothing may be sent. The eleven digits below go through, and their
  // leading 8 reaches the server as 7.
  await field('Введите новый телефон').setValue('8916123456')
  await goOn()
  expect(sentTo('/api/profile/phone/start')).toEqual([])
  await field('Введите новый телефон').setValue('89161234567')
  await goOn()
  expect(dialog().text()).toContain('на +7\u00a0(000)\u00a0555\u00a000\u00a002')
  // 120 seconds less 61 leaves 00:59. Another 59 seconds bring it to zero, when a new code can be
  // asked for, and that starts again from 02:00.
  await vi.advanceTimersByTimeAsync(61_000)
  expect(dialog().get('time').text()).toBe('00:59')
  await vi.advanceTimersByTimeAsync(59_000)
  await press('Отправить код еще раз')
  expect(dialog().get('time').text()).toBe('02:00')

  answers['/api/profile/phone/confirm'] = new Error('Неверный код')
  await field('Введите код').setValue('1')
  await goOn()
  expect(notices()).toContain('Неверный код')
  // A refusal leaves the stage alone, and the code is cleared only when the stage changes. The
  // same code is therefore sent again, which gives the two equal bodies in the list below.
  expect(field('Введите код').element.value).toBe('1')
  answers['/api/profile/phone/confirm'] = {}
  await goOn()
  expect(dialog().text()).toContain('+7\u00a0(916)\u00a0123\u00a045\u00a067')
  await field('Введите код').setValue('2')
  // Set before the last step, since the profile is fetched again as soon as the number has been
  // changed.
  answers['/api/profile'] = { ...profile, phone: '79161234567' }
  await goOn()
  expect(page.find('[role=dialog]').exists()).toBe(false)
  expect(useUserStore().user!.phone).toBe('79161234567')
  const bodies = calls.flatMap(({ path, body }) => (path.includes('/phone/') ? [body] : []))
  expect(bodies).toEqual([
    '{"phone":"79161234567"}',
    '{}',
    '{"phone":"79161234567","code":"1"}',
    '{"phone":"79161234567","code":"1"}',
    '{"phone":"79161234567","code":"2"}',
  ])
})

// A 404 leaves the dialogue where it was and adds a notice, while a 429 moves it to the locked
// stage with a title of its own.
test.each([
  ['a server that knows no such change', 404, 'Не удалось сменить телефон', 'Сменить телефон'],
  ['too many wrong codes', 429, '', 'Смена телефона заблокирована'],
])('the dialogue tells of %s', async (_name, status, notice, title) => {
  await open()
  await press('редактировать', 'Сменить телефон')
  await vi.waitFor(() => field('Введите новый телефон'))
  await field('Введите новый телефон').setValue('79161234567')
  answers['/api/profile/phone/start'] = new Response('{}', { status })
  await page.get('[role=dialog] form').trigger('submit')
  await flushPromises()
  expect(notices().join()).toContain(notice)
  expect(page.get('[role=dialog]').text()).toContain(title)
})

test('language and theme are on the device before the page loads anew', async () => {
  await open()
  await press('редактировать')
  // The words beside the switch turn it, too.
  const words = page.findAll('label').find((one) => one.text() === 'Сменить тему')!
  words.element.click()
  await flushPromises()
  // The check sits inside the mock because what counts is the storage at the moment of the reload.
  // The call count below makes sure that it ran at all.
  const reload = vi.spyOn(location, 'reload').mockImplementation(() => {
    expect(readStored().device).toMatchObject({ lang: 'en', theme: 'dark' })
  })
  await page.get('[role=combobox][aria-label="Сменить язык"]').trigger('click')
  await page.findAll('[role=option]')[1]!.trigger('click')
  expect(reload).toHaveBeenCalledOnce()
  // The other tests look for Russian words, so the language is put back.
  useDeviceStore().changeLang('ru')
})

test('a refused sign-out changes nothing, an accepted one leads to the sign-in', async () => {
  await open()
  answers['/api/auth/logout'] = new Error('Сервер занят')
  await press('Выйти из аккаунта')
  expect(page.text()).toContain('Белов Илья')
  answers['/api/auth/logout'] = {}
  await doubleClickIsOver()
  await press('Выйти из аккаунта')
  expect(appRouter().currentRoute.value.name).toBe('login')
  expect(useUserStore().user).toBeNull()
})

test('only the phone build offers to remove the account, and asks first', async () => {
  await open()
  expect(page.text()).not.toContain('Удалить аккаунт')
  // `open` overwrites `page`, so the first mount has to go now; the clean-up would reach only the
  // second.
  page.unmount()

  build.isPhone = true
  await open({ width: 390 })
  await press('Удалить аккаунт', 'отмена')
  expect(sentTo('/api/profile/suicide')).toEqual([])
  await doubleClickIsOver()
  await press('Удалить аккаунт', 'Удалить аккаунт')
  expect(sentTo('/api/profile/suicide')).toHaveLength(1)
  expect(appRouter().currentRoute.value.name).toBe('login')
})
