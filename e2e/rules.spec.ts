/*
 * These browser tests take a supplier's card through lost answers, edits made in two windows,
 * leaving with unsaved text, and the return to a filtered list. The helpers fill the form but
 * leave saving to the test, so that a fault can be put into the sandbox between the two. Where
 * answers are lost, the requests that reached the server are counted as well as the rows on the
 * screen.
 */
import type { Page } from '@playwright/test'
import { expect, test } from './fixtures'

/** What every card does by itself, seen at that of a supplier. */
const suppliers = '/cafe/1/page/suppliers'
const create = '/api/cafe/1/stock/suppliers/create'
const alias = 'Наименование (псевдоним)'

/**
 * A string matches part of a button's accessible name in either case, so several buttons may fit,
 * and the first in the page's order is the one pressed.
 */
const press = (page: Page, name: string) => page.getByRole('button', { name }).first().click()
const rows = (page: Page, name: string) => page.getByRole('row', { name })

async function fillNew(page: Page, name: string) {
  await press(page, 'Добавить')
  await page.getByPlaceholder('Введите ИНН').fill('новый двор')
  await page.keyboard.press('Enter')
  await page.getByText('ООО "Новый двор"').click()
  await page.getByLabel(alias).fill(name)
}

async function edit(page: Page, name: string) {
  await press(page, 'Редактировать')
  await page.getByLabel(alias).fill(name)
}

test('a record is there once, whatever becomes of the answer', async ({ page, enter, sandbox }) => {
  await enter('owner', suppliers)
  for (const [name, fault] of [
    ['Обрыв', { status: 0 }],
    ['Шлюз', { status: 502 }],
  ] as const) {
    await fillNew(page, name)
    await sandbox.tell('next', { method: 'POST', path: create, after: true, ...fault })
    await press(page, 'Сохранить')
    await expect(rows(page, name)).toHaveCount(1)
    await expect(page.getByRole('alert')).toHaveCount(0)
  }
  // Two rounds, two records, two requests to create: a page that met the fault by sending the same
  // record again would raise this count even if the rows looked right.
  expect(await sandbox.sentTo(create)).toHaveLength(2)
})

test('a record that turns out to be stored is changed, not made again', async ({
  page,
  enter,
  sandbox,
}) => {
  await enter('owner', suppliers)
  await fillNew(page, 'Ферма')
  await sandbox.tell('next', { method: 'POST', path: create, after: true, status: 0 })
  // The list can't be read either: nobody learns yet that the record is there.
  await page.route('**/stock/suppliers', async (route, request) => {
    // The pattern fits the list's address but not the longer one of create, which passes
    // untouched. Asking the sandbox at each request lets the list load until the create has been
    // sent, and fails it from then on.
    const isSent = (await sandbox.sentTo(create)).length > 0
    return isSent && request.method() === 'GET' ? route.abort() : route.continue()
  })
  await press(page, 'Сохранить')
  await expect(page.getByText('Нет соединения')).toBeVisible()
  await page.unroute('**/stock/suppliers')

  // The name changes between the two saves, so the page has to find the record under the old name
  // and still keep the new one in the form.
  await page.getByLabel(alias).fill('Ферма у реки')
  await press(page, 'Сохранить')
  await expect(page.getByText('Прошлый раз всё же получилось: Ферма')).toBeVisible()
  await expect(page).toHaveURL(/suppliers\/\d+\/detail/)
  await expect(page.getByLabel(alias)).toHaveValue('Ферма у реки')
  await press(page, 'Сохранить')
  await expect(rows(page, 'Ферма у реки')).toHaveCount(1)
  // Names match by part, so the renamed row counts here too: one row means that no second record
  // with the old name stands beside it.
  await expect(rows(page, 'Ферма')).toHaveCount(1)
})

test('what two people change at once is told, and both changes stay', async ({
  page,
  context,
  enter,
}) => {
  await enter('owner', `${suppliers}/1/detail`)
  const other = await context.newPage()
  await other.goto(`/#${suppliers}/1/detail`)
  // Both forms are opened and filled before either is saved. Were this edit begun after the other
  // window's save, it would start from the new values and there would be no conflict to tell.
  await edit(page, 'Моё имя')
  await edit(other, 'Чужое имя')
  await other.getByLabel('Адрес').fill('Новая улица, 5')
  await press(other, 'Сохранить')
  await expect(rows(other, 'Чужое имя')).toBeVisible()

  await press(page, 'Сохранить')
  await expect(page.getByText(`«${alias}»: кто-то уже поставил «Чужое имя»`)).toBeVisible()
  // The address wasn't touched in this window, so the other person's value is taken over without a
  // question; the name was, so it is reported and waits for a second save.
  await expect(page.getByLabel('Адрес')).toHaveValue('Новая улица, 5')
  await press(page, 'Сохранить')
  await rows(page, 'Моё имя').click()
  await expect(page.getByText('Новая улица, 5')).toBeVisible()
})

test('what is typed is asked for once, by whatever way one leaves', async ({ page, enter }) => {
  await enter('owner', suppliers)
  await rows(page, 'Чайный склад').click()
  await edit(page, 'Недописано')
  const question = page.getByRole('dialog').getByText('Уйти без сохранения?')
  const ways = [
    () => page.goBack(),
    () => page.evaluate((to) => void (location.hash = to), `#${suppliers}/2/detail`),
    () => page.evaluate((to) => void (location.hash = to), '#/cafe/2/page/suppliers'),
  ]
  for (const leave of ways) {
    await leave()
    await expect(question).toBeVisible()
    await press(page, 'Остаться')
    await expect(question).toBeHidden()
    await expect(page).toHaveURL(/suppliers\/1\/detail/)
  }
  await expect(page.getByLabel(alias)).toHaveValue('Недописано')

  // A second step back answers the question; it doesn't go two pages.
  await page.goBack()
  await expect(question).toBeVisible()
  await page.goBack()
  await expect(question).toBeHidden()
  // The step before only closed the question and left the card open, so a third step is needed to
  // be asked again.
  await page.goBack()
  await press(page, 'Уйти')
  await expect(page).toHaveURL(/suppliers$/)
})

test('a list is as it was left, and begins anew from the menu', async ({
  page,
  enter,
  isPhone,
}) => {
  await enter('owner', suppliers)
  const search = page.getByPlaceholder('Поиск')
  if (isPhone) await press(page, 'Поиск')
  await search.fill('молоко')
  await expect(rows(page, 'Чайный склад')).toHaveCount(0)
  await rows(page, 'Молоко').click()
  await expect(page).toHaveURL(/detail/)
  await page.goBack()
  await expect(search).toHaveValue('молоко')
  await expect(rows(page, 'Чайный склад')).toHaveCount(0)
  await rows(page, 'Молоко').click()
  if (isPhone) await press(page, 'Назад')
  else await page.getByRole('main').getByRole('link', { name: 'Поставщики' }).click()
  await expect(search).toHaveValue('молоко')

  // The wait is set up before the navigation, or a quick answer could slip by. Without it the zero
  // rows below might be those of a list still loading.
  const isThere = page.waitForResponse(/stock\/inventory/)
  await page.goto('/#/cafe/1/page/inventory')
  await isThere
  await expect(rows(page, 'Молоко')).toHaveCount(0)
  // Only the part after the hash changes, so the page isn't loaded anew: the search has to be
  // dropped by the program itself.
  await page.goto(`/#${suppliers}`)
  await expect(rows(page, 'Чайный склад')).toBeVisible()
})
