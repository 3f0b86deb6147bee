/*
 * Drives the staff and role pages in a browser: inviting people, changing their rights and roles,
 * setting wages, dismissing somebody. Each test signs in through enter, which takes an optional
 * second window, so that one person's change can be watched on another's screen. The sandbox lists
 * the requests sent to a path and can be told how to answer the next one; request speaks to the
 * API directly, to prepare a state or to read the outcome. Absences are mostly checked after
 * something visible has loaded, and reloads make the page show what was stored, not what it
 * remembered.
 */
import { expect, test } from './fixtures'

test('an invited person sees what the role allows, and no more', async ({
  page,
  otherPage: other,
  enter,
  sandbox,
  isPhone,
}) => {
  // The role is changed before the invitation goes out, so the newcomer arrives with the rights
  // saved here.
  await enter('owner', '/workers/jobs/detail/2/8')
  await page.getByRole('button', { name: 'Редактировать' }).click()
  await page.getByRole('tab', { name: 'Права должности' }).click()
  await page.getByRole('button', { name: 'Сотрудники', exact: true }).last().click()
  await page.getByRole('button', { name: 'Список', exact: true }).click()
  await page.getByRole('button', { name: 'Сохранить' }).click()
  await expect(page.getByText('Должность успешно обновлена')).toBeVisible()

  await page.goto('/#/workers/list')
  await page.getByRole('button', { name: 'Пригласить сотрудника' }).click()
  // The option is matched exactly because names otherwise match as substrings: "Администратор"
  // would also fit "Администратор зала", a role chosen further down.
  const choose = async (field: string, option: string) => {
    await page.getByRole('combobox', { name: field }).click()
    await page.getByRole('option', { name: option, exact: true }).click()
  }
  await choose('Организация', 'Туманика Чай')
  await choose('Должность', 'Администратор')
  const send = page.getByRole('button', { name: 'Отправить приглашение' }).last()
  // An address without a domain goes first. The count of one request below then also proves that
  // this attempt was stopped in the form.
  await page.getByLabel('Введите email сотрудника').fill('newcomer@')
  await send.click()
  await expect(page.getByText('Недействительный email')).toBeVisible()
  await page.getByLabel('Введите email сотрудника').fill('newcomer@example.com')
  await send.click()
  await expect(page.getByText('Приглашение отправлено')).toBeVisible()
  expect(await sandbox.sentTo('/api/employees/employees/invite')).toHaveLength(1)

  // The third argument puts the newcomer into the second window, and the owner stays signed in on
  // the first.
  await enter('newcomer', '/infopanel/notifications', other)
  await other.getByRole('button', { name: 'Принять' }).last().click()
  // One button is left after the click, so only one notification was accepted. Waiting for it also
  // lets the acceptance take effect before the next address is opened.
  await expect(other.getByRole('button', { name: 'Принять' })).toHaveCount(1)
  await other.goto('/#/workers/list')
  await expect(other.getByRole('row', { name: /Орлова Марина Сергеевна/ })).toBeVisible()
  // A count of zero would pass at once on a page that is still empty; the row awaited above shows
  // that the list has been drawn.
  await expect(other.getByRole('button', { name: 'Пригласить сотрудника' })).toHaveCount(0)
  if (!isPhone) await expect(other.getByRole('link', { name: 'Должности' })).toHaveCount(0)
  // A hidden link doesn't close an address, so both are opened directly.
  for (const address of ['/workers/list/add', '/workers/jobs']) {
    await other.goto(`/#${address}`)
    await expect(other).toHaveURL(/access-denied/)
  }
})

