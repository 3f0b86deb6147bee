/*
 * Follows bookings through the terminal: announced, accepted, seated, moved, refused and left open
 * overnight. The sandbox keeps times in UTC while the screen shows those of the cafe, three hours
 * later, so 16:30 in the data is 19:30 on the page. Tests plant bookings with
 * `sandbox.tell('booking', …)`, work the page and compare the screen with what was sent or stored.
 * Phones keep the booking's parameters on a screen of their own, hence the extra steps under
 * `isPhone`.
 */
import { expect, test } from './fixtures'

const hall = '/cafe/1/terminal/departament/1'
/**
 * Shown as 19:30 - 21:00 at table 3. Other tests spread this object and replace the day, the guest
 * or the table. The ordered position is what must turn up on the tile once he is seated.
 */
const timur = {
  cafeId: 1,
  name: 'Тимур',
  phone: '79005550001',
  reservationDate: '2027-03-05 16:30',
  endDate: '2027-03-05 18:00',
  howManyPeople: 2,
  tileId: 3,
  positions: [{ menuId: 110, quantity: 2 }],
}

test('a booking from the app is announced, accepted and seated with what it has ordered', async ({
  page,
  enter,
  sandbox,
  isPhone,
}) => {
  await enter('manager', `${hall}/tiles?tab=booking`)
  const row = page.locator('.booking', { hasText: 'Тимур' })
  await expect(page.getByText('Ожидают подтверждения (3)')).toBeVisible()
  // The channel connects in its own time.
  await expect(async () => {
    // Each retry tells the booking again, so more than one row may name him. That is why the test
    // takes `first()` and doesn't count those waiting afterwards.
    await sandbox.tell('booking', timur)
    await expect(row.first()).toBeVisible({ timeout: 1000 })
  }).toPass()
  await expect(page.getByText(/Новая бронь на 19:30/).first()).toBeVisible()

  await row.first().click()
  if (isPhone) await page.getByRole('button', { name: 'Параметры бронирования' }).click()
  // Only the beginning is changed. The end has to move along and keep the length of an hour and a
  // half: 19:30 - 21:00 becomes 20:00 - 21:30, as the dialog shows further down.
  await page.getByLabel('Время от').fill('20:00')
  await page.getByLabel('Время от').blur()
  if (isPhone) await page.getByRole('button', { name: 'Назад' }).click()
  await page.getByRole('button', { name: 'Подтвердить' }).click()

  // The new hour tells the accepted booking from any copies of it that still stand at 19:30.
  const accepted = row.filter({ hasText: '20:00' })
  await expect(accepted).toBeVisible()
  await expect(page.getByText('Подтвержденные (4)')).toBeVisible()
  await accepted.click()
  await expect(page.getByRole('dialog')).toContainText('Тимур, 2 чел. 05.03.2027; 20:00 - 21:30')
  await page.getByRole('button', { name: 'Посадить' }).click()
  await expect(page).toHaveURL(/\/tile\/3$/)
  await expect(page.getByText('Лимонад цитрусовый').first()).toBeVisible()
  await expect(page.getByText('Клиент', { exact: true }).first()).toBeVisible()
})

test('who has looked at Saturday books for Saturday, and learns that the table is promised', async ({
  page,
  enter,
  sandbox,
  isPhone,
}) => {
  const saturday = { reservationDate: '2027-03-06 16:30', endDate: '2027-03-06 18:00' }
  // Told before the page is opened, so no retry is needed here: the booking is there when the
  // calendar is first read.
  await sandbox.tell('booking', { ...timur, ...saturday })
  await enter('manager', `${hall}/calendar`)
  const date = page.locator('.calendar__date strong')
  const look = () => page.locator('.block', { hasText: 'Тимур' }).click()
  const back = page.getByRole('button', { name: 'Назад' })
  await page.getByRole('button', { name: 'Следующий день' }).click()
  await look()
  await back.click()
  // Opening a booking and stepping back must keep both the chosen day and the place in the
  // calendar, or the click below would land on another day or hour.
  await expect(date).toHaveText('06.03.2027')
  await expect(page.locator('.block', { hasText: 'Тимур' })).toBeInViewport()

  // Beside him, at six in the evening.
  await page
    .locator('.calendar__column')
    .nth(1)
    .click({ position: { x: 80, y: 720 } })
  await page.getByLabel('Имя клиента*').fill('Вероника')
  if (isPhone) await page.getByRole('button', { name: 'Параметры бронирования' }).click()
  const choose = async (tile: string) => {
    await page.getByRole('combobox', { name: 'Плитка' }).click()
    await page.getByRole('option', { name: tile }).click()
  }
  const end = page.getByLabel('Время по')
  await end.fill('20:00')
  await end.blur()
  // A booking from 18:00 to 20:00 overlaps his 19:30 - 21:00 by half an hour, but only at his
  // table. The warning therefore has to stay away until table 3 is chosen.
  const promised = page.getByText('Уже забронировано: Тимур, 19:30 - 21:00')
  await expect(promised).toBeHidden()
  await choose('Стол 3')
  await expect(promised).toBeVisible()
  if (isPhone) await back.click()
  // On a phone this looks at the form itself, after the parameters are closed: the warning has to
  // be seen there as well, before saving.
  await expect(promised).toBeVisible()
  // The warning informs and doesn't forbid: the booking is saved all the same.
  await page.getByRole('button', { name: 'сохранить' }).click()
  await expect(page.locator('.block', { hasText: 'Вероника' })).toBeInViewport()
  await expect(date).toHaveText('06.03.2027')

  // What was opened last is gone; its day isn't.
  await look()
  await page.getByRole('button', { name: /^Удалить/ }).click()
  await page.getByRole('dialog').getByRole('button', { name: 'Удалить' }).click()
  await expect(page.locator('.block', { hasText: 'Вероника' })).toBeVisible()
  await expect(date).toHaveText('06.03.2027')
})

