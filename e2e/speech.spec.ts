/*
 * Plays two long working days, one at the till and one in the office, against a server that
 * answers in different wording. The wording is switched on before anybody signs in, so the whole
 * story goes through it. The steps are not independent: each test keeps one page and one server
 * state, and what a step sells, prints or opens is what later steps count on. Small helpers hide
 * the repeated searches for buttons, rows and fields.
 */
import type { Locator, Page } from '@playwright/test'
import { expect, test } from './fixtures'

// Another server may say the same in other words: "1.00" for 1, "0" for no, null for nothing, and a
// refusal without JSON. Whoever works with it sees no difference.

interface Printed {
  /**
   * Both parts are optional because one list holds two kinds of documents: tickets for a
   * department with what was sold, and register receipts with the payments.
   */
  body: { payments?: object[]; selling?: { name: string; quantity: string }[] }
}

const terminal = '/api/cafe/1/terminal'

test('an evening at the till, with a server that words things its own way', async ({
  page,
  signIn,
  sandbox,
  isPhone,
}) => {
  await sandbox.tell('speech')
  await sandbox.tell('habits', { none: 'null', sales: 'pieces' })
  const press = (name: string | RegExp) => page.getByRole('button', { name }).first().click()
  const show = (tab: string) => page.getByRole('tab', { name: tab }).click()
  // The name of a dish stands both in the price list and in the guest's receipt. `sell` looks in
  // the grid and `line` in the article, so neither finds the other's button.
  const sell = (name: string) =>
    page.getByRole('grid').getByRole('button', { name, exact: true }).click()
  const line = (name: string) =>
    page.getByRole('article').getByRole('button', { name, exact: true })
  // Returns what has been printed since the start, so later steps have to reckon with the
  // documents of earlier ones.
  const printed = () => sandbox.ask<Printed[]>('documents')

  await test.step('a booking from the app is announced', async () => {
    await signIn('manager')
    await page.goto('/#/cafe/1/terminal/departament/1/tiles?tab=booking')
    const booking = { cafeId: 1, name: 'Тимур', phone: '79005550001', tileId: 5 }
    const times = { reservationDate: '2027-03-05 16:30', endDate: '2027-03-05 18:00' }
    // The channel connects in its own time.
    await expect(async () => {
      await sandbox.tell('booking', { ...booking, ...times })
      await expect(page.getByText('Тимур').first()).toBeVisible({ timeout: 1000 })
    }).toPass()
  })

  await test.step('a guest with a discount sits down', async () => {
    await page.goto('/#/cafe/1/terminal/departament/1/tile/3')
    await show('Клиенты')
    await page.getByRole('button', { name: 'Климова Ольга Игоревна', exact: true }).click()
    // On phones the price list, the clients and the receipt are separate tabs, so the receipt must
    // be brought up before it can be checked.
    if (isPhone) await show('Плитка')
    await expect(page.getByRole('article').filter({ hasText: 'Климова' })).toBeVisible()
  })

  await test.step('of two coffees one is refused, and named while the other is sold', async () => {
    // The sign-in is renewed on the way.
    await sandbox.tell('expire')
    await show('Прайс')
    await sell('Напитки')
    await sell('Кофе')
    const refusal = { status: 422, message: 'Кофемашина на чистке' }
    // The refusal meets the first addition, the latte. The cappuccino is pressed right after it
    // and must go through on its own.
    await sandbox.tell('next', { method: 'POST', path: `${terminal}/menu/add`, ...refusal })
    await sell('Латте')
    await sell('Капучино')
    await expect(page.getByText(/Не продано: Латте.*Кофемашина на чистке/)).toBeVisible()
    if (isPhone) await show('Плитка')
    await expect(line('Капучино')).toBeVisible()
    await expect(line('Латте')).toHaveCount(0)
  })

  await test.step('the bar is told of it once, though its printer was out of paper', async () => {
    await sandbox.tell('device', { id: 3, refuse: 'Нет бумаги' })
    if (isPhone) await press('Ещё')
    await press('Напечатать чеки в отделах')
    const print = page.getByRole('button', { name: 'Напечатать', exact: true })
    // The refused attempt leaves the dialog open, so the same button is pressed again once the
    // printer works.
    await print.click()
    await expect(page.getByText(/Нет бумаги/)).toBeVisible()
    await sandbox.tell('device', { id: 3, refuse: '' })
    await print.click()
    await expect(page.getByRole('dialog')).toHaveCount(0)
    // Exactly one document with one line: the failed attempt isn't printed a second time, and the
    // refused latte isn't on it.
    expect((await printed()).map(({ body }) => body.selling)).toEqual([
      [expect.objectContaining({ name: 'Капучино', quantity: '1' })],
    ])
  })

  await test.step('he pays what his programme asks for, and the register prints it', async () => {
    // The sign-in expires again just before the payment, which must neither fail nor be taken
    // twice because of the renewal.
    await sandbox.tell('expire')
    if (isPhone) await press('Ещё')
    await press('Рассчитать')
    const pay = page.getByRole('button', { name: 'Завершить оплату' })
    await expect(pay).toContainText('216,00')
    await pay.click()
    if (isPhone) await press('В терминал')
    await expect(pay).toBeHidden()
    // `slice(1)` passes over the ticket for the bar. What remains must be a single receipt with a
    // single payment of 216, and it is polled for because it may be printed after the button has
    // gone.
    await expect
      .poll(async () => (await printed()).slice(1).map(({ body }) => body.payments))
      .toEqual([[{ type: 'electronically', sum: 216 }]])
  })
})

