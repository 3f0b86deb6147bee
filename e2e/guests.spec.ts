/*
 * Plays the work with guests at a till: finding and seating them, moving money on a deposit,
 * spending a coupon and editing a client. Each test acts in the browser and then confirms the
 * outcome by a reload, by the requests that `sandbox.sentTo` lists, or by reading the API with the
 * headers from `signedIn`. Counting those requests shows that a double click, a slow server or a
 * lost answer has caused no repeat.
 */
import type { APIRequestContext, Page } from '@playwright/test'
import { expect, test } from './fixtures'

const terminal = '/cafe/1/terminal'
const deposit = `/api${terminal}/customer/client/deposit`

async function signedIn(request: APIRequestContext) {
  const data = { email: 'owner@example.com', password: 'sandbox1' }
  const { accessToken } = await (await request.post('/api/auth/login', { data })).json()
  return { Authorization: `Bearer ${accessToken}` }
}

async function changeDeposit(page: Page, operation: string, sum: string) {
  await page.getByRole('button', { name: 'Изменить', exact: true }).click()
  // Picked by its text, so that another open dialog would not be taken for it.
  const dialog = page.getByRole('dialog').filter({ hasText: 'Тип операции' })
  await dialog.getByLabel('Тип операции').click()
  await page.getByRole('option', { name: operation }).click()
  await dialog.getByLabel('Счет').click()
  // Waits until the list shows the two accounts and no operations; without this, `first` could
  // pick an option of the previous list.
  await expect(page.getByRole('option')).toHaveText([/^Касса ·/, /^Эквайринг ·/])
  await page.getByRole('option').first().click()
  await dialog.getByLabel(/умма,/).fill(sum)
  await dialog.getByRole('button', { name: 'Изменить' }).click()
  // Returns once the dialog has closed, so callers can check the balance next.
  await expect(dialog).toHaveCount(0)
}

test('a guest is found by his phone, seated, pays in once although the answer is lost, and gets it back', async ({
  page,
  enter,
  request,
  sandbox,
  isPhone,
}) => {
  const headers = await signedIn(request)
  /** Deposits paid in, less those paid out, as the shift reports them. */
  const reported = async () => {
    const answer = await request.get(`/api${terminal}/statistics/shift`, { headers })
    const { report } = (await answer.json()) as {
      report: { finance: { depositAmountSum: number }[] }
    }
    return report.finance.reduce((sum, one) => sum + one.depositAmountSum, 0)
  }
  // Taken before anything is paid in, so the checks hold whatever the shift had already seen.
  const before = await reported()

  await enter('manager', `${terminal}/departament/1/tile/3?tab=clients`)
  if (isPhone) await page.getByRole('button', { name: 'Поиск' }).click()
  await page.getByRole('textbox', { name: 'Поиск' }).last().fill('555 55 13')
  const found = page.getByRole('row', { name: /Абрамова Алина/ })
  await expect(page.getByRole('row')).toHaveCount(1)
  // Two clicks in quick succession must seat her once, which the count of `customer/add` below
  // confirms.
  await found.getByRole('button', { name: 'Абрамова Алина', exact: true }).dblclick()
  await expect(found).toContainText('Стол 3')
  expect(await sandbox.sentTo(`/api${terminal}/customer/add`)).toHaveLength(1)
  await page.reload()
  await expect(found).toContainText('Стол 3')

  await found.getByRole('button', { name: 'Подробнее' }).click()
  if (isPhone) await page.getByRole('button', { name: 'О клиенте' }).click()
  await page.route(
    `**${deposit}`,
    async (route) => {
      // The server books the deposit, but the page sees a broken connection, for this one request.
      await route.fetch()
      await route.abort()
    },
    { times: 1 },
  )
  await changeDeposit(page, 'Пополнение', '500,50')
  await expect(page.getByText('500,50 ₽')).toBeVisible()
  expect(await sandbox.sentTo(deposit)).toHaveLength(1)
  expect((await reported()) - before).toBe(500.5)

  await changeDeposit(page, 'Списание', '500,50')
  await expect(page.getByText('500,50 ₽')).toHaveCount(0)
  // The pay-out is the second request in all, so the lost answer has not made the page send the
  // first one again.
  expect(await sandbox.sentTo(deposit)).toHaveLength(2)
  expect(await reported()).toBe(before)
  // The guest gets a slip for each.
  await expect.poll(() => sandbox.ask('documents')).toHaveLength(2)
})

