/*
 * Photographs one address of the app at each chosen width and theme and lays the pictures out in a
 * single PNG. It uses the server given with `--url` or starts one, and `finally` ends browser and
 * server even when a picture fails. Each picture gets a browser context of its own, signed in and
 * with its settings stored before the page loads. The pictures go as data URLs to `sheet`, which
 * draws them on a page and photographs that.
 */
import { mkdirSync } from 'node:fs'
import { parseArgs } from 'node:util'
import { chromium } from '@playwright/test'
import { findChromium } from './chromium.js'
import { startServer } from './server.js'

// One sheet of pictures of a screen: four widths, two themes, or those that are asked for.
const { values, positionals } = parseArgs({
  allowPositionals: true,
  options: {
    user: { type: 'string', default: 'owner' },
    lang: { type: 'string', default: 'ru' },
    out: { type: 'string' },
    // A server that runs already, such as http://127.0.0.1:8700
    url: { type: 'string' },
    // JavaScript run in the page before each picture, such as a click
    do: { type: 'string', default: '' },
    width: { type: 'string', multiple: true, default: ['1440', '1366', '800', '390'] },
    theme: { type: 'string', multiple: true, default: ['light', 'dark'] },
  },
})
const [address] = positionals
if (!address) {
  console.log(
    'npm run shots -- ADDRESS [--user waiter] [--lang en] [--do "CODE"] [--width 390] [--theme dark]\nADDRESS is what follows the "#", such as /infopanel',
  )
  process.exit(1)
}

/**
 * Without `--out`, `/infopanel` becomes `.shots/infopanel.png`: runs of non-word characters turn
 * into one dash, and a dash at either end goes. For `/` nothing is left, so the name is `start`.
 */
const widths = values.width.map(Number)
const out =
  values.out ?? `.shots/${address.replace(/\W+/g, '-').replace(/^-|-$/g, '') || 'start'}.png`
const server = values.url ? { url: values.url, stop() {} } : await startServer()
const browser = await chromium.launch({ executablePath: await findChromium() })
try {
  const pictures = []
  for (const theme of values.theme) {
    for (const width of widths) pictures.push(await picture(width, theme))
  }
  await sheet(pictures)
  console.log(out)
} finally {
  await browser.close()
  server.stop()
}

async function picture(width, theme) {
  // A width of 390 gets a height of 844 and 1366 gets 768; others are 900 high.
  const context = await browser.newContext({
    viewport: { width, height: { 390: 844, 1366: 768 }[width] ?? 900 },
  })
  const page = await context.newPage()
  page.on('pageerror', (error) => console.error(`${width} ${theme}: ${error.message}`))
  page.on('console', (message) => {
    if (message.type() === 'error') console.error(`${width} ${theme}: ${message.text()}`)
  })
  const auth = await signIn(context)
  // Runs before the page's own scripts, so the app finds session, theme and language in storage as
  // it starts. An entry that is there already stays, as after a reload done by `--do`.
  await page.addInitScript(
    ([stored]) => localStorage.getItem('vuex') ?? localStorage.setItem('vuex', stored),
    [JSON.stringify({ auth, device: { theme, lang: values.lang } })],
  )
  await page.goto(`${server.url}/#${address}`)
  await page.waitForLoadState('networkidle')
  // The network is quiet before the first page has come, too.
  await page.waitForFunction(
    () => document.querySelector('#app')?.innerText && !document.querySelector('.spinner'),
  )
  if (values.do) {
    await page.evaluate(values.do)
    await page.waitForTimeout(600)
  }
  await page.waitForTimeout(700)
  const bytes = await page.screenshot()
  await context.close()
  return { width, src: `data:image/png;base64,${bytes.toString('base64')}` }
}

async function signIn(context) {
  // Leaves the page signed out: `JSON.stringify` drops an `auth` that is undefined.
  if (values.user === 'nobody') return undefined
  const answer = await context.request.post(`${server.url}/api/auth/login`, {
    data: { email: `${values.user}@example.com`, password: 'sandbox1' },
  })
  const { accessToken, refreshToken, expiresIn } = await answer.json()
  return { loggedIn: true, token: accessToken, refreshToken, expiresIn }
}

async function sheet(pictures) {
  mkdirSync(out.replace(/[^/]*$/, '') || '.', { recursive: true })
  // Room for one picture of each width with a gap of 20: the defaults give 1440 + 1366 + 800 + 390
  // + 80 = 4076 pixels, so the row wraps after four pictures and each theme has its own.
  const sheetWidth = widths.reduce((sum, width) => sum + width + 20, 0)
  const page = await browser.newPage({ viewport: { width: sheetWidth, height: 1000 } })
  const images = pictures.map(({ width, src }) => `<img width="${width}" src="${src}">`).join('')
  await page.setContent(
    `<body style="margin:0;display:flex;flex-wrap:wrap;gap:20px;background:#888">${images}`,
  )
  await page.screenshot({ path: out, fullPage: true })
}
