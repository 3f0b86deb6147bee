/*
 * Positions are pressed on a till faster than the server answers, through delays, lost answers,
 * refusals, an outage, reloads and a sign-out, to see that no piece is lost or sold twice. Pieces
 * are read in three places and in one shape, quantity by position name, so that the screen, the
 * server's receipts and the printed tickets can be compared directly. The table of roads makes one
 * scenario into a test for each kind of trouble. Before each test the tile is opened and the tea
 * group unfolded, since the presses look their buttons up by name.
 */
import type { APIRequestContext, BrowserContext, Page } from '@playwright/test'
import { expect, test, type Sandbox } from './fixtures'

const terminal = '/cafe/1/terminal'
const tile = `${terminal}/departament/1/tile/3`
const sell = `/api${terminal}/menu/add`
const teas = ['Чай чёрный', 'Чай зелёный', 'Травяной чай']

interface Road {
  page: Page
  context: BrowserContext
  sandbox: Sandbox
}

type Pieces = Record<string, number>

interface Line {
  tileId: number
  receiptId: number
  customerUid: string
  positionName: string
  quantity: number
}

/** The manager's sign-in on another device. */
async function signedIn(request: APIRequestContext) {
  const data = { email: 'manager@example.com', password: 'sandbox1' }
  const { accessToken } = await (await request.post('/api/auth/login', { data })).json()
  return { Authorization: `Bearer ${accessToken}` }
}

/** What stands on the tile, as another till sees it. */
async function linesOf(request: APIRequestContext): Promise<Line[]> {
  const headers = await signedIn(request)
  const answer = await request.get(`/api${terminal}/receipts`, { headers })
  const { sales } = (await answer.json()) as { sales: Line[] }
  // The number is that of the tile in the address which the tests open, so lines on other tables
  // don't count.
  return sales.filter((line) => line.tileId === 3)
}

async function booked(request: APIRequestContext): Promise<Pieces> {
  const lines = await linesOf(request)
  // Lines of one name aren't added up: the last one wins. Ten pieces split into lines of 6 and 4
  // would read as 4, so an unwanted second line makes the comparison fail.
  return Object.fromEntries(lines.map((line) => [line.positionName, line.quantity]))
}

/** Pieces on the lines of the screen. */
async function shown(page: Page): Promise<Pieces> {
  const rows = await page.locator('[data-sale-line]').all()
  const read = rows.map(async (row) => [
    await row.getByRole('button').first().getAttribute('aria-label'),
    Number(await row.getByRole('textbox').inputValue()),
  ])
  return Object.fromEntries(await Promise.all(read))
}

/** Pieces on the tickets of the kitchen and the bar. */
async function printed(sandbox: Sandbox): Promise<Pieces> {
  const documents =
    await sandbox.ask<{ body: { selling?: { name: string; quantity: string }[] } }[]>('documents')
  const counts: Pieces = {}
  for (const { name, quantity } of documents.flatMap(({ body }) => body.selling ?? [])) {
    // Tickets are added up, unlike the lines above, because one position may be spread over
    // several of them. A piece printed twice therefore shows as one too many.
    counts[name] = (counts[name] ?? 0) + Number(quantity)
  }
  return counts
}

/** Presses positions in turn, the way a hurried finger does: on whatever lies under it. */
async function press(page: Page, times: number, names = teas) {
  await page.getByRole('grid').evaluate(
    async (list, { names, count }) => {
      const buttons = [...list.querySelectorAll('button')]
      // The places are measured once, before the first press, and not looked up again. If the list
      // moves in the meantime, the click lands on whatever has come to that point. A name that
      // isn't in the list makes the call throw.
      const places = names.map((name) =>
        buttons.find((button) => button.textContent?.trim() === name)!.getBoundingClientRect(),
      )
      // Names are taken in turn, so 30 presses on three teas give ten of each. At 120 ms apart
      // they take about 3.6 seconds.
      for (let press = 0; press < count; press++) {
        const { x, y } = places[press % places.length]!
        const target = document.elementFromPoint(x + 20, y + 10) as HTMLElement
        target.click()
        await new Promise((resolve) => setTimeout(resolve, 120))
      }
    },
    { names, count: times },
  )
}

const slowly =
  (delay: number) =>
  async ({ page, sandbox }: Road) => {
    const path = `/api${terminal}/*`
    await sandbox.tell('next', { method: 'POST', path, delay, times: 999 })
    await press(page, 30)
  }

