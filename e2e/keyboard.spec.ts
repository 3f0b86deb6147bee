import type { Page } from '@playwright/test'
import { expect, test } from './fixtures'

/** Goes on with the Tab key, as somebody without a mouse does, and presses what was looked for. */
async function press(page: Page, name: string | RegExp) {
  // One that has just come may take no press yet.
  await expect(page.getByRole('button', { name }).first()).toBeEnabled()
  const wanted = page.locator(':focus').and(page.getByRole('button', { name }))
  for (let step = 0; step < 40 && !(await wanted.count()); step++) {
    await page.keyboard.press('Tab')
  }
  await expect(wanted).toHaveCount(1)
  await page.clock.fastForward(300)
  await page.keyboard.press('Enter')
}

test('an evening at the till without a mouse', async ({ page, enter, sandbox, isPhone }) => {
  test.skip(isPhone, 'A phone has no keyboard.')
  await enter('manager', '/cafe/1/terminal')
  // What was pressed goes with the press, the focus stays where it was.
  await press(page, 'Закрыть смену')
  await press(page, 'Закрыть смену')
  await expect(page.getByRole('button', { name: 'Открыть смену', exact: true })).toBeFocused()
  await page.clock.fastForward(300)
  await page.keyboard.press('Enter')
  await expect(page.getByRole('button', { name: 'Закрыть смену' })).toBeFocused()

  await enter('manager', '/cafe/1/terminal/departament/1/tile/3')
  await press(page, 'Добавить клиента')
  await press(page, 'Напитки')
  await expect(page.getByRole('button', { name: 'Чай', exact: true })).toBeFocused()
  await press(page, 'Кофе')
  await press(page, 'Капучино')
  await expect(page.getByRole('status').filter({ hasText: 'Капучино: 1' })).toBeAttached()
  await press(page, 'Латте')
  await press(page, 'Рассчитать')
  await press(page, /Завершить оплату/)
  await expect(page.getByRole('heading', { name: 'Стол 3' })).toBeFocused()
  await expect(page.getByText('Добавьте клиентов, чтобы начать работу')).toBeVisible()
  await expect
    .poll(() => sandbox.ask('documents'))
    .toMatchObject([{ body: { items: [{ name: 'Капучино' }, { name: 'Латте' }] } }])
})
