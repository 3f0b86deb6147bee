/*
 * Takes a café's stock wizard through supplies, surplus, write-offs and displacements in the
 * browser, then checks the journal and, in the tests that call `books`, the server's own figures.
 * `wizard` binds short locators and clicks to one page, while `books` asks the API past the page.
 * A lost answer is played by letting the request reach the server and then cutting the connection,
 * so remains and entries tell one booking from two. Absolute figures assume 14 mugs in the bar at
 * the start; other checks compare with a reading taken before.
 */
import type { APIRequestContext, Page } from '@playwright/test'
import { comeBack, expect, test } from './fixtures'

const stock = '/api/cafe/1/stock'
const mug = 219

interface Goods {
  id: number
  costPrice: number
  departmentAmount: { amount: number }[]
}

/** What the books say: remains in the bar, price of one, entries of the year. */
async function books(request: APIRequestContext) {
  const data = { email: 'owner@example.com', password: 'sandbox1' }
  const { accessToken } = await (await request.post('/api/auth/login', { data })).json()
  const headers = { Authorization: `Bearer ${accessToken}` }
  const { stockPosition } = await (await request.get(stock, { headers })).json()
  // Bookings dated outside this year would not be counted.
  const year = { dateFrom: '2027-01-01', dateTo: '2027-12-31' }
  const answer = await request.post(`${stock}/receipt`, { headers, data: year })
  const { history } = await answer.json()
  const { costPrice, departmentAmount } = stockPosition.find(({ id }: Goods) => id === mug)
  return { remains: departmentAmount[0].amount, costPrice, entries: history.length }
}

function wizard(page: Page) {
  const button = (name: string) => page.getByRole('button', { name, exact: true })
  // The name becomes a pattern, so part of a row's text is enough, and brackets or dots would be
  // read as regex syntax.
  const row = (name: string) => page.getByRole('row', { name: new RegExp(name) })
  return {
    button,
    row,
    // `at` counts the row's text boxes from zero. In a supply 0 is the pack size, 1 the number of
    // packs and 2 the price of a pack; in a write-off 0 is the amount.
    field: (name: string, at: number) => row(name).getByRole('textbox').nth(at),
    async choose(label: string, option: string) {
      await page.getByRole('combobox', { name: label, exact: true }).click()
      await page.getByRole('option', { name: option }).click()
    },
    async press(name: string) {
      await button(name).click()
    },
    /** The server books it, but nobody hears of it. */
    loseAnswer: (path: string) =>
      page.route(
        `**${stock}/${path}`,
        async (route) => {
          // The request is really carried out by the server; its answer is just not passed on.
          await route.fetch()
          // The page sees a broken connection. The handler serves a single request, so the next
          // one to this path goes through.
          await route.abort()
        },
        { times: 1 },
      ),
  }
}

