/*
 * Follows shifts through the office and the till: from the list to a shift, its receipts and a
 * guest, then through choosing a period, and last through closing a day that was left open. The
 * tests on the list check that going back, a failed request or a visit to a shift doesn't lose the
 * place or the period. The closing test runs in strict order, because open receipts block the
 * closing of the day and an old personal shift blocks the hall.
 */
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
  // The row can be clicked only if the step back has led to the receipts tab, so the click is
  // itself the check. The same holds after the page's own way back.
  await receipt.click()
  // Phones have a back button where the wide screen has a link named after the tab.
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
  // The period is sent in UTC. In Moscow it runs from 5 February 00:00:00 to 5 March 23:59:59,
  // three hours later than the bounds written here. The array also demands that the list was asked
  // for once.
  expect(await sandbox.sentTo(list)).toMatchObject([
    { body: { from: '2027-02-04 21:00:00', to: '2027-03-05 20:59:59' } },
  ])
  // The rest needs the field for the period, and phones show the last month alone.
  if (isPhone) return

  const period = page.getByRole('textbox', { name: 'Период' })
  await sandbox.tell('next', { method: 'POST', path: list, status: 500, message: 'Сбой' })
  await period.click()
  await page.getByRole('button', { name: 'за этот месяц' }).click()
  await page.getByRole('button', { name: 'Применить' }).click()
  await expect(page.getByText('Сбой')).toBeVisible()
  // The refused period must not stay in the field, or it would name dates that the rows below
  // don't belong to.
  await expect(period).toHaveValue('05.02.2027 - 05.03.2027')
  // 10 February lies outside the month that was asked for, so this row proves that the former list
  // is still shown.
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
  // The chosen year differs from the period the list starts with, so after the step back it can't
  // be mistaken for a fresh start.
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

// Whoever has forgotten his own shift closes it once, whatever record he then gets.
for (const ownShift of ['again', 'anew']) {
  const end = `ends before the next one (shifts ${ownShift})`
  test(`an evening that everybody has forgotten says so, and ${end}`, async ({
    page,
    enter,
    request,
    sandbox,
  }) => {
    // Habits and clock are set before the manager enters, so the page meets the old day from its
    // first request.
    await sandbox.tell('habits', { ownShift })
    // 22 * 60 is 1320 minutes, that is 22 hours.
    await sandbox.tell('clock', { minutes: 22 * 60 })
    await enter('manager', '/cafe/1/terminal')
    const hall = page.getByRole('button', { name: 'Зал', exact: true })
    await expect(hall).toBeEnabled()
    await expect(page.getByText('05.03.2027 16:00. С тех пор день не закрывали')).toBeVisible()

    // A receipt at another till opens the register's shift.
    const venue = '**/api/fiscal/shift-status/*'
    // The page's own requests for the register's status are answered here and don't reach the
    // server, so the shift stays reported as open for the whole test.
    await page.route(venue, (route) => route.fulfill({ json: { shiftOpened: true } }))
    const question = page.getByRole('dialog')
    await page.getByRole('button', { name: 'Закрыть', exact: true }).first().click()
    await expect(question).toContainText('Ещё на смене, и часы идут дальше: Зимина')
    await expect(question).toContainText('чеки не напечатаются: Фискальный регистратор 1')
    await expect(question).toContainText('закройте открытые чеки: Стол 1, Стол 2')
    const close = question.getByRole('button', { name: 'Закрыть', exact: true }).last()
    // With receipts still open the day isn't closed and the question stays, which lets the same
    // button be pressed again below.
    await close.click()
    await expect(page.getByText('Закройте открытые чеки', { exact: true })).toBeVisible()

    const data = { email: 'owner@example.com', password: 'sandbox1' }
    const { accessToken } = await (await request.post('/api/auth/login', { data })).json()
    const headers = { Authorization: `Bearer ${accessToken}` }
    const floor = '/api/cafe/1/terminal'
    const { receipts } = await (await request.get(`${floor}/receipts`, { headers })).json()
    // The receipts are removed through the API, one after another. For each the prepayment is
    // cancelled first and the receipt deleted after it.
    for (const { id } of receipts) {
      await request.post(`${floor}/prepay/receipt/cancel`, { headers, data: { receiptIds: [id] } })
      await request.post(`${floor}/receipt/delete`, { headers, data: { receiptId: id } })
    }
    // Nothing stands in the way now, so the second press closes the day and the venue can be
    // opened again.
    await close.click()
    await page.getByRole('button', { name: 'Открыть заведение' }).click()
    await expect(page.getByText('С тех пор день не закрывали')).toHaveCount(0)

    // The venue is open anew, but the manager's own shift still dates from 16:00 of the day
    // before. The hall stays shut until that shift is closed and another one opened.
    await expect(hall).toBeDisabled()
    await page.getByRole('button', { name: 'Закрыть смену', exact: true }).click()
    await expect(question).toContainText('05.03.2027 16:00')
    await question.getByRole('button', { name: 'Закрыть смену' }).click()
    await expect(question).toHaveCount(0)
    await page.getByRole('button', { name: 'Открыть смену', exact: true }).click()
    await expect(hall).toBeEnabled()
  })
}