test('a right taken from a role is gone from the open client of its people', async ({
  page,
  otherPage: other,
  enter,
  isPhone,
}) => {
  // He signs in before the right is taken, so his window starts with the old rights. The visible
  // shift bar proves that he could use the page.
  await enter('waiter', '/cafe/1/page/schedule', other)
  await expect(other.locator('.shift-bar').first()).toBeVisible()

  await enter('owner', '/workers/jobs/detail/1/4')
  await page.getByRole('button', { name: 'Редактировать' }).click()
  await page.getByRole('tab', { name: 'Права должности' }).click()
  // The first click opens the group, the second clears the right inside it; the group's own item
  // then has to lose its tick as well.
  await page.getByRole('button', { name: 'График', exact: true }).click()
  await page.getByRole('button', { name: 'Просмотр', exact: true }).click()
  await expect(page.getByRole('treeitem', { name: 'График' })).not.toBeChecked()
  await page.getByRole('button', { name: 'Сохранить' }).click()
  await expect(page.getByText('Должность успешно обновлена')).toBeVisible()

  // He comes back to the window.
  await other.clock.fastForward(70_000)
  // Moving the clock by 70 seconds raises no focus event, so his return is dispatched by hand,
  // after the jump.
  await other.evaluate(() => window.dispatchEvent(new Event('focus')))
  await expect(other).toHaveURL(/access-denied/)
  // Just the one right was taken: the dashboard still has to open. It also replaces the
  // access-denied address, so the last check can't pass on the earlier redirect.
  await other.goto('/#/cafe/1/page/dashboard')
  if (!isPhone) await expect(other.getByRole('link', { name: 'Терминал' })).toBeVisible()
  await expect(other.getByRole('link', { name: 'График' })).toHaveCount(0)
  await other.goto('/#/cafe/1/page/schedule')
  await expect(other).toHaveURL(/access-denied/)
})

test('nobody becomes an owner unasked, and none with fewer rights', async ({
  page,
  enter,
  sandbox,
}) => {
  const path = '/api/employees/employees/update'
  // The address holds the user, then the role: user 4 with role 3 here.
  await enter('owner', '/workers/list/details/job/4/3?cafeId=1')
  await page.getByRole('button', { name: 'Редактировать' }).click()
  await page.getByRole('combobox', { name: 'Должность' }).click()
  await page.getByRole('option', { name: 'Владелец' }).click()
  await page.getByRole('tab', { name: 'Права должности' }).click()
  // Once the owner's role is chosen, the tree has no boxes left to clear, so an owner can't be
  // saved with a part of the rights.
  await expect(page.getByRole('tree').getByRole('checkbox')).toHaveCount(0)
  const save = page.getByRole('button', { name: 'Сохранить' })
  // Locators are looked up at each use, so this one can be made before the dialog exists and
  // serves both rounds.
  const question = page.getByRole('dialog', { name: /Сделать владельцем: Крылов/ })
  await save.click()
  await question.getByRole('button', { name: 'Отмена' }).click()
  // The cancelled question must leave the log empty; a request sent before the answer would show
  // up here.
  expect(await sandbox.sentTo(path)).toEqual([])
  await save.click()
  await question.getByRole('button', { name: 'Сделать владельцем' }).click()
  await expect(page.getByText('Должность успешно обновлена')).toBeVisible()
  // A pattern that is an array also fixes the length: exactly one request, although "Сохранить"
  // was clicked twice.
  expect(await sandbox.sentTo(path)).toMatchObject([{ body: { roleId: 1 }, status: 200 }])
  await expect(page).toHaveURL(/workers\/list$/)
  await page.reload()
  await expect(page.getByRole('row', { name: /Крылов/ })).toContainText('Владелец')
})

