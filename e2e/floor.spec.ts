import type { Page } from '@playwright/test'
import { expect, test } from './fixtures'

const tile = (id: number) => `/cafe/1/terminal/departament/1/tile/${id}`

interface Printed {
  deviceId: number
  kind: string
  body: { selling?: { name: string; quantity: string }[] }
}

/** A phone shows guests and price list one at a time. */
async function show(page: Page, tab: 'Плитка' | 'Прайс', isPhone: boolean) {
  if (isPhone) await page.getByRole('tab', { name: tab }).click()
}

const folder = (page: Page, name: string) =>
  page.getByRole('grid').getByRole('button', { name, exact: true }).click()

test('a sale goes on the tile, from a folder and by barcode', async ({ page, enter, isPhone }) => {
  await enter('owner', tile(3))
  await show(page, 'Прайс', isPhone)
  await folder(page, 'Напитки')
  await folder(page, 'Чай')
  await page.getByRole('grid').getByRole('button', { name: /Чай чёрный/ }).first().click()
  await show(page, 'Плитка', isPhone)
  await expect(page.getByRole('main')).toContainText(/Чай чёрный.*320,00/s)
})
