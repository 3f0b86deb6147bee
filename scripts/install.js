import { spawnSync } from 'node:child_process'
import { existsSync, statSync } from 'node:fs'

// Installs the packages when there are none yet, or others than the lock file names.
const mark = 'node_modules/.package-lock.json'
const isStale = !existsSync(mark) || statSync(mark).mtimeMs < statSync('package-lock.json').mtimeMs
if (isStale) {
  console.log('Installing packages…')
  const { status } = spawnSync('npm', ['ci', '--no-audit', '--no-fund'], {
    stdio: 'inherit',
    shell: process.platform === 'win32',
  })
  if (status) process.exit(status)
}