const roads: [name: string, pressAll: (road: Road) => Promise<void>][] = [
  ['with answers that come at once', ({ page }) => press(page, 30)],
  ['with answers that take 300 ms', slowly(300)],
  ['with answers that take 3 s', slowly(3000)],
  [
    'with answers that are slow, and lost now and then',
    async ({ page, sandbox }) => {
      const call = { method: 'POST', path: sell, after: true }
      // Each round lines up two late answers and one that is lost after the sale, nine in all, so
      // that losses fall between successes and not just at the end.
      for (const delay of [1000, 4000, 2000]) {
        await sandbox.tell('next', { ...call, delay, times: 2 })
        await sandbox.tell('next', { ...call, delay, status: 0 })
      }
      await press(page, 30)
    },
  ],
  [
    'with the line down for 5 s',
    async ({ page, context }) => {
      await press(page, 9)
      await context.setOffline(true)
      // The timer isn't awaited, so the presses go on while the line is down: 21 of them take
      // about 2.5 seconds, well within the five. Both 9 and 21 divide by three, so each tea still
      // gets 3 + 7 = 10.
      setTimeout(() => void context.setOffline(false), 5000)
      await press(page, 21)
    },
  ],
]

test.skip(({ isMobile }) => isMobile, 'A phone shows the receipt on another tab.')

test.beforeEach(async ({ page, enter }) => {
  await enter('owner', tile)
  const list = page.getByRole('grid')
  await list.getByRole('button', { name: 'Напитки', exact: true }).click()
  await list.getByRole('button', { name: 'Чай', exact: true }).click()
  await expect(list.getByRole('button', { name: teas[0] })).toBeVisible()
})

async function printOrders(page: Page) {
  await page.getByRole('button', { name: 'Напечатать чеки в отделах' }).click()
  // The name of the first button begins with the same word, so only an exact match finds the one
  // that confirms.
  await page.getByRole('button', { name: 'Напечатать', exact: true }).click()
}

const soon = { timeout: 60_000 }

test.describe('thirty positions pressed within four seconds are thirty pieces', () => {
  // The name of a road becomes the title of its test, so two roads can't share one.
  for (const [name, pressAll] of roads) {
    test(name, async ({ page, context, request, sandbox }) => {
      // The first guest is still on his way when the first tea is pressed.
      await page.getByRole('button', { name: 'Добавить клиента' }).click()
      await pressAll({ page, context, sandbox })

      const all = Object.fromEntries(teas.map((tea) => [tea, 10]))
      // This is read once, without polling: the screen has to show all thirty pieces as soon as
      // the pressing ends, however far behind the server is.
      expect(await shown(page)).toEqual(all)
      await expect(page.getByText('10 200,00 ₽').last()).toBeVisible()
      await expect.poll(() => booked(request), soon).toEqual(all)
      await printOrders(page)
      await expect.poll(() => printed(sandbox), soon).toEqual(all)
      expect(await shown(page)).toEqual(all)
    })
  }
})

test('on a table without guests all is on one bill, however slow the server is', async ({
  page,
  request,
  sandbox,
}) => {
  // The cast is there because this road uses just the page and the sandbox, while the type asks
  // for a context too.
  await slowly(1500)({ page, sandbox } as Road)
  const all = Object.fromEntries(teas.map((tea) => [tea, 10]))
  await expect.poll(() => booked(request), soon).toEqual(all)
  await expect.poll(() => shown(page), soon).toEqual(all)
  const lines = await linesOf(request)
  // No guest was added, so the first sale has to open a bill while others are already waiting.
  // More than one number here would mean that some of them opened their own.
  expect(new Set(lines.map(({ receiptId }) => receiptId)).size).toBe(1)
  await printOrders(page)
  await expect.poll(() => printed(sandbox), soon).toEqual(all)
})

test('each console that is pressed runs on a clock of its own', async ({
  page,
  request,
  sandbox,
}) => {
  await page.getByRole('textbox', { name: 'Поиск' }).fill('приставка')
  // The teas have to be gone before the pressing starts, as the button's place is measured once
  // and the filtered list must already stand.
  await expect(page.getByRole('grid').getByRole('button', { name: teas[0] })).toHaveCount(0)
  await sandbox.tell('next', { method: 'POST', path: sell, delay: 2000, times: 9 })
  await press(page, 4, ['Игровая приставка'])
  // Four presses on one position make four lines here, where a tea would get one line with a
  // quantity of 4.
  await expect.poll(async () => (await linesOf(request)).length, soon).toBe(4)
  await expect(page.locator('[data-sale-line]')).toHaveCount(4)
  expect(await sandbox.sentTo(`/api${terminal}`)).toHaveLength(1)
})

