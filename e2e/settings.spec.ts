/*
 * Drives a cafe's settings pages in the browser and checks both what the page shows and what it
 * posted. A test enters as some user, opens a block, acts on it and then reads the recorded
 * requests through `sandbox.sentTo`. Answers that are slow, refused or lost are ordered beforehand
 * with `sandbox.tell('next', …)`, so that call has to stand before the action that sends the
 * request. Requests are counted from the start of a test, which is why the expected numbers grow
 * within it. Many tests end with a reload, since a value that survives it has come from the server
 * and not from the form.
 */
import type { APIRequestContext, Page } from '@playwright/test'
import { comeBack, expect, test } from './fixtures'

const main = '/cafe/1/page/settings/main'
/**
 * Playwright takes a file from memory in this shape, so the upload needs nothing on disk. The name
 * is deliberately usable as it is, outside ASCII included.
 */
const picture = {
  name: 'зал.png',
  mimeType: 'image/png',
  buffer: Buffer.from('89504e470d0a1a0a0000000d49484452', 'hex'),
}

/**
 * Signs in over the API, apart from the page, and returns the header that callers have to pass
 * with their own requests. The tests use it to read or change server data while the page stays as
 * it is.
 */
async function signedIn(request: APIRequestContext) {
  const data = { email: 'owner@example.com', password: 'sandbox1' }
  const { accessToken } = await (await request.post('/api/auth/login', { data })).json()
  return { Authorization: `Bearer ${accessToken}` }
}

/** On phones each block of the first page has a page of its own. */
async function openBlock(page: Page, isPhone: boolean, name: string) {
  // The match is exact because a plain name would also find buttons that merely contain it. On a
  // wide screen nothing is pressed: the blocks already stand on the page.
  if (isPhone) await page.getByRole('button', { name, exact: true }).click()
}

// Three requests are expected in all: the delayed save of Telegram, the refused save of VK and the
// repeated one from the button. Their order gives the indexes used below.
test('links save when they are left; neither a slow answer nor a refusal costs what was typed', async ({
  page,
  enter,
  sandbox,
  isPhone,
}) => {
  const path = '/api/cafe/1/profile/social/update'
  await enter('owner', main)
  await openBlock(page, isPhone, 'Соцсети')
  // Instagram is entered and left untouched. That must send nothing, or the counts of 1 and 3
  // further down would not hold.
  await page.getByLabel('Instagram').focus()
  await page.getByLabel('Telegram').focus()
  // Ordered before the typing, because Telegram is saved as soon as the next field takes the
  // focus.
  await sandbox.tell('next', { method: 'POST', path, delay: 1000 })
  await page.getByLabel('Telegram').fill('https://t.me/one')
  // Filling VK moves the focus there, and this is what saves Telegram. The address is left one
  // letter short on purpose.
  await page.getByLabel('VK').fill('https://vk.com/tw')
  await expect.poll(() => sandbox.sentTo(path)).toHaveLength(1)
  // Unlike `fill`, this adds to the text that is there, so "tw" becomes "two". Had the answer to
  // the first save reset the form, the letter or the whole address would be gone.
  await page.getByLabel('VK').pressSequentially('o')
  await expect(page.getByLabel('VK')).toHaveValue('https://vk.com/two')

  await sandbox.tell('next', { method: 'POST', path, status: 409, message: 'Позже' })
  // Moving the focus away from VK sends the second request, which meets the 409.
  await page.getByLabel('Instagram').focus()
  await expect(page.getByText('Позже')).toBeVisible()
  await expect(page.getByLabel('VK')).toHaveValue('https://vk.com/two')
  // What saves by itself has a button as long as it couldn't.
  const block = page.locator(isPhone ? '[role=dialog]' : '#socials')
  // The refused text is still in the field, so pressing the button sends it again without any new
  // typing.
  await block.getByRole('button', { name: 'Сохранить' }).click()
  await expect.poll(() => sandbox.sentTo(path)).toHaveLength(3)
  await expect(block.getByRole('button', { name: 'Сохранить' })).toHaveCount(0)
  // Index 2 is the button's request. Its body carries both links, so the one saved earlier is not
  // dropped by the later save.
  expect((await sandbox.sentTo(path))[2]).toMatchObject({
    status: 200,
    body: { social: { telegram: 'https://t.me/one', vk: 'https://vk.com/two' } },
  })
  await page.reload()
  await openBlock(page, isPhone, 'Соцсети')
  await expect(page.getByLabel('VK')).toHaveValue('https://vk.com/two')
})

