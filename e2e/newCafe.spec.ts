/*
 * Founds a cafe from the first wizard step to the opened terminal, and changes a legal entity
 * while its save is slow. The cafe's wizard can be left for the one that makes a legal entity, and
 * has to go on afterwards with its answers in place. Both tests also leave pages at awkward
 * moments, by the address or by the browser's step back, and check where the user ends up and what
 * the server was sent.
 */
import { expect, test } from './fixtures'

test('a new owner founds a cafe once, though the answer is lost, and opens it', async ({
  page,
  enter,
  sandbox,
  isPhone,
}) => {
  await sandbox.tell('owner', { userId: 9 })
  await enter('newcomer', '/cafes')
  await page.getByRole('button', { name: 'Создать организацию' }).click()
  const goOn = page.getByRole('button', { name: 'Далее' })
  await expect(goOn).toBeDisabled()
  await page.getByRole('combobox', { name: 'Страна' }).click()
  await page.getByPlaceholder('Поиск').fill('каз')
  await page.getByRole('option', { name: 'Казахстан' }).click()

  // The wizard waits while its legal entity is made.
  await page.getByRole('button', { name: 'Создать ЮЛ' }).click()
  await page.getByPlaceholder('Введите ИНН').fill('0070000105')
  await page.keyboard.press('Enter')
  await page.getByText('ООО "Новый двор"').click()
  if (isPhone) await page.getByRole('button', { name: 'Выбрать' }).click()
  await page.getByRole('button', { name: 'Сохранить' }).click()
  // Back from the other wizard, the country picked before is still chosen, and the new entity is
  // selected without anyone opening its list.
  await expect(page.getByRole('combobox', { name: 'Страна' })).toHaveText(/Казахстан/)
  const entity = page.getByRole('combobox', { name: 'Юридическое лицо' })
  await expect(entity).toHaveText(/Новый двор/)
  await page.getByRole('combobox', { name: 'Страна' }).click()
  await page.getByRole('option', { name: 'Россия' }).click()
  await goOn.click()

  await page.getByLabel('Название публичное').fill('Первая')
  await page.getByLabel('Название внутреннее').fill('Первая, центр')
  await page.getByRole('combobox', { name: 'Категория организации' }).click()
  await page.getByRole('option', { name: 'Тайм-кафе' }).click()
  // Free text isn't taken for an address; the hint stays until an option is picked. The street
  // field filled below shows that the pick has been taken apart into its parts.
  await page.getByLabel('Город, улица, дом').fill('проспект Мира 1')
  await expect(page.getByText('Выберите адрес из списка.')).toBeVisible()
  await page.getByLabel('Город, улица, дом').fill('липовая 7')
  await page
    .getByRole('option', { name: /Липовая/ })
    .first()
    .click()
  await expect(page.getByRole('textbox', { name: 'Название улицы' })).toHaveValue('ул Липовая')
  await page.getByRole('combobox', { name: 'Часовой пояс' }).click()
  await page.getByRole('option', { name: /Самара/ }).click()
  // The text ends after the hour, so the minutes may run on while the test does.
  await expect(page.getByText('05.03.2027 20:')).toBeVisible()
  await page.getByLabel('Номер телефона 1').fill('9005550001')

  // Elsewhere it would be lost.
  await page.evaluate(() => void (location.hash = '#/infopanel'))
  await page.getByRole('button', { name: 'Остаться' }).click()
  // What was entered outlives a step back, be it the browser's.
  await page.goBack()
  await expect(page.getByRole('combobox', { name: 'Страна' })).toBeVisible()
  // The first step was kept too, so the wizard goes on without anything being chosen again.
  await goOn.click()
  await expect(page.getByLabel('Название публичное')).toHaveValue('Первая')

  const create = '/api/cafe/new/add'
  // The cafe is stored, but the page gets no answer. Together with the double press below this
  // gives two chances to found it twice.
  await sandbox.tell('next', { method: 'POST', path: create, after: true, status: 0 })
  await page.getByRole('button', { name: 'Сохранить' }).dblclick()
  // `exact` is needed because the link «Терминал, Первая» contains the same name and would be
  // counted as well.
  await expect(page.getByRole('link', { name: 'Первая', exact: true })).toHaveCount(1)
  expect(await sandbox.sentTo(create)).toHaveLength(1)
  await page.getByRole('link', { name: 'Первая', exact: true }).click()
  await expect(page.getByRole('link', { name: /Заполните прайс/ })).toBeVisible()
  await page.goBack()
  await page.getByRole('link', { name: 'Терминал, Первая' }).click()
  await page.getByRole('button', { name: 'Открыть заведение' }).click()
  await expect(page.getByText('Заведение открыто')).toBeVisible()

  // Opened before there was anything to sell, it still says what is left to do.
  await page.goto(page.url().replace(/terminal.*/, 'page/dashboard'))
  await expect(page.getByRole('link', { name: /Заполните прайс/ })).toBeVisible()
})

test('a legal entity is changed; the second step of a new cafe opens only behind the first', async ({
  page,
  enter,
  sandbox,
  isPhone,
}) => {
  await enter('owner', '/dashboard/entities')
  await page.getByRole('row', { name: /Липовый дом/ }).click()
  await page.getByRole('button', { name: 'Редактировать' }).click()
  await page.getByRole('tab', { name: 'Организации' }).click()
  // This cafe isn't linked to the entity yet: the click links it in the draft, and cancelling must
  // make it disappear from the card.
  await page.getByText('Туманика Чай').click()
  await page.getByRole('button', { name: isPhone ? 'Назад' : 'Отмена' }).click()
  await expect(page.getByText('Туманика Чай')).toHaveCount(0)

  await page.getByRole('button', { name: 'Редактировать' }).click()
  await page.getByText('Туманика Чай').click()
  // The delay keeps the save open for a second, long enough to open another page before it is
  // answered.
  await sandbox.tell('next', { method: 'POST', path: '/api/legalentity/update', delay: 1000 })
  await page.getByRole('button', { name: 'Сохранить' }).click()
  // Whoever goes on at once waits for the save, and isn't called back to the list.
  await page.goto('/#/cafe-new/info')
  await expect(page.getByText('Юр. лицо изменено')).toBeVisible()
  // The second step was asked for by its address, but the first has no answers yet, so the user
  // lands on the first.
  await expect(page).toHaveURL(/cafe-new\/entity/)
  const [sent] = await sandbox.sentTo('/api/legalentity/update')
  expect(sent).toMatchObject({ status: 200, body: { id: 3, dateFounding: '2019-03-01' } })
  // One linked cafe is sent: the click that was cancelled earlier has left nothing behind.
  expect((sent!.body as { legalEntityCafe: number[] }).legalEntityCafe).toHaveLength(1)

  // A wizard that was left behind calls nobody back either.
  await page.getByRole('button', { name: 'Создать ЮЛ' }).click()
  // The entity wizard has to be on screen before it is left, or nothing would be there to call
  // anybody back.
  await expect(page.getByPlaceholder('Введите ИНН')).toBeVisible()
  await page.goto('/#/dashboard/entities')
  await page.getByRole('row', { name: /Липовый дом/ }).click()
  await page.getByRole('tab', { name: 'Организации' }).click()
  await expect(page.getByText('Туманика Чай', { exact: true })).toBeVisible()
  // Opened by its address and not from the list, the form must still lead to the list when it is
  // cancelled.
  await page.goto('/#/dashboard/entities/detail/new')
  await page.getByRole('button', { name: isPhone ? 'Назад' : 'Отмена' }).click()
  await expect(page).toHaveURL(/dashboard\/entities$/)
})
