/*
 * Takes receipts at the till of cafe 1 from the table to the end of the payment. The result is
 * compared in up to four places: the page, the requests to `start`, the documents that reached the
 * fiscal register, and the amounts in the books as `paidWith` reads them. Usually a table is
 * opened first, `toPayment` leads to the payment page, and `pay` finds the button that ends it.
 * Phones spread the same page over tabs and end in a dialog, so `isPhone` chooses the extra
 * presses.
 */
import type { APIRequestContext, Page } from '@playwright/test'
import { expect, test } from './fixtures'

/**
 * Holds just the parts of a register document that are compared here; the real body may have more.
 */
interface Fiscal {
  body: { total: number; payments: object[]; items: { sum: number }[] }
}

const tile = (id: number) => `/cafe/1/terminal/departament/1/tile/${id}`
const start = '/api/cafe/1/terminal/pay/receipt/start'

/**
 * Needs an opened table with something to pay. It returns once the final button is visible, though
 * that button may still be disabled.
 */
async function toPayment(page: Page, isPhone: boolean) {
  if (isPhone) await page.getByRole('button', { name: 'Ещё' }).click()
  await page.getByRole('button', { name: 'Рассчитать' }).click()
  await expect(page.getByRole('button', { name: 'Завершить оплату' })).toBeVisible()
}

/** What a guest has paid with, as the books have it. */
async function paidWith(request: APIRequestContext, receiptId: number) {
  // Logging in here yields a token of its own, so the books can be read whatever page the browser
  // is on.
  const data = { email: 'owner@example.com', password: 'sandbox1' }
  const { accessToken } = await (await request.post('/api/auth/login', { data })).json()
  const headers = { Authorization: `Bearer ${accessToken}` }
  const path = `/api/cafe/1/terminal/statistics/receipt/${receiptId}`
  const { finance, depositAmount, discountPayedBonus } = await (
    await request.get(path, { headers })
  ).json()
  // Each account becomes a pair of name and amount, such as `['Касса', 663.75]`, ready to be a key
  // of the result.
  const accounts = finance.map((one: { accountName: string; payedAmount: number }) => [
    one.accountName,
    one.payedAmount,
  ])
  // An account that took nothing has no key at all. `{ deposit: 1330, bonuses: 0 }` therefore says
  // that no cash and no card were booked, and `toEqual` would notice an extra one.
  return { ...Object.fromEntries(accounts), deposit: depositAmount, bonuses: discountPayedBonus }
}

/**
 * Names match by part, which is needed because the button also carries the receipt's number and
 * sum. The locator searches anew at each use, so it stays valid across pages.
 */
const pay = (page: Page) => page.getByRole('button', { name: 'Завершить оплату' })

test('a tile is paid with a discount, a deposit and cash', async ({
  page,
  request,
  enter,
  isPhone,
  sandbox,
}) => {
  await enter('owner', tile(1))
  await toPayment(page, isPhone)

  // The first guest pays with bonuses; a discount by hand needs none.
  await page.getByRole('combobox', { name: 'Клиент' }).click()
  await page.getByRole('option', { name: 'Не выбрано' }).click()
  await page.getByRole('button', { name: '%' }).click()
  // Typed key by key, so the field goes through the unfinished «12,» on its way to 12,5.
  await page.getByLabel('Скидка:').pressSequentially('12,5')
  if (isPhone) await page.getByRole('tab', { name: 'Депозиты' }).click()
  await page.getByLabel(/^Депозит, Касса:/).fill('500')
  if (isPhone) await page.getByRole('tab', { name: 'Расчет' }).click()
  await page.getByRole('textbox', { name: 'Касса', exact: true }).fill('1000')
  // 1330 less 12.5 % is 1163.75. The deposit takes 500 of it, 663.75 is left, and 1000 in cash
  // gives 336.25 back.
  await expect(page.getByText('Сдача 336,25')).toBeVisible()

  await pay(page).click()
  if (isPhone) await page.getByRole('button', { name: 'В терминал' }).click()
  await expect(pay(page)).toBeHidden()
  // The document may reach the register after the page has gone on, hence the polling. The
  // register sees the whole 1163.75 as cash, deposit included, and its items add up to the same:
  // 280 + 428.75 + 455. A list of exactly one also rules out a second document.
  await expect
    .poll(async () => (await sandbox.ask<Fiscal[]>('documents')).map(({ body }) => body))
    .toEqual([
      expect.objectContaining({
        total: 1163.75,
        payments: [{ type: 'cash', sum: 1163.75 }],
        items: [280, 428.75, 455].map((sum) => expect.objectContaining({ sum })),
      }),
    ])
  // The books keep apart what the fiscal receipt puts together: 663.75 from the till and 500 from
  // the deposit.
  expect(await paidWith(request, 1253)).toEqual({ Касса: 663.75, deposit: 500, bonuses: 0 })
})

