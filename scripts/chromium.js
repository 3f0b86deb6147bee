/*
 * Finds the path of a Chromium by trying the cheapest source first: the environment, the PATH,
 * Playwright's own copy, and last an installation.
 */
import { execFileSync, spawnSync } from 'node:child_process'
import { existsSync } from 'node:fs'

const names = ['chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable']

function onPath() {
  for (const name of names) {
    const { status, stdout } = spawnSync('which', [name], { encoding: 'utf8' })
    if (status === 0) return stdout.trim()
  }
  return undefined
}

/** A Chromium for tests and pictures: the one named or found, else one installed for it. */
export async function findChromium() {
  const named = process.env.CHROMIUM
  if (named) return named
  const found = onPath()
  if (found) return found
  // Loaded only here, so a browser named or found needs no Playwright.
  const { chromium } = await import('@playwright/test')
  if (existsSync(chromium.executablePath())) return chromium.executablePath()
  try {
    // Only root can use apt-get here; where the system has no user ids, as on Windows, the call
    // gives undefined and Playwright installs its own.
    if (process.getuid?.() === 0 && spawnSync('which', ['apt-get']).status === 0) {
      console.log('Installing Chromium…')
      execFileSync('apt-get', ['update', '-qq'], { stdio: 'inherit' })
      execFileSync('apt-get', ['install', '-y', '-qq', 'chromium'], { stdio: 'inherit' })
      return onPath()
    }
    execFileSync('npx', ['playwright', 'install', 'chromium'], { stdio: 'inherit' })
    return chromium.executablePath()
  } catch {
    // Reached when an install command fails, as execFileSync throws on a status other than 0.
    console.error('Install Chromium, or name one in the environment variable CHROMIUM.')
    process.exit(1)
  }
}