test('a supply keeps what was typed on the way back and over a reload, and is booked once', async ({
  page,
  enter,
  request,
  isPhone,
}) => {
  const { button, row, field, choose, press, loseAnswer } = wizard(page)
  const before = await books(request)
  await enter('owner', '/cafe/1/page/supply/new')
  await choose('Поставщик', 'Чайный склад')
  await choose('Юридическое лицо', 'ООО')
  await choose('Откуда списать', 'Сейф')
  await choose('Отдел', 'Бар')
  await press('Далее')

  await row('Магазин').click()
  await page.getByText('Кружка фирменная').click()
  await page.getByText('Чай подарочный').click()
  // Three packs at 1380,5 make 4141,50, and three packs of twelve make 36 mugs, so a mug costs
  // 4141,50 / 36 = 115,0417. The phone types 3.0, which has to count as the same 3.
  const typed = ['12', isPhone ? '3.0' : '3', '1380,5']
  for (const [at, text] of typed.entries()) await field('Кружка', at).pressSequentially(text)
  await expect(row('Кружка')).toContainText('4 141,50')

  // The browser's own way back is the wizard's, too.
  await page.goBack()
  await expect(page.getByRole('combobox', { name: 'Поставщик' })).toContainText('Чайный склад')
  await press('Далее')
  await expect(field('Кружка', 2)).toHaveValue('1380,5')

  // The tea was picked but has no amounts, so finishing is refused until its line is removed.
  await press('Далее')
  await press('Завершить')
  await expect(page.getByText('Не все поля заполнены')).toBeVisible()
  await button('удалить: Чай подарочный').click()
  await page.reload()
  await expect(row('Кружка')).toContainText('4 141,50')
  // The wizard has taken this step: what is booked after it still leads to the journal.
  await page.goBack()
  await press('Далее')

  // Nobody hears of it, and nobody has to press again.
  await loseAnswer('supply/add')
  await press('Завершить')
  await page.waitForURL(/moving$/)
  // `\s` also matches a non-breaking space between the thousands; the backslash is doubled because
  // the string goes through `new RegExp`.
  await row('4\\s141,50').click()
  await expect(page.getByText('Нет соединения')).toHaveCount(0)
  await expect(page.getByText('Сейф')).toBeVisible()
  await expect(page.getByText('05.03.2027').first()).toBeVisible()

  const after = await books(request)
  // A second booking after the lost answer would show as 72 mugs and two entries.
  expect(after.remains - before.remains).toBe(36)
  expect(after.costPrice).toBeCloseTo(115.0417, 4)
  expect(after.entries - before.entries).toBe(1)
})

test('surplus whose answer was lost is posted once, and the same again when it is meant', async ({
  page,
  enter,
  request,
}) => {
  const { row, field, choose, press, loseAnswer } = wizard(page)
  // Both rounds type the same surplus of 2, from 14 to 16 and from 16 to 18. If the lost answer
  // led to a second posting, the first round would end at 18; if the second round were taken for a
  // repeat of the first, it would stay at 16.
  for (const remains of [16, 18]) {
    await enter('owner', '/cafe/1/page/posting/new')
    await choose('Отдел', 'Бар')
    // The server dates it anew.
    await page.clock.fastForward(10 * 60_000)
    await press('Далее')
    await row('Магазин').click()
    await page.getByText('Кружка фирменная').click()
    // With the pack size left empty, the 2 counts as single pieces.
    for (const [at, text] of ['', '2', '100'].entries()) await field('Кружка', at).fill(text)
    await press('Далее')
    await press('Далее')
    await loseAnswer('posting/add')
    await press('Завершить')
    await page.waitForURL(/moving$/)
    expect(await books(request)).toMatchObject({ remains })
  }
})

test('what a department lacks is told before it is written off', async ({
  page,
  enter,
  request,
}) => {
  const { row, field, choose, press } = wizard(page)
  await enter('owner', '/cafe/1/page/wrightoff/new')
  await choose('Отдел', 'Бар')
  await press('Далее')
  await row('Магазин').click()
  await field('Кружка', 0).pressSequentially('1')
  await press('Далее')
  // Through "0" to half a mug more than there is: the line stays while it is typed.
  await field('Кружка', 0).fill('0')
  await field('Кружка', 0).fill('14,5')
  await press('Завершить')
  const question = page.getByRole('dialog')
  // 14 in the bar less 14,5 written off leaves -0,5.
  await expect(question).toContainText('-0,5 шт')
  // Nothing is booked while the question is open.
  expect(await books(request)).toMatchObject({ remains: 14, entries: 10 })

  // A double click must confirm once: a second booking would take another 14,5 and leave -15, with
  // 12 entries.
  await question.getByRole('button', { name: 'Подтвердить' }).dblclick()
  await expect(row('Списание').first()).toContainText('4 640,00')
  expect(await books(request)).toMatchObject({ remains: -0.5, entries: 11 })
})

