/*
 * Works the tables of a cafe as its staff do: seats guests, sells, splits and removes lines,
 * prints tickets, and follows what other terminals change. `show` and `act` even out phones and
 * wide screens, `inList` looks in the price list and `line` among what a table has ordered. Prices
 * tie the sums together: Латте is 260 and Чай чёрный 320. Pages learn of each other by asking the
 * server at intervals, so tests move the page's clock instead of waiting.
 */
import type { APIRequestContext, Locator, Page } from '@playwright/test'
import { expect, test, type Sandbox } from './fixtures'

const terminal = '/cafe/1/terminal'
const hall = `${terminal}/departament/1`
const sell = `/api${terminal}/menu/add`

/** A phone shows the guests and the price list one at a time. */
async function show(page: Page, tab: 'Плитка' | 'Прайс', isPhone: boolean) {
  // Elsewhere both are in view at once, so there is nothing to press.
  if (isPhone) await page.getByRole('tab', { name: tab }).click()
}

/** What is done with the selection stands in a menu on phones, beside the total elsewhere. */
async function act(page: Page, name: string | RegExp, isPhone: boolean) {
  if (isPhone) await page.getByRole('button', { name: 'Ещё' }).click()
  await page.getByRole('button', { name }).first().click()
}

/**
 * Exact, as 'Чай' would otherwise match 'Чай чёрный' and 'Чай зелёный' as well. The same name can
 * stand in the price list and on the table, hence the grid here and the article in `line`.
 */
const inList = (page: Page, name: string) =>
  page.getByRole('grid').getByRole('button', { name, exact: true })
const line = (page: Page, name: string) =>
  page.getByRole('article').getByRole('button', { name, exact: true })

async function ticketsOf(sandbox: Sandbox, name: string) {
  const documents = await sandbox.ask<{ device: { id: number }; body: object }[]>('documents')
  // A ticket counts if the name appears anywhere in its body, whichever device it went to.
  return documents.filter(({ body }) => JSON.stringify(body).includes(name))
}

/** The demonstration's cafe has its bracelet reader switched off. */
async function switchReaderOn(request: APIRequestContext) {
  const login = { email: 'owner@example.com', password: 'sandbox1' }
  const { accessToken } = await (await request.post('/api/auth/login', { data: login })).json()
  const headers = { Authorization: `Bearer ${accessToken}` }
  const { cafe } = await (await request.get('/api/cafe/1/profile', { headers })).json()
  // The other settings are sent back as they were read, with the switch alone changed.
  const data = { ...cafe.cafeSettingsNfc, isActive: true }
  await request.post('/api/cafe/1/settings/nfc/update', { headers, data })
}

test('the day is opened', async ({ page, enter }) => {
  await enter('owner', '/cafe/2/terminal')
  await page.getByRole('button', { name: 'Открыть заведение' }).click()
  await expect(page.getByText(/Заведение открыто/)).toBeVisible()
  await page.getByRole('button', { name: 'Зал' }).click()
  await expect(page).toHaveURL(/departament\/\d+\/tiles/)
})

test('a free tile takes a guest and what he orders', async ({ page, enter, isPhone }) => {
  await enter('owner', `${hall}/tile/3`)
  await act(page, 'Добавить клиента', isPhone)
  await show(page, 'Прайс', isPhone)
  await inList(page, 'Напитки').click()
  await inList(page, 'Чай').click()
  await inList(page, 'Чай чёрный').click()
  if (isPhone) await page.getByRole('button', { name: 'Поиск' }).click()
  // Typed while the folder Чай is open, so the search has to reach beyond it to find Латте.
  await page.getByRole('textbox', { name: 'Поиск' }).fill('латте')
  await inList(page, 'Латте').click()
  await show(page, 'Плитка', isPhone)
  await expect(line(page, 'Чай чёрный')).toBeVisible()
  await expect(line(page, 'Латте')).toBeVisible()
  await page.reload()
  await expect(line(page, 'Чай чёрный')).toBeVisible()
  await expect(line(page, 'Латте')).toBeVisible()
  // 320 for the tea and 260 for the coffee. After the reload the sum can't come from what the page
  // had in memory.
  await expect(page.getByText('580,00 ₽').first()).toBeVisible()
})

test('after a sale the way back is free at once, and leads to the same table', async ({
  page,
  enter,
  sandbox,
  isPhone,
}) => {
  test.skip(!isPhone, 'Elsewhere notices stand beside the bar.')
  await sandbox.tell('large-floor')
  await enter('owner', `${hall}/tiles`)
  const table = page.getByRole('link', { name: 'Стол 36' })
  await table.click()
  await show(page, 'Прайс', isPhone)
  await inList(page, 'Напитки').click()
  await inList(page, 'Чай').click()
  await inList(page, 'Чай чёрный').click()
  // The notice has to be up when the way back is pressed. If it covered the button, the click
  // would wait for it and run into its short timeout.
  await expect(page.getByText('Позиция добавлена')).toBeVisible()
  // Sooner than the notice closes by itself.
  await page.getByRole('button', { name: 'Назад' }).first().click({ timeout: 1500 })
  await expect(table).toBeInViewport()
})

