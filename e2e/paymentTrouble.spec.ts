/*
 * Breaks a payment at one point after another: the server's answer, the page, the fiscal register
 * or its settings. A payment has three stages that can be told apart from outside: `start` books
 * the receipt, a document goes to the register, and `finish` follows once the outcome of printing
 * is known. The shared setup brings every test to a payment button that can be pressed. The
 * helpers then look at the booking and at the printing separately, because one can succeed without
 * the other.
 */
import type { Page, Route } from '@playwright/test'
import { expect, test, type Sandbox } from './fixtures'

// Whatever happens to a payment: it is taken once, and the cashier knows how it has ended.

interface Document {
  path: string
  body: { receiptId: number }
}

const tile = '/cafe/1/terminal/departament/1/tile/1'
const start = '/api/cafe/1/terminal/pay/receipt/start'
const finish = '/api/cafe/1/terminal/pay/receipt/finish'
const register = 1
/**
 * The last `*` stands for the register's number, so whichever register is in use gets caught.
 */
const toPrint = '**/api/fiscal/fiscal/*'
/**
 * Shown when the receipt is known to be closed but the page can't tell whether its fiscal receipt
 * was printed.
 */
const check = '#1253 · Чек уже закрыт. Проверьте фискальный чек'

const payButton = (page: Page) => page.getByRole('button', { name: 'Завершить оплату' })
const cash = (page: Page) => page.getByRole('textbox', { name: 'Касса', exact: true })

test.beforeEach(async ({ page, enter, isPhone }) => {
  await enter('owner', tile)
  if (isPhone) await page.getByRole('button', { name: 'Ещё' }).click()
  await page.getByRole('button', { name: 'Рассчитать' }).click()
  await expect(payButton(page)).toBeEnabled()
})

/** The server has booked the receipt, once, and the cashier can't pay it again. */
async function expectPaidOnce(page: Page, sandbox: Sandbox) {
  // `disabled: false` leaves room for a button that is still drawn but can't be pressed; only a
  // usable one is an error.
  const button = { name: 'Завершить оплату', disabled: false }
  await expect(page.getByRole('button', button)).toBeHidden()
  const payments = await sandbox.sentTo(start)
  // A request whose answer never got out has status 0 and counts as taken, beside the 200. A 409
  // doesn't count, so a refusal followed by a success still gives 1.
  expect(payments.filter(({ status }) => status === 200 || status === 0)).toHaveLength(1)
  const data = { email: 'owner@example.com', password: 'sandbox1' }
  const { accessToken } = await (await page.request.post('/api/auth/login', { data })).json()
  const headers = { Authorization: `Bearer ${accessToken}` }
  const path = '/api/cafe/1/terminal/statistics/receipt/1253'
  const { receiptClosedAt } = await (await page.request.get(path, { headers })).json()
  expect(receiptClosedAt).toBeTruthy()
}

async function printed(sandbox: Sandbox): Promise<string[]> {
  const documents = await sandbox.ask<Document[]>('documents')
  // Gives lines such as `/api/fiscal/fiscal/1 1253`: the path names the register, the number after
  // it the receipt.
  return documents.map(({ path, body }) => `${path} ${body.receiptId}`)
}

/** The other end does its work, and its answer gets lost. */
async function loseAnswer(route: Route) {
  // The request has to reach its target before the abort. Aborting alone would lose the request as
  // well, and nothing would have been done.
  await route.fetch()
  await route.abort()
}

test('the page is loaded anew while the payment is booked', async ({ page, sandbox }) => {
  await sandbox.tell('next', { method: 'POST', path: start, delay: 2000 })
  await payButton(page).click()
  // Reloading is only of interest once the server has the request; any earlier, there might be no
  // payment to find.
  await expect.poll(() => sandbox.sentTo(start)).toHaveLength(1)
  await page.reload()
  await expect(page.getByText(check)).toBeVisible()
  await expectPaidOnce(page, sandbox)
  // It has to be read, so it neither closes by itself nor goes with the page.
  await page.reload()
  await page.clock.runFor(10_000)
  await expect(page.getByText(check)).toBeVisible()
  await page.getByTitle('Закрыть').first().click()
  await expect(page.getByText(check)).toBeHidden()
})