test('a write-off that nobody heard of is not missed a second time', async ({
  page,
  enter,
  request,
}) => {
  const { row, field, choose, press, loseAnswer } = wizard(page)
  await enter('owner', '/cafe/1/page/wrightoff/new')
  await choose('Отдел', 'Бар')
  await press('Далее')
  await row('Магазин').click()
  // This takes all there is. If the stock were checked again after the lost answer, it would stand
  // at 0 and all 14 would seem to be lacking. The test answers no such question, so the journal
  // has to open without one.
  await field('Кружка', 0).pressSequentially('14')
  await press('Далее')
  await loseAnswer('writeoff/add')
  await press('Завершить')
  // Both write-offs value a mug at 320: 14 × 320 = 4 480 here, 14,5 × 320 = 4 640 in the test
  // before.
  await expect(row('Списание').first()).toContainText('4 480,00')
  expect(await books(request)).toMatchObject({ remains: 0, entries: 11 })
})

test('a displacement takes no more than there is, and the journal finds it by department', async ({
  page,
  enter,
  isPhone,
}) => {
  const { row, field, choose, press, button } = wizard(page)
  await enter('owner', '/cafe/1/page/displacement-department')
  await choose('Откуда', 'Бар')
  await choose('Куда', 'Массаж')
  await press('Далее')
  await page.getByPlaceholder('Поиск').fill('КРУЖ')
  await page.getByText('Кружка фирменная').click()
  await press('Далее')
  await press('Далее')
  await expect(page.getByText('Не все поля заполнены')).toBeVisible()
  await expect(field('Кружка', 0)).toBeFocused()
  // One more than the bar has: the field takes the figure as typed, and it is refused at the next
  // step.
  await field('Кружка', 0).pressSequentially('15')
  await expect(field('Кружка', 0)).toHaveValue('15')
  await press('Далее')
  await expect(page.getByText('Столько товара в отделе нет')).toBeVisible()
  await field('Кружка', 0).fill('14')
  await press('Далее')
  await expect(page.getByText('Столько товара в отделе нет')).toBeHidden()
  await press('Завершить')

  await expect(row('Перемещение').first()).toBeVisible()
  if (isPhone) {
    await button('Фильтр').click()
    await page.getByText('Отделы').click()
    await page.getByText('Массаж', { exact: true }).last().click()
  } else await choose('Отделы', 'Массаж')
  await expect(page.locator('.table__row')).toHaveCount(1)
})

/** An invoice with one line: a hundred mugs, whose price with VAT is finer than a kopeck. */
async function typeSupply(page: Page, supplier: string) {
  const { row, field, choose, press } = wizard(page)
  await choose('Поставщик', supplier)
  await choose('Юридическое лицо', 'ООО')
  await choose('Откуда списать', 'Сейф')
  await choose('Отдел', 'Бар')
  await press('Далее')
  await row('Магазин').click()
  await page.getByText('Кружка фирменная').click()
  // A hundred at 99,996 come to 9 999,60. Rounding the price to 100,00 first would give 10 000,00,
  // so the total shows that the third decimal counts.
  for (const [at, text] of ['1', '100', '99,996'].entries()) await field('Кружка', at).fill(text)
  await expect(row('Кружка')).toContainText('9 999,60')
  // Stops at the last step with nothing booked; callers finish it themselves and can still alter
  // the amount.
  await press('Далее')
}

test('two invoices in two windows are two supplies, and a closed window leaves its own', async ({
  page,
  enter,
  request,
}) => {
  const before = await books(request)
  await enter('owner', '/cafe/1/page/supply/new')
  await typeSupply(page, 'Чайный склад')

  const second = await page.context().newPage()
  await enter('owner', '/cafe/1/page/supply/new', second)
  await expect(second.getByText('В другом окне заполняют')).toBeVisible()
  await typeSupply(second, 'Молоко и сыр')
  await wizard(second).press('Завершить')
  await expect(second.getByText('Проведено: Поставка, 9 999,60')).toBeVisible()
  await second.waitForURL(/moving$/)

  // What the other supply has cost is gone from the safe, however long this window has been open.
  const amount = wizard(page).row('Кружка').getByLabel('Кол-во')
  // The second supply left 60 000 - 9 999,60 = 50 000,40 in the safe. 550 mugs cost 54 997,80,
  // which is 4 997,40 more than that.
  await amount.fill('550')
  await wizard(page).press('Завершить')
  const question = page.getByRole('dialog')
  await expect(question).toContainText('-4 997,40')
  await question.getByRole('button', { name: 'отмена' }).click()
  await amount.fill('100')

  // A third form is open by then, and stays what it is when its user comes back to it.
  await second.goto('/#/cafe/1/page/supply/new')
  const comment = second.getByLabel('Комментарий')
  await expect(comment).toBeVisible()
  // From here the first form has no window, while the third is still open in the second one. The
  // window opened next has to pick up the first and leave the third alone.
  await page.close()
  await comeBack(second)
  await comment.fill('Накладная 3')

  const last = await second.context().newPage()
  await enter('owner', '/cafe/1/page/supply/new', last)
  await expect(last.getByText('Продолжаете начатое: Поставка')).toContainText('Чайный склад')
  await expect(wizard(last).row('Кружка')).toContainText('9 999,60')
  await wizard(last).press('Завершить')
  await last.waitForURL(/moving$/)
  expect((await books(request)).remains - before.remains).toBe(200)
  await expect(comment).toHaveValue('Накладная 3')
})

