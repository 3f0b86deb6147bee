import { chromium } from '@playwright/test'
import { build } from 'vite'
import { measureFloor } from './bench/floor.js'
import { measureHall } from './bench/hall.js'
import { measureOffice } from './bench/office.js'
import { measureStart } from './bench/start.js'
import { measureTable } from './bench/table.js'
import { measureTill } from './bench/till.js'
import { findChromium } from './chromium.js'
import { startServer } from './server.js'

// The figures that the client promises, measured in Chromium on the built client.
const outDir = '.bench'
await build({ logLevel: 'warn', build: { outDir } })
// By itself: what it needs from the start would else be in the client's first load.
const input = 'scripts/bench/tablePage.html'
await build({ logLevel: 'warn', build: { outDir, emptyOutDir: false, rollupOptions: { input } } })
const server = await startServer('preview', {}, ['--outDir', outDir])
const all = {
  start: measureStart,
  table: measureTable,
  floor: measureFloor,
  office: measureOffice,
  hall: measureHall,
  till: measureTill,
}
const wanted = process.argv.slice(2)
try {
  for (const name of Object.keys(all)) {
    if (!wanted.length || wanted.includes(name)) await report(all[name])
  }
} finally {
  server.stop()
}

/** Each has a browser and a venue of its own: what one leaves behind would slow the next. */
async function report(measure) {
  const browser = await chromium.launch({ executablePath: await findChromium() })
  try {
    const context = await browser.newContext({ viewport: { width: 1440, height: 900 } })
    await context.request.post(`${server.url}/sandbox/reset`, { data: {} })
    for (const { what, value, unit, most } of await measure(context, server.url)) {
      const verdict = most === undefined ? '' : value <= most ? 'good' : 'TOO MUCH'
      const limit = most === undefined ? '' : `at most ${most}`
      console.log([what.padEnd(58), `${value} ${unit}`.padStart(9), limit, verdict].join('  '))
    }
  } finally {
    await browser.close()
  }
}
