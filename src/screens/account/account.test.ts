import { flushPromises, mount, type VueWrapper } from '@vue/test-utils'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { RouterView } from 'vue-router'
import { useDeviceStore } from '@/core/device/store'
import { appRouter, createAppRouter } from '@/core/router/router'
import { useAuthStore } from '@/core/session/auth'
import { useUserStore } from '@/core/session/user'
import { useAccountMenu } from './accountMenu'
import { accountRoutes } from './routes'

// Loaded here, the pages don't use up the time of the first test.
import.meta.glob('./*.vue', { eager: true })

const blank = { render: () => null }
let page: VueWrapper
let answers: Record<string, unknown>
let calls: string[]

const news = [
  { id: 7, active: 1, header: 'с'.repeat(19), previewText: '', date: '2027-01-01 22:30:00' },
  { id: 6, active: 1, header: 'д'.repeat(18), previewText: '', date: '2026-12-01 10:00:00' },
  { id: 5, active: 0, header: 'Начало', previewText: '', date: '2026-11-01 10:00:00' },
]
const job = (cafeId: number, ...slugs: string[]) => ({
  cafeId,
  permissions: slugs.map((slug, id) => ({ id, slug })),
})
const cafe = (id: number, type: string, rest = {}) => ({
  id,
  type,
  cafeName: `Кафе ${id}`,
  description: '',
  address: '',
  ...rest,
})

beforeEach(() => {
  calls = []
  answers = { '/api/profile': { id: 1 }, '/api/cafe': [], '/api/infopanel': { news } }
  vi.stubGlobal('fetch', async (path: string, { method, body }: RequestInit) => {
    calls.push([method, path, body].filter(Boolean).join(' '))
    const answer = answers[path]
    if (answer instanceof Error) {
      return new Response(JSON.stringify({ error: { message: answer.message } }), { status: 422 })
    }
    return new Response(JSON.stringify(answer ?? {}))
  })
  vi.spyOn(console, 'warn').mockImplementation(() => {})
})

afterEach(() => {
  page?.unmount()
  vi.unstubAllGlobals()
  vi.restoreAllMocks()
})

async function open(path: string, width = 1440) {
  useDeviceStore().setWidth(width)
  useAuthStore().saveTokens({ accessToken: 'a', refreshToken: 'r', expiresIn: 1 })
  const router = createAppRouter([
    accountRoutes,
    { path: '/worker/profile', name: 'worker-profile', component: blank },
    { path: '/cafe/:id/page/dashboard', name: 'cafe-dashboard', component: blank },
    {
      path: '/cafe/:id/terminal',
      name: 'cafe-terminal',
      component: blank,
    },
  ])
  await router.push(path)
  page = mount(RouterView, { attachTo: document.body, global: { plugins: [router] } })
  await vi.waitFor(() => expect(page.find('main > *:not(.spinner)').exists()).toBe(true))
  await flushPromises()
}

const main = () => page.get('main')
const button = (name: string) => page.findAll('button').find((one) => one.text() === name)!

test('an accepted invitation is sent once and brings the new cafe at once', async () => {
  answers['/api/infopanel'] = { invite: [{ id: 51, inviteId: 3, fio: 'Громов', email: 'g@e.com' }] }
  await open('/infopanel/notifications')
  calls = []
  answers['/api/infopanel'] = { invite: [] }
  answers['/api/profile'] = { id: 1, appointment: [job(4, 'employees_list')] }
  answers['/api/cafe'] = [cafe(4, 'hookah')]

  await Promise.all([
    button('Принять').trigger('click'),
    button('Отклонить').trigger('click'),
    button('Принять').trigger('click'),
  ])
  await flushPromises()
  expect(calls).toEqual([
    'POST /api/infopanel/invite {"id":3,"status":"accept"}',
    'GET /api/infopanel',
    'GET /api/profile',
    'GET /api/cafe',
  ])
  expect(main().text()).toContain('нету новых уведомлений')
  expect(useUserStore().user?.appointment).toHaveLength(1)

  // The way to the cafes needs no answer of the server any more.
  vi.stubGlobal('fetch', () => new Promise(() => {}))
  await appRouter().push('/cafes')
  await vi.waitFor(() => expect(main().text()).toContain('Кафе 4'))
})