for (const leave of ['button', 'step back']) {
  test(`"Оплачено" leads on to the floor (${leave})`, async ({ page, enter, isPhone }) => {
    test.skip(!isPhone, 'Wide screens go on by themselves.')
    await enter('owner', '/cafe/1/terminal/departament/1/tiles')
    // The table is opened from the floor and not by its address, so the floor lies in the
    // browser's history behind the payment.
    await page.getByText('Стол 1', { exact: true }).click()
    await expect(page.getByText('Латте').first()).toBeVisible()
    await toPayment(page, isPhone)
    await pay(page).click()
    const on = page.getByRole('button', { name: 'В терминал' })
    await expect(on).toBeVisible()
    await (leave === 'button' ? on.click() : page.goBack())
    // The pattern is tied to the end, so neither a single table's address nor the payment page can
    // pass for the floor.
    await expect(page).toHaveURL(/departament\/1\/tiles$/)
    await expect(page.getByText('Стол 5', { exact: true })).toBeVisible()
  })
}

test('the guest pays by card, though a deposit would cover it all', async ({
  page,
  request,
  enter,
  isPhone,
  sandbox,
}) => {
  await enter('owner', tile(1))
  await toPayment(page, isPhone)
  // The deposit is proposed by itself and covers the full 1330, so nothing is left to pay until
  // another way is chosen.
  await expect(page.locator('dl > div', { hasText: 'К оплате:' })).toContainText('0,00')
  await expect(pay(page)).toContainText('#1253 · депозит 1 330,00')
  await page.getByRole('button', { name: 'Эквайринг' }).click()
  const bonuses = page.getByLabel(/^Списать бонусы/)
  // More than he has stays as typed, and holds the payment back.
  await bonuses.fill('5000')
  await pay(page).click()
  await expect(bonuses).toHaveValue('5000')
  // The 5000 is neither cut down to what he has nor sent; the button may be pressed, but no
  // request leaves.
  expect(await sandbox.sentTo(start)).toEqual([])
  await bonuses.fill('100')
  // The second amount replaces the first instead of adding to it: 1330 − 30 = 1300, not 1200.
  await bonuses.fill('30')
  await expect(pay(page)).toContainText('#1253 · 1 300,00')
  await pay(page).click()
  await expect
    .poll(async () => (await sandbox.ask<Fiscal[]>('documents')).map(({ body }) => body.payments))
    .toEqual([[{ type: 'electronically', sum: 1300 }]])
  // Choosing the card has put the deposit aside completely, so it is booked as 0 although it would
  // have been enough.
  expect(await paidWith(request, 1253)).toEqual({ Эквайринг: 1300, deposit: 0, bonuses: 30 })
})

