/*
 * Checks what a bracelet laid on the reader does: at its own page, where bracelets are added,
 * renamed and removed, and at the terminal, where it picks the guest who pays or orders. The
 * reader has to be switched on through the API before a page is entered. `sandbox.tell('nfc', …)`
 * then plays the laying down, and the first one in a test is repeated until the page reacts. The
 * terminal tests first seat two guests at table 3, whose sums of 320 and 490 show whose bill is on
 * the screen.
 */
import type { APIRequestContext } from '@playwright/test'
import { expect, test } from './fixtures'

/** The demonstration's cafe has its reader switched off. Gives what signs requests of its owner. */
async function switchReaderOn(request: APIRequestContext) {
  const login = { email: 'owner@example.com', password: 'sandbox1' }
  const { accessToken } = await (await request.post('/api/auth/login', { data: login })).json()
  const headers = { Authorization: `Bearer ${accessToken}` }
  const { cafe } = await (await request.get('/api/cafe/1/profile', { headers })).json()
  // The settings are read first and go back whole, with one field changed, so the rest keeps the
  // values it had.
  const data = { ...cafe.cafeSettingsNfc, isActive: true }
  await request.post('/api/cafe/1/settings/nfc/update', { headers, data })
  return headers
}

test('a bracelet is added at the reader, renamed and removed; a worn one stays', async ({
  page,
  enter,
  request,
  sandbox,
  isPhone,
}) => {
  await switchReaderOn(request)
  await enter('manager', '/cafe/1/page/NFC')
  await expect(page.getByRole('row', { name: /Браслет 6/ })).toBeVisible()
  const dialog = page.getByRole('dialog')
  const name = page.getByLabel('Название браслета')
  const create = dialog.getByRole('button', { name: 'Создать' })
  // In a wide window the form is opened by hand and filled first, and it can't be sent while no
  // UID has been read. On a phone it is the laid bracelet that opens the dialog, so the same
  // fields are filled after the reading.
  if (!isPhone) {
    await page.getByRole('button', { name: 'Добавить' }).click()
    await name.fill('Гостевой')
    await page.getByLabel('Номер браслета').fill('77')
    await expect(create).toBeDisabled()
  }
  // The reader's service connects in its own time.
  await expect(async () => {
    await sandbox.tell('nfc', { uid: '04FF' })
    await expect(dialog.getByText('UID: 04FF')).toBeVisible({ timeout: 1000 })
  }).toPass()
  if (isPhone) {
    await name.fill('Гостевой')
    await page.getByLabel('Номер браслета').fill('77')
  }
  await create.click()
  const added = page.getByRole('row', { name: /Гостевой/ })
  await expect(added).toContainText('77')
  // The typed «77» has to leave as a number, not as text.
  expect(await sandbox.sentTo('/api/cafe/1/nfc/add')).toMatchObject([{ body: { number: 77 } }])
  // The next bracelet must find the old dialog closed, or the new name would be typed into the
  // form that is about to vanish.
  await expect(dialog).toHaveCount(0)

  // The same UID is known by now, so the dialog offers to edit the bracelet instead of creating
  // another.
  await sandbox.tell('nfc', { uid: '04FF' })
  await name.fill('Для персонала')
  await dialog.getByRole('button', { name: 'Редактировать' }).click()
  await expect(added).toHaveCount(0)

  await page.reload()
  if (isPhone) await page.getByRole('button', { name: 'Поиск' }).click()
  // The search is by the number, which the renaming has left alone, and it hides «Браслет 1».
  await page.getByRole('textbox', { name: 'Поиск' }).fill('77')
  const renamed = page.getByRole('row', { name: /Для персонала/ })
  await expect(page.getByRole('row', { name: /Браслет 1/ })).toHaveCount(0)
  await renamed.getByRole('button', { name: 'Удалить' }).click()
  await dialog.getByRole('button', { name: 'Удалить' }).click()
  await expect(renamed).toHaveCount(0)

  // The reload clears the search, which brings «Браслет 1» back, and shows that the removed
  // bracelet is gone from the server, too.
  await page.reload()
  const worn = page.getByRole('row', { name: /Браслет 1/ })
  await expect(worn).toBeVisible()
  await expect(renamed).toHaveCount(0)
  await worn.getByRole('button', { name: 'Удалить' }).click()
  // The refusal comes only after the confirmation. The dialog stays open with the reason and has
  // to be cancelled by hand; the row must survive it.
  await dialog.getByRole('button', { name: 'Удалить' }).click()
  await expect(page.getByText('Браслет сейчас у гостя')).toBeVisible()
  await dialog.getByRole('button', { name: 'Отмена' }).click()
  await expect(worn).toBeVisible()
})