test('a morning in the office, with a server that words things its own way', async ({
  page,
  enter,
  sandbox,
}) => {
  await sandbox.tell('speech')
  // Searches the whole page unless a narrower place is given; the dialog is passed where its
  // button could be confused with one behind it.
  const press = (name: string | RegExp, within: Page | Locator = page) =>
    within.getByRole('button', { name }).first().click()
  const row = (name: RegExp) => page.getByRole('row', { name })
  const dialog = page.getByRole('dialog')
  // The field's name must match exactly, while the option is found by a pattern and the first
  // match is taken.
  async function choose(field: string, option: RegExp) {
    await page.getByRole('combobox', { name: field, exact: true }).click()
    await page.getByRole('option', { name: option }).first().click()
  }

  await test.step('a shop opens, where nobody has ever been', async () => {
    await enter('owner', '/cafe/2/terminal')
    await press('Открыть заведение')
    await expect(page.getByText(/Заведение открыто/)).toBeVisible()
    await press(/^Зал$/)
    await expect(page.getByText('Стол 4')).toBeVisible()
  })

  await test.step('its first shift is planned', async () => {
    await page.goto('/#/cafe/2/page/schedule')
    await press('Новая смена: Зимина Ольга, 05.03')
    await dialog.getByLabel('с', { exact: true }).fill('12:00')
    await dialog.getByLabel('по', { exact: true }).fill('20:00')
    await press('Сохранить', dialog)
    await expect(page.getByRole('button', { name: /12:00 - 20:00/ })).toBeVisible()
  })

  await test.step('a tea costs more from today on', async () => {
    await page.goto('/#/cafe/2/page/menu/position/edit/137')
    await press('Редактировать')
    await page.getByRole('tab', { name: 'Цена' }).click()
    // The price is typed with a decimal comma and one digit; the table shows it as 199,50.
    await page.getByLabel('Цена, ₽').fill('199,5')
    await press('Сохранить')
    await expect(row(/199,50/)).toBeVisible()
  })

  await test.step('its first client is welcomed', async () => {
    await page.goto('/#/cafe/2/page/clients/edit/')
    await page.getByLabel('Имя', { exact: true }).fill('Анна')
    await choose('Программа лояльности', /Скидка 5 %/)
    await press('Сохранить')
    // One row and no more: saving must not create the client twice.
    await expect(row(/Анна/)).toHaveCount(1)
  })

  await test.step('the cafe gets three boxes of mugs for 4 141,50', async () => {
    await page.goto('/#/cafe/1/page/supply/new')
    await choose('Поставщик', /Чайный склад/)
    await choose('Юридическое лицо', /ООО/)
    await choose('Откуда списать', /Сейф/)
    await choose('Отдел', /Бар/)
    await press('Далее')
    await row(/Магазин/).click()
    await page.getByText('Кружка фирменная').click()
    // `entries()` gives the position of the text box along with its text. The second and third
    // make the sum: 3 × 1380,5 = 4 141,50, the figure looked for in the list afterwards.
    for (const [at, text] of ['12', '3', '1380,5'].entries()) {
      await row(/Кружка/)
        .getByRole('textbox')
        .nth(at)
        .fill(text)
    }
    await press('Далее')
    await press('Завершить')
    // The sum is looked for after the app has moved on to the list, not in the form that was just
    // finished.
    await page.waitForURL(/moving$/)
    await row(/4\s141,50/).click()
    await expect(page.getByText('Сейф')).toBeVisible()
  })

  await test.step('a waiter gets his salary', async () => {
    await page.goto('/#/workers/salary/payment/1/2')
    await page.getByLabel('Сумма').fill('100')
    await choose('Источник списания', /^Сейф/)
    await press('Провести операцию')
    await expect(page.getByText('Платеж отправлен')).toBeVisible()
    // The person comes from the address, whose last part is 2, and the typed "100" goes out as a
    // number. Choosing the safe sends its id, 3, and the array allows one payment.
    expect(await sandbox.sentTo('/api/employees/salary/payment')).toMatchObject([
      { body: { userId: 2, amount: 100, withdrawFrom: 3 }, status: 200 },
    ])
  })
})
