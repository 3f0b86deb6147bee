/*
 * Runs the `writes` rule over short pieces of code with ESLint's `Linter` and counts its reports.
 * The file's place matters as much as its code: the same call may pass in a service and be
 * reported in a screen.
 */
import { resolve } from 'node:path'
import { Linter } from 'eslint'
import { expect, it } from 'vitest'
import rule from './writes.js'

const linter = new Linter()
const config = [
  {
    files: ['**/*.ts'],
    plugins: { project: { rules: { writes: rule } } },
    rules: { 'project/writes': 'error' },
  },
] as const

// An address ending in `/payment` passes with `http.ask`, which is held to the shorter list of
// endings; `http.change` to one ending in `/add` is reported.
it.each([
  ['domain/x/service.ts', 'const add = (x) => http.post(`${path}/add`, x)', 1],
  [
    'domain/x/service.ts',
    'const add = makeOnce("x", (x) => http.post(`${path}/add`, x), trace)',
    0,
  ],
  ['domain/x/service.ts', 'const drop = gone((id) => http.post(apiPath`/api/x/${id}/delete`))', 0],
  ['domain/x/service.ts', 'const add = (x) => http.change(apiPath`/api/x/${x}/add`, x)', 1],
  ['domain/x/service.ts', 'const set = (x) => http.change("/api/x/update", x)', 0],
  ['domain/x/service.ts', 'const list = () => http.ask("/api/x/payment", {})', 0],
  ['domain/x/service.ts', 'const { post } = http', 1],
  ['domain/x/service.ts', 'const add = http.post; add("/api/x/add")', 1],
  ['screens/x/Page.ts', 'http.change("/api/x/update", {})', 1],
  ['domain/terminal/visit.ts', 'http.post("/api/x/menu/add", {})', 0],
])('in %s "%s" has %d faults', (file, code, count) => {
  // The absolute path contains `/src/`, without which the rule checks nothing.
  const found = linter.verify(code, config as never, { filename: resolve('src', file) })
  expect(found.filter(({ ruleId }) => ruleId === 'project/writes')).toHaveLength(count)
})