test('what is paid past the register leaves the fiscal receipt, also on a phone', async ({
  page,
  request,
  enter,
  isPhone,
  sandbox,
}) => {
  const data = { email: 'owner@example.com', password: 'sandbox1' }
  const { accessToken } = await (await request.post('/api/auth/login', { data })).json()
  const massage = { receiptId: null, menuId: 130, quantity: 1, quantityInPercent: 100 }
  // The massage is put on the table through the API before the page opens, so the till finds it
  // there when it loads.
  await request.post('/api/cafe/1/terminal/menu/add', {
    headers: { Authorization: `Bearer ${accessToken}` },
    data: { ...massage, customerUid: null, tileId: 3 },
  })
  await enter('owner', tile(3))
  await toPayment(page, isPhone)
  await page.getByRole('button', { name: 'Касса ИП' }).click()
  // This account takes only positions outside the fiscal receipt, and so far the massage is still
  // in it, so the press gets an explanation first.
  await expect(page.getByText(/только позиции вне фискального чека/)).toBeVisible()
  if (isPhone) await page.getByRole('tab', { name: 'Чек' }).click()
  await page.getByText('Массаж спины').click()
  if (isPhone) await page.getByRole('tab', { name: 'Расчет' }).click()
  // Moving the massage out gives the account something to take, and its 1400 is filled in without
  // typing.
  await expect(page.getByRole('textbox', { name: 'Касса ИП' })).toHaveValue('1400')
  await pay(page).click()
  // Nothing fiscal is left on this receipt, so the payment goes out with `billFiscal` as null.
  await expect.poll(() => sandbox.sentTo(start)).toMatchObject([{ body: { billFiscal: null } }])
})

test('a corrected amount takes the place of the former one', async ({ page, enter, isPhone }) => {
  await enter('owner', tile(4))
  await toPayment(page, isPhone)
  const cash = page.getByRole('textbox', { name: 'Касса', exact: true })
  await cash.click()
  await page.keyboard.type('1000')
  // `keyboard.type`, unlike `fill`, doesn't empty the field. The click has to select what is
  // there, or the 500 would be added to the digits of 1000. With 360 to pay, 500 leaves 140 of
  // change.
  await cash.click()
  await page.keyboard.type('500')
  await expect(page.getByText('Сдача 140,00')).toBeVisible()
  // Pressing the account's button fills in exactly what is due and leaves the field ready to be
  // overtyped: 400 goes in without another click and gives 40 back.
  await page.getByRole('button', { name: 'Касса', exact: true }).click()
  await expect(cash).toHaveValue('360')
  await page.keyboard.type('400')
  await expect(page.getByText('Сдача 40,00')).toBeVisible()
})

test('what takes a payment back never lies where the next receipt is paid', async ({
  page,
  enter,
  isPhone,
}) => {
  test.skip(isPhone, 'There it hangs from the top bar.')
  await enter('owner', tile(1))
  await toPayment(page, isPhone)
  await page.getByRole('button', { name: 'Ещё' }).click()
  // The menu stays open through all the window sizes below, and this entry is measured in each of
  // them.
  const last = page.getByRole('button', { name: 'Закрыть без оплаты' })
  for (const [width, height] of [
    [1440, 900],
    [1366, 768],
    [1024, 768],
  ] as const) {
    await page.setViewportSize({ width, height })
    const [entry, button] = [await last.boundingBox(), await pay(page).boundingBox()]
    // `y` grows downwards, so the entry's lower edge must not lie below the button's upper edge.
    // Touching is allowed, overlapping isn't.
    expect(entry!.y + entry!.height).toBeLessThanOrEqual(button!.y)
  }
})

test('an open keyboard leaves the typed field in sight', async ({ page, enter, isPhone }) => {
  test.skip(!isPhone)
  await enter('owner', tile(1))
  await toPayment(page, isPhone)
  const bonuses = page.getByLabel(/^Списать бонусы/)
  await bonuses.tap()
  // Making the window lower has the effect of a keyboard taking the bottom part of the screen
  // while the field has the focus.
  await page.setViewportSize({ width: 390, height: 420 })
  await page.keyboard.type('5')
  // Covered by the buttons, it would let no finger through.
  await bonuses.click({ trial: true })
  const [field, button] = [await bonuses.boundingBox(), await pay(page).boundingBox()]
  expect(field!.y + field!.height).toBeLessThan(button!.y)
})

