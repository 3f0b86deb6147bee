import { expect, test } from './fixtures'

test('an accepted invitation opens the cafe at once', async ({ page, signIn }) => {
  await signIn('newcomer')
  await page.goto('/#/cafes')
  await expect(page.getByText('Если вы сотрудник организации')).toBeVisible()
  await page.goto('/#/infopanel')
  await page.getByText('Уведомления').click()
  await page.getByRole('button', { name: 'Принять' }).click()
  await expect(page.getByText('На данный момент, у вас нету новых уведомлений.')).toBeVisible()
  await page.goto('/#/cafes')
  await page.getByText('Туманика').first().click()
  await expect(page).toHaveURL(/cafe\/1\/page\/dashboard/)
})
