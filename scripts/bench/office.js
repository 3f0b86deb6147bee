/*
 * Times how long the long lists and the booking calendar of a large venue take to show in a
 * browser page. For each list, the server's real answer is fetched, enlarged in place by the
 * function for its kind and handed to the page, where a script set up before the client notes the
 * time from that answer to the painted rows. The calendar is timed differently: the terminal is
 * loaded once, and the clock runs from the change of address to the first block. Each figure is a
 * median, returned with the most it may be.
 */
import { many, median, noteOpening, painted, signIn } from './measuring.js'

/**
 * Writes a time in milliseconds as UTC text without zone or fraction: seven in the morning UTC
 * ends in " 07:00:00".
 */
const clock = (time) => new Date(time).toISOString().slice(0, 19).replace('T', ' ')
const hour = 3600_000

/** What the sandbox answers, grown to a large venue. */
const grown = {
  // The first position is the pattern for the new ones, so the answer must hold at least one, and
  // one folder. Folders are dealt in turn: with three of them, the fourth position is in the first
  // folder again.
  prices(answer) {
    const [position] = answer.menuPosition
    answer.menuPosition = many(2000, (index) => ({
      ...position,
      id: index + 1,
      parentFolderId: answer.menuFolder[index % answer.menuFolder.length].id,
      positionName: `Позиция ${index + 1}`,
    }))
  },
  stock(answer) {
    const [position] = answer.stockPosition
    answer.stockPosition = many(5000, (index) => ({
      ...position,
      id: index + 1,
      stockFolderId: answer.stockFolder[index % answer.stockFolder.length].id,
      stockName: `Товар ${index + 1}`,
    }))
  },
  schedule(answer) {
    const [{ startShift }] = answer.schedule
    const [user] = answer.cafeUsers
    // The shifts begin on the date of the first one the server sent, so the grown month starts
    // there too.
    const firstDay = Date.parse(`${startShift.slice(0, 10)}T07:00:00Z`)
    answer.cafeUsers = many(60, (index) => ({
      ...user,
      id: index + 1,
      lastName: `Орлова ${index}`,
    }))
    // Needs the 60 new users already in place. A person belongs to the department at the remainder
    // of their id, the same rule that picks the department of their shifts below: with four
    // departments, user 6 is in the one at index 2 in both.
    answer.department = answer.department.map((one, place, { length }) => ({
      ...one,
      employees: answer.cafeUsers
        .filter(({ id }) => id % length === place)
        .map(({ id }) => ({ userId: id })),
    }))
    // Goes through the 60 people day by day: index 61 is user 2 on the second day. The filter then
    // keeps the odd sums of index and day, so a person works every other day: users 2, 4, 6 on the
    // first, users 1, 3, 5 on the second, 930 shifts in all.
    answer.schedule = many(60 * 31, (index) => {
      const userId = (index % 60) + 1
      const start = firstDay + Math.floor(index / 60) * 24 * hour
      return {
        scheduleId: index + 1,
        userId,
        departmentId: answer.department[userId % answer.department.length].id,
        startShift: clock(start),
        endShift: clock(start + 10 * hour),
      }
    }).filter((_, index) => (index + Math.floor(index / 60)) % 2)
  },
  bookings(answer) {
    const [hall] = answer.department
    const [booking] = answer.booking
    hall.tiles = many(60, (index) => ({
      ...hall.tiles[0],
      id: index + 1,
      tileNumber: index + 1,
      value: `Стол ${index + 1}`,
    }))
    const today = Date.parse(`${booking.reservationDate.slice(0, 10)}T07:00:00Z`)
    // Sixty bookings, one per table, begin every three hours and last two, so none overlap at a
    // table: index 60 is table 1 again, from 10:00 to 12:00.
    answer.booking = many(200, (index) => {
      const start = today + Math.floor(index / 60) * 3 * hour
      const [beginDate, endDate] = [clock(start), clock(start + 2 * hour)]
      const place = { tileId: (index % 60) + 1, departmentId: hall.id }
      return { ...booking, ...place, id: index + 1, reservationDate: beginDate, beginDate, endDate }
    })
  },
}

/**
 * In order: title, key in the growing functions, API path, address in the client, selector that
 * proves the data is shown, and limit in ms.
 */
const pages = [
  ['2,000 prices', 'prices', 'price', '/page/menu/list', '.table tbody tr', 50],
  ['5,000 goods in stock', 'stock', 'stock', '/page/stock/list', '.table tbody tr', 50],
  ['60 people over 31 days', 'schedule', 'schedule', '/page/schedule', '.shift-bar', 200],
]

/** Lists of a large venue: from the arrival of their data to the picture. */
export async function measureOffice(context, url) {
  const auth = await signIn(context, url)

  const results = []
  for (const [what, kind, path, address, shown, most] of pages) {
    const page = await openPage(context, kind, path, { auth, shown })
    const waits = []
    for (let round = 0; round < 7; round++) {
      // The addresses differ only after the #, which alone wouldn't reload the page. Leaving for a
      // blank page gives each round a new document, with the start script run again and no old
      // result in it.
      await page.goto('about:blank')
      await page.goto(`${url}/#/cafe/1${address}`)
      await page.waitForFunction(() => window.opened !== undefined)
      // The first round also compiles the code.
      if (round) waits.push(await page.evaluate(() => window.opened))
    }
    results.push({ what: `${what}, answer to paint`, value: median(waits), unit: 'ms', most })
    await page.close()
  }

  // The terminal holds the day's bookings already when its calendar is opened.
  const page = await openPage(context, 'bookings', 'terminal', { auth, shown: '.tile' })
  const hall = '/cafe/1/terminal/departament/1'
  await page.goto(`${url}/#${hall}/tiles`)
  const waits = []
  for (let round = 0; round < 7; round++) {
    // Lets the change back to the tiles finish; a block left from the last calendar would end the
    // next measurement at once.
    await page.waitForTimeout(500)
    waits.push(await page.evaluate(openCalendar, `${hall}/calendar`))
    await page.evaluate((tiles) => (location.hash = tiles), `${hall}/tiles`)
  }
  await page.close()
  const what = '60 tiles, 200 bookings, press to paint'
  return [...results, { what, value: median(waits), unit: 'ms', most: 100 }]
}

/**
 * The start script is sent as source text, so the two functions can't use anything else of their
 * module. The path given to it is the one whose answer is grown here, so the clock starts at that
 * very answer.
 */
async function openPage(context, kind, path, given) {
  const page = await context.newPage()
  const options = JSON.stringify({ ...given, path: `/api/cafe/1/${path}` })
  await page.addInitScript(`window.painted = ${painted}; (${noteOpening})(${options})`)
  await page.route(
    ({ pathname }) => pathname === `/api/cafe/1/${path}`,
    async (route) => {
      // Fetching and growing take place before the page gets its answer, so they don't count in
      // the measured time.
      const json = await (await route.fetch()).json()
      grown[kind](json)
      await route.fulfill({ json })
    },
  )
  return page
}

/** Runs in the page. */
async function openCalendar(address) {
  const start = performance.now()
  location.hash = address
  let now
  // Waits for a frame before it looks, so the time returned is that of a painted frame.
  do now = await window.painted()
  while (!document.querySelector('.block'))
  return now - start
}
