/*
 * Salary payments, bonuses and fines are entered in a browser, and the debt on the screen is
 * compared with sums worked out by hand. Faults come from two sides: routes in the browser lose or
 * replace an answer, while the sandbox refuses a request or moves the server's clock. Most of the
 * tests read the debt from the second dd of the form and wait for it before going on, since a
 * payment above the known debt raises a question. The number of requests that reached the server
 * shows whether money was sent twice.
 */
import { expect, test } from './fixtures'

const payment = '/api/employees/salary/payment'

test('a salary is paid once though its answer is lost, and its owner sees the same', async ({
  page,
  otherPage: own,
  enter,
  sandbox,
  isPhone,
}) => {
  await sandbox.tell('habits', { payments: 'unsigned' })
  await enter('owner', '/workers/salary')
  await page.getByRole('row', { name: /Белов Илья/ }).click()
  if (isPhone) await page.getByRole('button', { name: 'Добавить' }).click()
  await page.getByRole('button', { name: 'Выплата / Штраф' }).click()
  await expect(page.getByText('Долг по зарплате')).toBeVisible()

  await page.getByLabel('Сумма').fill('617,25')
  const account = page.getByRole('combobox', { name: 'Источник списания' })
  await account.click()
  await page.getByRole('option', { name: /^Сейф/ }).click()
  await page.route(
    `**${payment}`,
    async (route) => {
      // The request is carried out on the server first and its answer thrown away after, so the
      // money is booked while the page sees a broken connection. With times set to 1, a later
      // request to this address goes through.
      await route.fetch()
      await route.abort()
    },
    { times: 1 },
  )
  await page.getByText('Провести операцию').click()
  // He is owed less.
  const question = page.getByRole('dialog', { name: /Выплатить 617,25/ })
  // The sum of 617,25 is above the 170,90 owed, which is why a question comes before anything is
  // sent.
  await expect(question).toContainText('сейчас 170,90')
  await question.getByRole('button', { name: 'Выплатить' }).click()
  await expect(page.getByText('Платеж отправлен')).toBeVisible()
  // An array matches only at equal length, so this also proves that a single payment arrived. The
  // comma typed in the form has become the number 617.25.
  expect(await sandbox.sentTo(payment)).toMatchObject([
    { body: { cafeId: 1, userId: 2, amount: 617.25, withdrawFrom: 3 }, status: 200 },
  ])

  // The form stays on phones, and is left like every page.
  if (isPhone) {
    await expect(page.getByLabel('Сумма')).toHaveValue('')
    await page.getByRole('button', { name: 'Назад' }).click()
    await page.getByRole('button', { name: 'История' }).click()
  }
  await expect(page.getByRole('row', { name: /617,25/ })).toHaveCount(1)
  if (isPhone) {
    // The history is a dialog on phones and has to be closed before the totals of the page behind
    // it are read.
    await page.getByRole('dialog').getByRole('button', { name: 'Назад' }).click()
    await expect(page.getByRole('dialog')).toHaveCount(0)
  }
  // The new 617,25 comes on top of 28 000 paid before. The space and the sign are matched by \s
  // because formatted sums may hold a no-break space.
  const paid = /28\s617,25\s₽/
  await expect(page.getByText(paid)).toBeVisible()
  await expect(page.getByText('Долг сотрудника')).toBeVisible()
  // 170,90 less 617,25 is -446,35: the debt has changed sides, so the label now speaks of the
  // employee's debt and the sum stands without a minus.
  await expect(page.getByText('446,35').first()).toBeVisible()

  await enter('waiter', '/worker/salary/list', own)
  await own.getByRole('row', { name: /Туманика/ }).click()
  await expect(own.getByText(paid)).toBeVisible()
  await expect(own.getByText('Долг сотрудника')).toBeVisible()
  await expect(own.getByText('446,35').first()).toBeVisible()
})