test('who waits for the server on the way to the payment is told so', async ({
  page,
  enter,
  sandbox,
}) => {
  await enter('owner', tile(1))
  const path = '/api/cafe/1/terminal/prepay/tile'
  // The answer is held for five seconds, so the button's text can be seen changing before the
  // payment page comes up.
  await sandbox.tell('next', { method: 'POST', path, delay: 5000 })
  const button = page.getByRole('button', { name: 'Рассчитать' })
  await button.click()
  await expect(button).toContainText('Ждём ответа сервера')
  await expect(pay(page)).toBeVisible()
})

test('a deposit whose account is taken off the till is asked for, and named', async ({
  page,
  enter,
  isPhone,
}) => {
  await enter('owner', '/cafe/1/page/settings/account/edit/1')
  await page.getByText('Отображать в POS-терминале').click()
  await page.getByRole('button', { name: 'Сохранить' }).click()
  const question = page.getByRole('dialog', { name: 'Закрыть депозиты на этом счёте?' })
  await question.getByRole('button', { name: 'Сохранить' }).click()
  // Waiting for this page makes sure the account is saved before the till is opened and reads it.
  await expect(page).toHaveURL(/settings\/finance/)
  await enter('owner', tile(1))
  await toPayment(page, isPhone)
  if (isPhone) await page.getByRole('tab', { name: 'Депозиты' }).click()
  // `\s` also matches a no-break space, which may separate the thousands. The deposit is still
  // named with its sum, along with the reason why it can't be used.
  await expect(page.getByText(/Касса, 1\s500,00.*: не принимается в оплату/)).toBeVisible()
})

test('the change stays in sight until the next payment', async ({ page, enter, isPhone }) => {
  await enter('owner', tile(4))
  await toPayment(page, isPhone)
  await page.getByRole('textbox', { name: 'Касса', exact: true }).fill('1000')
  await pay(page).click()
  // 360 is due on this table, so 1000 gives 640 back. A phone stops after this check.
  await expect(page.getByText('Сдача 640,00')).toBeVisible()
  if (isPhone) return
  await expect(page).not.toHaveURL(/precheck/)
  // The page's clock is moved on by half a minute without real waiting, so a notice on a shorter
  // timer would be gone by now.
  await page.clock.runFor(30_000)
  await expect(page.getByText('Сдача 640,00')).toBeVisible()
  await enter('owner', tile(1))
  await toPayment(page, isPhone)
  // Opening the next payment is enough to clear the old change; the new receipt needn't be paid
  // for that.
  await expect(page.getByText('Сдача')).toBeHidden()
})

test('a double press and a slow answer pay once', async ({
  page,
  request,
  enter,
  sandbox,
  isPhone,
}) => {
  await enter('owner', tile(1))
  await toPayment(page, isPhone)
  // The delay keeps the first request open when the second click of the double press arrives.
  await sandbox.tell('next', { method: 'POST', path: start, delay: 1500 })
  await pay(page).dblclick()
  await expect(page.getByText('Чек фискализирован')).toBeVisible()
  expect(await sandbox.sentTo(start)).toHaveLength(1)
  expect(await sandbox.ask('documents')).toHaveLength(1)
  // The deposit covers the 1330 once, and no account has taken anything on top.
  expect(await paidWith(request, 1253)).toEqual({ deposit: 1330, bonuses: 0 })
})

test('another till has paid the receipt meanwhile', async ({
  page,
  request,
  context,
  enter,
  sandbox,
  isPhone,
}) => {
  await enter('owner', tile(1))
  await toPayment(page, isPhone)
  const other = await context.newPage()
  await enter('manager', tile(1), other)
  // The receipt is already at the payment, so opening the table leads the second till straight
  // there, without `toPayment`.
  await expect(other).toHaveURL(/precheck/)
  await pay(other).click()
  // The other till has to be finished before this one presses, or it would be open which of them
  // comes first.
  await expect(other.getByText('Чек фискализирован')).toBeVisible()
  await pay(page).click()
  await expect(page.locator('.notice').first()).toBeVisible()
  const payments = await sandbox.sentTo(start)
  // The late till may have sent a request too; what counts is that only one was accepted.
  expect(payments.filter(({ status }) => status === 200)).toHaveLength(1)
  expect(await sandbox.ask('documents')).toHaveLength(1)
  expect(await paidWith(request, 1253)).toEqual({ deposit: 1330, bonuses: 0 })
})