test('on a phone, folders of the price list begin where its positions do', async ({
  page,
  enter,
  isPhone,
}) => {
  test.skip(!isPhone, 'Elsewhere they are cards.')
  await enter('owner', `${hall}/tile/3`)
  await show(page, 'Прайс', isPhone)
  const left = async (item: Locator) => (await item.boundingBox())!.x
  const folder = await left(inList(page, 'Напитки').locator('svg'))
  await inList(page, 'Напитки').click()
  await inList(page, 'Чай').click()
  // With 0 digits the two edges may differ by less than half a pixel. The folder is measured at
  // its icon, the position at its button.
  expect(await left(inList(page, 'Чай чёрный'))).toBeCloseTo(folder, 0)
})

test('a line is split, and one part removed', async ({ page, enter, sandbox, isPhone }) => {
  await enter('owner', `${hall}/tile/1`)
  await line(page, 'Латте').click()
  await act(page, /Разбить|Разделить/, isPhone)
  // Picks what is to be parted from the line. It starts as two coffees, so one goes to a line of
  // its own.
  await page.getByRole('dialog').getByText('Латте').first().click()
  await page.getByRole('button', { name: /разделить/i }).click()
  await expect(line(page, 'Латте')).toHaveCount(2)

  await line(page, 'Латте').last().click()
  await act(page, /Удалить/, isPhone)
  await page
    .getByRole('dialog')
    .getByRole('button', { name: /удалить/i })
    .click()
  await expect(line(page, 'Латте')).toHaveCount(1)
  // Whoever makes the coffee hears of it.
  await expect.poll(() => ticketsOf(sandbox, 'Латте')).toHaveLength(1)
  await page.reload()
  // The table began at 1 330,00; one Латте less at 260 leaves 1 070,00.
  await expect(page.getByText('1 070,00 ₽').first()).toBeVisible()
  await expect(line(page, 'Латте')).toHaveCount(1)
})

test('a slow removal reaches the kitchen, though the page is loaded anew', async ({
  page,
  enter,
  sandbox,
  isPhone,
}) => {
  await enter('owner', `${hall}/tile/1`)
  const path = '/api/cafe/1/terminal/menu/delete'
  await sandbox.tell('next', { method: 'POST', path, delay: 4000 })
  await line(page, 'Латте').click()
  await act(page, /Удалить/, isPhone)
  const question = page.getByRole('dialog')
  await question.getByRole('button', { name: /удалить/i }).click()
  // The page is reloaded once the server has the request. Any sooner, the reload could cut it off
  // before it was sent.
  await expect.poll(() => sandbox.sentTo(path)).toHaveLength(1)
  await page.reload()
  // The page that asked for the removal is gone by now, so the ticket mustn't depend on its having
  // seen the answer.
  await expect.poll(() => ticketsOf(sandbox, 'Латте')).toHaveLength(1)
  await expect(line(page, 'Латте')).toHaveCount(0)
})

test('a refused sale leaves the picture true and says why', async ({
  page,
  enter,
  sandbox,
  isPhone,
}) => {
  await enter('owner', `${hall}/tile/1`)
  await sandbox.tell('next', { method: 'POST', path: sell, status: 409, message: 'Чек уже закрыт' })
  await show(page, 'Прайс', isPhone)
  await inList(page, 'Напитки').click()
  await inList(page, 'Чай').click()
  await inList(page, 'Чай зелёный').click()
  await expect(page.getByText('Чек уже закрыт')).toBeVisible()
  await show(page, 'Плитка', isPhone)
  // Awaited first, so that the missing tea below is judged on a table that has loaded.
  await expect(line(page, 'Латте')).toBeVisible()
  await expect(line(page, 'Чай зелёный')).toHaveCount(0)
})

