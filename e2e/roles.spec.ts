/*
 * Checks that people with limited rights never run into a refusal from what the page offers them.
 * The helpers prepare the state by direct requests: `callerAs` signs somebody in, `beginShift`
 * puts a person on shift, and `makeHostess` cuts down the role of the waiters. The tests then open
 * the page as that person, mostly while the owner acts beside him through requests. The last group
 * walks through the links a person is shown and gathers those that end in a refusal.
 */
import type { APIRequestContext } from '@playwright/test'
import { expect, now, test } from './fixtures'

// What somebody with few rights is shown is open to him.

const cafe = '/api/cafe/1'
const tile = '/cafe/1/terminal/departament/1/tile/1'
const refusal = /Доступ к разделу запрещен|Недостаточно прав/

/** Whoever receives the guests sees the floor and books its tables, but doesn't work on it. */
const hostess = [
  'terminal',
  'terminal_booking_view',
  'terminal_booking_update',
  'terminal_tab_clients_view',
]

/**
 * Signs in anew on each call and binds the token and the base path `at` to both functions. `post`
 * fails the test at once when the answer isn't a success, so a broken preparation doesn't show up
 * later as a puzzling page. `get` just returns the parsed body.
 */
async function callerAs(request: APIRequestContext, name: string, at = cafe) {
  const data = { email: `${name}@example.com`, password: 'sandbox1' }
  const { accessToken } = await (await request.post('/api/auth/login', { data })).json()
  const headers = { Authorization: `Bearer ${accessToken}` }
  return {
    get: async (path: string) => (await request.get(at + path, { headers })).json(),
    post: async (path: string, data: object) =>
      expect(await request.post(at + path, { headers, data })).toBeOK(),
  }
}

/** Whoever has the evening off is called in. */
async function beginShift(request: APIRequestContext, name: string, userId: number) {
  const owner = await callerAs(request, 'owner')
  // Asks the server on each call. The second reading below depends on that, since it has to find
  // the entry that the update has just made.
  const crew = async () => (await owner.get('/terminal')).shift.shiftUser
  const isHis = (one: { userId: number }) => one.userId === userId
  if (!(await crew()).some(isHis)) {
    const plan = { scheduleId: 0, userId, departmentId: 1, startShift: now }
    // The shift lasts four hours, from 16 to 20. This relies on `now` lying in the hour of 16:
    // with another hour nothing would be replaced, and the shift would end as it starts.
    await owner.post('/schedule/update', { ...plan, endShift: now.replace('16:', '20:') })
  }
  const { id, openShift } = (await crew()).find(isHis)
  // The owner only plans the shift; the person opens it with his own sign-in. One that is open
  // already is left alone.
  if (!openShift) await (await callerAs(request, name)).post('/shift/user/open', { id })
}

/** The waiters become such people. */
async function makeHostess(request: APIRequestContext) {
  const owner = await callerAs(request, 'owner', '/api/employees/cafe/1/roles')
  const { roles, permissions } = await owner.get('')
  const role = roles.find(({ name }: { name: string }) => name === 'Официант')
  const isHers = ({ slug }: { slug: string }) => hostess.includes(slug)
  // The rest of the role is sent back as it was. Only the permissions are replaced, by the full
  // records whose slug is in `hostess`. Everybody with this role is affected, so it has to run
  // before the page is opened.
  await owner.post('/update', { ...role, permissions: permissions.filter(isHers) })
}

for (const [name, userId] of [
  ['waiter', 2],
  ['cook', 6],
  ['massage', 7],
] as const) {
  test(`a colleague takes the payment of the table that ${name} has open`, async ({
    page,
    request,
    enter,
  }) => {
    await beginShift(request, name, userId)
    // The table is opened before the payment begins, so the page has to notice by itself that
    // somebody else has started it.
    await enter(name, tile)
    await expect(page.getByText('Чай чёрный').first()).toBeVisible()
    const owner = await callerAs(request, 'owner')
    await owner.post('/terminal/prepay/tile', { tileId: 1 })
    // Moves the page's clock on by 25 seconds, so that its timers fire without a real wait.
    await page.clock.runFor(25_000)
    await expect(page).toHaveURL(/precheck\/tile\/1/)
    await expect(page.getByText('1 330,00').first()).toBeVisible()
    // He can read and print it; to take money or the payment back is for others.
    await expect(page.getByRole('button', { name: 'Завершить оплату' })).toBeHidden()
    await expect(page.getByRole('button', { name: 'Отмена' })).toBeHidden()

    // The amount equals the 1 330,00 on the bill, so the table is paid in full and the page has to
    // leave the bill.
    const accounts = [{ id: 1, value: 1330 }]
    const paid = { precheckReceipt: { receiptId: 1253, accounts }, billFiscal: null }
    await owner.post('/terminal/pay/receipt/start', paid)
    await page.clock.runFor(25_000)
    // Matches an address with `terminal` in it that has no `precheck` anywhere after it, so
    // staying on the bill fails.
    await expect(page).toHaveURL(/terminal(?!.*precheck)/)
    await expect(page.getByText(refusal)).toHaveCount(0)
  })
}

