/*
 * Drives the supplier pages: a company is looked up in the register, saved, edited and deleted,
 * and then found again in the supply form. One test gives it an alias and the other doesn't, which
 * covers both names it can be listed under. The sandbox refuses one save, to show that the form
 * keeps its contents, and lists what was sent.
 */
import { expect, test } from './fixtures'

test('a supplier is found in the register, kept through a refusal, changed and removed', async ({
  page,
  enter,
  sandbox,
  isPhone,
}) => {
  const create = '/api/cafe/1/stock/suppliers/create'
  await enter('owner', '/cafe/1/page/suppliers')
  await page.getByRole('button', { name: 'Добавить' }).click()
  // The field asks for a tax number but also has to find a company by its name, here in lower
  // case. Enter starts the search.
  await page.getByPlaceholder('Введите ИНН').fill('новый двор')
  await page.keyboard.press('Enter')
  await page.getByText('ООО "Новый двор"').click()
  await page.getByLabel('Наименование (псевдоним)').fill('Ферма')
  await page.getByRole('button', { name: 'Добавить телефон' }).click()

  await sandbox.tell('next', { method: 'POST', path: create, status: 409, message: 'Занято' })
  const save = page.getByRole('button', { name: 'Сохранить' })
  await save.click()
  await expect(page.getByText('Занято')).toBeVisible()
  await expect(page.getByLabel('Наименование (псевдоним)')).toHaveValue('Ферма')
  // The same form is sent a second time with nothing typed again.
  await save.click()
  await expect(page.getByRole('row', { name: /Ферма/ })).toBeVisible()
  // The phone row that was left empty isn't sent.
  const sent = await sandbox.sentTo(create)
  expect(sent).toHaveLength(2)
  // The alias doesn't replace the registered name: "Ферма" is what the list shows, while name
  // stays as the register gave it. An empty array in the pattern matches only an empty array.
  expect(sent[1]).toMatchObject({ body: { phones: [], name: 'ООО "Новый двор"' }, status: 200 })

  await page.getByRole('row', { name: /Ферма/ }).click()
  await page.getByRole('button', { name: 'Редактировать' }).click()
  await page.getByLabel('Наименование (псевдоним)').fill('Другая')
  // A phone leaves the editing with "Назад". The supplier stays open either way, so it can be
  // deleted right after.
  await page.getByRole('button', { name: isPhone ? 'Назад' : 'Отмена' }).click()
  await expect(page.getByText('Другая')).toHaveCount(0)

  await page.getByRole('button', { name: 'Удалить поставщика' }).click()
  await page.getByRole('dialog').getByRole('button', { name: 'Удалить' }).click()
  // The other supplier shows that the list has loaded, both before and after the reload; only then
  // does the missing "Ферма" count.
  const another = page.getByRole('row', { name: /Чайный склад/ })
  await expect(another).toBeVisible()
  await page.reload()
  await expect(another).toBeVisible()
  await expect(page.getByText('Ферма')).toHaveCount(0)
})

test('a supplier that was given no name of the cafe’s is found where supplies are entered', async ({
  page,
  enter,
}) => {
  await enter('owner', '/cafe/1/page/suppliers')
  await page.getByRole('button', { name: 'Добавить' }).click()
  await page.getByPlaceholder('Введите ИНН').fill('новый двор')
  await page.keyboard.press('Enter')
  await page.getByText('ООО "Новый двор"').click()
  // No alias is filled in, so the list and the supply form both have to fall back on the
  // registered name.
  await page.getByRole('button', { name: 'Сохранить' }).click()
  await expect(page.getByRole('row', { name: /Новый двор/ })).toBeVisible()

  await page.goto('/#/cafe/1/page/supply/new')
  await page.getByRole('combobox', { name: 'Поставщик' }).click()
  // An option without a name of its own could not be found here.
  await expect(page.getByRole('option', { name: 'ООО "Новый двор"' })).toBeVisible()
})
