/*
 * Drives the stock pages: a position is created, moved and deleted, one kind of goods is converted
 * into another, and a failed history is read again. The sandbox makes chosen requests fail and
 * lists what was sent, so the tests can tell one request from two. Phones reach some of the same
 * steps through dialogs and tabs, hence the branches on isPhone. The amounts expected at the end
 * of the conversion depend on the stock the sandbox starts with.
 */
import { expect, test } from './fixtures'

const stock = '/cafe/1/page/stock'

test('goods get a folder, a barcode and another place, and are removed', async ({
  page,
  enter,
  sandbox,
  isPhone,
}) => {
  const button = (name: string) => page.getByRole('button', { name })
  const row = (name: string | RegExp) => page.getByRole('row', { name })
  // Folders and positions are added through the same menu, so the entry is matched exactly once
  // the menu is open.
  const add = async (entry: string) => {
    await page.getByRole('button', { name: 'Добавить' }).click()
    await page.getByText(entry, { exact: true }).click()
  }
  await enter('owner', `${stock}/list`)
  await row('Бар').click()
  await add('Папка')
  await page.getByLabel('Название папки').fill('Сезонное')
  await button('Сохранить').click()

  // The list opens where the new folder lies.
  await row('Сезонное').click()
  await add('Позиция')
  await page.getByLabel('Название позиции').fill('Тыква')
  await page.getByRole('tab', { name: 'Маркировка' }).click()
  // last() is the field just added, so each code lands in its own row. The second stays empty and
  // must not be sent.
  for (const code of ['2000000000053', '']) {
    await button('Добавить штрих-код').click()
    await page.getByLabel('Номер штрих-кода').last().fill(code)
  }
  // A typing scanner ends with Enter, which must not save the card.
  await page.getByLabel('Номер штрих-кода').first().press('Enter')
  // The API path is the page's path without "/page": "/cafe/1/page/stock" becomes
  // "/api/cafe/1/stock/position/add".
  const created = `/api${stock.replace('/page', '')}/position/add`
  await sandbox.tell('next', { method: 'POST', path: created, status: 409, message: 'Занято' })
  await button('Сохранить').click()
  await expect(page.getByText('Занято')).toBeVisible()
  // Nothing is typed again after the refusal, so the card must have kept all its fields.
  await button('Сохранить').click()
  await expect(row(/Тыква/)).toBeVisible()
  const sent = await sandbox.sentTo(created)
  // Two requests for two clicks on "Сохранить": the Enter pressed in the barcode field sent
  // nothing.
  expect(sent.map(({ status }) => status)).toEqual([409, 200])
  // The test never picks a production area, so the form has to supply it. The barcode array must
  // have exactly one entry, which leaves out the empty row.
  expect(sent[1]!.body).toMatchObject({
    productionArea: [3],
    barcode: [{ value: '2000000000053' }],
  })

  await page.goto(`/#${stock}/list?stockFolderId=5`)
  if (isPhone) await button('Поиск').click()
  // The position is looked up by its barcode, while the row is then recognised by its name.
  await page.getByPlaceholder('Поиск').fill('2000000000053')
  await row(/Тыква/).click()
  await button('Редактировать').click()
  const picker = page.locator('.folder-picker')
  // A phone climbs one level at a time, from "Сезонное" to "Бар" and then to the top. The heading
  // is awaited in between, so that the second step back starts from "Бар". The wide layout goes to
  // the top in one click.
  if (isPhone) {
    await button('Расположение позиции').click()
    await picker.getByRole('button', { name: 'Назад' }).click()
    await expect(picker.getByRole('heading', { name: 'Бар' })).toBeVisible()
    await picker.getByRole('button', { name: 'Назад' }).click()
  } else {
    await picker.getByText('Склад').click()
  }
  // The top level itself can't hold a position, and the picker has to say so.
  await expect(page.getByText(/только в созданных папках/).first()).toBeVisible()
  await picker.getByRole('button', { name: 'Кухня' }).click()
  if (isPhone) await page.getByRole('dialog').getByRole('button', { name: 'Подтвердить' }).click()
  await button('Сохранить').click()
  await expect(row(/Хлеб/)).toBeVisible()

  await page.reload()
  await row(/Тыква/).click()
  await button('Удалить позицию').click()
  await page.getByRole('dialog').getByRole('button', { name: 'Удалить' }).click()
  // Хлеб lies in the same folder. Seeing it means that the list has loaded, before Тыква is
  // declared gone.
  await expect(row(/Хлеб/)).toBeVisible()
  await page.reload()
  await expect(row(/Хлеб/)).toBeVisible()
  await expect(row(/Тыква/)).toHaveCount(0)
})