test('a printer that answers late holds no till up, and gets what it has refused', async ({
  page,
  context,
  request,
  sandbox,
}) => {
  const slip = '**/api/fiscal/precheck/*'
  await context.route(slip, async (route) => {
    await new Promise((resolve) => setTimeout(resolve, 8000))
    await route.continue()
  })
  await sandbox.tell('device', { id: 3, refuse: 'Нет бумаги' })
  await page.getByRole('button', { name: 'Добавить клиента' }).click()
  await press(page, 3)
  const all = Object.fromEntries(teas.map((tea) => [tea, 1]))
  await expect.poll(() => booked(request)).toEqual(all)
  await printOrders(page)
  // The slip's answer is held for 8 seconds, so a dialog that is gone within 5 can't have waited
  // for it.
  await expect(page.getByRole('dialog')).toHaveCount(0, { timeout: 5000 })
  await expect(page.getByRole('button', { name: 'Напечатать чеки в отделах' })).toHaveCount(0)

  await expect(page.getByText(/заказ не напечатан: .*Нет бумаги/)).toContainText(`${teas[2]} ×1`)
  await context.unroute(slip)
  await sandbox.tell('device', { id: 3, refuse: '' })
  await printOrders(page)
  // Each tea was sold once, so a count of 2 would mean that the second round printed again what
  // had come out in the first. The same check after the dialogs are gone catches a ticket that
  // arrives late.
  await expect.poll(() => printed(sandbox)).toEqual(all)
  await expect(page.getByRole('dialog')).toHaveCount(0)
  expect(await printed(sandbox)).toEqual(all)
})

test('what the server refuses falls back, and a notice names it', async ({
  page,
  request,
  sandbox,
}) => {
  await page.getByRole('button', { name: 'Добавить клиента' }).click()
  for (let refusal = 0; refusal < 6; refusal++) {
    const call = { method: 'POST', path: sell, delay: 100 }
    await sandbox.tell('next', { ...call, times: 4 })
    await sandbox.tell('next', { ...call, status: 409, message: 'Чек уже в расчёте' })
  }
  await press(page, 30)

  // Until the last answer the screen shows more than the server has.
  await expect(async () => expect(await shown(page)).toEqual(await booked(request))).toPass(soon)
  const sold = await booked(request)
  // With 8 of 10 sold, the notice has to name the tea with ×2.
  const missing = teas.filter((tea) => sold[tea]! < 10).map((tea) => `${tea} ×${10 - sold[tea]!}`)
  // Without this the loop below would check nothing if no sale had been refused.
  expect(missing).not.toEqual([])
  // The notice before it may still be on its way out.
  const notice = page.locator('.notice').last()
  for (const pieces of missing) await expect(notice).toContainText(pieces)
  await printOrders(page)
  await expect.poll(() => printed(sandbox), soon).toEqual(sold)
})

test('a position that has left the price list leaves the till when it is refused', async ({
  page,
  request,
}) => {
  const headers = await signedIn(request)
  const removal = { headers, data: { id: 103 } }
  // The position is deleted past the till, which still shows its button and learns of the removal
  // only from the refused sale.
  expect((await request.post('/api/cafe/1/price/position/delete', removal)).ok()).toBe(true)
  const tea = page.getByRole('grid').getByRole('button', { name: teas[2] })
  await tea.click()
  await expect(page.getByText(`Не продано: ${teas[2]} ×1`)).toBeVisible()
  await expect(tea).toHaveCount(0)
})

test('pieces that wait for more of their kind are sent when the page is left', async ({
  page,
  request,
}) => {
  await page.getByRole('button', { name: 'Добавить клиента' }).click()
  await press(page, 1)
  // The first piece has to be booked before the reload, so that the two added below are the ones
  // at stake: 1 + 2 = 3.
  await expect.poll(() => booked(request)).toEqual({ [teas[0]!]: 1 })
  const more = page.getByRole('article').getByRole('button', { name: '+1' })
  await more.click()
  await more.click()
  await page.reload()
  await expect.poll(() => booked(request)).toEqual({ [teas[0]!]: 3 })
})

/** A line that breaks and mends as told, without the browser knowing of it. */
async function breakLine(context: BrowserContext) {
  // The flag is read at each request, so mending takes effect at once for pages that are already
  // open. The route belongs to the context and also covers pages opened later.
  let isDown = true
  await context.route('**/api/**', (route) => (isDown ? route.abort() : route.continue()))
  return () => void (isDown = false)
}

test('equal presses made without a line are all sold after a reload', async ({
  page,
  request,
  sandbox,
}) => {
  await page.getByRole('button', { name: 'Добавить клиента' }).click()
  await press(page, 1)
  await expect.poll(() => booked(request)).toEqual({ [teas[0]!]: 1 })
  // The first press, once more, and what the page sends when it goes.
  await sandbox.tell('next', { method: 'POST', path: sell, status: 0, times: 3 })
  for (let time = 0; time < 2; time++) {
    await press(page, 1)
    // The pause lets the first press be sent and fail before an equal one follows. The two look
    // alike, and neither may be taken for a repeat of the other: with the one already booked they
    // make 3.
    await page.waitForTimeout(1500)
  }
  await page.reload()
  await expect.poll(() => booked(request), soon).toEqual({ [teas[0]!]: 3 })
  await expect.poll(() => shown(page), soon).toEqual({ [teas[0]!]: 3 })
})

