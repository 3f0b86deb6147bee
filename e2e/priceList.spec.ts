/*
 * Edits positions of the price list as an owner and checks what is left of them after a reload.
 * The first test takes a new position from an empty card to its removal. The other two keep a
 * second window of the same browser context open on position 127, so that one window saves while
 * the other still holds an older copy. They show that changes to different fields are joined, and
 * that a clash over one field is reported before it is overwritten.
 */
import { expect, test } from './fixtures'

test('a position is made in a folder, kept through a refusal, found and removed', async ({
  page,
  enter,
  sandbox,
}) => {
  const add = '/api/cafe/1/price/position/add'
  // The rows of the inner folder are looked for only when both folders are open, so this runs
  // again after each reload.
  const openCoffee = async () => {
    await page.getByRole('row', { name: /Напитки/ }).click()
    await page.getByRole('row', { name: /Кофе/ }).click()
  }
  await enter('owner', '/cafe/1/page/menu/list')
  await openCoffee()
  await page.getByRole('button', { name: 'Добавить' }).click()
  await page.getByRole('button', { name: 'Позиция' }).click()
  const submit = page.getByRole('button', { name: 'Сохранить' })
  // Nothing has been filled in yet, and a card without a name and a price can't be sent.
  await expect(submit).toBeDisabled()
  await page.getByLabel('Название позиции').fill('Флэт уайт')
  await page.getByRole('tab', { name: 'Цена' }).click()
  // The comma is the decimal sign here: 249,5 is typed, and the list shows it as 249,50 after the
  // reload.
  await page.getByLabel('Цена, ₽').fill('249,5')
  await page.getByRole('tab', { name: 'Маркировка' }).click()
  await page.getByRole('button', { name: 'ДОБАВИТЬ ШТРИХ-КОД' }).click()
  await page.getByLabel('Номер штрих-кода').fill('0123')
  // A typing scanner ends with Enter, and the card is not finished yet.
  await page.keyboard.press('Enter')
  expect(await sandbox.sentTo(add)).toHaveLength(0)

  // Only one answer is a refusal. The barcode has to be in its field afterwards, and the second
  // press sends the same card without any retyping.
  await sandbox.tell('next', { method: 'POST', path: add, status: 409, message: 'Занято' })
  await submit.click()
  await expect(page.getByText('Занято')).toBeVisible()
  await expect(page.getByLabel('Номер штрих-кода')).toHaveValue('0123')
  await submit.click()
  await expect(page.getByRole('row', { name: /Флэт уайт/ })).toBeVisible()
  await page.reload()
  await openCoffee()
  await expect(page.getByRole('row', { name: /Флэт уайт/ })).toContainText('249,50')

  await page.getByRole('row', { name: /Флэт уайт/ }).click()
  await page.getByRole('button', { name: 'Удалить позицию' }).click()
  await page.getByRole('dialog').getByRole('button', { name: 'Удалить' }).click()
  // Back in the list: a reload on the way there would be lost.
  const another = page.getByRole('row', { name: /Эспрессо/ })
  await expect(another).toBeVisible()
  await page.reload()
  await openCoffee()
  // A list that is still loading has no such row either, so a neighbour has to be visible before
  // the count of zero means anything.
  await expect(another).toBeVisible()
  await expect(page.getByRole('row', { name: /Флэт уайт/ })).toHaveCount(0)
})

