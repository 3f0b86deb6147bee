import { spawnSync } from 'node:child_process'
import { existsSync, statSync } from 'node:fs'

// Installs the packages when there are none yet, or others than the lock file names.
const mark = 'node_modules/.package-lock.json'
const isStale = !existsSync(mark) || statSync(mark).mtimeMs < statSync('package-lock.json').mtimeMs
if (isStale) {
  console.log('Installing packages…')
  // Some packages warn of Node.js 20, though all that is used of them runs on it.
  const options = ['--no-audit', '--no-fund', '--loglevel=error']
  const { status } = spawnSync('npm', ['ci', ...options], {
    stdio: 'inherit',
    shell: process.platform === 'win32',
  })
  if (status) process.exit(status)
}