test('goods that are made in another window are found by the supply that lacks them', async ({
  page,
  enter,
  request,
}) => {
  const { choose, press } = wizard(page)
  await enter('owner', '/cafe/1/page/supply/new')
  await choose('Поставщик', 'Чайный склад')
  await choose('Юридическое лицо', 'ООО')
  await choose('Отдел', 'Бар')
  await press('Далее')
  await page.getByPlaceholder('Поиск').fill('Тыква')
  await expect(page.getByText('такого товара нет')).toBeVisible()

  const data = { email: 'owner@example.com', password: 'sandbox1' }
  const { accessToken } = await (await request.post('/api/auth/login', { data })).json()
  await request.post(`${stock}/position/add`, {
    headers: { Authorization: `Bearer ${accessToken}` },
    data: { parentFolderId: 2, positionName: 'Тыква', legalEntityId: 1, productionArea: [3] },
  })
  // The goods were added past the page, which has heard nothing of them. The focus event plays the
  // user's return to the window, and the search has to find them without being typed again.
  await page.evaluate(() => window.dispatchEvent(new Event('focus')))
  await page.getByText('Тыква', { exact: true }).click()
  await expect(page.getByText('выбрано 1')).toBeVisible()
})

test('a supply that is changed after a lost answer takes the change along', async ({
  page,
  enter,
  request,
}) => {
  const before = await books(request)
  await enter('owner', '/cafe/1/page/supply/new')
  await typeSupply(page, 'Чайный склад')
  const { row, press } = wizard(page)
  // While this is set the journal is cut off as well, so the page can't find out whether its
  // supply was booked.
  let isDown = false
  await page.route(`**${stock}/supply/add`, async (route) => {
    await route.fetch()
    isDown = true
    await route.abort()
  })
  await page.route(`**${stock}/receipt`, (route) => (isDown ? route.abort() : route.fallback()))
  await press('Завершить')
  await expect(page.getByText('Нет соединения').first()).toBeVisible()
  isDown = false

  const amount = row('Кружка').getByLabel('Кол-во')
  await amount.fill('200')
  await press('Завершить')
  // The supply is already booked with 100, so the changed form leads to editing that one instead
  // of adding another.
  await page.waitForURL(/supply\/edit/)
  await expect(amount).toHaveValue('200')
  await amount.fill('1000')
  await press('сохранить')
  // The safe held 60 000 before any of it was paid.
  const question = page.getByRole('dialog')
  // 1000 mugs cost 99 996,00, and 60 000 - 99 996 = -39 996. The 9 999,60 already paid for this
  // supply is not counted against it, otherwise the lack would be 49 995,60.
  await expect(question).toContainText('-39 996,00')
  await question.getByRole('button', { name: 'Подтвердить' }).click()
  await question.getByRole('button', { name: 'Сохранить' }).click()
  await page.waitForURL(/moving$/)
  // The edit replaces the first 100, so the stock grows by 1000 and not by 1100.
  expect(await books(request)).toMatchObject({
    remains: before.remains + 1000,
    entries: before.entries + 1,
  })
})