test('the address is chosen, then its point is moved to the door', async ({
  page,
  enter,
  sandbox,
  isPhone,
}) => {
  const path = '/api/cafe/1/profile/geo/update'
  await enter('owner', main)
  await openBlock(page, isPhone, 'Расположение на картах')
  await page.getByLabel('Город, улица, дом, офис').fill('речная')
  await page.getByText('ул Речная, д 21').click()
  await expect(page.getByRole('textbox', { name: 'Улица' })).toHaveValue('ул Речная')
  // Choosing the suggestion is enough for the first request; no button is pressed.
  await expect.poll(() => sandbox.sentTo(path)).toHaveLength(1)

  const map = page.locator('.leaflet-container')
  // The position is counted in pixels from the top left corner of the map. The click gives the
  // point new coordinates and causes the second request.
  await map.click({ position: { x: 200, y: 100 } })
  await expect.poll(() => sandbox.sentTo(path)).toHaveLength(2)
  // The requests come in the order they were sent: first the chosen address, then the moved point.
  const [chosen, moved] = (await sandbox.sentTo(path)).map(({ body }) => body as { lat: number })
  // Moving the point changes the coordinates but must leave the street and house as they were
  // chosen.
  expect(moved).toMatchObject({ street: 'ул Речная', house: 'д 21' })
  expect(moved!.lat).not.toBe(chosen!.lat)
  // The wait starts before the reload and is awaited after it; started later, it could miss the
  // response. The pattern ends at `profile`, so the addresses of the updates below it don't match.
  const profile = page.waitForResponse('**/api/cafe/1/profile')
  await page.reload()
  // Both sides go through `Number`, so a latitude written as text equals the same one written as a
  // number.
  expect(Number((await (await profile).json()).cafe.lat)).toBe(Number(moved!.lat))
  await openBlock(page, isPhone, 'Расположение на картах')
  await expect(page.getByLabel('Номер дома')).toHaveValue('д 21')
})

test('the week keeps its changes through a refusal; photos come and go', async ({
  page,
  enter,
  sandbox,
  isPhone,
}) => {
  const path = '/api/cafe/1/profile/schedule/update'
  await enter('owner', main)
  await openBlock(page, isPhone, 'График работы')
  const save = page.getByRole('button', { name: 'Сохранить' })
  const opens = page.getByLabel('Понедельник, открытие')
  // Nothing has been changed yet, so there is nothing to save. The same check after the successful
  // save shows that the form counts as unchanged again.
  await expect(save).toBeDisabled()
  await opens.fill('11:00')
  await opens.blur()
  // The refusal is meant for the first press alone. The second press below sends the same week and
  // succeeds.
  await sandbox.tell('next', { method: 'POST', path, status: 409, message: 'Позже' })
  await save.click()
  await expect(page.getByText('Позже')).toBeVisible()
  await expect(opens).toHaveValue('11:00')
  await save.click()
  await expect(page.getByText('Изменения сохранены')).toBeVisible()
  // Index 0 is the refused request, index 1 the accepted one. The hours travel in UTC: 11:00 in
  // Moscow, three hours ahead, is sent as 08:00, and the page turns it back into 11:00 after the
  // reload.
  expect((await sandbox.sentTo(path))[1]).toMatchObject({
    body: expect.arrayContaining([
      expect.objectContaining({ dayWeek: 'Понедельник', open: '08:00' }),
    ]),
  })
  await expect(save).toBeDisabled()
  await page.reload()
  await openBlock(page, isPhone, 'График работы')
  await expect(opens).toHaveValue('11:00')

  // On phones the schedule covers the first page as a dialog, so it has to be left before the
  // button of the next block can be reached.
  if (isPhone) await page.getByRole('dialog').getByRole('button', { name: 'Назад' }).click()
  await openBlock(page, isPhone, 'Фото')
  // Each photo is counted by its delete button: 4 at first, 5 after the upload, 4 after the
  // deletion. The reloads in between prove that the server has followed.
  const bins = page.getByRole('button', { name: 'Удалить фото' })
  await expect(bins).toHaveCount(4)
  await page.getByLabel('Добавить фото').setInputFiles(picture)
  await expect(bins).toHaveCount(5)
  await page.reload()
  await openBlock(page, isPhone, 'Фото')
  await expect(bins).toHaveCount(5)
  await bins.last().click()
  const question = page.getByRole('dialog', { name: 'Удалить фото?' })
  // The search stays inside the question, and the exact match is sensitive to case, so the delete
  // buttons of the photos are not meant.
  await question.getByRole('button', { name: 'удалить', exact: true }).click()
  await expect(bins).toHaveCount(4)
  await page.reload()
  await openBlock(page, isPhone, 'Фото')
  await expect(bins).toHaveCount(4)
})

