import { expect, test } from './fixtures'

test('two windows stay in step', async ({ context, page, signIn, sandbox }) => {
  await signIn('owner')
  const second = await context.newPage()
  await second.goto('/#/worker/profile')
  await expect(second.getByText('Орлова Марина Сергеевна')).toBeVisible()

  // Both find the token expired; one refresh serves them.
  await sandbox.tell('expire')
  await Promise.all([page.goto('/#/cafes'), second.goto('/#/cafes')])
  await expect(page.getByText('Туманика Чай')).toBeVisible()
  await expect(second.getByText('Туманика Чай')).toBeVisible()

  await page.goto('/#/worker/profile')
  await page.getByRole('button', { name: 'Выйти из аккаунта' }).click()
  await expect(second).toHaveURL(/auth\/login/)

  await signIn('waiter')
  await expect(second).toHaveURL(/worker\/profile|infopanel/)
  await expect(second.getByText('Орлова')).toHaveCount(0)
})
