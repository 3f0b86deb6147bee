import type { Page } from '@playwright/test'
import { expect, test } from './fixtures'

const main = '/cafe/1/page/settings/main'
const picture = {
  name: 'зал.png',
  mimeType: 'image/png',
  buffer: Buffer.from('89504e470d0a1a0a0000000d49484452', 'hex'),
}

/** On phones each block of the first page has a page of its own. */
async function openBlock(page: Page, isPhone: boolean, name: string) {
  if (isPhone) await page.getByRole('button', { name, exact: true }).click()
}

test('links save when they are left; neither a slow answer nor a refusal costs what was typed', async ({
  page,
  enter,
  sandbox,
  isPhone,
}) => {
  const path = '/api/cafe/1/profile/social/update'
  await enter('owner', main)
  await openBlock(page, isPhone, 'Соцсети')
  await page.getByLabel('Instagram').focus()
  await page.getByLabel('Telegram').focus()
  await sandbox.tell('next', { method: 'POST', path, delay: 1000 })
  await page.getByLabel('Telegram').fill('https://t.me/one')
  await page.getByLabel('VK').fill('https://vk.com/tw')
  await expect.poll(() => sandbox.sentTo(path)).toHaveLength(1)
  await page.getByLabel('VK').pressSequentially('o')
  await expect(page.getByLabel('VK')).toHaveValue('https://vk.com/two')

  await sandbox.tell('next', { method: 'POST', path, status: 409, message: 'Позже' })
  await page.getByLabel('Instagram').focus()
  await expect(page.getByText('Позже')).toBeVisible()
  await expect(page.getByLabel('VK')).toHaveValue('https://vk.com/two')
  await page.getByLabel('Telegram').focus()
  await expect.poll(() => sandbox.sentTo(path)).toHaveLength(3)
  expect((await sandbox.sentTo(path))[2]).toMatchObject({
    status: 200,
    body: { social: { telegram: 'https://t.me/one', vk: 'https://vk.com/two' } },
  })
})

test('the address is chosen, then its point is moved to the door', async ({
  page,
  enter,
  sandbox,
  isPhone,
}) => {
  const path = '/api/cafe/1/profile/geo/update'
  await enter('owner', main)
  await openBlock(page, isPhone, 'Расположение на картах')
  await page.getByLabel('Город, улица, дом, офис').fill('речная')
  await page.getByText('ул Речная, д 21').click()
  await expect(page.getByRole('textbox', { name: 'Улица' })).toHaveValue('ул Речная')
  await expect.poll(() => sandbox.sentTo(path)).toHaveLength(1)

  const map = page.locator('.leaflet-container')
  await map.click({ position: { x: 200, y: 100 } })
  await expect.poll(() => sandbox.sentTo(path)).toHaveLength(2)
  const [chosen, moved] = (await sandbox.sentTo(path)).map(({ body }) => body as { lat: number })
  expect(moved).toMatchObject({ street: 'ул Речная', house: 'д 21' })
  expect(moved!.lat).not.toBe(chosen!.lat)
  await page.reload()
  await openBlock(page, isPhone, 'Расположение на картах')
  await expect(page.getByLabel('Номер дома')).toHaveValue('д 21')
})

test('the week keeps its changes through a refusal; photos come and go', async ({
  page,
  enter,
  sandbox,
  isPhone,
}) => {
  const path = '/api/cafe/1/profile/schedule/update'
  await enter('owner', main)
  await openBlock(page, isPhone, 'График работы')
  const save = page.getByRole('button', { name: 'Сохранить' })
  const opens = page.getByLabel('Понедельник, открытие')
  await expect(save).toBeDisabled()
  await opens.fill('11:00')
  await opens.blur()
  await sandbox.tell('next', { method: 'POST', path, status: 409, message: 'Позже' })
  await save.click()
  await expect(page.getByText('Позже')).toBeVisible()
  await expect(opens).toHaveValue('11:00')
  await page.waitForTimeout(400)
  await save.click()
  await expect(page.getByText('Изменения сохранены')).toBeVisible()
  expect((await sandbox.sentTo(path))[1]).toMatchObject({ body: { 0: { open: '08:00' } } })
  await expect(save).toBeDisabled()

  if (isPhone) await page.getByRole('dialog').getByRole('button', { name: 'Назад' }).click()
  await openBlock(page, isPhone, 'Фото')
  const bins = page.getByRole('button', { name: 'Удалить фото' })
  await expect(bins).toHaveCount(4)
  await page.getByLabel('Добавить фото').setInputFiles(picture)
  await expect(bins).toHaveCount(5)
  await bins.last().click()
  const question = page.getByRole('dialog', { name: 'Удалить фото?' })
  await question.getByRole('button', { name: 'удалить', exact: true }).click()
  await expect(bins).toHaveCount(4)
})

test('an account is made, then changed', async ({ page, enter, sandbox }) => {
  await enter('owner', '/cafe/1/page/settings/finance')
  await page.getByRole('button', { name: 'Добавить счет' }).click()
  const create = page.getByRole('button', { name: 'Создать' })
  await expect(create).toBeDisabled()
  await page.getByRole('combobox', { name: 'Юр. лицо' }).click()
  await page.getByRole('option', { name: 'ООО "Туманика"' }).click()
  await page.getByLabel('Название счета', { exact: true }).fill('Терраса')
  await page.getByText('Отображать в POS-терминале').click()
  await create.click()
  await expect(page.getByText('Вы успешно создали аккаунт')).toBeVisible()

  await page.getByRole('button', { name: /Терраса/ }).click()
  await page.getByLabel('Название счета', { exact: true }).fill('Летняя терраса')
  await page.getByRole('button', { name: 'Сохранить' }).click()
  await expect(page.getByRole('button', { name: /Летняя терраса/ })).toBeVisible()
  expect(await sandbox.sentTo('/api/cafe/1/settings/finance/add')).toMatchObject([
    { body: { id: null, isFiscal: true, useInDeposit: true, currencyCode: 'RUB' } },
  ])
})

test('the report leads to the very block that is to be mended', async ({
  page,
  enter,
  isPhone,
}) => {
  await enter('owner', '/cafe/1/page/settings/moderation')
  await page.getByRole('link', { name: 'Описание организации' }).click()
  const place = isPhone ? page.getByRole('dialog') : page
  await expect(place.getByLabel('Описание заведения')).toBeInViewport()
})

test("the partner's request goes out once, also when its answer was lost", async ({
  page,
  enter,
  sandbox,
}) => {
  const path = '/api/cafe/2/yolvi/request'
  await enter('owner', '/cafe/2/page/settings/services/yolvi/request')
  const send = page.getByRole('button', { name: 'Подать заявку' })
  await page.getByLabel('Контактное лицо*').fill('Марина')
  await expect(send).toBeDisabled()
  await page.getByLabel('Телефон контактного лица*').pressSequentially('79005550001')
  // The request arrives, its answer doesn't.
  await page.route(`**${path}`, async (route) => {
    await route.fetch()
    await route.abort()
  })
  await send.dblclick()
  await expect(page.getByText('Нет соединения')).toBeVisible()
  await page.waitForTimeout(400)
  await send.click()
  await expect(page.getByText('Ваша заявка отправлена')).toBeVisible()
  await expect(page.getByText('Подана заявка на активацию')).toBeVisible()
  expect(await sandbox.sentTo(path)).toHaveLength(1)
})