test('two terminals see each other’s sales', async ({
  page,
  otherPage: other,
  enter,
  sandbox,
  isPhone,
}) => {
  await enter('owner', `${hall}/tile/1`)
  await enter('manager', `${hall}/tile/1`, other)
  await line(other, 'Латте').click()
  await other.getByRole('button', { name: '+1' }).last().click()
  // One more Латте on top of 1 330,00.
  await expect(other.getByText('1 590,00 ₽').first()).toBeVisible()
  // It waits a moment for more of its kind.
  await expect.poll(async () => (await sandbox.sentTo(sell)).at(-1)?.status).toBe(200)
  await show(page, 'Прайс', isPhone)
  await inList(page, 'Напитки').click()
  await inList(page, 'Чай').click()
  await inList(page, 'Чай чёрный').click()
  // 1 590,00 and a tea at 320. The sum comes out right just if this page has taken in the other's
  // coffee along with its own sale.
  await expect(page.getByText('1 910,00 ₽').first()).toBeVisible()
  await expect(async () => {
    // Moves the other terminal on to its next look at the server. Every try adds 20 seconds, so a
    // look that came too early is followed by another.
    await other.clock.runFor(20_000)
    await expect(other.getByText('1 910,00 ₽').first()).toBeVisible({ timeout: 2000 })
  }).toPass()
})

test('a bracelet leads to its wearer', async ({ page, enter, request, sandbox }) => {
  // Done before the page opens, so that it loads with the reader on.
  await switchReaderOn(request)
  await enter('owner', `${hall}/tiles`)
  await expect(page.getByText('Стол 2')).toBeVisible()
  await expect(async () => {
    // Told again on every try, since a touch may come before the page listens for it.
    await sandbox.tell('nfc', { uid: '04A1B2C301' })
    await expect(page).toHaveURL(/tile\/2/, { timeout: 1000 })
  }).toPass()
})

/** A phone has the button in its menu. */
const printButton = (page: Page) => page.getByRole('button', { name: 'Напечатать чеки в отделах' })
/**
 * Exact, or it would match the button that opens the dialog too.
 */
const print = (page: Page) => page.getByRole('button', { name: 'Напечатать', exact: true }).click()

/**
 * Needs a table that has a guest already, and ends with the orders in view, where `line` finds
 * them.
 */
async function sellTea(page: Page, isPhone: boolean) {
  await show(page, 'Прайс', isPhone)
  await inList(page, 'Напитки').click()
  await inList(page, 'Чай').click()
  await inList(page, 'Чай зелёный').click()
  await show(page, 'Плитка', isPhone)
}

/** Nothing waits for a ticket any more. */
async function expectPrinted(page: Page, isPhone: boolean) {
  // Shows that the order has loaded. Without this, and on phones without opening the menu, a
  // missing button would prove nothing.
  await expect(line(page, 'Чай зелёный')).toBeVisible()
  if (isPhone) await page.getByRole('button', { name: 'Ещё' }).click()
  await expect(printButton(page)).toHaveCount(0)
}

test('an order waits for a printer that is off and is printed once', async ({
  page,
  enter,
  sandbox,
  isPhone,
}) => {
  for (const id of [3, 4]) await sandbox.tell('device', { id, on: false })
  await enter('owner', `${hall}/tile/1`)
  await sellTea(page, isPhone)
  await act(page, 'Напечатать чеки в отделах', isPhone)
  await print(page)
  await expect(page.getByText(/: нет связи/)).toBeVisible()
  expect(await ticketsOf(sandbox, 'Чай зелёный')).toHaveLength(0)

  for (const id of [3, 4]) await sandbox.tell('device', { id, on: true })
  // Pressed in the dialog that the failed try left open; nothing is sold or chosen again.
  await print(page)
  await expect(page.getByRole('dialog')).toHaveCount(0)
  await expectPrinted(page, isPhone)
  // The try without a connection must not come out later beside this one.
  expect(await ticketsOf(sandbox, 'Чай зелёный')).toHaveLength(1)
  // Other tills don't offer it again.
  await page.reload()
  await expectPrinted(page, isPhone)
})

test('an order whose report was lost isn’t printed again after a reload', async ({
  page,
  enter,
  sandbox,
  isPhone,
}) => {
  await enter('owner', `${hall}/tile/1`)
  await sellTea(page, isPhone)
  await act(page, 'Напечатать чеки в отделах', isPhone)
  const path = '/api/cafe/1/terminal/menu/print'
  await sandbox.tell('next', { method: 'POST', path, status: 0 })
  await print(page)
  await expect(page.getByRole('dialog')).toHaveCount(0)
  await expectPrinted(page, isPhone)

  await page.reload()
  // The first report failed, the second is sent after the reload. It is the report that is
  // repeated, not the ticket, which stays at one below.
  await expect.poll(async () => (await sandbox.sentTo(path)).length).toBe(2)
  await expectPrinted(page, isPhone)
  expect(await ticketsOf(sandbox, 'Чай зелёный')).toHaveLength(1)
})