test('a reload while the server is slow seats and sells once', async ({
  page,
  request,
  sandbox,
}) => {
  // These are plain settings that hide the helper of the same name within this test.
  const slowly = { method: 'POST', delay: 6000 }
  await sandbox.tell('next', { ...slowly, path: `/api${terminal}/customer/add` })
  await sandbox.tell('next', { ...slowly, path: sell })
  await page.getByRole('button', { name: 'Добавить клиента' }).click()
  await press(page, 1)
  await page.waitForTimeout(1000)
  await page.reload()
  await expect.poll(() => booked(request), soon).toEqual({ [teas[0]!]: 1 })
  // The wait is longer than the 6 seconds of delay, so a second sale sent by the reloaded page
  // would have been booked by the time of the last reading.
  await page.waitForTimeout(8000)
  expect(await booked(request)).toEqual({ [teas[0]!]: 1 })
  expect(await sandbox.sentTo(`/api${terminal}/customer/add`)).toHaveLength(1)
})

test('pieces that a slow server books over a reload are asked about by nobody', async ({
  page,
  request,
  sandbox,
}) => {
  await page.getByRole('button', { name: 'Добавить клиента' }).click()
  await press(page, 1)
  await expect.poll(() => booked(request)).toEqual({ [teas[0]!]: 1 })
  // Reads are slowed along with the sales, so after the reload the page can't quickly learn what
  // has been booked.
  for (const method of ['GET', 'POST']) {
    await sandbox.tell('next', { method, path: '/api/*', delay: 3000, times: 999 })
  }
  await press(page, 6)
  await page.reload()
  // One tea before and six presses in turn, two for each, make 3, 2 and 2.
  const all = { [teas[0]!]: 3, [teas[1]!]: 2, [teas[2]!]: 2 }
  await expect.poll(() => shown(page), soon).toEqual(all)
  await expect(page.getByText('Проверьте, продано ли')).toHaveCount(0)
})

test('a new guest and his drinks wait for the line, and outlive the window', async ({
  page,
  context,
  request,
  enter,
}) => {
  // The line breaks before the guest is added, so neither he nor his drinks have reached the
  // server when the window closes. What the new window sells can come only from what the browser
  // kept.
  const mendLine = await breakLine(context)
  await page.getByRole('button', { name: 'Добавить клиента' }).click()
  await press(page, 6)
  const all = Object.fromEntries(teas.map((tea) => [tea, 2]))
  expect(await shown(page)).toEqual(all)
  await page.close()

  mendLine()
  const next = await context.newPage()
  await enter('owner', tile, next)
  await expect.poll(() => booked(request), soon).toEqual(all)
  await expect.poll(() => shown(next)).toEqual(all)
})

test('sales that a sign-out leaves behind are read by others, and sold by the same person', async ({
  page,
  context,
  request,
  signIn,
}) => {
  await page.getByRole('button', { name: 'Добавить клиента' }).click()
  await press(page, 1)
  await expect.poll(() => booked(request)).toEqual({ [teas[0]!]: 1 })
  const mendLine = await breakLine(context)
  await press(page, 3)

  const signOut = async () => {
    await page.goto('/#/worker/profile')
    await page.getByRole('button', { name: 'Выйти из аккаунта' }).click()
  }
  await signOut()
  // The page's clock is moved so that its waiting for the line runs out without the test spending
  // those seconds.
  await page.clock.fastForward(16_000)
  await expect(page.getByRole('dialog')).toContainText(`${teas[2]} ×1 (Стол 3)`)
  await page.getByRole('button', { name: 'Оставить и выйти' }).click()
  await expect(page).toHaveURL(/auth\/login/)
  // The line is mended only once the login page is there, or the unsent pieces could still go out
  // from the owner's session.
  mendLine()

  await signIn('manager')
  await page.goto(`/#${tile}`)
  await expect(page.getByText('На этом устройстве не отправлено')).toContainText(teas[2]!)
  // The manager is told of the pieces, but the server still has the one tea booked before the line
  // broke: they aren't sold in his name.
  expect(await booked(request)).toEqual({ [teas[0]!]: 1 })
  await signOut()
  await expect(page).toHaveURL(/auth\/login/)
  await signIn('owner')
  await page.goto(`/#${tile}`)
  // Back under the first sign-in the three kept presses are sold: the first tea goes from 1 to 2,
  // the others get 1 each.
  await expect
    .poll(() => booked(request), soon)
    .toEqual({ [teas[0]!]: 2, [teas[1]!]: 1, [teas[2]!]: 1 })
})
