/*
 * Checks which requests `creatingOnce` sends when further presses follow a failed one. `press`
 * plays the form and the server: it records each create and change, while lookups with `find` stay
 * out of the list.
 */
import { expect, it } from 'vitest'
import { HttpFailure } from '@/core/http/exchange'
import { creatingOnce } from './creatingOnce'

/**
 * Has no status, so it counts as unanswered, not as refused.
 */
const lost = new HttpFailure('Нет соединения')
const gateway = new HttpFailure('Произошла ошибка', 502)
const refused = new HttpFailure('Плитка занята', 422)

/** Each press sends a name; gives what the server was asked for. */
async function press(names: string[], failures: (Error | undefined)[], found: number | undefined) {
  const asked: string[] = []
  const answer = (call: string) => {
    asked.push(call)
    // Failures are used up in order, one for each create or change; after them calls succeed with
    // 7.
    const failure = failures.shift()
    return failure ? Promise.reject(failure) : Promise.resolve(7)
  }
  const createOnce = creatingOnce<string, number>({
    create: (name) => answer(`create ${name}`),
    find: async () => found,
    change: (id, name) => answer(`change ${id} ${name}`),
  })
  for (const name of names) await createOnce(name).catch(() => {})
  return asked
}

// In the last row `a` gets no answer, `b` finds record 7 but its change is refused, and `c`
// changes 7 again instead of creating another.
it.each([
  ['a refusal has made nothing', ['a', 'a'], [refused], 7, ['create a', 'create a']],
  ['a lost answer', ['a', 'a'], [lost], 7, ['create a']],
  ['a gateway that gave up', ['a', 'a'], [gateway], 7, ['create a']],
  ['a lost request', ['a', 'a'], [lost], undefined, ['create a', 'create a']],
  [
    'a refused change after a lost answer',
    ['a', 'b', 'c'],
    [lost, refused],
    7,
    ['create a', 'change 7 b', 'change 7 c'],
  ],
])('%s', async (_, names, failures, found, asked) => {
  expect(await press(names, failures, found)).toEqual(asked)
})
