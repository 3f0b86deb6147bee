/*
 * Follows invitations from both ends: a newcomer accepts one at sign-in, a waiter with added
 * permissions sees which roles he may offer, and an owner creates a missing role halfway through
 * inviting. The second case prepares the waiter's role over the API before he enters; the others
 * go through the pages alone.
 */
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
  // A single login request shows that he got into the cafe without signing in again.
  expect(await sandbox.sentTo('/api/auth/login')).toHaveLength(1)
})

// Runs once with the permission to view roles and once without it; the list offered has to be the
// same.
for (const sees of [['employees_roles_view'], []]) {
  test(`whoever may invite people${sees.length ? '' : ' but see no roles'} is offered those that he could give himself`, async ({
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
    // The owner's answer lists the permissions as objects, so they are picked by slug and added to
    // those the waiter's role already has.
    const added = answer.permissions.filter(({ slug }: { slug: string }) =>
      ['employees', 'employees_list', 'employees_invite', ...sees].includes(slug),
    )
    const permissions = [...waiter.permissions, ...added]
    // The role has to be changed before the waiter enters, so that he comes in with the new
    // permissions.
    await request.post(`${roles}/update`, { headers, data: { ...waiter, permissions } })

    await enter('waiter', '/workers/list/add')
    await page.getByRole('combobox', { name: 'Организация' }).click()
    await page.getByRole('option', { name: 'Туманика' }).click()
    await page.getByRole('combobox', { name: 'Должность' }).click()
    // Given an array, the check covers the number of options too, so one more role would fail it.
    await expect(page.getByRole('option')).toHaveText(['Официант'])
  })
}

test('a role that an invitation lacks is made on the way, and what was typed stays', async ({
  page,
  enter,
}) => {
  await enter('owner', '/cafe/1/page/settings/employers')
  await page.getByRole('button', { name: 'Пригласить сотрудника' }).click()
  const choose = async (field: string, option: string) => {
    await page.getByRole('combobox', { name: field }).click()
    await page.getByRole('option', { name: option, exact: true }).click()
  }
  await choose('Организация', 'Туманика')
  await page.getByLabel('Введите email сотрудника').fill('new@example.com')
  await page.getByRole('button', { name: 'Создать должность' }).click()
  // The page that is being left has a field of the same name.
  await expect(page.getByRole('heading', { name: 'Новая должность' })).toBeVisible()

  // The form for the role has its own field for the organisation, which is filled separately.
  await choose('Организация', 'Туманика')
  await page.getByLabel('Название должности').fill('Хостес')
  await page.getByRole('button', { name: 'Сохранить' }).click()
  // No permission was ticked, so saving first asks for consent.
  const question = page.getByRole('dialog', { name: 'Сохранить должность без прав?' })
  await question.getByRole('button', { name: 'Сохранить' }).click()

  // Back at the invitation, the email is still there, and the new role can be chosen without
  // picking the organisation again.
  await expect(page.getByLabel('Введите email сотрудника')).toHaveValue('new@example.com')
  await choose('Должность', 'Хостес')
  await page.getByRole('button', { name: 'Отправить приглашение' }).last().click()
  await expect(page.getByText('Приглашение отправлено')).toBeVisible()
  await expect(page).toHaveURL(/cafe\/1\/page\/settings\/employers/)
})