test('a salary is paid while its history answers nothing', async ({ page, enter, sandbox }) => {
  await enter('owner', '/workers/salary/payment/1/4')
  // The debt has to be on the screen before the route below is set, as from then on the details
  // answer with status 500 and couldn't fill the form.
  await expect(page.locator('dd').nth(1)).toHaveText(/^2\s680,00/)
  await page.route('**/salary/detail', (route) => route.fulfill({ status: 500 }))
  await page.getByLabel('Сумма').fill('100')
  await page.getByRole('combobox', { name: 'Источник списания' }).click()
  await page.getByRole('option', { name: /^Сейф/ }).click()
  await page.getByText('Провести операцию').click()
  await expect(page.getByText('Платеж отправлен')).toBeVisible()
  expect(await sandbox.sentTo(payment)).toHaveLength(1)
})

test('two people who pay the same debt pay it once', async ({
  page,
  otherPage: other,
  enter,
  sandbox,
}) => {
  const form = '/workers/salary/payment/1/4'
  await enter('owner', form)
  await enter('manager', form, other)
  // Both forms are made ready against the same 2 680,00 before either is sent, so the second
  // person acts on a debt that is out of date.
  for (const one of [page, other]) {
    await expect(one.locator('dd').nth(1)).toHaveText(/^2\s680,00/)
    await one.getByLabel('Сумма').fill('2680')
    await one.getByRole('combobox', { name: 'Источник списания' }).click()
    await one.getByRole('option', { name: /^Сейф/ }).click()
  }
  await page.getByText('Провести операцию').click()
  await expect(page.getByText('Платеж отправлен')).toBeVisible()
  await other.getByText('Провести операцию').click()
  const question = other.getByRole('dialog', { name: /Выплатить 2/ })
  // The second form still showed the full debt, so the figure of 0,00 in the question must have
  // been read after the first payment.
  await expect(question).toContainText('сейчас 0,00')
  await question.getByRole('button', { name: 'Отмена' }).click()
  // The anchor matters: without it 680,00 would pass as well, since it ends in 0,00.
  await expect(other.locator('dd').nth(1)).toHaveText(/^0,00/)
  expect(await sandbox.sentTo(payment)).toHaveLength(1)
})

test('a salary is paid in parts without a question', async ({ page, enter, sandbox }) => {
  await enter('owner', '/workers/salary/payment/1/4')
  const debt = page.locator('dd').nth(1)
  // 2 680 less 1000 leaves 1 680, and less another 1000 leaves 680. The anchor keeps 1 680,00 from
  // passing for 680,00. A question would go unanswered here, the debt would stay as it was and the
  // check would time out.
  for (const rest of [/^1\s680,00/, /^680,00/]) {
    await page.getByLabel('Сумма').fill('1000')
    await page.getByRole('combobox', { name: 'Источник списания' }).click()
    await page.getByRole('option', { name: /^Сейф/ }).click()
    await page.getByText('Провести операцию').click()
    await expect(debt).toHaveText(rest)
  }
  expect(await sandbox.sentTo(payment)).toHaveLength(2)
})

test('a refused bonus keeps its form, and the debt follows what is booked', async ({
  page,
  enter,
  sandbox,
}) => {
  const order = '/api/employees/employees/salary'
  await enter('owner', '/workers/salary/payment/1/2')
  const debt = page.locator('dd').nth(1)
  await expect(debt).toHaveText(/^170,90/)
  await page.getByText('Премия').click()
  await page.getByLabel('Сумма').fill('100,5')
  await sandbox.tell('next', { method: 'POST', path: order, status: 409, message: 'Занято' })
  const perform = page.getByText('Провести операцию')
  await perform.click()
  await expect(page.getByText('Занято')).toBeVisible()
  await expect(debt).toHaveText(/^170,90/)
  // Nothing is typed again before this press, so it succeeds only if the refused form has kept
  // both the kind of entry and the sum.
  await perform.click()
  await expect(page.getByText('Начисление отправлено')).toBeVisible()
  // 170,90 and the bonus of 100,50 make 271,40. The refused attempt added nothing, or the sum
  // would be 371,90.
  await expect(debt).toHaveText(/^271,40/)
  // An exact match is needed, as the word is also part of longer texts such as the notice that a
  // fine has been recorded.
  await page.getByText('Штраф', { exact: true }).click()
  await page.getByLabel('Сумма').fill('71,40')
  await perform.click()
  await expect(page.getByText('Штраф зафиксирован')).toBeVisible()
  await expect(debt).toHaveText(/^200,00/)

  // A sum that is deleted again needs no question.
  await page.getByLabel('Сумма').fill('5')
  await page.getByLabel('Сумма').fill('')
  // Another person in the address: the form is his.
  await page.goto('/#/workers/salary/payment/1/3')
  // Had the emptied field still counted as a change, a question could hold the page on the person
  // before and this name wouldn't appear.
  await expect(page.locator('dd').first()).toHaveText(/^Зимина/)
})