test('an amount of one position becomes another’s, once and to the gram', async ({
  page,
  enter,
  sandbox,
  isPhone,
}) => {
  await enter('owner', `${stock}/conversion`)
  // A block is found by its exact heading. Substrings ignore case, so "Что конвертировать" would
  // also match "Во что конвертировать".
  const side = (title: string) =>
    page
      .locator('.page-block')
      .filter({ has: page.getByRole('heading', { name: title, exact: true }) })
  const convert = page.getByRole('button', { name: 'Конвертировать' })

  async function choose(title: string, goods: string, amount: string) {
    if (isPhone) await side(title).getByRole('button', { name: 'Выберите позицию' }).click()
    // Goods are picked in a dialog on a phone and in the block itself elsewhere; the amount is
    // typed in the block in both layouts.
    const place = isPhone ? page.getByRole('dialog') : side(title)
    await place.getByRole('button', { name: 'Кухня' }).click()
    await place.getByRole('button', { name: goods }).click()
    if (isPhone) await place.getByRole('button', { name: 'Подтвердить' }).click()
    await side(title).getByLabel('Кол-во').fill(amount)
  }
  await choose('Что конвертировать', 'Сыр', '9000')
  // One side alone isn't enough to convert.
  await expect(convert).toBeDisabled()
  await choose('Во что конвертировать', 'Хлеб', '0,35')
  // More than there is would be owed.
  await convert.click()
  const question = page.getByRole('dialog').filter({ hasText: 'Недостаточный остаток' })
  await question.getByRole('button', { name: 'отмена' }).click()
  await expect(question).toHaveCount(0)
  await side('Что конвертировать').getByLabel('Кол-во').fill('0,125')
  // The double click must lead to a single conversion.
  await convert.dblclick()
  await expect(page.getByText('Конвертация прошла успешно')).toBeVisible()
  // The history is read from the same path with GET, so only the POST requests are counted.
  expect(
    await sandbox
      .sentTo(`/api/cafe/1/stock/conversion`)
      .then((all) => all.filter(({ method }) => method === 'POST')),
  ).toHaveLength(1)

  if (!isPhone)
    await expect(page.getByRole('row', { name: /Сыр 0,125 г Хлеб 0,35 г/ })).toBeVisible()
  await page.goto(`/#${stock}/list`)
  await page.getByRole('row', { name: 'Кухня' }).click()
  // 3 200 less 0,125 leaves 3 199,875, and 4 000 plus 0,35 makes 4 000,35. \s also accepts a
  // non-breaking space.
  await expect(page.getByRole('row', { name: /Сыр.*3\s199,875\sг/ })).toBeVisible()
  await expect(page.getByRole('row', { name: /Хлеб.*4\s000,35\sг/ })).toBeVisible()
})

test('a history that did not load says so, and is read again', async ({
  page,
  enter,
  sandbox,
  isPhone,
}) => {
  const path = '/api/cafe/1/stock/conversion'
  // This is set before the page opens, because opening it sends the request. Only the next one
  // fails, so "Повторить" gets the real history.
  await sandbox.tell('next', { method: 'GET', path, status: 500, message: 'Склад закрыт' })
  await enter('owner', `${stock}/conversion/history`)
  if (isPhone) await page.getByRole('tab', { name: 'История' }).click()
  await expect(page.getByText('Склад закрыт').first()).toBeVisible()
  await page.getByRole('button', { name: 'Повторить' }).click()
  await expect(page.getByRole('row', { name: /Сыр/ })).toBeVisible()
})