test('nobody is offered a right to give that he lacks himself', async ({
  page,
  otherPage: other,
  enter,
  sandbox,
}) => {
  await enter('manager', '/workers/list/details/job/2/4?cafeId=1')
  await page.getByRole('button', { name: 'Редактировать' }).click()
  await page.getByRole('tab', { name: 'Права должности' }).click()
  await page.getByRole('button', { name: 'Настройки заведения', exact: true }).click()
  // The item that is offered comes first. It shows that the group is open, so the missing
  // "Сервисы" is really absent and not just folded away.
  await expect(page.getByRole('treeitem', { name: 'Модерация' })).toBeVisible()
  await expect(page.getByRole('treeitem', { name: 'Сервисы' })).toHaveCount(0)
  // check() leaves a box alone that is already ticked, where a click would clear it; force skips
  // Playwright's checks on whether the box can be clicked. "Full access" may give no more than the
  // manager was shown.
  await page.getByRole('checkbox', { name: 'Полный доступ' }).check({ force: true })
  await page.getByRole('button', { name: 'Сохранить' }).click()
  await expect(page.getByText('Должность успешно обновлена')).toBeVisible()
  // He has the right now, and opens its page.
  await enter('waiter', '/cafe/1/page/settings/moderation', other)
  await expect(other).toHaveURL(/settings\/moderation/)
  await expect(other.getByRole('heading', { name: 'Модерация' }).first()).toBeVisible()
  // The whole log is searched as text, wherever a right stands in the body. The first expectation
  // matters for the second: an empty log would lack the forbidden right, too.
  const sent = JSON.stringify(await sandbox.sentTo('/api/employees/employees/update'))
  expect(sent).toContain('cafe_settings_moderation')
  expect(sent).not.toContain('cafe_settings_services')
})

test('a new role takes the former rights away, also those that were given meanwhile', async ({
  page,
  enter,
  request,
}) => {
  await enter('owner', '/workers/list/details/job/2/4?cafeId=1')
  await page.getByRole('button', { name: 'Редактировать' }).click()
  await page.getByRole('combobox', { name: 'Должность' }).click()
  // The new role is chosen but not saved yet. The form now holds the rights as they were when it
  // was opened.
  await page.getByRole('option', { name: 'Бармен' }).click()

  const path = '/api/employees/employees'
  const data = { email: 'owner@example.com', password: 'sandbox1' }
  const { accessToken } = await (await request.post('/api/auth/login', { data })).json()
  const headers = { Authorization: `Bearer ${accessToken}` }
  const { permissions } = await (await request.get(path, { headers })).json()
  // Behind the open form the waiter keeps role 4 and gets every right that the answer listed,
  // which the form can't know of.
  const given = { cafeId: 1, userId: 2, roleId: 4, permissions }
  // The result is checked because a failed preparation would leave nothing to take away, and the
  // test would pass without proving anything.
  expect((await request.post(`${path}/update`, { headers, data: given })).ok()).toBe(true)

  await page.getByRole('button', { name: 'Сохранить' }).click()
  await expect(page.getByText('Должность успешно обновлена')).toBeVisible()
  const { employees } = await (await request.get(path, { headers })).json()
  const [job] = employees.find(({ userId }: { userId: number }) => userId === 2).cafes
  expect(job.role.name).toBe('Бармен')
  // Half is a bound that rights left over from the former role would break: had 40 been given, 19
  // could remain but not 20.
  expect(job.permissions.length).toBeLessThan(permissions.length / 2)
})

test('after a lost answer the former role can be given back', async ({ page, enter, sandbox }) => {
  const path = '/api/employees/employees/update'
  const choose = async (role: string) => {
    await page.getByRole('combobox', { name: 'Должность' }).click()
    await page.getByRole('option', { name: role, exact: true }).click()
  }
  const save = page.getByRole('button', { name: 'Сохранить' })
  await enter('owner', '/workers/list/details/job/4/3?cafeId=1')
  await page.getByRole('button', { name: 'Редактировать' }).click()
  await choose('Бармен')
  // The change is carried out and then the answer is lost, so the server has the new role while
  // the page sees a failure. This has to be set before the save.
  await sandbox.tell('next', { method: 'POST', path, after: true, status: 0 })
  // The line stays down for a while: nobody learns yet that it was done.
  const people = '**/api/employees/employees'
  // The list loads normally until the update is in the log, and fails from then on. The pattern
  // ends at "employees", so the update itself isn't caught by it.
  await page.route(people, async (route) =>
    (await sandbox.sentTo(path)).length ? route.abort() : route.continue(),
  )
  await save.click()
  await expect(page.getByText('Нет соединения')).toBeVisible()
  await page.unroute(people)

  // This is the role the form was opened with. It must be sent all the same, as the server has
  // moved on to the other one.
  await choose('Администратор зала')
  await save.click()
  await expect(page.getByText('Должность успешно обновлена')).toBeVisible()
  const sent = (await sandbox.sentTo(path)) as { body: { roleId: number; permissions: object[] } }[]
  // Both saves arrived, role 5 and then role 3. The rights have to follow the role: the second
  // body carries more of them than the first.
  expect(sent.map(({ body }) => body.roleId)).toEqual([5, 3])
  expect(sent[1]!.body.permissions.length).toBeGreaterThan(sent[0]!.body.permissions.length)
  await expect(page).toHaveURL(/workers\/list$/)
  await page.reload()
  await expect(page.getByRole('row', { name: /Крылов/ })).toContainText('Администратор зала')
})

