import { spawnSync } from 'node:child_process'

// Every check there is, cheapest first; the first failure ends the run.
const steps = [
  ['Formatting', 'prettier --check .'],
  ['Lint', 'eslint . --max-warnings 0'],
  ['Types', 'vue-tsc --noEmit'],
  ['Unit tests', 'vitest run'],
  ['Build', 'vite build'],
  ['Browser tests', 'node scripts/browserTests.js'],
]
for (const [name, command] of steps) {
  console.log(`\n— ${name}`)
  const { status } = spawnSync(
    command.startsWith('node ') ? command : `npx --no-install ${command}`,
    {
      stdio: 'inherit',
      // The build of this run serves its browser tests, too.
      env: { ...process.env, IS_BUILT: '1' },
      shell: true,
    },
  )
  if (status !== 0) {
    console.error(`\n${name} failed`)
    process.exit(status ?? 1)
  }
}