test('a refused answer keeps the invitation that is still listed', async () => {
  answers['/api/infopanel'] = { invite: [{ id: 51, inviteId: 3, fio: 'Громов', email: 'g@e.com' }] }
  answers['/api/infopanel/invite'] = new Error('Вы уже работаете в этом заведении')
  await open('/infopanel/notifications')
  calls = []
  await button('Отклонить').trigger('click')
  await flushPromises()
  expect(calls).toEqual([
    'POST /api/infopanel/invite {"id":3,"status":"decline"}',
    'GET /api/infopanel',
  ])
  expect(main().text()).toContain('Громов')
  expect(button('Принять').attributes('disabled')).toBeUndefined()
})

test('a failed load leaves title and way back, and whoever asks for the panel gets the newest', async () => {
  answers['/api/infopanel'] = new Error('Сервер занят')
  await open('/infopanel/news', 390)
  expect(page.get('header').text()).toBe('Новости системы')
  expect(page.find('header [title="Назад"]').exists()).toBe(true)
  expect(main().text()).toContain('Сервер занят')
  expect(useDeviceStore().notifications).toEqual([])

  answers['/api/infopanel'] = { news }
  await button('Повторить').trigger('click')
  await vi.waitFor(() => expect(main().text()).toContain('Начало'))
  answers['/api/infopanel'] = { news, invite: [{ id: 51, inviteId: 3 }] }
  await appRouter().push('/infopanel')
  await vi.waitFor(() => expect(main().text()).toMatch(/Новости системы\s*[сд]+\s*2/))
  expect(main().text()).toContain('Приглашение на работу')
})

test('a news item marked as read stays on the list and leaves the count', async () => {
  await open('/infopanel/news', 600)
  // This width has a mark beside the date and one below the text.
  expect(page.findAll('article button')).toHaveLength(4)
  expect(main().text()).toContain('02.01.2027')
  await button('Пометить прочитанным').trigger('click')
  expect(page.findAll('article button')).toHaveLength(2)
  expect(appRouter().currentRoute.value.name).toBe('infopanel-news-list')
  await appRouter().push('/infopanel')
  await vi.waitFor(() => expect(main().text()).toMatch(/Новости системы\s*[сд]+\s*1/))
})

test.each([
  ['7', 390, `${'с'.repeat(18)}...`],
  ['7', 600, 'с'.repeat(19)],
  ['6', 390, 'д'.repeat(18)],
])('the top bar over news %s at a width of %i', async (id, width, title) => {
  await open(`/infopanel/news/detail/${id}`, width)
  expect(page.get('header').text()).toBe(title)
  expect(main().get('h2').text()).toBe(news.find((item) => String(item.id) === id)!.header)
})

test('an unknown news item leads back to the list', async () => {
  await open('/infopanel/news/detail/99')
  await vi.waitFor(() => expect(appRouter().currentRoute.value.path).toBe('/infopanel/news'))
})

test('an invitation says where the work is, and what', async () => {
  const invite = { id: 51, inviteId: 3, fio: 'Громов', email: 'g@e.com' }
  const job = { cafe: { id: 1, name: 'Туманика' }, role: { id: 4, name: 'Официант' } }
  answers['/api/infopanel'] = { invite: [{ ...invite, ...job }] }
  await open('/infopanel/notifications')
  expect(main().text()).toContain('Туманика, Официант')
})

const newcomer = { id: 1, isNewUser: true }
const waiter = { id: 1, appointment: [job(1)] }
const owner = { id: 1, canCreateNewCafe: true, isNewUser: true }

