import type { APIRequestContext } from '@playwright/test'
import { expect, now, test } from './fixtures'

// What somebody with few rights is shown is open to him.

const cafe = '/api/cafe/1'
const tile = '/cafe/1/terminal/departament/1/tile/1'
const refusal = /Доступ к разделу запрещен|Недостаточно прав/

async function callerAs(request: APIRequestContext, name: string) {
  const data = { email: `${name}@example.com`, password: 'sandbox1' }
  const { accessToken } = await (await request.post('/api/auth/login', { data })).json()
  const headers = { Authorization: `Bearer ${accessToken}` }
  return {
    get: async (path: string) => (await request.get(cafe + path, { headers })).json(),
    post: async (path: string, data: object) =>
      expect(await request.post(cafe + path, { headers, data })).toBeOK(),
  }
}

/** Whoever has the evening off is called in. */
async function beginShift(request: APIRequestContext, name: string, userId: number) {
  const owner = await callerAs(request, 'owner')
  const crew = async () => (await owner.get('/terminal')).shift.shiftUser
  const isHis = (one: { userId: number }) => one.userId === userId
  if (!(await crew()).some(isHis)) {
    const plan = { scheduleId: 0, userId, departmentId: 1, startShift: now }
    await owner.post('/schedule/update', { ...plan, endShift: now.replace('16:', '20:') })
  }
  const { id, openShift } = (await crew()).find(isHis)
  if (!openShift) await (await callerAs(request, name)).post('/shift/user/open', { id })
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
    await enter(name, tile)
    await expect(page.getByText('Чай чёрный').first()).toBeVisible()
    const owner = await callerAs(request, 'owner')
    await owner.post('/terminal/prepay/tile', { tileId: 1 })
    await page.clock.runFor(25_000)
    await expect(page).toHaveURL(/precheck\/tile\/1/)
    await expect(page.getByText('1 330,00').first()).toBeVisible()
    // He can read and print it; to take money or the payment back is for others.
    await expect(page.getByRole('button', { name: 'Завершить оплату' })).toBeHidden()
    await expect(page.getByRole('button', { name: 'Отмена' })).toBeHidden()

    const accounts = [{ id: 1, value: 1330 }]
    const paid = { precheckReceipt: { receiptId: 1253, accounts }, billFiscal: null }
    await owner.post('/terminal/pay/receipt/start', paid)
    await page.clock.runFor(25_000)
    await expect(page).toHaveURL(/terminal(?!.*precheck)/)
    await expect(page.getByText(refusal)).toHaveCount(0)
  })
}

/** Runs in the page. The menu opens one of its groups at a time. */
async function shownLinks(): Promise<string[]> {
  const links = () => [...document.querySelectorAll<HTMLElement>('a[href^="#/"]')]
  const shown = () =>
    links().flatMap((link) => (link.getClientRects().length ? link.getAttribute('href')! : []))
  const found = shown()
  for (const group of document.querySelectorAll<HTMLElement>('.menu-item__row[aria-expanded]')) {
    group.click()
    await Promise.resolve()
    found.push(...shown())
  }
  return found
}

/** Of many records one is followed. */
const kindOf = (address: string) => address.replace(/[?].*/, '').replace(/\d+|[\da-f-]{36}/g, '…')

for (const [name, userId] of [
  ['manager', 3],
  ['hall', 4],
  ['waiter', 2],
  ['bar', 5],
  ['cook', 6],
  ['massage', 7],
] as const) {
  test(`no link that ${name} is shown ends in a refusal`, async ({
    page,
    request,
    sandbox,
    enter,
    isPhone,
  }) => {
    test.skip(isPhone, 'the same rights decide there')
    test.slow()
    await beginShift(request, name, userId)
    // A table in payment is among what he can press.
    await (await callerAs(request, 'owner')).post('/terminal/prepay/tile', { tileId: 1 })
    await enter(name, '/cafe/1/terminal')
    const departments = page.getByRole('region', { name: 'Отделы' }).getByRole('button')
    await expect(departments.first()).toBeEnabled()

    const found: string[] = []
    const add = (address: string) => {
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
    for (const address of found) {
      answeredAt = Date.now()
      await page.goto(`/${address}`)
      await expect.poll(() => Date.now() - answeredAt, { intervals: [100] }).toBeGreaterThan(400)
      if (await page.getByText(refusal).count()) refused.push(address)
      for (const link of await page.evaluate(shownLinks)) add(link)
    }
    expect(refused).toEqual([])
    const requests = await sandbox.ask<{ path: string; status: number }[]>('requests')
    expect(requests.filter(({ status }) => status === 403)).toEqual([])
    expect(found.length).toBeGreaterThan(10)
  })
}