test('what was paid elsewhere isn’t told as removed, and unsent orders show before a payment', async ({
  page,
  otherPage: other,
  enter,
  sandbox,
  isPhone,
}) => {
  await enter('owner', `${hall}/tile/1`)
  await sellTea(page, isPhone)
  await line(page, 'Чай зелёный').click()
  await act(page, /Удалить/, isPhone)
  const question = page.getByRole('dialog')
  // The question is left open from here on, while the other terminal takes the payment.
  await expect(question).toContainText('Чай зелёный ×1')

  await enter('manager', `${hall}/tile/1`, other)
  await other.getByRole('button', { name: /Рассчитать/i }).click()
  await expect(other.getByText(/Не отправлено в отделы: .*Чай зелёный ×1/)).toBeVisible()
  // A table in payment leads there, but not from under a question.
  const look = page.waitForResponse(/terminal\/receipts$/)
  // Makes the page ask for the receipts, and the wait below ensures that it has been answered
  // while the question still stands.
  await page.clock.fastForward(20_000)
  await look
  await other.getByRole('button', { name: /Завершить оплату/ }).click()
  const payments = () => sandbox.sentTo('/api/cafe/1/terminal/pay/receipt/start')
  // The payment has to be accepted before the removal is confirmed, or the tea would still be on
  // the table.
  await expect.poll(async () => (await payments())[0]?.status).toBe(200)

  await question.getByRole('button', { name: /удалить/i }).click()
  await expect(page.getByText(/Уже не на столе: Чай зелёный ×1/)).toBeVisible()
})

test('a scanned code finds its position, and its Enter sells nothing', async ({
  page,
  enter,
  isPhone,
}) => {
  test.skip(isPhone, 'A phone has its camera.')
  await enter('owner', `${hall}/tile/3`)
  // The clock stands still meanwhile: no machine is too slow for a scanner's keys.
  const scan = async () => {
    // The pause is set a second ahead, as the clock runs on until the call arrives and can't be
    // stopped at a time already past.
    await page.clock.pauseAt(await page.evaluate(() => Date.now() + 1000))
    for (const key of [...'2000000000015', 'Enter']) await page.keyboard.press(key)
    await page.clock.resume()
  }
  await expect(inList(page, 'Напитки')).toBeVisible()
  await scan()
  await inList(page, 'Вода 0,5 л').click()
  await expect(line(page, 'Вода 0,5 л')).toBeVisible()
  // The press on the position may have left the focus there, where Enter would sell a second
  // bottle. The single line at 120,00 after the reload rules that out.
  await scan()
  await expect(inList(page, 'Вода 0,5 л')).toBeVisible()
  await page.reload()
  await expect(line(page, 'Вода 0,5 л')).toHaveCount(1)
  await expect(page.getByText('120,00 ₽').first()).toBeVisible()
})

test('a floor is followed while a line is chosen, which stays chosen', async ({
  page,
  context,
  enter,
  isPhone,
}) => {
  await enter('owner', `${hall}/tile/1`)
  await line(page, 'Латте').click()
  // This page shares the context and so its clock: running it below moves both pages.
  const other = await context.newPage()
  await enter('manager', `${hall}/tile/1`, other)
  await line(other, 'Чай чёрный').click()
  await act(other, /Удалить/, isPhone)
  await other
    .getByRole('dialog')
    .getByRole('button', { name: /удалить/i })
    .click()
  await expect(async () => {
    await page.clock.runFor(20_000)
    await expect(line(page, 'Чай чёрный')).toHaveCount(0, { timeout: 2000 })
  }).toPass()
  // The button names the sum of what is chosen: two coffees at 260 are 520,00, so the choice has
  // outlived the update.
  await expect(page.getByRole('button', { name: /Рассчитать · 520,00/i }).first()).toBeVisible()
})

test('a long floor is shown where it was left, with what others have done', async ({
  page,
  context,
  enter,
  sandbox,
  isPhone,
}) => {
  await sandbox.tell('large-floor')
  await enter('owner', `${hall}/tiles`)
  const tile = page.getByRole('link', { name: 'Стол 150' })
  await tile.click()
  // The screen before has a way back as well.
  await expect(page).toHaveURL(/\/tile\//)
  await page.getByRole('button', { name: 'Назад' }).click()
  // The list has to return to its old place, as a table this far down isn't in view from the top.
  await expect(tile).toBeInViewport()
  await expect(tile).toContainText('Свободна')

  const address = await tile.getAttribute('href')
  const other = await context.newPage()
  // The link begins with #, which `enter` puts in itself, so the first character is dropped.
  await enter('manager', address!.slice(1), other)
  await act(other, 'Добавить клиента', isPhone)
  await expect(other.getByRole('article').first()).toBeVisible()
  await expect(async () => {
    await page.clock.runFor(20_000)
    // A short timeout, so that a try without the news ends soon and the next one moves the clock
    // on.
    await expect(tile).not.toContainText('Свободна', { timeout: 2000 })
  }).toPass()
})