test.each([
  ['a newcomer', newcomer, [], ['Если вы владелец', 'Если вы сотрудник']],
  ['a waiter', waiter, [cafe(1, 'hookah')], ['Кафе 1']],
  ['a waiter whose cafe is gone', waiter, [], ['Если вы сотрудник']],
  ['an owner without cafes', owner, [], []],
])('the cafes page of %s', async (_, profile, cafes, expected) => {
  answers['/api/profile'] = profile
  answers['/api/cafe'] = cafes
  await open('/cafes')
  await vi.waitFor(() => expect(main().find('.spinner').exists()).toBe(false))
  const headings = main()
    .findAll('h2')
    .map((heading) => heading.text())
  expect(headings).toEqual(expected.map((text) => expect.stringContaining(text)))
})

test('whoever has just made his first cafe isn’t asked to make it', async () => {
  answers['/api/profile'] = owner
  await open('/cafes')
  await vi.waitFor(() => expect(main().text()).toContain('Создайте свою первую организацию'))
  await appRouter().push('/infopanel')
  answers['/api/cafe'] = [cafe(1, 'hookah')]
  const texts: string[] = []
  const observer = new MutationObserver(() => texts.push(page.text()))
  observer.observe(document.body, { childList: true, subtree: true })
  await appRouter().push('/cafes')
  await vi.waitFor(() => expect(main().text()).toContain('Кафе 1'))
  observer.disconnect()
  expect(texts.join()).not.toContain('Создайте свою первую организацию')
})

test('cafes stand by type and lead to back office and terminal', async () => {
  answers['/api/cafe'] = [
    cafe(1, 'hookah', { description: 'Бар', address: 'у'.repeat(51) }),
    cafe(2, 'retail', { description: 'Чай.' }),
    cafe(3, 'hookah', { description: null }),
    cafe(4, 'timeCafe'),
    cafe(5, 'retail'),
  ]
  await open('/cafes')
  await vi.waitFor(() => expect(main().findAll('.cafe-card')).toHaveLength(5))
  const links = main()
    .findAll('.cafe-card a')
    .map((link) => link.attributes('href'))
  expect(links).toEqual(
    [1, 3, 2, 5, 4].flatMap((id) => [`#/cafe/${id}/page/dashboard`, `#/cafe/${id}/terminal`]),
  )
  const texts = main()
    .findAll('.cafe-card')
    .map((card) => card.text())
  expect(texts[0]).not.toContain('Бар')
  expect(texts[0]).toMatch(/у{51}$/)
  expect(texts[2]).toContain('Чай.')
})

test('a request for verification keeps a refused number and then gives thanks', async () => {
  answers['/api/profile'] = newcomer
  answers['/api/infopanel/phone-confirm'] = new Error('Укажите телефон полностью')
  await open('/cafes')
  await vi.waitFor(() => expect(main().find('input').exists()).toBe(true))
  await main().get('form').trigger('submit')
  expect(calls).not.toContainEqual(expect.stringContaining('POST'))

  await main().get('input').setValue('+7 (000) 555 12 34')
  await main().get('form').trigger('submit')
  await flushPromises()
  expect(main().get('input').element.value).toBe('+7 (000) 555 12 34')

  answers['/api/infopanel/phone-confirm'] = {}
  await main().get('form').trigger('submit')
  await flushPromises()
  expect(calls.at(-1)).toBe('POST /api/infopanel/phone-confirm {"phone":"70005551234"}')
  expect(main().text()).toContain('с вами свяжется наш сотрудник')
})

test.each([
  ['newcomer', newcomer, ['infopanel', 'cafes']],
  ['waiter', waiter, ['infopanel', 'cafes']],
  [
    'manager',
    { appointment: [job(1), job(2, 'employees', 'employees_list')] },
    ['infopanel', 'workers-list', 'cafes'],
  ],
  ['owner without a cafe', owner, ['infopanel', 'cafes', 'entities']],
])('the menu of a %s', (_, profile, expected) => {
  useUserStore().setProfile(profile as never)
  createAppRouter([accountRoutes])
  const pages = useAccountMenu().value.flatMap((item) => (item.routeName ? [item] : item.items))
  expect(pages.map((item) => item.routeName)).toEqual(expected)
})
