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

test('whoever may invite people is offered the roles that he could give himself', async ({
  page,
  enter,
  request,
}) => {
  const data = { email: 'owner@example.com', password: 'sandbox1' }
  const { accessToken } = await (await request.post('/api/auth/login', { data })).json()
  const headers = { Authorization: `Bearer ${accessToken}` }
  const roles = '/api/employees/cafe/1/roles'
  const answer = await (await request.get(roles, { headers })).json()
  const waiter = answer.roles.find(({ id }: { id: number }) => id === 4)
  const added = answer.permissions.filter(({ slug }: { slug: string }) =>
    ['employees', 'employees_list', 'employees_invite', 'employees_roles_view'].includes(slug),
  )
  const permissions = [...waiter.permissions, ...added]
  await request.post(`${roles}/update`, { headers, data: { ...waiter, permissions } })

  await enter('waiter', '/workers/list/add')
  await page.getByRole('combobox', { name: 'Организация' }).click()
  await page.getByRole('option', { name: 'Туманика' }).click()
  await page.getByRole('combobox', { name: 'Должность' }).click()
  await expect(page.getByRole('option')).toHaveText(['Официант'])
})
