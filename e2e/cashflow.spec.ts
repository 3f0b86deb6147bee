/*
 * Follows the money report of one cafe from its total down to a single receipt, books an expense
 * after midnight, and has loads refused to see what the page then shows. `enter` seeds a login and
 * opens an address, `sandbox.tell` sets the server's clock or its next answer, and `row` finds
 * lines of a table. Phones take their own way through the first test and skip the other two.
 */
import type { Page } from '@playwright/test'
import { expect, test } from './fixtures'

/**
 * A string matches part of the name in either letter case, so 'Чай' finds 'Чай чёрный' too. A
 * pattern with ^ is tied to the start of the name.
 */
const row = (page: Page, name: string | RegExp) => page.getByRole('row', { name })

test('the report leads from its total down to one receipt, and back', async ({
  page,
  enter,
  isPhone,
}) => {
  if (isPhone) {
    await enter('owner', '/cafe/1/page/odds')
    await expect(page.getByText('Посмотреть его можно с версии для компьютера')).toBeVisible()
    await page.goto('/#/cafe/1/page/odds/sales/period/2027-03-03/2027-03-04')
  } else {
    await enter('owner', '/cafe/1/page/odds?from=2027-03-03&to=2027-03-04')
    await expect(row(page, /^Поступления/)).toContainText('24 750,00')
    await expect(page.getByText(/^Сальдо/).locator('..')).toContainText('-')
    await row(page, /^Продажи/).click()
  }
  await expect(page.getByText('за период с 03.03.2027 по 04.03.2027')).toBeVisible()
  await expect(page.getByText('24 750,00')).toBeVisible()
  await row(page, /^04.03.2027/).click()
  await expect(page.getByText('11 540,00')).toBeVisible()

  await page.getByRole('tab', { name: 'Проданные позиции' }).click()
  await row(page, /Напитки/).click()
  await row(page, 'Чай').click()
  await expect(row(page, /Чай чёрный/)).toContainText('320,00')
  // The second press folds the group. As 'Чай' also matches 'Чай чёрный', the zero below covers
  // the position as well as its folder.
  await row(page, /Напитки/).click()
  await expect(row(page, 'Чай')).toHaveCount(0)

  await page.getByRole('tab', { name: 'Чеки' }).click()
  await row(page, /^# 1248/).click()
  await expect(page.getByRole('heading', { name: /ранзакция # 1248/ })).toBeVisible()
  await expect(row(page, /Массаж общий/)).toContainText('2 600,00')

  if (isPhone) {
    await page.getByRole('button', { name: 'Назад' }).click()
    await expect(row(page, /^# 1248/)).toBeVisible()
  } else {
    await page.getByRole('link', { name: 'Финансы', exact: true }).click()
    // This is the sum of the two days chosen at the start, so the report must come back with its
    // period kept.
    await expect(row(page, /^Поступления/)).toContainText('24 750,00')
  }

  // Another receipt in the address is another page.
  for (const id of [1248, 1247]) {
    // Just the part after # changes, so the document isn't loaded anew and the page has to follow
    // the new id by itself.
    await page.goto(`/#/cafe/1/page/odds/income/sales/check/${id}/2027-03-04`)
    await expect(page.getByRole('heading', { name: `ранзакция # ${id}` })).toBeVisible()
  }
  await expect(page.getByText('1 130,00').first()).toBeVisible()
})

test('what is paid after midnight stands in the new day, and in no other', async ({
  page,
  enter,
  sandbox,
  isPhone,
}) => {
  test.skip(isPhone, 'phones have no report')
  // Half past midnight in Moscow.
  await sandbox.tell('reset', { now: '2027-03-05 21:30:00' })
  // The page's clock is apart from the server's, so both are moved. 21:30 UTC on the 5th is 00:30
  // on the 6th in Moscow.
  await page.clock.setSystemTime('2027-03-05T21:30:00Z')
  await enter('owner', '/cafe/1/page/finance/budgets')
  const form = page.locator('form').filter({ hasText: 'Расходы' })
  for (const [field, option] of [
    ['Статья расхода', 'Реклама'],
    ['Откуда списать', 'Сейф'],
  ] as const) {
    await form.getByRole('combobox', { name: field }).click()
    await page.getByRole('option', { name: option, exact: true }).click()
  }
  await form.getByLabel('Сумма').fill('777')
  await form.getByRole('button', { name: 'Списать' }).click()
  await expect(page.getByText('Операция прошла успешно')).toBeVisible()
  for (const [day, name] of [
    ['2027-03-05', /^Продажи/],
    ['2027-03-06', /^Реклама 777,00/],
  ] as const) {
    await page.goto(`/#/cafe/1/page/odds?from=${day}&to=${day}`)
    await expect(row(page, name)).toBeVisible()
    // On the 5th no row may hold 777,00; the row awaited first shows that the report is there,
    // else zero would prove nothing. On the 6th two do: Реклама and one more.
    await expect(row(page, /777,00/)).toHaveCount(day === '2027-03-06' ? 2 : 0)
  }
})

test('figures of another period never pass for those asked for, and the export has a name', async ({
  page,
  enter,
  sandbox,
  isPhone,
}) => {
  test.skip(isPhone, 'phones have no report')
  const refusal = { method: 'POST', path: '/api/cafe/1/odds', status: 409, message: 'Занято' }
  await sandbox.tell('next', refusal)
  await enter('owner', '/cafe/1/page/odds')
  const retry = page.getByRole('button', { name: 'Повторить' })
  await expect(retry).toBeVisible()
  // What didn't load isn't a month without money.
  await expect(page.getByText(/^Нет записей|^Сальдо/)).toHaveCount(0)
  await retry.click()
  await expect(row(page, /^Аренда/)).toBeVisible()

  await sandbox.tell('next', refusal)
  await page.getByRole('textbox', { name: 'Период' }).click()
  await page.getByText('За эту неделю').click()
  await page.getByRole('button', { name: 'Применить' }).click()
  await expect(page.locator('.report_outdated')).toBeVisible()
  await retry.click()
  await expect(page.locator('.report_outdated')).toHaveCount(0)
  // Аренда is in the page's own period but not in this week, so its absence shows that the retry
  // asked for the week.
  await expect(row(page, /^Аренда/)).toHaveCount(0)

  // The menu's entry names no days: the page goes back to its own.
  await page.getByRole('link', { name: 'ОДДС' }).click()
  await expect(row(page, /^Аренда/)).toBeVisible()

  const saved = page.waitForEvent('download')
  await page.getByRole('button', { name: 'Экспорт в Excel' }).click()
  expect((await saved).suggestedFilename()).toBe('odds.xlsx')
})
