import { expect, test } from './fixtures'

test('a bracelet is added at the reader, renamed and removed; a worn one stays', async ({
  page,
  enter,
  request,
  sandbox,
  isPhone,
}) => {
  const login = { email: 'owner@example.com', password: 'sandbox1' }
  const { accessToken } = await (await request.post('/api/auth/login', { data: login })).json()
  const headers = { Authorization: `Bearer ${accessToken}` }
  const { cafe } = await (await request.get('/api/cafe/1/profile', { headers })).json()
  const data = { ...cafe.cafeSettingsNfc, isActive: true }
  await request.post('/api/cafe/1/settings/nfc/update', { headers, data })

  await enter('manager', '/cafe/1/page/NFC')
  await expect(page.getByRole('row', { name: /Браслет 6/ })).toBeVisible()
  const dialog = page.getByRole('dialog')
  const name = page.getByLabel('Название браслета')
  const create = dialog.getByRole('button', { name: 'Создать' })
  if (!isPhone) {
    await page.getByRole('button', { name: 'Добавить' }).click()
    await name.fill('Гостевой')
    await page.getByLabel('Номер браслета').fill('77')
    await expect(create).toBeDisabled()
  }
  // The reader's service connects in its own time.
  await expect(async () => {
    await sandbox.tell('nfc', { uid: '04FF' })
    await expect(dialog.getByText('UID: 04FF')).toBeVisible({ timeout: 1000 })
  }).toPass()
  if (isPhone) {
    await name.fill('Гостевой')
    await page.getByLabel('Номер браслета').fill('77')
  }
  await create.click()
  const added = page.getByRole('row', { name: /Гостевой/ })
  await expect(added).toContainText('77')
  expect(await sandbox.sentTo('/api/cafe/1/nfc/add')).toMatchObject([{ body: { number: 77 } }])
  await expect(dialog).toHaveCount(0)

  await sandbox.tell('nfc', { uid: '04FF' })
  await name.fill('Для персонала')
  await dialog.getByRole('button', { name: 'Редактировать' }).click()
  await expect(added).toHaveCount(0)

  await page.reload()
  if (isPhone) await page.getByRole('button', { name: 'Поиск' }).click()
  await page.getByRole('textbox', { name: 'Поиск' }).fill('77')
  const renamed = page.getByRole('row', { name: /Для персонала/ })
  await expect(page.getByRole('row', { name: /Браслет 1/ })).toHaveCount(0)
  await renamed.getByRole('button', { name: 'Удалить' }).click()
  await dialog.getByRole('button', { name: 'Удалить' }).click()
  await expect(renamed).toHaveCount(0)

  await page.reload()
  const worn = page.getByRole('row', { name: /Браслет 1/ })
  await expect(worn).toBeVisible()
  await expect(renamed).toHaveCount(0)
  await worn.getByRole('button', { name: 'Удалить' }).click()
  await dialog.getByRole('button', { name: 'Удалить' }).click()
  await expect(page.getByText('Браслет сейчас у гостя')).toBeVisible()
  await dialog.getByRole('button', { name: 'Отмена' }).click()
  await expect(worn).toBeVisible()
})
