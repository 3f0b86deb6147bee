/*
 * Types keys into the document at chosen pauses and checks which codes `useScanner` hands over,
 * with its listener and timer living in an effect scope that is stopped afterwards.
 */
import { afterEach, expect, it, vi } from 'vitest'
import { effectScope } from 'vue'
import { useScanner } from './useScanner'

afterEach(() => vi.useRealTimers())

/** Types with the given pauses between the keys, in ms, and tells what was read. */
function type(keys: string[], pauses: number[], target: Element = document.body) {
  vi.useFakeTimers()
  const read: string[] = []
  const scanner = effectScope()
  scanner.run(() => useScanner((code) => read.push(code)))
  let now = 1000
  keys.forEach((key, index) => {
    const event = new KeyboardEvent('keydown', { key, bubbles: true, cancelable: true })
    // The scanner judges speed by `timeStamp` but ends a code by a timer, so both clocks move by
    // the same pause.
    Object.defineProperty(event, 'timeStamp', { value: now })
    target.dispatchEvent(event)
    const pause = pauses[index % pauses.length]!
    now += pause
    vi.advanceTimersByTime(pause)
  })
  vi.advanceTimersByTime(1000)
  scanner.stop()
  return read
}

// A pause of 100 ms is below the limit of 150 and keeps the code together; at 250 each key starts
// anew, so four characters are never reached.
it.each([
  ['a code with its Enter', [...'20015', 'Enter'], [5], ['20015']],
  ['a code without an end', [...'20015'], [5], ['20015']],
  ['a code that a busy till gets in pieces', [...'20015', 'Enter'], [5, 100, 5], ['20015']],
  ['two codes', [...'20015', 'Enter', ...'20022', 'Enter'], [5], ['20015', '20022']],
  ['no keys of a finger', [...'20015', 'Enter'], [250], []],
  ['no pressed button', [' ', 'Enter', 'Enter'], [5], []],
])('hears %s', (_, keys, pauses, codes) => {
  expect(type(keys, pauses)).toEqual(codes)
})

it('leaves a field what is typed there', () => {
  const field = document.body.appendChild(document.createElement('input'))
  expect(type([...'20015', 'Enter'], [5], field)).toEqual([])
})