test('what is paid for last week stands in its history', async ({ page, enter, isPhone }) => {
  const week = 'from=2027-02-22&to=2027-02-28'
  await enter('owner', `/workers/salary/payment/1/4?${week}`)
  await page.getByLabel('Сумма').fill('680')
  await page.getByRole('combobox', { name: 'Источник списания' }).click()
  await page.getByRole('option', { name: /^Сейф/ }).click()
  await page.getByText('Провести операцию').click()
  await expect(page.getByText('Платеж отправлен')).toBeVisible()
  await page.goto(`/#/workers/salary/detail/1/4?${week}`)
  if (isPhone) await page.getByRole('button', { name: 'История' }).click()
  // The payment was made on 5 March, outside the chosen week of 22 to 28 February, and is still
  // listed there because it was entered from that week's form.
  await expect(page.getByRole('row', { name: /680,00/ }).first()).toContainText('05.03.2027')
  if (isPhone) return
  // The shifts are those of the week.
  await page.getByRole('tab', { name: 'Смены' }).click()
  await expect(page.getByRole('row', { name: /28\.02\.2027/ })).toBeVisible()
  await expect(page.getByRole('row', { name: /\d\d\.03\.2027/ })).toHaveCount(0)
})

test('a period up to today goes on to the next day, a week that has ended doesn’t', async ({
  page,
  enter,
  sandbox,
  isPhone,
}) => {
  test.skip(isPhone, 'phones show no period')
  await enter('owner', '/workers/salary')
  const period = page.getByRole('textbox', { name: 'Период' })
  async function comeBackTomorrow() {
    // The server's clock and the browser's are separate and have to move by the same day, or the
    // two would disagree about today. The focus event then gives the page its cue to look at the
    // date again.
    await sandbox.tell('clock', { minutes: 24 * 60 })
    await page.clock.fastForward(24 * 3_600_000)
    await page.evaluate(() => window.dispatchEvent(new Event('focus')))
  }
  await expect(period).toHaveValue('01.01.2027 - 05.03.2027')
  await comeBackTomorrow()
  await expect(period).toHaveValue('01.01.2027 - 06.03.2027')
  await page.getByRole('row', { name: /Белов Илья/ }).click()
  await expect(page.getByText('01.01.2027 - 06.03.2027')).toBeVisible()
  // A computer that has just woken up isn't on the net yet.
  const detail = '**/api/employees/salary/detail'
  await page.route(detail, (route) => route.abort())
  await comeBackTomorrow()
  const retry = page.getByRole('button', { name: 'Повторить' })
  await expect(retry).toBeVisible()
  // The route has to go before the retry, which would otherwise be aborted like the first request.
  await page.unroute(detail)
  await retry.click()
  await expect(page.getByText('01.01.2027 - 07.03.2027')).toBeVisible()
  await page.goBack()
  await expect(period).toHaveValue('01.01.2027 - 07.03.2027')

  // This Sunday ends the week.
  await period.click()
  await page.getByText('за эту неделю').click()
  await page.getByRole('button', { name: 'Применить' }).click()
  await expect(period).toHaveValue('01.03.2027 - 07.03.2027')
  await page.getByRole('row', { name: /Белов Илья/ }).click()
  const week = page.getByText('01.03.2027 - 07.03.2027')
  await expect(week).toBeVisible()
  await comeBackTomorrow()
  // The right text is on the screen from the start, so the check below would pass at once. The
  // pause gives a wrong change of the period time to show itself.
  await page.waitForTimeout(500)
  await expect(week).toBeVisible()
  await page.goBack()
  await expect(page.getByRole('row', { name: /Белов Илья/ })).toBeVisible()
  await expect(period).toHaveValue('01.03.2027 - 07.03.2027')
})
