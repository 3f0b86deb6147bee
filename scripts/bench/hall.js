import { many, median, signIn } from './measuring.js'

/** 150 tables, round and square, in a hall of 40 × 30 m. */
const answers = {
  tiles: {
    employees: [],
    tiles: many(150, (index) => ({
      id: index + 1,
      tileTypeId: 'table',
      tileNumber: index + 1,
      seatsAmount: 4,
      value: `Стол ${index + 1}`,
      userId: null,
      employee: null,
    })),
  },
  schema: {
    departmentId: 1,
    schema: {
      version: 1,
      settings: { size: { height: 30, width: 40 } },
      entities: many(150, (index) => ({
        entityType: 1,
        resizingType: 1 + (index % 2),
        position: { x: 0.5 + (index % 15) * 2.6, y: 0.5 + Math.floor(index / 15) * 2.9 },
        size: { height: 1.5, width: 1.5 },
        tileId: index + 1,
      })),
    },
  },
}

/** A large hall in its editor: opened, and a table dragged and the floor zoomed frame by frame. */
export async function measureHall(context, url) {
  const auth = await signIn(context, url)
  const page = await context.newPage()
  await page.addInitScript(`window.frame = ${frame}; (${noteOpening})(${JSON.stringify(auth)})`)
  for (const [name, json] of Object.entries(answers)) {
    const path = `/api/cafe/1/settings/terminal/department/1/${name}`
    await page.route(
      ({ pathname }) => pathname === path,
      (route) => route.fulfill({ json }),
    )
  }

  const waits = []
  for (let round = 0; round < 7; round++) {
    await page.goto('about:blank')
    await page.goto(`${url}/#/cafe/1/editor/1`)
    await page.waitForFunction(() => window.opened !== undefined)
    // The first round also compiles the code.
    if (round) waits.push(await page.evaluate(() => window.opened))
  }
  await page.waitForTimeout(500)
  const zooms = await steady(() => page.evaluate(zoom, false))
  const wholes = await steady(() => page.evaluate(zoom, true))
  await page.locator('.thing').nth(16).hover()
  await page.mouse.down()
  const moves = await steady(() => page.evaluate(drag))
  await page.close()

  return [
    { what: '150 tables, answer to paint', value: median(waits), unit: 'ms', most: 200 },
    {
      what: 'a table dragged among them, slowest frame',
      value: moves,
      unit: 'ms',
      most: 17,
    },
    { what: 'their hall zoomed, slowest frame', value: zooms, unit: 'ms', most: 17 },
    { what: '… so far that all 150 are seen', value: wholes, unit: 'ms', most: 50 },
  ]
}

/**
 * The slowest frame of a run. The same frame of several runs counts with its shortest time: a pause
 * of the machine doesn't come twice at the same place.
 */
async function steady(run) {
  const runs = []
  for (let round = 0; round < 5; round++) runs.push(await run())
  const frames = runs[0].map((_, index) => Math.min(...runs.map((times) => times[index])))
  return Math.round(Math.max(...frames) * 10) / 10
}

/** Runs in the page: how long a frame takes that begins with this. */
function frame(change) {
  return new Promise((resolve) => {
    requestAnimationFrame(() => {
      const start = performance.now()
      change()
      const { port1, port2 } = new MessageChannel()
      port1.onmessage = () => resolve(performance.now() - start)
      port2.postMessage(0)
    })
  })
}

/** Runs in the page: steps with the tables as large as they can be read, or those below. */
async function zoom(isWhole) {
  const times = []
  const isSmall = () => document.querySelector('.thing').getBoundingClientRect().width < 135
  for (const title of ['Уменьшить масштаб', 'Увеличить масштаб', 'Уменьшить масштаб']) {
    const button = document.querySelector(`[title="${title}"]`)
    for (let step = 0; step < 20; step++) {
      const wasSmall = isSmall()
      const time = await window.frame(() => button.click())
      times.push((wasSmall || isSmall()) === isWhole ? time : 0)
    }
  }
  return times
}

/** Runs in the page: the held table goes over its neighbours and back. */
async function drag() {
  const table = document.querySelector('.thing:active')
  const { x, y } = table.getBoundingClientRect()
  const times = []
  for (let step = 0; step < 120; step++) {
    const clientX = x + 60 + 300 * Math.sin(step / 10)
    const clientY = y + 60 + 150 * Math.sin(step / 7)
    const move = new PointerEvent('pointermove', { bubbles: true, clientX, clientY })
    times.push(await window.frame(() => table.dispatchEvent(move)))
  }
  return times
}

/** Runs in the page before the client: from the later of both answers to the frame that shows them. */
function noteOpening(auth) {
  localStorage.setItem('vuex', JSON.stringify({ auth }))
  const read = Response.prototype.text
  let awaited = 2
  Response.prototype.text = async function () {
    const body = await read.call(this)
    const isPart = /department\/1\/(tiles|schema)$/.test(new URL(this.url).pathname)
    if (isPart && !--awaited) {
      const start = performance.now()
      void (async () => {
        do await window.frame(() => {})
        while (!document.querySelector('.thing'))
        window.opened ??= performance.now() - start
      })()
    }
    return body
  }
}
