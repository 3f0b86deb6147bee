/*
 * Opens and ends shifts and days at the terminal, and checks that a page left open catches up with
 * a change made elsewhere or with time gone by. The first test needs a second browser context, the
 * second moves the page's clock.
 */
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
  // The fixture's clock covers its own context alone, so this one gets the same evening:
  // '2027-03-05 16:00:00' becomes '2027-03-05T16:00:00Z'.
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

test('a till that stood open overnight opens the next day', async ({ page, enter }) => {
  await enter('owner', '/cafe/2/terminal')
  const open = page.getByRole('button', { name: 'Открыть заведение' })
  const close = { name: 'Закрыть', exact: true }
  await open.click()
  await page.getByRole('button', close).first().click()
  await page.getByRole('dialog').getByRole('button', close).last().click()
  await expect(open).toBeVisible()
  // Tills read the profile every minute, which tells of open shifts alone.
  const isRead = page.waitForResponse('**/api/cafe/2/profile')
  // Two minutes take the clock past the next reading of the profile. The wait was set up before,
  // so the answer can't be missed.
  await page.clock.fastForward(2 * 60_000)
  await isRead
  await open.click()
  await expect(page.getByText('Заведение открыто')).toBeVisible()
})
