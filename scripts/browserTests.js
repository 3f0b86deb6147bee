import { spawnSync } from 'node:child_process'
import { findChromium } from './chromium.js'

const { status } = spawnSync('npx', ['playwright', 'test', ...process.argv.slice(2)], {
  stdio: 'inherit',
  env: { ...process.env, CHROMIUM: await findChromium() },
})
process.exit(status ?? 1)