test('a refused booking keeps what was typed; after a lost answer it is made once', async ({
  page,
  enter,
  sandbox,
}) => {
  // The hour in the address is UTC like the stored ones: 20:30 becomes 23:30 in the cafe, and the
  // proposed hour's length carries the end past midnight to 00:30.
  await enter('manager', `${hall}/booking/new?tileId=5&date=2027-03-05%2020:30`)
  const save = page.getByRole('button', { name: 'сохранить' })
  // Table and hour come with the address; the name is what is still wanting before the form can be
  // saved.
  await expect(save).toBeDisabled()
  await page.getByLabel('Имя клиента*').fill('Вероника')
  const path = '/api/cafe/1/terminal/booking/add'
  await sandbox.tell('next', { method: 'POST', path, status: 422, message: 'Плитка занята' })
  await save.click()
  await expect(page.getByText('Плитка занята')).toBeVisible()
  await expect(page.getByLabel('Имя клиента*')).toHaveValue('Вероника')

  // With `after` the server carries the request out and only its answer is lost. The page has to
  // find out that the booking exists, because a blind repeat would make a second one.
  await sandbox.tell('next', { method: 'POST', path, status: 0, after: true })
  await save.click()

  // Friday is open round the clock: half past eleven at night stands near its foot.
  const block = page.locator('.block', { hasText: 'Вероника' })
  await expect(block).toBeInViewport()
  await expect(block).toContainText('23:30 - 00:30')
  await expect(block).toHaveCount(1)
  // One request was refused and one lost its answer; a third would mean that the page had sent the
  // booking again.
  expect(await sandbox.sentTo(path)).toHaveLength(2)
  // Whoever has made it needn't be told.
  await expect(page.getByText(/Новая бронь на/)).toHaveCount(0)
})

test('“today at half past midnight” is the coming night, and a booking without a tile is in sight', async ({
  page,
  enter,
  isPhone,
}) => {
  await enter('manager', `${hall}/calendar`)
  // Opened by the button and not from a column of the calendar, so no table comes with it. None is
  // chosen later either, and the booking still has to be found in the list.
  await page.getByRole('button', { name: 'Бронирование' }).click()
  await page.getByLabel('Имя клиента*').fill('Вероника')
  if (isPhone) await page.getByRole('button', { name: 'Параметры бронирования' }).click()
  // A wheel that has passed midnight and is turned back is in this evening again.
  for (const [clock, end, day] of [
    ['00:30', '01:30', '06'],
    ['22:00', '23:00', '05'],
    ['00:30', '01:30', '06'],
  ] as const) {
    // It is the evening of the 5th, so 00:30 means the 6th and 22:00 the 5th, with the end an hour
    // after each. The third round repeats the first to show that turning back has left nothing
    // behind.
    await page.getByLabel('Время от').fill(clock)
    await page.getByLabel('Время от').blur()
    await expect(page.getByLabel('Время по')).toHaveValue(end)
    // A phone's date field holds the ISO form, the wide one shows the day first.
    await expect(page.getByLabel('Дата')).toHaveValue(isPhone ? `2027-03-${day}` : `${day}.03.2027`)
  }
  if (isPhone) await page.getByRole('button', { name: 'Назад' }).click()
  await page.getByRole('button', { name: 'сохранить' }).click()
  const made = page.locator('.booking', { hasText: '00:30' })
  await expect(made).toContainText('Вероника')
  // After the reload the row can only come from what the server has kept.
  await page.reload()
  await expect(made).toContainText('Вероника')
})

