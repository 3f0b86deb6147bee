/*
 * Measures a large venue's till in two ways: how soon its tiles are painted after their data
 * arrives, and how much it reads from the network in five minutes without a touch. Both use a page
 * whose terminal answers are fetched once, enlarged and then repeated from memory. The opening is
 * timed by a script that runs before the client. The idle reading is counted from responses and
 * socket messages while the page's clock is moved forward.
 */
import { many, median, noteOpening, painted, signIn } from './measuring.js'

const terminal = '/api/cafe/1/terminal'
const hour = 3600_000
const clock = (time) => new Date(time).toISOString().slice(0, 19).replace('T', ' ')

/** What the sandbox answers, grown to a large venue: 5,000 prices, 300 open receipts, 2,000 bookings. */
function grow(answer) {
  const [hall] = answer.department
  // Gives receipts, guests and sales their tables in turn. The three lists below refer to each
  // other by number and must change together: receipt 10,005 has guest-5 and sales 20,010 and
  // 20,011, all at the same table.
  const tileOf = (index) => hall.tiles[index % hall.tiles.length].id
  const [receipt] = answer.receipts
  const [customer] = answer.customers
  const [sale] = answer.sales
  answer.receipts = many(300, (index) => ({
    ...receipt,
    id: 10_000 + index,
    tileId: tileOf(index),
    customerUid: [`guest-${index}`],
    saleId: [20_000 + 2 * index, 20_001 + 2 * index],
  }))
  answer.customers = many(300, (index) => ({
    ...customer,
    uid: `guest-${index}`,
    tileId: tileOf(index),
    receiptId: [10_000 + index],
  }))
  // Two sales to a receipt: halving the index sends sales 10 and 11 both to receipt 10,005.
  answer.sales = many(600, (index) => ({
    ...sale,
    id: 20_000 + index,
    merged: [20_000 + index],
    mergedWithQuantity: [{ saleId: 20_000 + index, quantity: 1, isPrinted: 1 }],
    receiptId: 10_000 + (index >> 1),
    customerUid: `guest-${index >> 1}`,
    tileId: tileOf(index >> 1),
  }))
  // An answer without a menu is finished here; its bookings aren't touched either.
  if (!answer.menu) return
  const { menuPosition, menuFolder } = answer.menu
  answer.menu.menuPosition = many(5000, (index) => ({
    ...menuPosition[index % menuPosition.length],
    id: index + 1,
    parentFolderId: menuFolder[index % menuFolder.length].id,
    positionName: `Позиция ${index + 1}`,
  }))
  const today = Date.parse(`${clock(Date.now()).slice(0, 10)}T07:00:00Z`)
  // Each day starts at 07:00 with a booking every quarter of an hour: index 32 begins at 15:00,
  // and index 33 at 07:00 on the next day. The old list can still be read inside, as the new one
  // replaces it only when complete.
  answer.booking = many(2000, (index) => {
    // Some 33 a day, for 60 days.
    const start = today + Math.floor(index / 33) * 24 * hour + (index % 33) * (hour / 4)
    const [beginDate, endDate] = [clock(start), clock(start + 2 * hour)]
    const place = { tileId: tileOf(index), departmentId: hall.id }
    const booking = answer.booking[index % answer.booking.length]
    return { ...booking, ...place, id: index + 1, reservationDate: beginDate, beginDate, endDate }
  })
}

async function openTill(context) {
  const page = await context.newPage()
  // Holds the grown answers as text by path, so that repeated reads in this page get the same
  // bytes and the work of growing is done once.
  const grown = new Map()
  await page.route(
    ({ pathname }) => pathname === terminal || pathname === `${terminal}/receipts`,
    async (route) => {
      const { pathname } = new URL(route.request().url())
      if (!grown.has(pathname)) {
        const json = await (await route.fetch()).json()
        grow(json)
        grown.set(pathname, JSON.stringify(json))
      }
      await route.fulfill({ contentType: 'application/json', body: grown.get(pathname) })
    },
  )
  return page
}

/** A large venue's till: how soon its tiles open, and what it reads while nobody touches it. */
export async function measureTill(context, url) {
  const auth = await signIn(context, url)
  const page = await openTill(context)
  // The selector needs a tile that follows another one, so a single tile doesn't count as opened.
  const options = JSON.stringify({ auth, path: terminal, shown: '.tile ~ .tile' })
  await page.addInitScript(`window.painted = ${painted}; (${noteOpening})(${options})`)
  const waits = []
  for (let round = 0; round < 7; round++) {
    await page.goto('about:blank')
    await page.goto(`${url}/#/cafe/1/terminal/departament/1/tiles?tab=booking`)
    await page.waitForFunction(() => window.opened !== undefined)
    // The first round also compiles the code.
    if (round) waits.push(await page.evaluate(() => window.opened))
  }
  await page.close()

  const read = []
  // The till is left idle at two addresses, each in its own page, and the larger amount is
  // reported.
  for (const place of ['', '/departament/1/tiles']) {
    read.push(await readWhenIdle(context, `${url}/#/cafe/1/terminal${place}`, auth))
  }
  const size = '2,000 bookings, 300 receipts'
  return [
    { what: `${size}: tiles, answer to paint`, value: median(waits), unit: 'ms', most: 300 },
    { what: `${size}: idle for 5 minutes`, value: Math.max(...read), unit: 'MB', most: 18 },
  ]
}

/** In MB, before compression. The page's clock is put forward, the network has all the time it needs. */
async function readWhenIdle(context, address, auth) {
  const page = await openTill(context)
  // Must come before the page is opened, so that the client's timers run on this clock from the
  // start.
  await page.clock.install()
  await page.addInitScript((auth) => localStorage.setItem('vuex', JSON.stringify({ auth })), auth)
  let bytes = 0
  let underWay = 0
  page.on('request', () => underWay++)
  page.on('requestfailed', () => underWay--)
  // A request counts as under way until its body is read and added, so a wait for the network
  // can't end before the bytes are counted. A body that can't be read adds nothing.
  page.on('response', async (answer) => {
    const body = await answer.body().catch(() => '')
    bytes += body.length
    underWay--
  })
  page.on('websocket', (socket) =>
    socket.on('framereceived', ({ payload }) => (bytes += payload.length)),
  )
  // Runs on the real clock of Node.js. The pause comes before the first look, which gives requests
  // just caused by a timer 20 ms to be noticed.
  const rest = async () => {
    do await new Promise((resolve) => setTimeout(resolve, 20))
    while (underWay > 0)
  }

  await page.goto(address)
  await page.locator('.tile, .department').first().waitFor()
  await rest()
  // What the opening itself loaded doesn't count as idle reading.
  bytes = 0
  // In steps so short that no request and no sign of life seems to take too long.
  for (let second = 0; second < 300; second += 2) {
    // Runs the timers that fall due in these two seconds; 150 such steps make the five minutes.
    await page.clock.runFor(2000)
    await rest()
  }
  await page.close()
  // In millions of bytes with one decimal: 12,340,000 gives 12.3.
  return Math.round(bytes / 1e5) / 10
}