test('an account is made, then changed', async ({ page, enter, sandbox }) => {
  await enter('owner', '/cafe/1/page/settings/finance')
  await page.getByRole('button', { name: 'Добавить счет' }).click()
  const create = page.getByRole('button', { name: 'Создать' })
  // A new account can't be created before the form is filled in.
  await expect(create).toBeDisabled()
  await page.getByRole('combobox', { name: 'Юр. лицо' }).click()
  await page.getByRole('option', { name: 'ООО "Туманика"' }).click()
  await page.getByLabel('Название счета', { exact: true }).fill('Терраса')
  await page.getByText('Отображать в POS-терминале').click()
  await create.click()
  await expect(page.getByText('Вы успешно создали аккаунт')).toBeVisible()

  await page.getByRole('link', { name: /Терраса/ }).click()
  await page.getByLabel('Название счета', { exact: true }).fill('Летняя терраса')
  await page.getByRole('button', { name: 'Сохранить' }).click()
  await expect(page.getByRole('link', { name: /Летняя терраса/ })).toBeVisible()
  // An array here has to match in length too, so the later renaming must not have gone out as a
  // second addition. `id` is null for a new account, and `posName` repeats the name although the
  // test typed it once.
  expect(await sandbox.sentTo('/api/cafe/1/settings/finance/add')).toMatchObject([
    {
      body: {
        id: null,
        posName: 'Терраса',
        isFiscal: true,
        useInDeposit: true,
        currencyCode: 'RUB',
      },
    },
  ])
})

test('an account belongs to its address, and money that comes in meanwhile stays in it', async ({
  page,
  enter,
  sandbox,
  request,
}) => {
  const path = '/api/cafe/1/settings/finance/update'
  const headers = await signedIn(request)
  // Reads the balance afresh from the server at each call. Index 1 is the second account in the
  // list, the one the test edits under id 2.
  const balance = async () => {
    const { finance } = await (
      await request.get('/api/cafe/1/settings/finance', { headers })
    ).json()
    return finance[1].accountBalance
  }
  const before = await balance()
  const deposit = { clientId: 504, financeId: 2, operation: 'replenishment', depositAmount: 300 }
  const name = page.getByLabel('Название счета', { exact: true })
  // Changing the hash moves the app to another address without loading the document again, so a
  // form that wrongly kept the first account's values would be caught. `void` keeps the evaluated
  // function from returning anything.
  const open = (id: number) =>
    page.evaluate((to) => void (location.hash = to), `#/cafe/1/page/settings/account/edit/${id}`)
  await enter('owner', '/cafe/1/page/settings/account/edit/1')
  await expect(name).toHaveValue('Касса')
  // The same form is now shown for another account, and its fields have to follow the address.
  await open(2)
  await expect(name).toHaveValue('Эквайринг')
  // 300 comes in on account 2 while its form is open. The save below must carry the balance with
  // this sum, not the one read when the form was opened.
  await request.post('/api/cafe/1/client/deposit', { headers, data: deposit })
  // The page has read the new balance by then: nobody has typed another one.
  await comeBack(page)
  await name.fill('Карты')
  // The new name is unsaved, so leaving for account 1 brings up a question. Staying keeps both the
  // name and account 2.
  await open(1)
  await page.getByRole('button', { name: 'Остаться' }).click()
  await page.getByRole('button', { name: 'Сохранить' }).click()
  await expect(page.getByRole('link', { name: /Карты/ })).toBeVisible()
  const sent = { id: 2, accountName: 'Карты', accountBalance: before + 300 }
  // One request, for id 2 and with `before + 300`. With the old balance in the body the deposit
  // would be wiped out by a mere renaming.
  expect(await sandbox.sentTo(path)).toMatchObject([{ body: sent }])
  expect(await balance()).toBe(before + 300)
})