test('another cafe is opened while the payment is booked', async ({ page, sandbox }) => {
  await sandbox.tell('next', { method: 'POST', path: start, delay: 2000 })
  await payButton(page).click()
  await expect.poll(() => sandbox.sentTo(start)).toHaveLength(1)
  // Only the part after `#` changes, so the document and its scripts live on. That is how printing
  // and `finish` still happen here, unlike after a reload.
  await page.evaluate(() => (location.hash = '#/cafe/2/terminal'))
  await expect(page.getByText('Чек фискализирован')).toBeVisible()
  expect(await printed(sandbox)).toEqual(['/api/fiscal/fiscal/1 1253'])
  await expect.poll(() => sandbox.sentTo(finish)).toMatchObject([{ status: 200 }])
})

test('the answer to the payment is lost', async ({ page, sandbox }) => {
  await page.route(`**${start}`, loseAnswer)
  await payButton(page).click()
  await expect(page.getByText(check)).toBeVisible()
  await expectPaidOnce(page, sandbox)
})

test('the server refuses, and takes the next attempt', async ({ page, sandbox, isPhone }) => {
  const message = 'Сервер занят'
  // The delay leaves time to try typing while the payment is still unanswered.
  await sandbox.tell('next', { method: 'POST', path: start, status: 409, message, delay: 1000 })
  await cash(page).fill('2000')
  await payButton(page).click()
  // What is on screen is what was sent: until the answer nobody can type.
  await cash(page).focus()
  await page.keyboard.type('5')
  await expect(page.getByText(message)).toBeVisible()
  // A 5 that got through would change the value. The optional space allows for the thousands being
  // set apart.
  await expect(cash(page)).toHaveValue(/^2\s?000$/)
  await payButton(page).click()
  await expect(page.getByText('Чек фискализирован')).toBeVisible()
  if (isPhone) await page.getByRole('button', { name: 'В терминал' }).click()
  await expectPaidOnce(page, sandbox)
  // Of the two attempts only the accepted one has led to a document.
  expect(await printed(sandbox)).toHaveLength(1)
})

