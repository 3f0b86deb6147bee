/*
 * Starts the project's server and a Chromium, then goes through both themes and photographs a
 * sheet for each picture name. In the page, `show` draws the sheet, `forceStates` puts its
 * controls into their states and `toWebp` shrinks the screenshot, which Node then writes beside
 * this script.
 */
import { writeFileSync } from 'node:fs'
import { fileURLToPath } from 'node:url'
import { chromium } from '@playwright/test'
import { findChromium } from '../../../../scripts/chromium.js'
import { startServer } from '../../../../scripts/server.js'

// Takes the showcase's pictures anew, after a change of the controls' look:
// node src/screens/showcase/pictures/take.js
const folder = '/src/screens/showcase/pictures'
const server = await startServer()
const browser = await chromium.launch({ executablePath: await findChromium() })
try {
  for (const theme of ['light', 'dark']) await take(theme)
} finally {
  await browser.close()
  server.stop()
}

async function take(theme) {
  const page = await browser.newPage({ deviceScaleFactor: 2 })
  // Runs before the page's own scripts, so the app finds the theme already stored when it starts.
  // Storing the one-element array turns it into the text it holds.
  await page.addInitScript(
    (stored) => localStorage.setItem('vuex', stored),
    [JSON.stringify({ device: { theme } })],
  )
  await page.goto(`${server.url}/#/ui-kit`)
  await page.waitForLoadState('networkidle')
  // The names are read in the page, since `index.ts` uses `import.meta.glob`, which the server's
  // build provides and plain Node does not.
  const names = await page.evaluate(
    async (folder) => (await import(`${folder}/index.ts`)).pictureNames,
    folder,
  )
  for (const name of names) {
    await page.evaluate(
      async ([folder, name]) => (await import(`${folder}/show.ts`)).show(name),
      [folder, name],
    )
    await forceStates(page)
    // Icons load, and what moves comes to rest.
    await page.waitForTimeout(500)
    const png = await page.locator('.sheet').screenshot()
    const webp = await page.evaluate(toWebp, png.toString('base64'))
    const file = new URL(`./${name}-${theme}.webp`, import.meta.url)
    writeFileSync(fileURLToPath(file), Buffer.from(webp, 'base64'))
  }
  await page.close()
}

async function forceStates(page) {
  const session = await page.context().newCDPSession(page)
  await session.send('DOM.enable')
  await session.send('CSS.enable')
  const { root } = await session.send('DOM.getDocument')
  const { nodeIds } = await session.send('DOM.querySelectorAll', {
    nodeId: root.nodeId,
    selector: '[data-force]',
  })
  for (const nodeId of nodeIds) {
    const { attributes } = await session.send('DOM.getAttributes', { nodeId })
    // Attributes come as one flat list of names and values: in ['class', 'x', 'data-force',
    // 'hover'] the state is the entry after the name.
    const state = attributes[attributes.indexOf('data-force') + 1]
    await session.send('CSS.forcePseudoState', { nodeId, forcedPseudoClasses: [state] })
  }
  // Fields follow the event, and several of them at once.
  await page.evaluate(() =>
    document.querySelectorAll('[data-force="focus"]').forEach((element) => {
      // A focus event does not bubble, so it must reach the textarea itself and not the element
      // around it.
      const field = element.querySelector('textarea') ?? element
      field.dispatchEvent(new FocusEvent('focus'))
    }),
  )
}

/** Runs in the page: a much smaller picture. */
async function toWebp(png) {
  const image = await createImageBitmap(await (await fetch(`data:image/png;base64,${png}`)).blob())
  const canvas = new OffscreenCanvas(image.width, image.height)
  canvas.getContext('2d').drawImage(image, 0, 0)
  const blob = await canvas.convertToBlob({ type: 'image/webp', quality: 0.85 })
  const bytes = new Uint8Array(await blob.arrayBuffer())
  // `btoa` takes text with one character for each byte; base64 then carries the picture back to
  // Node as a plain string.
  return btoa(Array.from(bytes, (byte) => String.fromCharCode(byte)).join(''))
}