const terminal = '/cafe/1/terminal'
/**
 * The first two are given out by `seatBoth`; the third is worn by a guest of table 2 from the
 * start. Their last two digits come back as the numbers on the screen: 04, 05 and 01.
 */
const [anna, boris, stranger] = ['04A1B2C304', '04A1B2C305', '04A1B2C301'] as const

/** Two guests of table 3, each with a bill of his own: black tea for 320, a cheese plate for 490. */
async function seatBoth(request: APIRequestContext) {
  const headers = await switchReaderOn(request)
  const post = async (path: string, data: object) =>
    (await request.post(`/api${terminal}/${path}`, { headers, data })).json()
  // Maps each bracelet to the uid its guest gets from the server, by which later requests name the
  // guest.
  const uids: Record<string, string> = {}
  for (const [nfcUid, menuId] of [
    [anna, 101],
    [boris, 114],
  ] as const) {
    const guest = { tileId: 3, nfcUid, clientId: null, receiptId: null }
    const { customers } = await post('customer/add', guest)
    // The answer lists customers, not just the new one, so the guest is picked out by his
    // bracelet.
    const { uid } = customers.find((one: { nfcUid: string }) => one.nfcUid === nfcUid)
    const sale = { menuId, quantity: 1, quantityInPercent: 100, receiptId: null, tileId: 3 }
    // `customerUid` puts the sale on this guest's own bill. These two calls also count among the
    // requests to `menu/add`, which the last test has to allow for.
    await post('menu/add', { ...sale, customerUid: uid })
    uids[nfcUid] = uid
  }
  return uids
}

test('who lays his bracelet down pays his own bill, and nobody else’s takes its place', async ({
  page,
  enter,
  request,
  sandbox,
}) => {
  await seatBoth(request)
  await enter('manager', `${terminal}/departament/1/tiles`)
  await expect(page.getByText('Стол 3')).toBeVisible()
  await expect(async () => {
    await sandbox.tell('nfc', { uid: boris })
    await expect(page).toHaveURL(/tile\/3/, { timeout: 1000 })
  }).toPass()
  const toPayment = page.getByRole('button', { name: 'Рассчитать' })
  // The table owes 320 + 490 = 810 together, so 490 alone proves that only the wearer's bill is
  // being settled.
  await expect(toPayment).toContainText('490,00')
  await toPayment.click()
  const pay = page.getByRole('button', { name: 'Завершить оплату' })
  await expect(pay).toContainText('490,00')
  const cash = page.getByRole('textbox', { name: 'Касса', exact: true })
  await cash.fill('1000')

  // Two bracelets that must not break into a payment: the neighbour at the same table and a guest
  // from another one. Each is named in a message, and that message has to be awaited, since only
  // then do the unchanged sum and the typed cash below mean anything.
  for (const [uid, name] of [
    [anna, /Клиент, NFC 04: 3 \(Стол 3\)\. Сначала завершите оплату/],
    [stranger, /Егоров Максим Сергеевич, NFC 01: 2 \(Стол 2\)/],
  ] as const) {
    await sandbox.tell('nfc', { uid })
    await expect(page.getByText(name)).toBeVisible()
  }
  await expect(cash).toHaveValue('1000')
  await expect(pay).toContainText('490,00')
})