test('a second press on what has led away sells nothing of the next page', async ({
  page,
  enter,
  sandbox,
  isPhone,
}) => {
  test.skip(isPhone, 'There a payment ends in a dialog.')
  // A menu without folders has a position wherever the finger is.
  await page.route(/\/cafe\/1\/terminal$/, async (route) => {
    const response = await route.fetch()
    const json = await response.json()
    // The real answer is fetched and only the folder of each position is changed, so the rest of
    // the page works with true data.
    for (const position of json.menu.menuPosition) position.parentFolderId = 1
    await route.fulfill({ response, json })
  })
  await enter('owner', '/cafe/1/terminal/departament/1/tiles')
  const position = page.getByRole('grid').getByRole('button', { name: 'Эспрессо', exact: true })
  const table = (await page.getByText('Стол 8').first().boundingBox())!
  // Both presses hit the same point: the first opens the table, the second lands on the menu that
  // has come up there. A position sold by it would show in the count at the end.
  for (let press = 0; press < 2; press++) {
    await page.mouse.click(table.x, table.y + 75)
    await expect(position).toBeVisible()
  }

  await enter('owner', tile(4))
  await toPayment(page, isPhone)
  await expect(pay(page)).toBeEnabled()
  // The place is taken down before the payment, because afterwards the button is gone and couldn't
  // be measured.
  const { x, y } = (await pay(page).boundingBox())!
  // The finger gives up waiting just as the answer comes.
  await sandbox.tell('next', { method: 'POST', path: start, delay: 1000 })
  await page.mouse.click(x + 120, y + 10)
  await expect(page).toHaveURL(/terminal\/departament\/1\/tile\/4/)
  await expect(position).toBeVisible()
  await page.mouse.click(x + 120, y + 10)
  // Elsewhere a press counts at once.
  const other = (await position.boundingBox())!
  // A different point is chosen on purpose: it shows that just the spot of the former press is
  // deaf, not the whole menu.
  await page.mouse.click(other.x + 20, other.y + 5)
  await expect(page.getByRole('article').getByText('Эспрессо')).toBeVisible()
  // One request in the whole test means that the repeated presses at the table and at the payment
  // button have sold nothing.
  await expect
    .poll(() => sandbox.sentTo('/api/cafe/1/terminal/menu/add'))
    .toMatchObject([{ body: { menuId: 105, quantity: 1 } }])
})

test('the next press at a table that a colleague has charged pays nothing', async ({
  page,
  otherPage,
  enter,
  sandbox,
  isPhone,
}) => {
  await enter('owner', tile(4))
  await expect(page.getByText('Стол 4')).toBeVisible()
  await enter('manager', tile(4), otherPage)
  await otherPage.getByRole('button', { name: 'Рассчитать' }).click()
  await expect(pay(otherPage)).toBeVisible()
  if (isPhone) await page.getByRole('tab', { name: 'Прайс' }).click()
  // Where the payment comes up, the finger is already on its way.
  await page.evaluate(() => {
    // `press` looks for the button once per frame and clicks it in the first frame that has it,
    // earlier than a test could from outside.
    const press = () => {
      const button = [...document.querySelectorAll('button')].find((one) =>
        one.textContent.includes('Завершить оплату'),
      )
      if (button) button.click()
      else requestAnimationFrame(press)
    }
    press()
  })
  // Running the page's clock lets its timers go on, so that it can notice the colleague's work and
  // bring up the payment.
  await page.clock.runFor(20_000)
  // The button has become usable, so the early press has had its chance by now and must have sent
  // nothing.
  await expect(pay(page)).toBeEnabled()
  expect(await sandbox.sentTo(start)).toEqual([])
})
