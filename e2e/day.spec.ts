import { expect, now, test } from './fixtures'

const terminal = '/cafe/1/terminal'

test('a shift opened at one terminal is ended at another', async ({ page, browser, enter }) => {
  await enter('waiter', terminal)
  const hall = page.getByRole('button', { name: 'Зал', exact: true })
  await expect(hall).toBeDisabled()
  await page.getByRole('button', { name: 'Открыть смену', exact: true }).click()
  await hall.click()
  await expect(page).toHaveURL(/\/tiles$/)

  const other = await browser.newContext()
  await other.clock.install({ time: `${now.replace(' ', 'T')}Z` })
  const office = await other.newPage()
  await enter('owner', terminal, office)
  const shift = office.getByRole('article').filter({ hasText: 'Белов' })
  await shift.getByRole('button', { name: 'Закрыть смену' }).click()
  await office.getByRole('dialog').getByRole('button', { name: 'Закрыть смену' }).click()
  await expect(shift).toHaveCount(0)
  await other.close()

  await page.getByRole('link', { name: 'Терминал' }).click()
  await expect(page.getByRole('heading', { name: 'Смена не открыта' })).toBeVisible()
  await expect(hall).toBeDisabled()
})