test('nobody confirms another time than the one on the screen', async ({
  page,
  enter,
  request,
  isPhone,
}) => {
  // Changes at other tills aren't heard.
  await page.route('**/api/ws/**', (route) => route.abort())
  await enter('manager', `${hall}/tiles?tab=booking`)
  await page.locator('.booking', { hasText: 'Игорь' }).click()
  const accept = page.getByRole('button', { name: 'Подтвердить' })
  await expect(accept).toBeVisible()

  // The request context plays the other till: it signs in by itself and changes the booking past
  // the page, which goes on showing the old time because its channel is cut off.
  const login = { email: 'owner@example.com', password: 'sandbox1' }
  const { accessToken } = await (await request.post('/api/auth/login', { data: login })).json()
  const headers = { Authorization: `Bearer ${accessToken}` }
  const floor = '/api/cafe/1/terminal'
  // Reads the booking afresh from the server at each call, so the status checked below is the
  // stored one and not what the page believes.
  const stored = async () => {
    const { booking } = await (await request.get(floor, { headers })).json()
    return booking.find((one: { name: string }) => one.name === 'Игорь')
  }
  const moved = {
    reservationDate: '2027-03-06 10:00',
    beginDate: '2027-03-06 10:00',
    endDate: '2027-03-06 12:00',
  }
  // The whole stored record goes back with only its times replaced. 10:00 - 12:00 in UTC is the
  // 13:00 - 15:00 that the message names.
  const data = { ...(await stored()), ...moved }
  await request.post(`${floor}/booking/update`, { headers, data })

  // The first press is for a time that no longer holds, so it must change nothing: the status
  // stays 0 and the new time is shown. The second press is for what the user has now seen, and
  // sets the status to 1.
  await accept.click()
  await expect(page.getByText(/Бронь уже изменили: 06.03.2027; 13:00 - 15:00/)).toBeVisible()
  expect((await stored()).status).toBe(0)
  await accept.click()
  await expect(page.getByText('Подтвержденные (4)')).toBeVisible()
  expect((await stored()).status).toBe(1)
  if (!isPhone) await expect(page).toHaveURL(/tiles\?tab=booking$/)
})

test('a guest who sits elsewhere moves to the tile of his booking', async ({
  page,
  enter,
  sandbox,
  isPhone,
}) => {
  // Status 1 makes it an accepted booking from the start. The client it points to already sits at
  // table 1, while the booking is for table 5.
  await sandbox.tell('booking', { ...timur, name: 'Анна', clientId: 501, tileId: 5, status: 1 })
  await enter('manager', `${hall}/tiles?tab=booking`)
  // Her name leads to her card.
  const row = page.locator('.booking', { hasText: 'Воронцова' })
  // The click goes to the time because the name is a link of its own and would open the client's
  // card instead of the question.
  await row.locator('.booking__time').click()
  await page.getByText('Перенести клиента в данную плитку?').waitFor()
  await expect(page.getByRole('dialog')).toContainText('Гости этой брони уже сидят: Стол 1')
  await page.getByRole('button', { name: 'Да', exact: true }).click()
  await expect(page.getByRole('dialog')).toHaveCount(0)
  await expect(page).toHaveURL(isPhone ? /\/tile\/5(\?tab=)?$/ : /\/tile\/5\?tab=booking$/)
  // The bookings beside the tile name her as well.
  const guest = page.getByRole('article').filter({ hasText: 'Воронцова Анна Павловна' })
  await expect(guest).toBeVisible()
  // The move must be stored, not just drawn: the guest is at the new table after a fresh read,
  // too.
  await page.reload()
  await expect(guest).toBeVisible()
})

test('a till whose clock is three hours ahead keeps tonight’s table, and books for tonight', async ({
  page,
  enter,
  sandbox,
  isPhone,
}) => {
  // Whoever has booked the later hour first isn't the next one.
  const later = { reservationDate: '2027-03-05 18:30', endDate: '2027-03-05 20:00' }
  // Told before Тимур although it is two hours later, so a page that took the first booking in the
  // list for the next one would name the wrong guest.
  await sandbox.tell('booking', { ...timur, ...later, name: 'Вероника' })
  await sandbox.tell('booking', timur)
  // 19:00 UTC is 22:00 in the cafe, while the sandbox is still at 19:00 there. By its own clock
  // the till would take the booking at 19:30 for past and would propose an hour later than 20:00.
  // The clock is set before the page opens, so the very first reading is already wrong.
  await page.clock.setSystemTime('2027-03-05T19:00:00Z')
  await enter('manager', `${hall}/tiles`)
  await expect(page.getByText(/Бронь в 19:30\s+Тимур/)).toBeVisible()
  await page.goto(`/#${hall}/booking/new`)
  if (isPhone) await expect(page.getByText('05.03.2027; 20:00 - 21:00')).toBeVisible()
  else await expect(page.getByLabel('Время от')).toHaveValue('20:00')
})

