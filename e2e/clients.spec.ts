/*
 * Creates, pays into, edits, merges and deletes clients' cards through the pages, and compares the
 * outcome with what the server holds. `cardsFor` reads and saves cards past the page, `payIn`
 * works the deposit dialog, and the sandbox counts requests or spoils an answer. The sandbox is
 * reset before each test, so fixed ids such as 504 hold. Phones show the list and the card one at
 * a time, hence their extra steps.
 */
import type { APIRequestContext, Page } from '@playwright/test'
import { expect, test } from './fixtures'

const list = '/cafe/1/page/clients/read'

/** A client's card as the server holds it, for the owner. */
async function cardsFor(request: APIRequestContext) {
  const data = { email: 'owner@example.com', password: 'sandbox1' }
  const { accessToken } = await (await request.post('/api/auth/login', { data })).json()
  const headers = { Authorization: `Bearer ${accessToken}` }
  const path = '/api/cafe/1/client'
  return {
    read: async (id: number) =>
      (await (await request.get(`${path}/${id}`, { headers })).json()).client,
    // The card goes out as given, so a caller spreads its changes over a card just read.
    save: (card: object) => request.post(`${path}/update`, { headers, data: card }),
  }
}

/**
 * Expects the card to be open with its deposit in view. It returns once the dialog is gone, so the
 * caller can look at the balance straight away.
 */
async function payIn(page: Page, sum: string) {
  await page.getByRole('button', { name: 'Изменить', exact: true }).click()
  const dialog = page.getByRole('dialog').filter({ hasText: 'Тип операции' })
  await dialog.getByLabel('Тип операции').click()
  await page.getByRole('option', { name: 'Пополнение' }).click()
  await dialog.getByLabel('Счет').click()
  // The others aren't meant for it.
  await expect(page.getByRole('option')).toHaveText([/^Касса ·/, /^Эквайринг ·/])
  // The check above fixes the order, so the first is Касса.
  await page.getByRole('option').first().click()
  await dialog.getByLabel(/умма,/).fill(sum)
  await dialog.getByRole('button', { name: 'Изменить' }).click()
  await expect(dialog).toHaveCount(0)
}

test('a new client pays in once although the answer is lost, is changed, and stays while he has money', async ({
  page,
  enter,
  sandbox,
  isPhone,
}) => {
  await enter('owner', list)
  if (isPhone) await page.getByRole('button', { name: 'Добавить', exact: true }).click()
  await page.getByRole('button', { name: 'Добавить клиента' }).click()
  const save = page.getByRole('button', { name: 'Сохранить' })
  await page.getByLabel('Фамилия').fill('Ёлкин')
  // The first name is still missing. This press must stop at the form: after the second one, the
  // server has a single request to add.
  await save.click()
  await page.getByLabel('Имя', { exact: true }).fill('Пётр')
  await save.click()
  await expect(page.getByText('Клиент добавлен')).toBeVisible()
  expect(await sandbox.sentTo('/api/cafe/1/client/add')).toHaveLength(1)

  const person = page.getByRole('row', { name: /Ёлкин/ })
  // Wide screens have opened his card already.
  if (isPhone) {
    await person.click()
    await page.getByRole('button', { name: 'О клиенте' }).click()
  }
  const deposit = '/api/cafe/1/client/deposit'
  // The server carries out the deposit, but the page sees a broken connection. With `times: 1` a
  // later request would get through, so a blind repeat would pay in twice and show up in the count
  // below.
  await page.route(
    `**${deposit}`,
    async (route) => {
      await route.fetch()
      await route.abort()
    },
    { times: 1 },
  )
  await payIn(page, '500,50')
  await expect(page.getByText('500,50 ₽')).toBeVisible()
  expect(await sandbox.sentTo(deposit)).toHaveLength(1)
  // Polled, since the document may reach its device later than the balance reaches the page.
  await expect.poll(() => sandbox.ask('documents')).toHaveLength(1)
  if (isPhone) await page.goBack()

  await page.getByRole('button', { name: 'Ещё' }).click()
  await page.getByRole('button', { name: 'Редактировать карточку' }).click()
  await page.getByLabel('Фамилия').fill('Соснов')
  await save.click()
  await expect(page.getByText('Клиент обновлен')).toBeVisible()

  // The page is as it was left: on phones his card still covers the list.
  const changed = page.getByRole('row', { name: /Соснов/ })
  await expect(page.getByRole('heading', { name: /Соснов/ }).first()).toBeVisible()
  await page.getByRole('button', { name: 'Ещё' }).click()
  await page.getByRole('button', { name: 'Удалить карточку' }).click()
  await page.getByRole('dialog').getByRole('button', { name: 'Удалить' }).click()
  // The 500,50 paid in above is what keeps the card from being deleted.
  await expect(page.getByText('У клиента есть депозит')).toBeVisible()
  await page.getByRole('dialog').getByRole('button', { name: 'Отмена' }).click()
  if (isPhone) await page.goBack()
  await expect(changed).toBeVisible()
})

