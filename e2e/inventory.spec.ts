/*
 * Plays a stock count through the browser while a second signed-in client works on the same cafe
 * over the API. The tests build their folder, positions and, where needed, amounts through that
 * client, then work on the page and compare what it shows with what the server holds. They cover
 * answers lost on the way, stock written off after a count, and telling a counted 0 from a line
 * that nobody touched. On a phone amounts are typed in a dialog, on wide screens in the row, hence
 * the branches on isPhone.
 */
import type { APIRequestContext } from '@playwright/test'
import { expect, test } from './fixtures'

const stock = '/api/cafe/2/stock'
const goods = ['Мята', 'Улун', 'Чабрец']

interface Line {
  name: string
  /**
   * A server may send null for a line without a count; 0 can also be a real result.
   */
  invAmount: number | null
}

/** The owner at another device, in a cafe that is closed. */
async function otherDevice(request: APIRequestContext) {
  const data = { email: 'owner@example.com', password: 'sandbox1' }
  // Signs in over the API, apart from the page, and the token then goes with the reads and writes
  // below.
  const { accessToken } = await (await request.post('/api/auth/login', { data })).json()
  const headers = { Authorization: `Bearer ${accessToken}` }
  return {
    // The path is added to the stock address, so an empty one reads the stock itself, with its
    // areas and positions.
    read: async (path: string) => (await request.get(stock + path, { headers })).json(),
    write: async (path: string, body: object) =>
      (await request.post(stock + path, { headers, data: body })).json(),
  }
}

test('hours of counting survive reloads, broken lines and a second counter, and end once', async ({
  page,
  enter,
  request,
  sandbox,
  isPhone,
}) => {
  const other = await otherDevice(request)
  const [{ id: departmentId }] = (await other.read('')).productionArea
  const productionArea = [departmentId]
  const folder = { parentFolderId: 1, folderName: 'Чай', productionArea }
  // The positions need the folder's id, taken here from the first folder in the answer.
  const parentFolderId = (await other.write('/folder/add', folder)).stockData.stockFolder[0].id
  for (const positionName of goods) {
    await other.write('/position/add', { parentFolderId, positionName, unitId: 2, productionArea })
  }
  const button = (name: string) => page.getByRole('button', { name, exact: true })
  const row = (name: string) => page.getByRole('row', { name: new RegExp(name) })
  // The notice before may still stand.
  const noConnection = page.getByText('Нет соединения').first()

  await enter('owner', '/cafe/2/page/inventory')
  await button('Новая инвентаризация').click()
  await expect(button('Далее')).toBeDisabled()
  await page.getByLabel('Название инвентаризации').fill('Чай в марте')
  await page.getByRole('combobox', { name: 'Отдел' }).click()
  await page.getByRole('option', { name: 'Зал' }).click()
  await button('Далее').click()
  await expect(page.getByRole('treeitem', { name: 'Чай' })).toBeVisible()
  // Made, but nobody hears of it: it opens all the same, and no other is made.
  const loseAnswer = (path: string) =>
    page.route(
      `**${stock}/inventory/${path}`,
      async (route) => {
        // The fetch lets the server do its work, and the abort then shows the page a broken
        // connection. An abort alone would leave nothing made on the server.
        await route.fetch()
        await route.abort()
      },
      { times: 1 },
    )
  // Set just before the click, because the handler serves one request and then steps aside.
  await loseAnswer('create')
  await button('Далее').click()
  await expect(row('Улун')).toBeVisible()
  // The page never got the answer to its create, so a blind repeat would show up here as a second
  // inventory.
  expect((await other.read('/inventory')).inventory).toHaveLength(1)

  // On a phone the field comes after a tap on the row and the amount has to be confirmed.
  async function count(name: string, amount: string) {
    if (isPhone) await row(name).click()
    await page.getByRole('textbox', { name: `Кол-во факт: ${name}` }).fill(amount)
    if (isPhone) await page.getByRole('dialog').getByRole('button', { name: 'Подтвердить' }).click()
  }
  // On a phone the amount is read as text of the row, elsewhere as the value of the field.
  const counted = (name: string, amount: string) =>
    isPhone
      ? expect(row(name)).toContainText(amount)
      : expect(page.getByRole('textbox', { name: `Кол-во факт: ${name}` })).toHaveValue(amount)

  await count('Улун', '250,125')
  // Nothing has been saved by hand yet, so the amount has to outlive the reload without that.
  await page.reload()
  await counted('Улун', '250,125')

  // The other device changes one line, Мята to 40, and sends the rest back as it was read. The
  // page later has to show that 40 next to its own 250,125.
  const [running] = (await other.read('/inventory')).inventory
  const invDetail = running.invDetail.map((line: Line) =>
    line.name === 'Мята' ? { ...line, invAmount: 40 } : line,
  )
  await other.write('/inventory/update', { ...running, invDetail })

  // Unlike in loseAnswer, this request never reaches the server. The first save fails, and the
  // amount has to stay on the page for the second.
  await page.route(`**${stock}/inventory/update`, (route) => route.abort(), { times: 1 })
  await button('Сохранить и закрыть').click()
  await expect(noConnection).toBeVisible()
  await counted('Улун', '250,125')
  await button('Сохранить и закрыть').click()
  await row('Чай в марте').click()
  await counted('Улун', '250,125')
  await counted('Мята', '40')

  // Чабрец has no amount yet, so finishing is refused. A typed 0 is enough to let it through.
  await button('Завершить').click()
  await expect(page.getByText('Введите подсчитанное количество')).toBeVisible()
  await count('Чабрец', '0')
  await button('Завершить').click()
  const question = page.getByRole('dialog')
  await expect(question.getByRole('row', { name: /Улун/ })).toContainText('250,125')
  // The server finishes the inventory while the page hears of a failure. The page still has to
  // arrive at the finished state.
  await loseAnswer('update')
  await question.getByRole('button', { name: 'Завершить' }).click()
  await expect(page.getByText('Завершена', { exact: true })).toBeVisible()

  const sent = await sandbox.sentTo(`${stock}/inventory/update`)
  // Ordinary saves go to the same address, so only requests with finish set are counted.
  expect(sent.filter(({ body }) => (body as { finish: boolean }).finish)).toHaveLength(1)
  const { stockPosition } = await other.read('')
  expect(
    stockPosition.map((one: { stockName: string; stockAmount: number }) => [
      one.stockName,
      one.stockAmount,
    ]),
  ).toEqual([
    ['Мята', 40],
    ['Улун', 250.125],
    ['Чабрец', 0],
  ])
})

