import { expect, test } from './fixtures'

test('whoever works nowhere yet accepts his invitation where he signs in, and goes on', async ({
  page,
  sandbox,
}) => {
  await page.goto('/#/auth/login')
  await page.getByLabel('Введите email').fill('newcomer@example.com')
  await page.getByLabel('Введите пароль').fill('sandbox1')
  await page.getByRole('button', { name: 'Вход' }).click()
  await expect(page.getByText('Если вы сотрудник организации')).toBeVisible()
  await page.getByRole('button', { name: 'Принять' }).click()
  await page.getByRole('link', { name: 'Туманика', exact: true }).click()
  await expect(page).toHaveURL(/cafe\/1\/page\/dashboard/)
  expect(await sandbox.sentTo('/api/auth/login')).toHaveLength(1)
})
