/*
 * Drives real browser windows against the sandbox server to check what an untouched window does on
 * its own. The tests change one window, the clock or the network, then look at what the other
 * window or the reloaded page shows. Since fixtures sign in and the sandbox records requests, a
 * test can also check what reached the server.
 */
import { expect, test } from './fixtures'

test('two windows stay in step', async ({ context, page, signIn, sandbox }) => {
  await signIn('owner')
  // Pages of one context share cookies and local storage, so this window needs no sign-in of its
  // own.
  const second = await context.newPage()
  await second.goto('/#/worker/profile')
  await expect(second.getByText('Орлова Марина Сергеевна')).toBeVisible()

  // Both find the token expired; one refresh serves them.
  await sandbox.tell('expire')
  await Promise.all([page.goto('/#/cafes'), second.goto('/#/cafes')])
  await expect(page.getByText('Туманика Чай')).toBeVisible()
  await expect(second.getByText('Туманика Чай')).toBeVisible()

  await page.goto('/#/worker/profile')
  await page.getByRole('button', { name: 'Выйти из аккаунта' }).click()
  await expect(second).toHaveURL(/auth\/login/)

  await signIn('waiter')
  await expect(second).toHaveURL(/worker\/profile|infopanel/)
  await expect(second.getByText('Орлова')).toHaveCount(0)
})

test('a till that nobody touches takes a new release by itself', async ({
  page,
  signIn,
  baseURL,
}) => {
  await signIn('owner')
  const name = page.getByText('Орлова Марина Сергеевна')
  await expect(name).toBeVisible()
  // Of the page's first files only one has another name then.
  const another = /start-[\w-]+\.js/
  // Only the first request for the page is altered. The load that follows gets the real file names
  // again, as start-another.js could not run.
  await page.route(
    `${baseURL}/`,
    async (route) => {
      const response = await route.fetch()
      const body = (await response.text()).replace(another, 'start-another.js')
      await route.fulfill({ response, body })
    },
    { times: 1 },
  )
  // The wait has to begin before the clock jumps, or the load could pass unnoticed.
  const reload = page.waitForEvent('load')
  await page.clock.fastForward('01:01:00')
  await reload
  await expect(name).toBeVisible()
})

test('what one window couldn’t sell before it died another one sells', async ({
  context,
  page,
  enter,
  sandbox,
  isPhone,
}) => {
  test.skip(isPhone, 'A phone has one window.')
  const terminal = '/cafe/1/terminal'
  const sell = `/api${terminal}/menu/add`
  await enter('owner', `${terminal}/departament/1/tile/4`)
  const list = page.getByRole('grid')
  await list.getByRole('button', { name: 'Магазин', exact: true }).click()
  const second = await context.newPage()
  await second.goto(`/#${terminal}/departament/1/tiles`)
  await expect(second.getByText('Стол 4')).toBeVisible()

  // The block holds for this window only, so the second one can still reach the server.
  await page.route(`**${sell}`, (route) => route.abort())
  await list.getByRole('button', { name: 'Открытка' }).click()
  await expect(page.getByText(/Нет соединения/)).toBeVisible()
  expect(await sandbox.sentTo(sell)).toEqual([])
  // The list expected next has exactly one sale, so a sale sent twice would fail as well.
  await page.close()
  // For half a minute the server may still be at the request, for all that the other window knows.
  await expect
    .poll(async () => (await sandbox.sentTo(sell)).map(({ body }) => body), { timeout: 45_000 })
    .toEqual([expect.objectContaining({ menuId: 136, quantity: 1 })])
  await second.goto(`/#${terminal}/departament/1/tile/4`)
  // Going to an address that differs only after the # does not load the document again. The reload
  // does, so the line shown doesn't come from the window's memory.
  await second.reload()
  const sold = second.getByRole('article').getByRole('button', { name: 'Открытка', exact: true })
  await expect(sold).toBeVisible()
})