test('where the books have moved since a count, the counter says what lies on the shelf', async ({
  page,
  enter,
  request,
  isPhone,
}) => {
  const other = await otherDevice(request)
  const [{ id: departmentId }] = (await other.read('')).productionArea
  const productionArea = [departmentId]
  const folder = { parentFolderId: 1, folderName: 'Вода', productionArea }
  const parentFolderId = (await other.write('/folder/add', folder)).stockData.stockFolder[0].id
  for (const positionName of ['Боржоми', 'Нарзан']) {
    await other.write('/position/add', { parentFolderId, positionName, unitId: 1, productionArea })
  }
  const remains = async () =>
    (await other.read('')).stockPosition.map((one: { stockAmount: number }) => one.stockAmount)
  const { stockPosition } = await other.read('')
  // Fifty of each are posted before the inventory is created, so the books start from 50.
  const data = stockPosition.map(({ id }: { id: number }) => ({
    stockId: id,
    amount: 50,
    price: 0,
  }))
  const date = '2027-03-05 08:00:00'
  await other.write('/posting/add', { departmentId, receiptDate: date, data })
  const start = { departmentId, invName: 'Бар', stockFolder: [{ id: parentFolderId }] }
  const { id } = await other.write('/inventory/create', start)

  await enter('owner', `/cafe/2/page/inventory/end/${id}`)
  for (const name of ['Боржоми', 'Нарзан']) {
    if (isPhone) await page.getByRole('row', { name }).click()
    await page.getByRole('textbox', { name: `Кол-во факт: ${name}` }).fill('43')
    if (isPhone) await page.getByRole('dialog').getByRole('button', { name: 'Подтвердить' }).click()
  }
  // A guest pays for five bottles of each: some had left the shelf before the count.
  const gone = data.map((line: object) => ({ ...line, amount: 5 }))
  // Sent after both counts of 43: the books fall from 50 to 45, and the count less this movement
  // is 43 − 5 = 38.
  await other.write('/writeoff/add', { date, departmentFrom: departmentId, data: gone })

  await page.getByRole('button', { name: 'Завершить', exact: true }).click()
  const question = page.getByRole('dialog')
  const finish = question.getByRole('button', { name: 'Завершить' })
  // One 38 for each position, and no way on until the counter has chosen.
  await expect(question.getByText(/^38/)).toHaveCount(2)
  await expect(finish).toBeDisabled()
  // This takes 38 for both rows; the click after it puts Боржоми alone back to 43.
  await question.getByRole('button', { name: 'С движением' }).click()
  await question.getByRole('row', { name: 'Боржоми' }).getByText(/^43/).click()
  await finish.click()
  await expect(page.getByText('Завершена', { exact: true })).toBeVisible()
  expect(await remains()).toEqual([43, 38])
})

for (const [server, habits] of [
  ['says 0 for what nobody has counted', {}],
  ['tells the two apart', { uncounted: 'null' }],
] as const) {
  test(`a 0 that another device has saved, where the server ${server}`, async ({
    page,
    enter,
    request,
    sandbox,
  }) => {
    await sandbox.tell('habits', habits)
    const other = await otherDevice(request)
    const [{ id: departmentId }] = (await other.read('')).productionArea
    const productionArea = [departmentId]
    const folder = { parentFolderId: 1, folderName: 'Вода', productionArea }
    const parentFolderId = (await other.write('/folder/add', folder)).stockData.stockFolder[0].id
    await other.write('/position/add', {
      parentFolderId,
      positionName: 'Боржоми',
      unitId: 1,
      productionArea,
    })
    const start = { departmentId, invName: 'Бар', stockFolder: [{ id: parentFolderId }] }
    const begun = await other.write('/inventory/create', start)
    await enter('owner', `/cafe/2/page/inventory/end/${begun.id}`)
    // Waits until the page shows the line as uncounted, so that the 0 is saved behind its back.
    await expect(page.getByText('0 из 1')).toBeVisible()

    const [line] = begun.invDetail
    await other.write('/inventory/update', { ...begun, invDetail: [{ ...line, invAmount: 0 }] })
    await page.getByRole('button', { name: 'Завершить', exact: true }).click()
    // With null for uncounted lines, a 0 must be a count and the closing dialog opens. Where
    // uncounted lines say 0 too, the page cannot tell and asks for the amount.
    const isTold = 'uncounted' in habits
    await expect(
      isTold ? page.getByRole('dialog') : page.getByText('Введите подсчитанное количество'),
    ).toBeVisible()
  })
}
