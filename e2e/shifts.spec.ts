import { expect, test } from './fixtures'

test('a closed shift leads to its receipts, from there to the guest and back to the shift', async ({
  page,
  enter,
  isPhone,
}) => {
  await enter('owner', '/cafe/1/page/shifts/list')
  const shift = page.getByRole('row', { name: /04\.03\.2027 \/ 05\.03\.2027/ })
  await expect(shift).toContainText(/11\s540,00\s₽/)
  await shift.click()
  await page.getByRole('tab', { name: 'Чеки' }).click()
  await expect(page.getByText(/11\s540,00\s₽/)).toBeVisible()
  // Names in the row lead to pages of their own.
  const receipt = page.getByRole('row', { name: /#1241/ }).getByText('#1241')
  await receipt.click()
  // The sum stands in the list as well: the page has to be there before the step back.
  await expect(page).toHaveURL(/shifts\/\d+\//)
  await expect(page.getByText(/1\s120,00\s₽/).first()).toBeVisible()

  // A step back leads to the receipts, as the page's own way back does.
  await page.goBack()
  await receipt.click()
  const back = isPhone
    ? page.getByRole('button', { name: 'Назад' })
    : page.getByRole('link', { name: 'Чеки' })
  await back.click()
  await receipt.click()

  await page.getByRole('link', { name: 'Румянцева Полина Егоровна' }).click()
  await expect(page).toHaveURL(/clients\/read\?extend=508/)
  await expect(page.getByText('Румянцева Полина Егоровна').first()).toBeVisible()
})

test('the list shows the period asked for and keeps it when the next one fails', async ({
  page,
  enter,
  sandbox,
  isPhone,
}) => {
  const list = '/api/cafe/1/finance/statistics'
  await enter('owner', '/cafe/1/page/shifts/list')
  await expect(page.getByRole('row', { name: /05\.03\.2027 \/ -/ })).toBeVisible()
  expect(await sandbox.sentTo(list)).toMatchObject([
    { body: { from: '2027-02-05', to: '2027-03-05' } },
  ])
  if (isPhone) return

  const period = page.getByRole('textbox', { name: 'Период' })
  await sandbox.tell('next', { method: 'POST', path: list, status: 500, message: 'Сбой' })
  await period.click()
  await page.getByRole('button', { name: 'за этот месяц' }).click()
  await page.getByRole('button', { name: 'Применить' }).click()
  await expect(page.getByText('Сбой')).toBeVisible()
  await expect(period).toHaveValue('05.02.2027 - 05.03.2027')
  await expect(page.getByRole('row', { name: /^10\.02\.2027/ })).toBeVisible()
})

test('whoever checks shifts one by one finds the list as he left it', async ({
  page,
  enter,
  isPhone,
}) => {
  test.skip(isPhone, 'phones show the last month alone')
  await enter('owner', '/cafe/1/page/shifts/list')
  const period = page.getByRole('textbox', { name: 'Период' })
  await period.click()
  await page.getByText('Этот год').click()
  await page.getByRole('button', { name: 'Применить' }).click()
  await expect(period).toHaveValue('01.01.2027 - 31.12.2027')
  await page.getByRole('row', { name: /04\.03\.2027 \/ 05\.03\.2027/ }).click()
  await expect(page.getByRole('tab', { name: 'Чеки' })).toBeVisible()
  await page.goBack()
  await expect(period).toHaveValue('01.01.2027 - 31.12.2027')
  // From the menu it begins anew.
  await page.getByRole('link', { name: 'Бюджет' }).click()
  await page.getByRole('link', { name: 'Смены' }).click()
  await expect(period).toHaveValue('05.02.2027 - 05.03.2027')
})

test('a shift forgotten overnight says since when it runs, and is closed before work', async ({
  page,
  enter,
}) => {
  const answers = /\/api\/cafe\/1\/(terminal|profile)$/
  await page.route(answers, async (route) => {
    const response = await route.fetch()
    const json = await response.json()
    for (const shift of json.shift.shiftUser) {
      if (shift.userId === 3 && !shift.closeShift) shift.openShift = '2027-03-04 15:00:00'
    }
    await route.fulfill({ response, json })
  })
  await enter('manager', '/cafe/1/terminal')
  const hall = page.getByRole('button', { name: 'Зал', exact: true })
  await expect(hall).toBeDisabled()
  const question = page.getByRole('dialog')
  await page.getByRole('button', { name: 'Закрыть', exact: true }).click()
  await expect(question).toContainText('Ещё на смене, и часы идут дальше: Зимина')
  await question.getByRole('button', { name: 'Отмена' }).click()

  await page.getByRole('button', { name: 'Закрыть смену' }).click()
  await expect(question).toContainText('04.03.2027 18:00')
  await question.getByRole('button', { name: 'Закрыть смену' }).click()
  await expect(question).toHaveCount(0)
  await page.unroute(answers)
  await page.getByRole('button', { name: 'Открыть смену', exact: true }).click()
  await expect(hall).toBeEnabled()
})