test('a guest keeps bonuses, deposit and visits when his comment changes, in the office and at the till', async ({
  page,
  enter,
  request,
  isPhone,
}) => {
  const { read } = await cardsFor(request)
  // Asks the server anew at each call, which lets `expect.poll` below repeat it until the change
  // has arrived.
  const card = () => read(504)
  const before = await card()
  // Makes sure that there is a deposit to lose, or the comparisons below would say little about
  // it.
  expect(before.deposit).toMatchObject([{ depositBalance: 1700 }])

  await enter('owner', '/cafe/1/page/clients/edit/504')
  await page.getByLabel('Комментарий').fill('У окна')
  await page.getByRole('button', { name: 'Сохранить' }).click()
  await expect(page.getByText('Клиент обновлен')).toBeVisible()
  // The whole card is compared, so a field that the form dropped or altered on saving fails here,
  // not just the comment.
  expect(await card()).toEqual({ ...before, comment: 'У окна' })

  await page.goto('/#/cafe/1/terminal/departament/1/tile/2?tab=clients')
  // The list that is being left has a search as well.
  await expect(page.getByRole('heading', { name: 'Стол 2' }).first()).toBeVisible()
  if (isPhone) await page.getByRole('button', { name: 'Поиск' }).click()
  await page.getByRole('textbox', { name: 'Поиск' }).last().fill('Данилов')
  await page.getByRole('button', { name: /Подробнее: Данилов/ }).click()
  await page.getByRole('button', { name: 'Ещё' }).last().click()
  await page.getByRole('button', { name: 'Редактировать карточку' }).click()
  await page.getByLabel('Комментарий').fill('У двери')
  await page.getByRole('button', { name: 'Сохранить' }).click()
  // No notice is awaited this time, so the saving may still be under way and the card is read
  // until it matches.
  await expect.poll(card).toEqual({ ...before, comment: 'У двери' })
})

test('the card made at the venue goes into the one of the app with deposit, comment and plastic card', async ({
  page,
  enter,
  request,
  sandbox,
  isPhone,
}) => {
  const { read, save } = await cardsFor(request)
  const notes = { comment: 'У окна', cardNumber: '4711' }
  // The notes are put on card 501 and looked for on card 506 at the end, so they must have moved
  // with the merge.
  await save({ ...(await read(501)), ...notes })
  await enter('owner', '/cafe/1/page/clients/merge')
  if (isPhone) {
    await expect(page.getByText('В мобильной версии эта функция недоступна.')).toBeVisible()
    return
  }
  const gone = page.getByRole('row', { name: /Воронцова/ })
  await gone.click()
  // Whoever makes sure who she is finds the same two picked.
  await gone.getByRole('button').click()
  await expect(page).toHaveURL(/clients\/read/)
  await page.goBack()
  await expect(page.getByRole('heading', { name: /Воронцова/ })).toBeVisible()
  // The page is told 502, yet the steps below want the merge done and the list shown. It mustn't
  // take this answer for a failure.
  await sandbox.tell('next', {
    method: 'POST',
    path: '/api/cafe/1/client/merge/crm-to-mobile',
    status: 502,
    after: true,
  })
  await page.getByRole('button', { name: 'Далее' }).click()
  await expect(page.getByText('Эта карточка исчезнет')).toBeVisible()
  await page.getByRole('button', { name: 'Сохранить' }).click()
  await expect(page.getByRole('heading', { name: 'Абрамов Антон' })).toBeVisible()
  // The heading awaited above shows that the list is back; on a page still loading, zero rows
  // would pass too early.
  await expect(page.getByRole('row', { name: /Воронцова/ })).toHaveCount(0)

  await page
    .getByRole('row', { name: /Мельник Юлия Андреевна/ })
    .getByRole('button')
    .click()
  await expect(page.getByText('1 500,00 ₽')).toBeVisible()
  await expect(page.getByText('4711')).toBeVisible()
  expect(await read(506)).toMatchObject(notes)
  const download = page.waitForEvent('download')
  await page.getByRole('button', { name: 'Экспорт в Excel' }).click()
  expect((await download).suggestedFilename()).toBe('clients.xlsx')
})

test('a list is as it was left after a saved card, and nothing typed goes unasked', async ({
  page,
  enter,
  isPhone,
}) => {
  await enter('owner', list)
  // Wide screens open the first card by themselves. It is awaited here so that its disappearance
  // after the search means something.
  if (!isPhone) await expect(page.getByRole('heading', { name: 'Абрамов Антон' })).toBeVisible()
  if (isPhone) await page.getByRole('button', { name: 'Поиск' }).click()
  const search = page.getByRole('textbox', { name: 'Поиск' })
  await search.fill('Ким')
  await expect(page.getByRole('row', { name: /Абрамов/ })).toHaveCount(0)
  // A card beside hits that it isn't among would pass for one of them.
  await expect(page.getByRole('heading', { name: 'Абрамов Антон' })).toHaveCount(0)
  await page.getByRole('row', { name: /Ким Станислав/ }).click()
  await page.getByRole('button', { name: 'Ещё' }).click()
  await page.getByRole('button', { name: 'Редактировать карточку' }).click()
  await page.getByLabel('Комментарий').fill('У окна')
  // Leaving with an unsaved comment raises a question. Staying has to keep the text, since the
  // save that follows is the one checked after the reload.
  await page.goBack()
  await page.getByRole('button', { name: 'Остаться' }).click()
  await page.getByRole('button', { name: 'Сохранить' }).click()
  await expect(page.getByRole('heading', { name: 'Ким Станислав', level: 2 })).toBeVisible()
  if (isPhone) await page.goBack()
  await expect(page.getByRole('row', { name: /Ким Станислав/ })).toBeVisible()
  // The search for 'Ким' must still be in force after the save, or the full list would show this
  // row again.
  await expect(page.getByRole('row', { name: /Абрамов/ })).toHaveCount(0)

  await page.reload()
  await page.getByRole('row', { name: /Ким Станислав/ }).click()
  if (isPhone) await page.getByRole('button', { name: 'О клиенте' }).click()
  await expect(page.getByText('У окна')).toBeVisible()
})
