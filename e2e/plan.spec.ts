/*
 * Drives a hall plan in the browser, first through a cashier's visit to a table and back, then
 * through its removal by the owner. `enter` signs somebody in at an address, and
 * `sandbox.tell('next', …)` arranges the answer to one coming request, so it has to stand before
 * the click that sends it. The checks look at the page, which has to cope with the failed answer
 * by itself.
 */
import { expect, test } from './fixtures'

const department = '/api/cafe/1/settings/terminal/department'

test('the cashier works on the plan and finds it as it was left', async ({
  page,
  enter,
  sandbox,
  isPhone,
}) => {
  await enter('manager', '/cafe/1/terminal/departament/1/schema')
  const table = (name: string) => page.getByRole('button', { name })
  await expect(table('Стол 1')).toContainText('₽')
  await expect(table('Стол 5')).not.toContainText('₽')
  // On a phone it lies too far off to be drawn, and has its name all the same.
  await expect(table('Стол 8')).toBeAttached()

  await page.getByRole('button', { name: 'Увеличить масштаб' }).click()
  await table('Стол 5').scrollIntoViewIfNeeded()
  // Measured only after the zoom and the scroll, so the comparison at the end covers both scale
  // and position.
  const place = await table('Стол 5').boundingBox()
  await table('Стол 5').click()
  await page.waitForURL(/tile\/5$/)
  if (isPhone) await page.getByRole('tab', { name: 'Плитка' }).click()
  await page.getByRole('button', { name: 'Добавить клиента' }).click()
  await expect(page.getByRole('article').first()).toBeVisible()

  // What is known of the plan shows, whatever becomes of the next look at it.
  await sandbox.tell('next', { method: 'GET', path: `${department}/schemes`, status: 500 })
  await page.getByRole('button', { name: 'назад' }).click()
  await expect(table('Стол 5')).toContainText('₽')
  expect(await table('Стол 5').boundingBox()).toEqual(place)
})

test('a plan is looked at and removed, and the terminal says that it has gone', async ({
  page,
  enter,
  sandbox,
}) => {
  await enter('owner', '/cafe/1/page/settings/terminal')
  await page.locator('a[href*="editor-view/1"]').click()
  await expect(page.getByText('Стол 5')).toBeAttached()

  const removal = { method: 'POST', path: `${department}/1/schema` }
  // The refusal is spent on the first press. The dialog has to stay open after it, since the
  // second press looks for its button in the same dialog.
  await sandbox.tell('next', { ...removal, status: 409, message: 'Занято' })
  await page.getByRole('button', { name: 'Удалить' }).click()
  const question = page.getByRole('dialog')
  await expect(question).toContainText('удалить схему зала для отдела "Зал"?')
  await question.getByRole('button', { name: 'Удалить' }).click()
  await expect(page.getByText('Занято')).toBeVisible()
  await question.getByRole('button', { name: 'Удалить' }).click()
  await expect(page.getByText('Ни одной схемы не создано')).toBeVisible()

  // Its former address leads to the list as well.
  await page.goto('/#/cafe/1/page/editor-view/1')
  await expect(page).toHaveURL(/settings\/terminal/)
  // The terminal keeps this address and shows a notice there, while the editor's address above
  // gives way to the list.
  await page.goto('/#/cafe/1/terminal/departament/1/schema')
  await expect(page.getByText('У отдела пока нет схемы зала')).toBeVisible()
})