test('a role is paid by the hour and by steps of its sales', async ({ page, enter, sandbox }) => {
  await enter('owner', '/workers/jobs/detail/1/5')
  await page.getByRole('button', { name: 'Редактировать' }).click()
  await page.getByRole('tab', { name: 'Зарплата' }).click()
  await page.getByRole('combobox', { name: 'Вид' }).click()
  await page.getByRole('option', { name: 'за час' }).click()
  // The amount is typed with a decimal comma and has to be sent as the number 200.5.
  await page.getByRole('textbox', { name: 'Сумма' }).fill('200,5')
  const toggle = page.getByRole('switch', { name: 'Вознаграждения от продаж' })
  // isVisible() answers at once without waiting, so the switch is clicked where the layout has one
  // and passed over elsewhere.
  if (await toggle.isVisible()) await toggle.click()
  await page.getByRole('button', { name: 'Добавить условие вознаграждения' }).click()
  const save = page.getByRole('button', { name: 'Сохранить' })
  // A condition that was added but not filled in blocks the save. So does 120, as the size is a
  // percentage; 7 is accepted.
  await expect(save).toBeDisabled()
  await page.getByLabel('При сумме от').fill('5000')
  await page.getByLabel('Размер').fill('120')
  await expect(save).toBeDisabled()
  await page.getByLabel('Размер').fill('7')
  await save.click()
  await expect(page.getByText('Должность успешно обновлена')).toBeVisible()
  const [sent] = await sandbox.sentTo('/api/employees/cafe/1/roles/update')
  // The condition was new in the form, yet it must be sent with _new set to false.
  expect(sent).toMatchObject({
    status: 200,
    body: {
      salary: {
        fixedRateType: 'per_hour',
        fixedRateAmount: 200.5,
        reward: [{ fromSum: 5000, amount: 7, amountType: 'percent', _new: false }],
      },
    },
  })
  await expect(page).toHaveURL(/workers\/jobs$/)
  await page.reload()
  await page.getByRole('row', { name: /Бармен/ }).click()
  await page.getByRole('tab', { name: 'Зарплата' }).click()
  // The last zero is optional: both "200,5" and "200,50" pass.
  await expect(page.getByText(/200,50?/).first()).toBeVisible()
})

test('before somebody is dismissed, her running shift and her guests are named', async ({
  page,
  enter,
}) => {
  await enter('owner', '/workers/list/details/job/7/7?cafeId=1')
  await page.getByRole('button', { name: 'Удалить должность' }).click()
  const question = page.getByRole('dialog')
  // The question has to name the start of her running shift and the guest booked with her before
  // anything is deleted.
  await expect(question).toContainText('Сейчас на смене с 16:00')
  await expect(question).toContainText('05.03.2027 23:30 Лебедева Вероника')
  await question.getByRole('button', { name: 'Удалить' }).click()
  await expect(page.getByText('Должность удалена')).toBeVisible()
  await expect(page.getByRole('row', { name: /Лисина/ })).toHaveCount(0)
  // It ended with her job, and is paid.
  await page.goto('/#/cafe/1/terminal')
  // Титов is still on shift. His card shows that the terminal has loaded, so the missing card of
  // Лисина means something.
  await expect(page.getByRole('article').filter({ hasText: 'Титов' })).toBeVisible()
  await expect(page.getByRole('article').filter({ hasText: 'Лисина' })).toHaveCount(0)
})

