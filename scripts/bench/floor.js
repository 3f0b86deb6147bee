/*
 * Measures how long the terminal takes to paint after an answer, a press or a search. The Node
 * side fills the floor, signs in and drives one page, while noteAnswers, press and search are sent
 * into that page as source and can use only their arguments and what is on window. Waits after
 * answers gather in window.answers, which is emptied after each action; the other two return their
 * own figures. The result is a row for each measure, with its median and limit.
 */
import { median, painted, signIn } from './measuring.js'

const tillPainted = 'answer to paint'

/** A full house: 200 tiles, 60 guests, 500 sale lines and a price list of 2,000 positions. */
export async function measureFloor(context, url) {
  const post = async (path, data = {}, headers = {}) =>
    (await context.request.post(url + path, { data, headers })).json()
  await post('/sandbox/large-floor')
  const auth = await signIn(context, url)
  const headers = { Authorization: `Bearer ${auth.token}` }

  const page = await context.newPage()
  // Init scripts run again in each new document, before the client's own. painted has to be on
  // window before an answer arrives.
  await page.addInitScript(`window.painted = ${painted}; (${noteAnswers})(${JSON.stringify(auth)})`)
  // Waits for at least one figure and takes them all out, so that the next action does not count
  // them again.
  const waits = async () => {
    await page.waitForFunction(() => window.answers.length)
    return page.evaluate(() => window.answers.splice(0))
  }

  const opened = []
  for (let round = 0; round < 5; round++) {
    // Going to the same address with only a hash would not load the page anew, so a blank page
    // comes between.
    await page.goto('about:blank')
    await page.goto(`${url}/#/cafe/1/terminal/departament/1/tiles`)
    opened.push(...(await waits()))
  }

  const changes = []
  for (let round = 0; round < 20; round++) {
    // Tiles 28 to 47, another one each round.
    const sale = { receiptId: null, customerUid: null, tileId: 28 + round, menuId: 101 }
    const quantity = { quantity: 1, quantityInPercent: 100 }
    // Sent past the page, which learns of the sale only by the refresh below; that answer is the
    // one timed.
    await post('/api/cafe/1/terminal/menu/add', { ...sale, ...quantity }, headers)
    await page.evaluate(() => window.floor().getStateReceipts())
    changes.push(...(await waits()))
  }

  await page.goto(`${url}/#/cafe/1/terminal/departament/1/tile/1`)
  await page.getByText('Раздел', { exact: false }).first().click()
  const add = page.locator('.price__add')
  // Waits for 31 buttons, more than the 20 pressed below.
  await add.nth(30).waitFor()
  const sales = []
  for (let round = 0; round < 20; round++) {
    await add.nth(round).click()
    sales.push(...(await waits()))
  }

  // A hurried finger: answers arrive between its presses.
  const chrome = await context.newCDPSession(page)
  const pressAll = async (rate) => {
    await page.waitForTimeout(1000)
    await chrome.send('Emulation.setCPUThrottlingRate', { rate })
    return page.evaluate(press, 30)
  }
  const presses = await pressAll(1)
  const slowPresses = await pressAll(4)
  // The searches would otherwise be measured on the slowed processor.
  await chrome.send('Emulation.setCPUThrottlingRate', { rate: 1 })

  const searches = []
  for (const text of ['п', 'по', 'Позиция 1', 'Позиция 150', '2000000000015', 'я']) {
    searches.push(await page.evaluate(search, text))
  }
  await page.close()
  return [
    { what: `Terminal opens, ${tillPainted}`, value: median(opened), unit: 'ms', most: 300 },
    { what: `Tiles view, ${tillPainted}`, value: median(changes), unit: 'ms', most: 50 },
    { what: `A sale on a tile, ${tillPainted}`, value: median(sales), unit: 'ms', most: 50 },
    { what: 'A press on a position, press to paint', value: median(presses), unit: 'ms', most: 17 },
    { what: '… processor slowed 4 times', value: median(slowPresses), unit: 'ms', most: 50 },
    { what: 'Price list searched, pause to paint', value: median(searches), unit: 'ms', most: 50 },
  ]
}

/** Runs in the page before the client: notes how long each picture of the floor takes to draw. */
function noteAnswers(auth) {
  localStorage.setItem('vuex', JSON.stringify({ auth }))
  window.answers = []
  // A function, because the app does not exist yet when this script runs. It reaches the store
  // through internals of Vue and Pinia, which an upgrade may move.
  window.floor = () =>
    document.querySelector('#app').__vue_app__.config.globalProperties.$pinia._s.get('cafeTerminal')
  const read = Response.prototype.text
  // Counts only answers that the client reads with text(); one read with json() would leave
  // waits() hanging.
  Response.prototype.text = async function () {
    const body = await read.call(this)
    if (/terminal(\/receipts|\/menu\/add)?$/.test(this.url)) {
      // The clock starts when the body is there, so the network is left out. The paint is not
      // awaited, or the client would get its answer too late to draw it.
      const start = performance.now()
      void window.painted().then((now) => window.answers.push(now - start))
    }
    return body
  }
}

/** Runs in the page: presses positions in turn, and measures until each shows on the receipt. */
async function press(times) {
  const buttons = [...document.querySelectorAll('.price__add')]
  const pieces = () =>
    [...document.querySelectorAll('.sale-line input')].reduce((sum, { value }) => sum + +value, 0)
  const waits = []
  for (let count = 0; count < times; count++) {
    const before = pieces()
    const start = performance.now()
    // The first six positions in turn, so 30 presses give five to each.
    buttons[count % 6].click()
    const end = await window.painted()
    // The pieces must have grown by exactly one at this paint, say from 12 to 13; otherwise the
    // time would be that of a picture without the press.
    if (pieces() !== before + 1) throw new Error('A press did not show')
    waits.push(end - start)
    await new Promise((resolve) => setTimeout(resolve, 120))
  }
  return waits
}

/** Runs in the page: types a search and measures from the end of the typing pause. */
async function search(text) {
  // Has to equal the client's own typing delay: if no timer has it, start never resolves and the
  // search hangs.
  const typingPause = 500
  const input = document.querySelector('.table input')
  const timer = window.setTimeout
  const start = new Promise((resolve) => {
    window.setTimeout = (work, delay, ...rest) =>
      timer(
        (...given) => {
          // Noted before the delayed work runs, so the filtering counts as well.
          if (delay === typingPause) resolve(performance.now())
          work(...given)
        },
        delay,
        ...rest,
      )
  })
  input.value = text
  // Setting the value from a script fires no event, and the client would not notice it.
  input.dispatchEvent(new Event('input', { bubbles: true }))
  const from = await start
  // Put back, or the next search would wrap this wrapper.
  window.setTimeout = timer
  return (await window.painted()) - from
}