test('a company pressed quickly sits down whole, however slow the server is', async ({
  page,
  enter,
  sandbox,
}) => {
  const path = `/api${terminal}/customer/add`
  await enter('manager', `${terminal}/departament/1/tile/3?tab=clients`)
  const company = ['Борисов Борис', 'Борисова Вера', 'Власов Глеб']
  await expect(page.getByRole('button', { name: company[0], exact: true })).toBeVisible()
  // All three answers are held back by 800 ms, so that the later clicks come while the earlier
  // guests are still being seated.
  await sandbox.tell('next', { method: 'POST', path, delay: 800, times: 3 })
  for (const name of company) await page.getByRole('button', { name, exact: true }).click()
  // Used twice: before the reload it checks what the page shows, afterwards what the server has
  // kept.
  const expectSeated = async () => {
    for (const name of company) {
      await expect(page.getByRole('row', { name })).toContainText('Стол 3')
    }
  }
  await expectSeated()
  expect(await sandbox.sentTo(path)).toHaveLength(3)
  await page.reload()
  await expectSeated()
})

test('a coupon goes on its holder’s receipt at its price, and is spent', async ({
  page,
  enter,
  isPhone,
}) => {
  await enter('manager', `${terminal}/departament/1/tile/2?tab=coupons`)
  const coupon = page.getByRole('button', { name: /TM702/ })
  await coupon.click()
  await page.getByText('Мороженое').click()
  await page.getByRole('button', { name: /Списать · 133,00/ }).click()
  await expect(page.getByText('Нет данных')).toBeVisible()
  await expect(coupon).toHaveCount(0)
  if (isPhone) await page.getByRole('tab', { name: 'Плитка' }).click()
  await expect(page.getByText('133,00 ₽').first()).toBeVisible()
  // After a reload the 133,00 can no longer come from what the page remembered of the click.
  await page.reload()
  if (isPhone) await page.getByRole('tab', { name: 'Плитка' }).click()
  await expect(page.getByText('133,00 ₽').first()).toBeVisible()
})

test('a client’s data is changed at the till, and a bracelet doesn’t lead away from it', async ({
  page,
  enter,
  request,
  sandbox,
  isPhone,
}) => {
  const headers = await signedIn(request)
  const { cafe } = await (await request.get('/api/cafe/1/profile', { headers })).json()
  // The other settings go back as they were read, so only the switch changes. This is done before
  // the page opens, which therefore starts with it on.
  const nfc = { ...cafe.cafeSettingsNfc, isActive: true }
  await request.post('/api/cafe/1/settings/nfc/update', { headers, data: nfc })

  await enter('manager', `${terminal}/departament/1/tile/2?tab=clients`)
  await page.getByRole('button', { name: 'Подробнее: Егоров Максим Сергеевич' }).click()
  if (isPhone) await page.getByRole('button', { name: 'О клиенте' }).click()
  await page.getByRole('button', { name: 'Изменить', exact: true }).click()
  const sum = page.getByLabel(/умма,/)
  await sum.fill('50')
  // A bracelet read before the page is listening would go unnoticed, so it is presented again
  // until the warning comes. The limit of one second keeps each try short.
  await expect(async () => {
    await sandbox.tell('nfc', { uid: '04A1B2C306' })
    await expect(page.getByText(/Сначала сохраните/)).toBeVisible({ timeout: 1000 })
  }).toPass()
  // Two more zeros make 5000 only if the warning has left the typed 50 in place.
  await sum.pressSequentially('00')
  await expect(sum).toHaveValue('5000')
  await page.getByRole('dialog').getByRole('button', { name: 'Отмена' }).click()
  if (isPhone) await page.goBack()

  await page.getByRole('button', { name: 'Ещё' }).last().click()
  await page.getByRole('button', { name: 'Редактировать карточку' }).click()
  await page.getByLabel('Номер карты').fill('4711')
  await expect(async () => {
    await sandbox.tell('nfc', { uid: '04A1B2C302' })
    await expect(page.getByText(/Сначала сохраните/)).toBeVisible({ timeout: 1000 })
  }).toPass()
  await page.getByRole('button', { name: 'Сохранить' }).click()
  await expect(page.getByRole('row', { name: /Егоров Максим/ })).toBeVisible()
  // `toMatchObject` compares the length of an array too, so this also says that the card was saved
  // once.
  expect(await sandbox.sentTo(`/api${terminal}/customer/client/add`)).toMatchObject([
    { body: { id: 502, cardNumber: '4711' }, status: 200 },
  ])
  const card = await request.get(`/api${terminal}/customer/client/502`, { headers })
  expect(JSON.stringify(await card.json())).toContain('4711')
})
