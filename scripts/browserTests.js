/*
 * Builds the client unless IS_BUILT is set, then runs Playwright with the given arguments and
 * exits with its status.
 */
import { spawnSync } from 'node:child_process'
import { findChromium } from './chromium.js'

if (!process.env.IS_BUILT) spawnSync('npx', ['vite', 'build'], { stdio: 'inherit' })

const { status } = spawnSync('npx', ['playwright', 'test', ...process.argv.slice(2)], {
  stdio: 'inherit',
  env: { ...process.env, CHROMIUM: await findChromium() },
})
process.exit(status ?? 1)