test('the register is off, and back on', async ({ page, sandbox, isPhone, enter }) => {
  await sandbox.tell('device', { id: register, on: false })
  // The reload makes the page find the register switched off from the start, so the warning comes
  // before any payment.
  await page.reload()
  await expect(page.getByText(/^Нет соединения с фискальным ккм/)).toBeVisible()
  await sandbox.tell('device', { id: register, on: true })
  // Nothing is reloaded after the register is back: the payment must not rely on the state seen
  // earlier.
  await payButton(page).click()
  await expect(page.getByText('Чек фискализирован')).toBeVisible()
  expect(await printed(sandbox)).toEqual(['/api/fiscal/fiscal/1 1253'])
  await expectPaidOnce(page, sandbox)

  await enter('owner', tile.replace('tile/1', 'tile/6'))
  await expect(payButton(page)).toBeEnabled()
  // This time the register goes off only after the page was ready to pay. The message carries the
  // number 1256, as the cashier may be elsewhere by then.
  await sandbox.tell('device', { id: register, on: false })
  await payButton(page).click()
  await expect(page.getByText(/^#1256 · Нет соединения с фискальным ккм/)).toBeVisible()
  if (isPhone) await page.getByRole('button', { name: 'В терминал' }).click()
  await expect(payButton(page)).toBeHidden()
})

test('the register is slow', async ({ page, sandbox, isPhone }) => {
  let answer = () => {}
  // The function given to `Promise` runs at once, so `answer` already releases the held requests
  // when the next line starts. Until it is called, everything for registers and printers waits.
  const isReady = new Promise<void>((resolve) => (answer = resolve))
  await page.route(/\/api\/(fiscal\/fiscal|printer)\//, (route) =>
    isReady.then(() => route.continue()),
  )
  // Loading anew after the route is set holds back the page's own questions to the devices too,
  // not just the printing.
  await page.reload()
  await payButton(page).click()
  // Nobody waits for it.
  if (isPhone) await page.getByRole('button', { name: 'В терминал' }).click()
  // The receipt is booked and the button gone while the register is still silent; only `answer()`
  // lets the document through.
  await expectPaidOnce(page, sandbox)
  answer()
  await expect(page.getByText('Чек фискализирован')).toBeVisible()
  expect(await printed(sandbox)).toHaveLength(1)
})

test('nobody knows whether the fiscal receipt came out', async ({ page, sandbox }) => {
  await page.route(toPrint, loseAnswer)
  await payButton(page).click()
  await expect(page.getByText('#1253 · Проверьте фискальный чек')).toBeVisible()
  await expectPaidOnce(page, sandbox)
  expect(await printed(sandbox)).toHaveLength(1)
  // The document did come out, but the page can't know that, so it must not report a result.
  expect(await sandbox.sentTo(finish)).toEqual([])
})

test('the change and a missing fiscal receipt are both in sight', async ({
  page,
  sandbox,
  isPhone,
}) => {
  await sandbox.tell('device', { id: register, refuse: 'Нет бумаги' })
  await sandbox.tell('habits', { printRefusals: 'text' })
  await cash(page).fill('2000')
  await payButton(page).click()
  const news = page.getByText(/^#1253 · .*Нет бумаги/)
  // Under the page that says "Оплачено" it couldn't be pressed.
  await news.click({ trial: true })
  // Phones show the change alone; wide screens add the number of the receipt it belongs to.
  await expect(page.getByText(isPhone ? /^Сдача/ : /^Сдача .* · Чек #1253$/)).toBeInViewport()
  // Ten minutes pass on the page's clock. The news about the missing paper must outlast them,
  // whereas the change doesn't on a wide screen.
  await page.clock.runFor(10 * 60_000)
  await expect(news).toBeInViewport()
  // Once it is counted out, it no longer keeps the till from taking a new release.
  if (!isPhone) await expect(page.getByText(/^Сдача/)).toBeHidden()
})

test('the page is loaded anew while the register prints', async ({ page, sandbox }) => {
  // The handler neither continues nor aborts, so the request hangs and the register seems to print
  // forever.
  await page.route(toPrint, () => {})
  // Waiting starts before the press, or the request could be over before anyone listens for it.
  const isPrinting = page.waitForRequest(toPrint)
  await payButton(page).click()
  await isPrinting
  await page.reload()
  await expect(page.getByText(check)).toBeVisible()
  expect(await sandbox.sentTo(finish)).toEqual([])
})

test('another window has set up another register for this till', async ({
  page,
  context,
  sandbox,
}) => {
  // A page of the same context shares `localStorage` with the first one, so what is written here
  // is what the till finds.
  const second = await context.newPage()
  await second.goto('/#/worker/profile')
  await second.evaluate(async () => {
    const stored = JSON.parse(localStorage.getItem('vuex')!)
    const headers = { Authorization: `Bearer ${stored.auth.token}` }
    const { settingsKkm } = await (await fetch('/api/cafe/1/terminal', { headers })).json()
    const shared = settingsKkm.find((one: { legalEntityId: number }) => one.legalEntityId === 1)
    // A register stored locally takes the place of the shared one for the same legal entity; only
    // its number differs, 5 instead of the shared one's.
    stored.cafe = { ...stored.cafe, entityPrintersLocal: [{ ...shared, kkmFiscalId: 5 }] }
    localStorage.setItem('vuex', JSON.stringify(stored))
  })
  // The first window isn't reloaded, so it has to take up the new register by itself. The document
  // going to 5 proves that it did.
  await payButton(page).click()
  await expect(page.getByText('Чек фискализирован')).toBeVisible()
  expect(await printed(sandbox)).toEqual(['/api/fiscal/fiscal/5 1253'])
  await expectPaidOnce(page, sandbox)
})

test('every way to pay is in sight on a small till', async ({ page, isPhone }) => {
  test.skip(isPhone)
  for (const [width, height] of [
    [1366, 768],
    [1366, 650],
    [1024, 768],
  ] as const) {
    await page.setViewportSize({ width, height })
    for (const name of ['Касса', 'Эквайринг']) {
      // With `ratio: 1` the whole field must be inside the window; without it a visible edge would
      // be enough. `exact` keeps «Касса» from matching longer account names.
      await expect(page.getByRole('textbox', { name, exact: true })).toBeInViewport({ ratio: 1 })
    }
  }
})
