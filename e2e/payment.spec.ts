import type { Page } from '@playwright/test'
import { expect, test } from './fixtures'

const tile = (id: number) => `/cafe/1/terminal/departament/1/tile/${id}`
const start = '/api/cafe/1/terminal/pay/receipt/start'

async function toPayment(page: Page, isPhone: boolean) {
  if (isPhone) await page.getByRole('button', { name: 'Ещё' }).click()
  await page.getByRole('button', { name: 'Рассчитать' }).click()
  await expect(page.getByRole('button', { name: 'Завершить оплату' })).toBeVisible()
}

const pay = (page: Page) => page.getByRole('button', { name: 'Завершить оплату' })

test('a tile is paid in cash, with a discount and change', async ({
  page,
  enter,
  sandbox,
  isPhone,
}) => {
  await enter('owner', tile(4))
  await toPayment(page, isPhone)
  await page.getByRole('button', { name: '%' }).click()
  await page.getByRole('textbox', { name: 'Скидка' }).pressSequentially('12,5')
  await page.getByRole('button', { name: 'Касса' }).click()
  await page.getByRole('textbox', { name: 'Касса' }).fill('500')
  await expect(page.getByText(/Сдача/)).toBeVisible()
  await expect(page.getByText('185,00 ₽')).toBeVisible()
  await pay(page).click()
  if (isPhone) await page.getByRole('button', { name: 'В терминал' }).click()
  await expect(page).not.toHaveURL(/precheck/)

  const documents =
    await sandbox.ask<{ body: { total?: number; payments?: object[] } }[]>('documents')
  const fiscal = documents.map(({ body }) => body).filter((body) => body.payments)
  expect(fiscal).toMatchObject([{ total: 315, payments: [{ type: 'cash', sum: 315 }] }])
})

test('a double press and a slow answer pay once', async ({ page, enter, sandbox, isPhone }) => {
  await enter('owner', tile(1))
  await toPayment(page, isPhone)
  await sandbox.tell('next', { method: 'POST', path: start, delay: 1500 })
  await pay(page).dblclick()
  await expect(page.getByText('Чек Фискализирован')).toBeVisible()
  expect(await sandbox.sentTo(start)).toHaveLength(1)
})

test('another till has taken the receipt back meanwhile', async ({
  page,
  context,
  enter,
  sandbox,
  isPhone,
}) => {
  await enter('owner', tile(1))
  await toPayment(page, isPhone)
  const other = await context.newPage()
  await enter('manager', tile(1), other)
  await expect(other).toHaveURL(/precheck/)
  await pay(other).click()
  await expect(other.getByText('Чек Фискализирован')).toBeVisible()
  await pay(page).click()
  await expect(page.locator('.notice').first()).toBeVisible()
  const payments = await sandbox.sentTo(start)
  expect(payments.filter(({ status }) => status === 200)).toHaveLength(1)
})
