/*
 * Tries the shared controls on the pages under /ui-kit, and one search on the menu's page: where
 * the focus goes, what the keyboard does, and how filters narrow rows. Several tests depend on
 * order, as each key press acts on whatever the press before it left focused. Phones are skipped
 * where their controls differ.
 */
import { expect, test } from './fixtures'

test('a dialog keeps the focus and gives it back on Escape', async ({ page, enter, isPhone }) => {
  test.skip(isPhone, 'Phones have no keyboard to close a dialog with.')
  await enter('owner', '/ui-kit/popup')
  const dialog = page.getByRole('dialog')
  await expect(dialog).toBeVisible()
  await page.keyboard.press('Escape')
  await expect(dialog).toBeHidden()

  const opener = page.getByRole('button', { name: 'Show' })
  // Opened from the keyboard, so the button has the focus beforehand and can get it back at the
  // end.
  await opener.press('Enter')
  await expect(dialog).toBeVisible()
  // Repeated so that the focus can run past the last control of the dialog; it has to come round
  // again instead of reaching the page behind.
  for (let step = 0; step < 6; step++) {
    await page.keyboard.press('Tab')
    await expect(dialog.locator(':focus')).toHaveCount(1)
  }
  await page.keyboard.press('Escape')
  await expect(opener).toBeFocused()
})

test('a table is filtered, searched and sorted', async ({ page, enter, isPhone }) => {
  await enter('owner', '/ui-kit/tables')
  const rows = page.locator('tbody tr')
  await expect(rows).toHaveCount(8)
  if (isPhone) {
    // The choice opens above the panel that it stands in, and leaves it open.
    await page.getByRole('button', { name: 'Фильтр' }).click()
    await page.getByText('Кафе', { exact: true }).click()
  } else {
    await page.getByRole('combobox', { name: 'Кафе' }).click()
  }
  const cafe = 'Летний сад'
  // On phones the cafe's name may stand in the table's rows too, so the last match is taken for
  // the choice.
  await (
    isPhone
      ? page.getByText(cafe, { exact: true }).last()
      : page.getByRole('option', { name: cafe })
  ).click()
  if (isPhone) await page.getByRole('button', { name: 'Применить' }).last().click()
  else await page.keyboard.press('Escape')
  await expect(rows).toHaveCount(4)

  if (isPhone) return
  await page.getByRole('columnheader', { name: 'ФИО' }).getByRole('button').click()
  await expect(rows.first()).toContainText('Анна Лебедева')
  await page.getByRole('textbox', { name: 'Поиск' }).fill('егор')
  await expect(rows).toHaveCount(1)
})

test('a day is chosen from the calendar', async ({ page, enter, isPhone }) => {
  test.skip(isPhone, 'A phone opens a calendar of its own.')
  await enter('owner', '/ui-kit/date-pickers')
  await page.getByRole('button', { name: 'Выберите дату' }).click()
  // Days near the edges of a month can show up twice in a calendar's grid, but not the 17th.
  await page.getByText('17', { exact: true }).first().click()
  await expect(page.getByRole('textbox').first()).toHaveValue(/17/)
})

test('a list is used by the keyboard alone, and holds the focus', async ({
  page,
  enter,
  isPhone,
}) => {
  test.skip(isPhone, 'Phones show check rows in a panel')
  await enter('owner', '/ui-kit/tables')
  const field = page.getByRole('combobox', { name: 'Сотрудник' })
  const options = page.getByRole('option')
  await field.press('Enter')
  await expect(options).toHaveCount(8)

  await page.keyboard.press('ArrowDown')
  await page.keyboard.press('Enter')
  await expect(field).toContainText('Выбрано - 1')
  await page.keyboard.press('Tab')
  const search = page.getByRole('textbox', { name: 'Поиск' }).first()
  await expect(search).toBeFocused()
  // The arrow moves through the options, yet the letters typed next must still land in the search
  // box.
  await page.keyboard.press('ArrowDown')
  await page.keyboard.type('xy')
  await expect(search).toHaveValue('xy')
  await expect(options).toHaveCount(0)

  await page.keyboard.press('Escape')
  await expect(field).toHaveAttribute('aria-expanded', 'false')
  await expect(field).toBeFocused()
})

test('a check box far down the page takes the frame along with nobody', async ({ page }) => {
  await page.goto('/#/ui-kit/form/formElements/Inputs')
  // Focusing scrolls a control into view. That may move the part of the page that scrolls, but not
  // the document, whose offset must stay at 0.
  await page.getByRole('checkbox').last().focus()
  expect(await page.evaluate(() => document.scrollingElement!.scrollTop)).toBe(0)
})

test('a search follows the letters of a word that is still being composed', async ({
  page,
  enter,
}) => {
  await enter('owner', '/cafe/1/page/menu/list')
  const search = page.getByPlaceholder('Поиск')
  const button = page.getByRole('button', { name: 'Поиск' })
  await search.or(button).first().click()
  await search.click()
  const keyboard = await page.context().newCDPSession(page)
  const word = { text: 'капуч', selectionStart: 5, selectionEnd: 5 }
  // The word is never committed, so the list has to follow the input itself and not wait for the
  // composition to end. Both selection ends are 5, behind the last of the five letters.
  await keyboard.send('Input.imeSetComposition', word)
  await expect(page.getByText('Капучино')).toBeVisible()
  await expect(page.getByText('Напитки')).toBeHidden()
})