test('what takes money off the books or a register from the till is asked about', async ({
  page,
  enter,
  sandbox,
  isPhone,
}) => {
  const update = '/api/cafe/1/settings/finance/update'
  await enter('owner', '/cafe/1/page/settings/account/edit/3')
  const question = page.getByRole('dialog')
  await page.getByLabel('Текущий баланс').fill('30000')
  await page.getByRole('button', { name: 'Сохранить' }).click()
  // `\s` also matches the non-breaking spaces that formatted sums may contain.
  await expect(question).toContainText(/Было 60\s000,00\s₽, станет 30\s000,00\s₽/)
  // Cancelling must send nothing. This is proved by the count of 1 after the second, confirmed
  // attempt.
  await question.getByRole('button', { name: 'Отмена' }).click()
  await page.getByRole('button', { name: 'Сохранить' }).click()
  await question.getByRole('button', { name: 'Исправить' }).click()
  await expect.poll(() => sandbox.sentTo(update)).toHaveLength(1)
  const safe = page.getByRole('link', { name: /^Сейф/ })
  await expect(safe).toBeVisible()
  await page.reload()
  await safe.click()
  await expect(page.getByLabel('Текущий баланс')).toHaveValue(/^30\s?000/)

  await page.goto(`/#${main}`)
  await openBlock(page, isPhone, 'Юридические лица')
  const first = page.getByRole('combobox', { name: 'Юр. лицо 1' })
  await first.click()
  await page.getByRole('option', { name: /Липовый дом/ }).click()
  // The dialog is found by its text because on phones the block itself is a dialog as well.
  const asked = page.getByRole('dialog').filter({ hasText: 'Убрать ООО "Туманика"' })
  await expect(asked).toContainText('Касса, Эквайринг, Сейф')
  await asked.getByRole('button', { name: 'Отмена' }).click()
  // The choice was declined, so the field shows the former entity again, and the empty list below
  // confirms that no update left the page.
  await expect(first).toHaveText(/Туманика/)
  expect(await sandbox.sentTo('/api/cafe/1/profile/update')).toEqual([])
})

test("two people's changes of the profile stay, and what is typed goes to its own cafe", async ({
  page,
  enter,
  sandbox,
  isPhone,
  browser,
  baseURL,
}) => {
  const name = (on: Page) => on.getByLabel('Название (публичное)')
  const block = 'Общие сведения'
  await enter('owner', main)
  await openBlock(page, isPhone, block)
  await expect(name(page)).toHaveValue('Туманика')
  // A page made by the browser has a context of its own, so the manager's sign-in doesn't replace
  // the owner's.
  const colleague = await browser.newPage({ baseURL })
  await enter('manager', main, colleague)
  await openBlock(colleague, isPhone, block)
  await name(colleague).fill('Туманика 24')
  await name(colleague).blur()
  const path = '/api/cafe/1/profile/update'
  // The colleague's save has to be recorded before the page closes and before the owner changes
  // anything; it takes index 0.
  await expect.poll(() => sandbox.sentTo(path)).toHaveLength(1)
  await colleague.close()

  // The owner's save is held for a second, so the page is already at the second cafe when the
  // answer comes.
  await sandbox.tell('next', { method: 'POST', path, delay: 1000 })
  await page.getByLabel('Номер телефона 2').fill('+7 (900) 555-00-99')
  // The phone field is not left by hand: going to cafe 2 has to send it, and to cafe 1.
  await page.evaluate((to) => void (location.hash = to), `#${main.replace('1', '2')}`)
  await openBlock(page, isPhone, block)
  await expect(name(page)).toHaveValue('Туманика Чай')
  // The owner's page was opened with the old name, yet the body has the colleague's. The phone
  // goes out as bare digits.
  expect((await sandbox.sentTo(path))[1]).toMatchObject({
    body: { cafeName: 'Туманика 24', phoneCafe2: '79005550099' },
  })
  await page.goto(`/#${main}`)
  await page.reload()
  await openBlock(page, isPhone, block)
  await expect(name(page)).toHaveValue('Туманика 24')
  await expect(page.getByLabel('Номер телефона 2')).toHaveValue(/555.00.99$/)

  // Two cafes of one name are told apart from inside as well.
  await name(page).fill('Туманика Чай')
  await name(page).blur()
  await expect(page).toHaveTitle(/Туманика, центр/)
})

