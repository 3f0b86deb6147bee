/*
 * Checks what a role may see in the cafe, and that notices of new bookings reach those who are
 * signed in and nobody else. The notices come over a channel for which the page subscribes at
 * `/api/ws/subscribe`. A test therefore waits for the subscription before it tells the sandbox of
 * a booking.
 */
import { expect, test } from './fixtures'

/**
 * The times are UTC: 18:30 here is the 21:30 of the notice, which ends with the number of guests.
 */
const booking = {
  cafeId: 1,
  name: 'Ирина',
  phone: '70005556010',
  howManyPeople: 3,
  reservationDate: '2027-03-05 18:30:00',
  beginDate: '2027-03-05 18:30:00',
  endDate: '2027-03-05 20:30:00',
}
const notice = /Новая бронь на 21:30 05.03.2027 3/

test('a role sees its menu and a clear refusal for the rest', async ({ page, signIn, isPhone }) => {
  await signIn('waiter')
  await page.goto('/#/cafe/1/page/dashboard')
  await expect(page.getByRole('heading', { name: 'Туманика' }).first()).toBeVisible()
  if (isPhone) await page.getByRole('button', { name: 'Меню' }).click()
  await expect(page.getByRole('link', { name: 'Терминал' })).toBeVisible()
  await expect(page.getByRole('button', { name: 'Настройки' })).toHaveCount(0)

  // A missing menu entry isn't enough: the address typed by hand has to be refused as well.
  await page.goto('/#/cafe/1/page/settings/main')
  await expect(page.getByText('Доступ к разделу запрещен!')).toBeVisible()
  await page.getByRole('button', { name: 'Вернуться на главную' }).click()
  await expect(page).toHaveURL(/infopanel/)
})

test('a new booking is announced, whatever happened to channel and token before', async ({
  page,
  sandbox,
  signIn,
}) => {
  await signIn('owner')
  // Two mishaps in a row: the first subscription fails, then the tokens expire. The page has to
  // recover from both by itself, and the poll waits until its latest subscription has been
  // answered with 200.
  await sandbox.tell('next', { method: 'POST', path: '/api/ws/subscribe', status: 500 })
  await page.goto('/#/cafe/1/page/dashboard')
  await expect(page.getByRole('heading', { name: 'Туманика' }).first()).toBeVisible()
  await sandbox.tell('expire')
  await expect
    .poll(async () => (await sandbox.sentTo('/api/ws/subscribe')).at(-1)?.status)
    .toBe(200)
  await sandbox.tell('booking', booking)
  await expect(page.getByText(notice)).toBeVisible()
})

test('nobody hears of bookings after signing out', async ({
  page,
  otherPage,
  sandbox,
  signIn,
  enter,
}) => {
  await enter('manager', '/cafe/1/page/dashboard', otherPage)
  await signIn('owner')
  await page.goto('/#/cafe/1/page/dashboard')
  // One subscription for each of the two pages. The owner must really be listening before signing
  // out, or the silence afterwards would prove nothing.
  await expect.poll(async () => (await sandbox.sentTo('/api/ws/subscribe')).length).toBe(2)
  await page.goto('/#/worker/profile')
  await page.getByRole('button', { name: 'Выйти из аккаунта' }).click()
  await page.waitForURL(/auth\/login/)
  await sandbox.tell('booking', booking)
  // Somebody else has heard it by now.
  await expect(otherPage.getByText(notice)).toBeVisible()
  await expect(page.getByText(notice)).toHaveCount(0)
})

test('who signs in after a hasty leaver still hears of bookings', async ({
  page,
  sandbox,
  signIn,
}) => {
  await signIn('owner')
  // The channel's token takes five seconds, so the owner signs out while the connection is still
  // being made. That unfinished attempt must not keep the manager, who signs in on the same page,
  // from getting a channel.
  await sandbox.tell('next', { method: 'GET', path: '/api/ws/token', delay: 5000 })
  await page.goto('/#/cafe/1/page/dashboard')
  await expect(page.getByRole('heading', { name: 'Туманика' }).first()).toBeVisible()
  await page.goto('/#/worker/profile')
  await page.getByRole('button', { name: 'Выйти из аккаунта' }).click()
  await page.waitForURL(/auth\/login/)

  await signIn('manager')
  await page.goto('/#/cafe/1/page/dashboard')
  await expect
    .poll(async () => (await sandbox.sentTo('/api/ws/subscribe')).at(-1)?.status)
    .toBe(200)
  await sandbox.tell('booking', booking)
  await expect(page.getByText(notice)).toBeVisible()
})