/** Runs in the page. The menu opens one of its groups at a time. */
async function shownLinks(): Promise<string[]> {
  // The function is sent to the browser as text and can't use anything from outside its body.
  // Hidden links have no client rects and are left out.
  const links = () => [...document.querySelectorAll<HTMLElement>('a[href^="#/"]')]
  const shown = () =>
    links().flatMap((link) => (link.getClientRects().length ? link.getAttribute('href')! : []))
  const found = shown()
  for (const group of document.querySelectorAll<HTMLElement>('.menu-item__row[aria-expanded]')) {
    group.click()
    // Lets the update that the click has queued run first, so that the links of the opened group
    // are drawn when they are collected.
    await Promise.resolve()
    found.push(...shown())
  }
  return found
}

/** Of many records one is followed. */
const kindOf = (address: string) => address.replace(/[?].*/, '').replace(/\d+|[\da-f-]{36}/g, '…')

test('a hostess looks at confirmed bookings, and changes those that wait', async ({
  page,
  request,
  enter,
  isPhone,
}) => {
  // The rights have to be cut before the sign-in on the page, which then starts with the new ones.
  await makeHostess(request)
  await beginShift(request, 'waiter', 2)
  await enter('waiter', '/cafe/1/terminal/departament/1/tiles?tab=booking')
  const open = (name: string) =>
    page.locator('.booking', { hasText: name }).locator('.booking__time').click()
  const save = page.getByRole('button', { name: 'сохранить' })
  // To seat them is for those who work on the floor.
  await open('Румянцева')
  await expect(save).toBeVisible()
  await page.getByRole('button', { name: 'Назад' }).click()

  await open('Игорь')
  // She may not confirm the booking, but she can still change and save its data.
  await expect(page.getByRole('button', { name: 'Подтвердить' })).toBeHidden()
  await page.getByLabel('Имя клиента*').fill('Игорь Белый')
  await save.click()
  await expect(page.locator('.booking', { hasText: 'Игорь Белый' })).toBeVisible()
  if (!isPhone) await expect(page.getByRole('link', { name: /Стол 1/ })).toHaveCount(0)
})

for (const [who, userId] of [
  ['manager', 3],
  ['hall', 4],
  ['waiter', 2],
  ['bar', 5],
  ['cook', 6],
  ['massage', 7],
  ['hostess', 2],
] as const) {
  test(`no link that ${who} is shown ends in a refusal`, async ({
    page,
    request,
    sandbox,
    enter,
    isPhone,
  }) => {
    test.skip(isPhone, 'the same rights decide there')
    test.slow()
    // The hostess has no account of her own: she is the waiter, user 2, with fewer rights.
    const name = who === 'hostess' ? 'waiter' : who
    if (who === 'hostess') await makeHostess(request)
    await beginShift(request, name, userId)
    // A table in payment is among what he can press.
    await (await callerAs(request, 'owner')).post('/terminal/prepay/tile', { tileId: 1 })
    await enter(name, '/cafe/1/terminal')
    const departments = page.getByRole('region', { name: 'Отделы' }).getByRole('button')
    // `count()` doesn't wait. Without this line the loop could find no departments yet and end at
    // once.
    await expect(departments.first()).toBeEnabled()

    const found: string[] = []
    const add = (address: string) => {
      // Keeps the first address of each kind: `#/cafe/1/page/menu/position/edit/127` and the same
      // with 128 both become `#/cafe/…/page/menu/position/edit/…`, so the second is dropped.
      if (!found.some((one) => kindOf(one) === kindOf(address))) found.push(address)
    }
    for (let index = 0; index < (await departments.count()); index++) {
      await departments.nth(index).click()
      await expect(page).toHaveURL(/departament/)
      add(new URL(page.url()).hash)
      await page.goBack()
    }
    add('#/worker/profile')
    const refused: string[] = []
    let answeredAt = 0
    page.on('response', () => (answeredAt = Date.now()))
    // `add` appends to this array while the loop runs over it, so links found on one page are
    // visited later in the same loop. It ends because each kind of address gets in only once.
    for (const address of found) {
      answeredAt = Date.now()
      await page.goto(`/${address}`)
      // A page counts as settled when no response has come for more than 400 ms. The time is reset
      // before each visit, so that a page without requests gets its wait as well.
      await expect.poll(() => Date.now() - answeredAt, { intervals: [100] }).toBeGreaterThan(400)
      if (await page.getByText(refusal).count()) refused.push(address)
      for (const link of await page.evaluate(shownLinks)) add(link)
    }
    expect(refused).toEqual([])
    const requests = await sandbox.ask<{ path: string; status: number }[]>('requests')
    // Finds refused requests too whose failure the page doesn't show in words.
    expect(requests.filter(({ status }) => status === 401 || status === 403)).toEqual([])
    // A walk that found hardly any links would pass the checks above without having tested much.
    expect(found.length).toBeGreaterThan(10)
  })
}