test('the report leads to the very block that is to be mended', async ({
  page,
  enter,
  isPhone,
}) => {
  await enter('owner', '/cafe/1/page/settings/moderation')
  await page.getByRole('link', { name: 'Описание организации' }).click()
  // On phones the block opens as a dialog, and the field must be found in there, not on the page
  // behind it.
  const place = isPhone ? page.getByRole('dialog') : page
  // Being on the page is not enough: the field has to be scrolled into view.
  await expect(place.getByLabel('Описание заведения')).toBeInViewport()
})

test("the partner's request goes out once, also when its answer was lost", async ({
  page,
  enter,
  sandbox,
}) => {
  const path = '/api/cafe/2/yolvi/request'
  await enter('owner', '/cafe/2/page/settings/services/yolvi/request')
  const send = page.getByRole('button', { name: 'Подать заявку' })
  await page.getByLabel('Контактное лицо*').fill('Марина')
  await expect(send).toBeDisabled()
  await page.getByLabel('Телефон контактного лица*').pressSequentially('79005550001')
  // The answer is lost after the server has taken the request, so the page must find out that it
  // went through instead of sending it again.
  await sandbox.tell('next', { method: 'POST', path, after: true, status: 0 })
  // The double click checks the other way to a duplicate. Together with the lost answer it must
  // still leave one request.
  await send.dblclick()
  await expect(page.getByText('Ваша заявка отправлена')).toBeVisible()
  await expect(page.getByText('Подана заявка на активацию')).toBeVisible()
  await expect(page.getByText('Нет соединения')).toHaveCount(0)
  expect(await sandbox.sentTo(path)).toHaveLength(1)
})

test('who corrects the time zone at once finds opening hours and evening prices as they were', async ({
  page,
  enter,
  sandbox,
  request,
  isPhone,
}) => {
  await enter('owner', '/cafe/1/page/settings/main')
  if (isPhone) await page.getByRole('button', { name: 'Общие сведения' }).click()
  const path = '/api/cafe/1/profile/timezone'
  // The delay keeps the first choice under way while the second is made, so the two corrections
  // overlap.
  await sandbox.tell('next', { method: 'POST', path, delay: 1500 })
  for (const city of [/Екатеринбург/, /Самара/]) {
    await page.getByRole('combobox', { name: 'Часовой пояс' }).click()
    await page.getByRole('option', { name: city }).click()
  }

  const headers = await signedIn(request)
  const read = async (part: string) =>
    (await request.get(`/api/cafe/1/${part}`, { headers })).json()
  // In Moscow they were 05:00 and 15:00 UTC.
  await expect.poll(async () => (await read('profile')).changeWeek[1].open).toBe('04:00')
  // Collects the start times from the price ranges of all positions and drops the empty ones. The
  // evening price began at 15:00 UTC, 18:00 in Moscow, so for Samara 14:00 is left.
  const eveningOf = async () =>
    (await read('price')).menuPosition
      .flatMap(({ priceTimeRange }: { priceTimeRange: object[] }) => priceTimeRange)
      .map(({ timeRangeStart }: { timeRangeStart: string }) => timeRangeStart)
      .filter(Boolean)
  await expect.poll(eveningOf).toEqual(['14:00'])
})
