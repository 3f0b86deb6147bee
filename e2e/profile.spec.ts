/*
 * Works on a person's own profile: name, theme, language, sign-out and phone number. What should
 * last is checked after a reload, so that it can't come from the memory of the page, and what
 * should be gone is looked for in the browser's storage. One test leaves the profile for the
 * dashboard, because a dialog and a photo viewer have to obey the same rule for going back.
 */
import { expect, test } from './fixtures'

test('name, language and theme are there after a reload', async ({ page, enter, isPhone }) => {
  await enter('owner', '/worker/profile')
  await page.getByRole('button', { name: 'редактировать' }).click()
  await page.getByLabel('Имя', { exact: true }).fill('Мария')
  await page.getByRole('switch', { name: 'Сменить тему' }).click()
  // The theme changes with the switch, before anything is saved. The check after the reload is the
  // one that shows it was kept.
  await expect(page.locator('html')).toHaveAttribute('data-theme', 'dark')
  await page.getByRole('button', { name: isPhone ? 'подтвердить' : 'сохранить' }).click()
  await expect(page.getByText('Орлова Мария Сергеевна')).toBeVisible()

  await page.reload()
  await expect(page.getByText('Орлова Мария Сергеевна')).toBeVisible()
  await expect(page.locator('html')).toHaveAttribute('data-theme', 'dark')

  // On a phone the language is reached through the edit mode, which the reload has closed.
  if (isPhone) await page.getByRole('button', { name: 'редактировать' }).click()
  await page.getByRole('combobox', { name: 'Сменить язык' }).click()
  await page.getByRole('option', { name: 'en' }).click()
  await expect(page.locator('html')).toHaveAttribute('lang', 'en')
  await page.reload()
  await expect(page.getByText('Change password')).toBeVisible()
})

test('a sign-out leaves nothing personal behind', async ({ page, enter }) => {
  await enter('owner', '/worker/profile')
  await page.getByRole('button', { name: 'Выйти из аккаунта' }).click()
  await page.waitForURL(/auth\/login/)
  // Spreading makes plain objects of both storages, so one string holds all keys and values and a
  // single pattern can search them.
  const stored = await page.evaluate(() =>
    JSON.stringify([{ ...localStorage }, { ...sessionStorage }]),
  )
  expect(stored).not.toMatch(/Орлова|owner@example|7000555/)
  // The stored state outlives the sign-out, but its token has to be null. The visit to the cafes
  // below then ends at the login.
  const own = await page.evaluate(() => JSON.parse(localStorage.getItem('vuex')!) as object)
  expect(own).toMatchObject({ auth: { token: null } })
  await page.goto('/#/cafes')
  await expect(page).toHaveURL(/auth\/login/)
})

test('the way back closes what lies over the page and stays on it', async ({ page, enter }) => {
  await enter('owner', '/worker/profile')
  await page.getByText('Сменить пароль').click()
  await expect(page.getByRole('dialog')).toBeVisible()
  await page.evaluate(() => history.back())
  await expect(page.getByRole('dialog')).toHaveCount(0)
  await expect(page).toHaveURL(/worker\/profile/)

  await page.goto('/#/cafe/1/page/dashboard')
  await page.getByRole('button', { name: 'Фото 2' }).click()
  await expect(page.locator('.pswp')).toBeVisible()
  await page.evaluate(() => history.back())
  await expect(page.locator('.pswp')).toHaveCount(0)
  await expect(page).toHaveURL(/page\/dashboard/)
})

test('the phone changes by a code of each number', async ({ page, enter, sandbox }) => {
  // Reads the letters anew on each call and takes the last, so that polling notices a code as soon
  // as it is sent.
  const lastCode = async () =>
    (await sandbox.ask<{ address: string; code: string }[]>('letters')).at(-1)!
  await enter('waiter', '/worker/profile')
  await page.getByRole('button', { name: 'редактировать' }).click()
  await page.getByRole('button', { name: 'Сменить телефон' }).click()
  // The name fits both the step that asks for the number and the one that asks for a code. A
  // locator is resolved at each use, so this one follows the dialog from step to step.
  const dialog = page.getByRole('dialog', { name: /телефон|код/i }).last()
  await dialog.getByRole('textbox').fill('9161234567')
  await dialog.getByRole('button', { name: 'Отправить код' }).click()
  const confirm = dialog.getByRole('button', { name: 'Подтвердить' })
  // The present number confirms first, then the new one. Waiting for the right address keeps the
  // first code from being typed twice, and the empty field shows that the next step is ready. Ten
  // digits were typed above; the letter is addressed with a leading 7.
  for (const phone of ['70005550002', '79161234567']) {
    await expect.poll(async () => (await lastCode()).address).toBe(phone)
    await expect(dialog.getByRole('textbox')).toHaveValue('')
    await dialog.getByRole('textbox').fill((await lastCode()).code)
    await confirm.click()
  }
  await expect(page.getByText('Телефон изменён')).toBeVisible()
  await expect(page.getByLabel('телефон').first()).toHaveValue('+7 (916) 123 45 67')
})
