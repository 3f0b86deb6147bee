/*
 * Takes visitors through registration, password recovery and sign-in, including refusals, a start
 * that fails to load and a session that can't be renewed. Letters are not delivered anywhere: the
 * tests ask the sandbox for them and open the link inside the app under test. Where the server has
 * to behave differently, its habits are set before the reload or click that meets them.
 */
import { expect, test } from './fixtures'

interface Letter {
  address: string
  kind: string
  link: string
}

test('a stranger registers, confirms the e-mail and signs in', async ({ page, sandbox }) => {
  await page.goto('/')
  await page.getByRole('button', { name: 'Регистрация' }).click()
  await page.getByLabel('Фамилия').fill('Новиков')
  await page.getByLabel('Имя', { exact: true }).fill('Олег')
  await page.getByLabel('Введите email').fill('oleg@example.com')
  await page.getByRole('button', { name: 'Далее' }).click()
  await page.getByLabel('Пароль', { exact: true }).fill('secret-word')
  await page.getByLabel('Повторите пароль').fill('secret-word')
  await page.getByLabel('Телефон').pressSequentially('79160000000')
  // `all()` takes the checkboxes that are there at this moment and doesn't wait for more. The
  // fields filled above have already made sure that the second step is shown.
  for (const consent of await page.getByRole('checkbox').all()) {
    // The click goes to the parent of the checkbox, near its top left corner instead of its
    // middle.
    await consent.locator('xpath=..').click({ position: { x: 8, y: 12 } })
  }
  await page.getByRole('button', { name: 'Завершить' }).click()
  await expect(
    page.getByRole('heading', { name: 'Вы зарегистрировались в системе!' }),
  ).toBeVisible()

  const [letter] = await sandbox.ask<Letter[]>('letters')
  expect(letter).toMatchObject({ address: 'oleg@example.com', kind: 'confirm' })
  // The pattern is greedy and cuts everything up to the last `#`, so a link ending in `#/a`
  // becomes `/#/a` and opens on the tested server whatever host the letter names.
  await page.goto(letter!.link.replace(/^.*#/, '/#'))
  await expect(page.getByText(/успешно подтвержден/)).toBeVisible()

  await page.goto('/#/auth/login')
  await page.getByLabel('Введите email').fill('oleg@example.com')
  await page.getByLabel('Введите пароль').fill('secret-word')
  await page.getByLabel('Введите пароль').press('Enter')
  // What comes next stands there, and the notice of the confirmed address has gone.
  await expect(page.getByText('Если вы владелец организации')).toBeVisible()
  await expect(page.getByText(/успешно подтвержден/)).toHaveCount(0)
  // The demonstration has ten users.
  await sandbox.tell('owner', { userId: 11 })
  await page.reload()
  await expect(page.getByRole('button', { name: 'Создать организацию' })).toBeVisible()
})

test('the way back from the second step of the registration leads to the first', async ({
  page,
}) => {
  await page.goto('/')
  await page.getByRole('button', { name: 'Регистрация' }).click()
  await page.getByLabel('Фамилия').fill('Новиков')
  await page.getByLabel('Имя', { exact: true }).fill('Олег')
  await page.getByLabel('Введите email').fill('oleg@example.com')
  await page.getByRole('button', { name: 'Далее' }).click()
  await expect(page.getByLabel('Телефон')).toBeVisible()
  // The first step back must stay within the registration and keep the surname. The second one
  // leaves it for the sign-in.
  await page.evaluate(() => history.back())
  await expect(page.getByLabel('Фамилия')).toHaveValue('Новиков')
  await page.evaluate(() => history.back())
  await expect(page).toHaveURL(/auth\/login/)
})

test('a forgotten password is replaced by the letter', async ({ page, sandbox }) => {
  await page.goto('/#/auth/login')
  await page.getByText('Забыли пароль').click()
  // The sign-in page has a field with the same label, so without this wait the address could be
  // typed into the page that is about to go.
  await page.waitForURL(/recovery/)
  await page.getByLabel('Введите email').fill('waiter@example.com')
  await page.getByRole('button', { name: 'Отправить' }).click()
  await expect(page.getByText(/письмо со ссылкой для восстановления/)).toBeVisible()

  const [letter] = await sandbox.ask<Letter[]>('letters')
  await page.goto(letter!.link.replace(/^.*#/, '/#'))
  await page.getByLabel('Новый пароль', { exact: true }).fill('another-word')
  await page.getByLabel('Повторить новый пароль').fill('another-word')
  await page.getByRole('button', { name: 'Отправить' }).click()
  await expect(page.getByText('Пароль изменен')).toBeVisible()
  // Signing in with the new password shows that it was really replaced; the notice alone wouldn't.
  await page.goto('/#/auth/login')
  await page.getByLabel('Введите email').fill('waiter@example.com')
  await page.getByLabel('Введите пароль').fill('another-word')
  await page.getByRole('button', { name: 'Вход' }).click()
  await expect(page).toHaveURL(/worker\/profile/)
})

test('after the sign-in the menu shows the way to the cafes', async ({ page, signIn }) => {
  await signIn('owner')
  await page.getByRole('link', { name: 'Все организации' }).click()
  await expect(page).toHaveURL(/cafes/)
  await expect(page.getByText('Туманика Чай')).toBeVisible()
})

test('a refused sign-in says why and keeps what was typed', async ({ page, sandbox }) => {
  await page.goto('/#/auth/login')
  await page.getByLabel('Введите email').fill('owner@example.com')
  await page.getByLabel('Введите пароль').fill('wrong')
  // A double click must not send the same attempt twice, which the count at the end checks.
  await page.getByRole('button', { name: 'Вход' }).dblclick()
  await expect(page.getByText('Неверный e-mail или пароль')).toBeVisible()
  await expect(page.getByLabel('Введите email')).toHaveValue('owner@example.com')
  expect(await sandbox.sentTo('/api/auth/login')).toHaveLength(1)
})

test('the legal texts are open to everybody', async ({ page }) => {
  for (const path of ['/auth/privacy', '/auth/policy', '/privacy/accept']) {
    await page.goto(`/#${path}`)
    await expect(page.getByRole('heading').first()).toBeVisible()
    // A heading would also stand over an empty page. More than 2000 characters mean that the text
    // itself has been loaded.
    expect((await page.locator('#app').innerText()).length).toBeGreaterThan(2000)
  }
})

for (const kind of ['js', 'css']) {
  test(`a start that is lost on its way begins anew with the line (${kind})`, async ({ page }) => {
    // Drops the start script or the start stylesheet, depending on the run, so that the page can't
    // begin properly.
    await page.route(`**/assets/start*.${kind}`, (route) => route.abort())
    await page.goto('/')
    // The line is back from here on. The clock then skips three seconds, so the test needn't sit
    // through the pause before the new attempt.
    await page.unrouteAll()
    await page.clock.fastForward(3000)
    // The field proves that the script ran, its font that the stylesheet was applied, so one check
    // covers both runs.
    await expect(page.getByLabel('Введите email')).toHaveCSS('font-family', /Golos/)
  })
}

for (const refusedRenewal of ['400', '500']) {
  test(`a sign-in that the server renews no more ends (${refusedRenewal})`, async ({
    page,
    enter,
    signIn,
    sandbox,
  }) => {
    await enter('owner', '/cafes')
    await expect(page.getByText('Туманика Чай')).toBeVisible()
    // The refusal is chosen before the sign-in expires; the reload then needs a renewal and gets
    // that answer.
    await sandbox.tell('habits', { refusedRenewal })
    await sandbox.tell('expire', { refresh: true })
    await page.reload()
    // After a 400 the sign-in form is expected at once. After a 500 the page offers to try again,
    // and the form comes when the renewal fails once more.
    if (refusedRenewal === '500') {
      const again = page.getByRole('button', { name: 'Повторить' })
      // One such answer may be a server in trouble.
      await expect(again).toBeVisible()
      // Just over a minute passes on the page's clock before the second attempt.
      await page.clock.fastForward(61_000)
      await again.click()
    }
    await expect(page.getByLabel('Введите email')).toBeVisible()
    // The ended session must leave nothing behind that keeps the same user from signing in again.
    await signIn('owner')
  })
}