test('what is left open overnight goes on to the new day, and books nothing for yesterday', async ({
  page,
  otherPage,
  enter,
  sandbox,
}) => {
  await enter('manager', `${hall}/booking/new?tileId=5`)
  await page.getByLabel('Имя клиента*').fill('Вероника')
  await enter('manager', `${hall}/calendar`, otherPage)
  const date = otherPage.locator('.calendar__date strong')
  await expect(date).toHaveText('05.03.2027')

  // Fifteen hours lead from the evening of the 5th into the 6th. The sandbox and both browsers
  // have to be moved by the same amount, or the pages would find themselves at odds with the
  // server's time.
  const hours = 15
  await sandbox.tell('clock', { minutes: hours * 60 })
  for (const device of [page, otherPage]) await device.clock.fastForward(hours * 3_600_000)
  await expect(date).toHaveText('06.03.2027')
  // The step must count from the day now shown. Counted from the 5th, on which the page was
  // opened, it would end on the 6th again.
  await otherPage.getByRole('button', { name: 'Следующий день' }).click()
  await expect(date).toHaveText('07.03.2027')
  await expect(otherPage).toHaveURL(/date=2027-03-07/)
  // Guests who never came don't hide those of today.
  await otherPage.goto(`/#${hall}/tiles?tab=booking`)
  // Only one waiting booking is still to come. The others are folded away behind the button with
  // the number of past ones, and opening it brings the waiting ones to three.
  await expect(otherPage.getByText('Ожидают подтверждения (1)')).toBeVisible()
  await otherPage.getByRole('button', { name: 'Прошедшие: 4' }).click()
  await expect(otherPage.getByText('Ожидают подтверждения (3)')).toBeVisible()

  // This form was opened the evening before and still means that evening. The page itself has to
  // notice it: the empty list below shows that no request went out.
  await page.getByRole('button', { name: 'сохранить' }).click()
  await expect(page.getByText('Это время уже прошло')).toBeVisible()
  expect(await sandbox.sentTo('/api/cafe/1/terminal/booking/add')).toEqual([])
})

test('after a corrected time zone another window books by the new one', async ({
  page,
  otherPage,
  enter,
  sandbox,
  isPhone,
}) => {
  await enter('manager', `${hall}/booking/new?tileId=5`)
  await page.getByLabel('Имя клиента*').fill('Вероника')

  await enter('owner', '/cafe/1/page/settings/main', otherPage)
  if (isPhone) await otherPage.getByRole('button', { name: 'Общие сведения' }).click()
  await otherPage.getByRole('combobox', { name: 'Часовой пояс' }).click()
  await otherPage.getByRole('option', { name: /Самара/ }).click()
  const week = '/api/cafe/1/profile/schedule/update'
  // The zone is saved through the schedule's update. Waiting for that request makes sure the
  // change has been sent before the other window is hurried on to read the profile.
  await expect.poll(() => sandbox.sentTo(week)).toHaveLength(1)

  if (isPhone) await page.getByRole('button', { name: 'Параметры бронирования' }).click()
  // Tills read the profile every minute or two.
  await expect(async () => {
    // Each retry moves the page's clock on by a minute until the profile has been read again. The
    // proposed hour then goes from 20:00 to 21:00, since Самара is an hour ahead of the former
    // zone.
    await page.clock.fastForward(60_000)
    await expect(page.getByLabel('Время от')).toHaveValue('21:00', { timeout: 1000 })
  }).toPass()
  await page.getByLabel('Время от').fill('22:00')
  await page.getByLabel('Время от').blur()
  if (isPhone) await page.getByRole('button', { name: 'Продолжить' }).click()
  await page.getByRole('button', { name: 'сохранить' }).click()
  const path = '/api/cafe/1/terminal/booking/add'
  await expect.poll(() => sandbox.sentTo(path)).toHaveLength(1)
  // 22:00 at UTC+4 is 18:00 in UTC. With the former offset of three hours it would have gone out
  // as 19:00.
  expect((await sandbox.sentTo(path))[0]?.body).toMatchObject({
    reservationDate: '2027-03-05 18:00:00',
  })
})