test('his bill comes up, though another till has just charged his neighbour', async ({
  page,
  enter,
  request,
  sandbox,
}) => {
  const uids = await seatBoth(request)
  await enter('manager', `${terminal}/departament/1/tile/3`)
  const toPayment = page.getByRole('button', { name: 'Рассчитать' })
  await expect(async () => {
    await sandbox.tell('nfc', { uid: boris })
    await expect(toPayment).toContainText('490,00', { timeout: 1000 })
  }).toPass()
  // The reader is on already; the call is repeated for the sake of the headers it returns.
  const headers = await switchReaderOn(request)
  const data = { customerUids: [uids[anna]] }
  // The neighbour is charged past this page, after the wearer has been chosen on it. Going on to
  // the payment must still bring up 490 and not lose the choice over the changed table.
  await request.post(`/api${terminal}/prepay/customer`, { headers, data })
  await toPayment.click()
  await expect(page.getByRole('button', { name: 'Завершить оплату' })).toContainText('490,00')
})

test('the next order is of whom a bracelet or a hand has named last', async ({
  page,
  enter,
  request,
  sandbox,
  isPhone,
}) => {
  const uids = await seatBoth(request)
  await enter('manager', `${terminal}/departament/1/tile/3`)
  // On a phone the price list and the tile are tabs; in a wide window there is nothing to switch.
  const show = async (tab: string) => {
    if (isPhone) await page.getByRole('tab', { name: tab }).click()
  }
  const card = (number: string) =>
    page
      .getByRole('article')
      .filter({ has: page.getByText(number, { exact: true }) })
      .getByRole('button', { name: 'Клиент', exact: true })
      .first()
  // Waits for the mark. A bracelet's message takes its own time to arrive, so a sale made before
  // the mark shows could fall to the guest chosen earlier.
  const isMarked = (number: string) => expect(card(number)).toHaveAttribute('aria-pressed', 'true')
  async function sell() {
    await show('Прайс')
    await page.getByRole('grid').getByRole('button', { name: 'Чай чёрный', exact: true }).click()
    await show('Плитка')
  }
  const pressCard = (number: string) => card(number).click({ position: { x: 5, y: 5 } })

  // The groups are opened once beforehand, so that each `sell` needs a single press on the tea.
  await show('Прайс')
  for (const name of ['Напитки', 'Чай']) {
    await page.getByRole('grid').getByRole('button', { name, exact: true }).click()
  }
  await show('Плитка')
  // Somebody else is chosen by hand first, so the bracelet has to take the choice over and not
  // merely fill an empty one.
  await pressCard('04')
  await expect(async () => {
    await sandbox.tell('nfc', { uid: boris })
    await expect(card('05')).toHaveAttribute('aria-pressed', 'true', { timeout: 1000 })
  }).toPass()
  await expect(card('04')).toHaveAttribute('aria-pressed', 'false')
  await expect(page.getByRole('button', { name: 'Рассчитать' })).toContainText('490,00')
  await sell()
  await pressCard('04')
  await isMarked('04')
  await sell()
  // A hand that means the wearer doesn't let him go.
  await sandbox.tell('nfc', { uid: boris })
  await isMarked('05')
  await pressCard('05')
  await isMarked('05')
  await sell()
  // A guest of another table is only named here; the screen must not leave table 3 for him.
  await sandbox.tell('nfc', { uid: stranger })
  await expect(page.getByText('Егоров Максим Сергеевич, NFC 01: 2 (Стол 2)')).toBeVisible()

  await expect
    .poll(async () => {
      const sales = await sandbox.sentTo(`/api${terminal}/menu/add`)
      // The first two sales are those of `seatBoth`. The three after them follow the last naming
      // each time: bracelet 05, card 04, then 05 again by bracelet and hand.
      return sales.slice(2).map(({ body }) => (body as { customerUid: string }).customerUid)
    })
    .toEqual([uids[boris], uids[anna], uids[boris]])
})