test('a time price gets a step, and what somebody else has changed meanwhile stays', async ({
  page,
  enter,
  sandbox,
  isPhone,
}) => {
  test.skip(isPhone, 'Steps are edited on wide screens')
  const update = '/api/cafe/1/price/position/update'
  await enter('owner', '/cafe/1/page/menu/position/edit/127')
  await page.getByRole('button', { name: 'Редактировать' }).click()
  await page.getByRole('tab', { name: 'Цена' }).click()

  // The first window is already in edit mode when this one opens, so its copy is older than what
  // is saved here. That order makes the case.
  const other = await page.context().newPage()
  await enter('owner', '/cafe/1/page/menu/position/edit/127', other)
  await other.getByRole('button', { name: 'Редактировать' }).click()
  await other.getByLabel('Название позиции').fill('Приставка')
  await other.getByRole('button', { name: 'Сохранить' }).click()
  await expect(other.getByRole('row', { name: /Приставка/ })).toBeVisible()
  await other.close()

  await page.getByRole('button', { name: 'Добавить переход' }).click()
  // The dialog, too, has one, also while it closes.
  const submit = page.getByRole('main').getByRole('button', { name: 'Сохранить' })
  await expect(submit).toBeDisabled()
  // The new step stands after the one that was there, so `last()` picks its fields. Its unit is
  // still to be chosen, which is why saving is disabled until then.
  await page.getByRole('combobox', { name: 'За', exact: true }).last().click()
  await page.getByRole('option', { name: 'Часы' }).click()
  await submit.click()
  // A step without a price would give the time away.
  await page.getByRole('dialog').getByRole('button', { name: 'Указать цену' }).click()
  await page.getByLabel('По цене').last().fill('200')
  await submit.click()
  await expect(page.getByRole('row', { name: /Приставка/ })).toBeVisible()
  // Both windows save the position, so the last request is the one to read. It carries the name
  // typed in the other window, although this one never touched it. The steps also have to meet:
  // the first ends at 180, where the second begins.
  expect((await sandbox.sentTo(update)).at(-1)?.body).toMatchObject({
    positionName: 'Приставка',
    priceTimeRange: {
      0: { priceTime: { 0: { timeEnd: '180' }, 1: { timeStart: '180', durationUnitId: '2' } } },
    },
  })
  await page.goto('/#/cafe/1/page/menu/position/edit/127')
  // Going to another hash doesn't load the document anew, so only the reload proves that the price
  // comes from the server.
  await page.reload()
  await page.getByRole('button', { name: 'Редактировать' }).click()
  await page.getByRole('tab', { name: 'Цена' }).click()
  await expect(page.getByLabel('По цене').last()).toHaveValue('200')
})

test('a time price and a barcode are corrected again and again, also beside somebody else', async ({
  page,
  enter,
  isPhone,
}) => {
  test.skip(isPhone, 'Steps are edited on wide screens')
  const address = '/cafe/1/page/menu/position/edit/127'
  const other = await page.context().newPage()
  // Without a window given, it works on the first one. The reload drops what the window still
  // holds of the position, so editing begins with the saved state.
  const open = async (window = page) => {
    await enter('owner', address, window)
    await window.reload()
    await window.getByRole('button', { name: 'Редактировать' }).click()
  }
  // The pattern is in lower case, so it matches «Новая приставка 251» but not «Приставка». When
  // the first window saves, the row therefore shows that the name from the other one has survived.
  const save = async (window = page) => {
    await window.getByRole('main').getByRole('button', { name: 'Сохранить' }).click()
    await expect(window.getByRole('row', { name: /приставка/ })).toBeVisible()
  }
  await open()
  await page.getByRole('tab', { name: 'Маркировка' }).click()
  await page.getByRole('button', { name: 'ДОБАВИТЬ ШТРИХ-КОД' }).click()
  // The first round creates the barcode, and the second corrects the saved one. In both, barcode
  // and price are typed but unsaved while the other window saves a new name, so the later save has
  // to find its rows again under changed ids.
  for (const figure of ['251', '252']) {
    await page.getByLabel('Номер штрих-кода').fill(figure)
    await page.getByRole('tab', { name: 'Цена' }).click()
    await page.getByLabel('По цене').fill(figure)
    // With each save all rows of the position get new ids.
    await open(other)
    await other.getByLabel('Название позиции').fill(`Новая приставка ${figure}`)
    await save(other)
    await save()
    await open()
    // The next round begins with the barcode field, and so does the check after the loop.
    await page.getByRole('tab', { name: 'Маркировка' }).click()
  }
  await expect(page.getByLabel('Номер штрих-кода')).toHaveValue('252')
  await page.getByRole('tab', { name: 'Цена' }).click()
  await expect(page.getByLabel('По цене')).toHaveValue('252')

  // The same figure, typed by two: he is told, and his stands with the next press.
  await open(other)
  await other.getByRole('tab', { name: 'Цена' }).click()
  await other.getByLabel('По цене').fill('300')
  await save(other)
  await page.getByLabel('По цене').fill('200')
  // `save` would wait for the list here, but this press ends in a message and leaves the form
  // open. The other window has put 300 where this one started from 252 and now wants 200.
  await page.getByRole('main').getByRole('button', { name: 'Сохранить' }).click()
  await expect(page.getByText('Кто-то уже поставил «300»')).toBeVisible()
  await save()
  await open()
  await page.getByRole('tab', { name: 'Цена' }).click()
  await expect(page.getByLabel('По цене')).toHaveValue('200')
})