test('a wage that a phone had switched off is sent as switched on once it is set again', async ({
  page,
  enter,
  request,
  sandbox,
  isPhone,
}) => {
  test.skip(isPhone, 'a phone has the switches')
  const path = '/api/employees/cafe/1/roles'
  const data = { email: 'owner@example.com', password: 'sandbox1' }
  const { accessToken } = await (await request.post('/api/auth/login', { data })).json()
  const headers = { Authorization: `Bearer ${accessToken}` }
  const { roles } = await (await request.get(path, { headers })).json()
  const role = roles.find(({ name }: { name: string }) => name === 'Бармен')
  // Both parts of the wage are switched off, a state that the wide layout has no switch to undo.
  const salary = { fixedRate: false, salesReward: false, fixedRateType: null, reward: [] }
  // The role is sent back as it was read, with only its salary replaced. The page is opened
  // afterwards and so starts from this state.
  await request.post(`${path}/update`, { headers, data: { ...role, salary } })

  await enter('owner', '/workers/jobs/detail/1/5')
  await page.getByRole('button', { name: 'Редактировать' }).click()
  await page.getByRole('tab', { name: 'Зарплата' }).click()
  await page.getByRole('combobox', { name: 'Вид' }).click()
  await page.getByRole('option', { name: 'за смену' }).click()
  await page.getByRole('textbox', { name: 'Сумма' }).fill('1900')
  await page.getByRole('button', { name: 'Добавить условие вознаграждения' }).click()
  await page.getByLabel('При сумме от').fill('5000')
  await page.getByLabel('Размер').fill('7')
  await page.getByRole('button', { name: 'Сохранить' }).click()
  await expect(page.getByText('Должность успешно обновлена')).toBeVisible()
  // The last request is the form's own, whether or not the preparing call is in the log as well.
  // Entering 1900 must turn fixedRate on, and the condition must turn salesReward on.
  expect((await sandbox.sentTo(`${path}/update`)).at(-1)).toMatchObject({
    body: { salary: { fixedRate: true, fixedRateAmount: 1900, salesReward: true } },
  })
})

test('"Должности" and "Зарплата" are open to whoever holds any right of theirs, and to nobody else', async ({
  page,
  otherPage,
  enter,
  request,
  isPhone,
}) => {
  const path = '/api/employees/cafe/1/roles'
  const data = { email: 'owner@example.com', password: 'sandbox1' }
  const { accessToken } = await (await request.post('/api/auth/login', { data })).json()
  const headers = { Authorization: `Bearer ${accessToken}` }
  const { roles, permissions } = await (await request.get(path, { headers })).json()
  const jobs = { name: 'Должности', address: '/workers/jobs', right: 'employees_roles_update' }
  const salary = { name: 'Зарплата', address: '/workers/salary', right: 'employees_salary_reward' }
  // The two rows mirror each other: the page that is open to one person is the closed one for the
  // other. "as const" keeps the type of each place in the row.
  for (const [window, user, roleId, open, closed] of [
    [page, 'waiter', 4, jobs, salary],
    [otherPage, 'cook', 6, salary, jobs],
  ] as const) {
    const role = roles.find(({ id }: { id: number }) => id === roleId)
    // The role is cut down to the two general staff rights and the single right under test, so
    // nothing else can open the page.
    const held = permissions.filter(({ slug }: { slug: string }) =>
      ['employees', 'employees_list', open.right].includes(slug),
    )
    await request.post(`${path}/update`, { headers, data: { ...role, permissions: held } })
    await enter(user, open.address, window)
    // nth() counts from zero, so this waits for a second row; a table with nothing but its first
    // row isn't enough.
    await expect(window.getByRole('row').nth(1)).toBeVisible()
    const entry = (name: string) => window.getByRole('link', { name, exact: true })
    if (!isPhone) await expect(entry(open.name)).toBeVisible()
    // The link is looked for only after the table has been drawn; then the closed address is tried
    // directly.
    await expect(entry(closed.name)).toHaveCount(0)
    await window.goto(`/#${closed.address}`)
    await expect(window).toHaveURL(/access-denied/)
  }
})
