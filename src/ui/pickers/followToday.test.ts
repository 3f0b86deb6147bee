/*
 * Moves a faked clock over midnight and checks, through a focus event on the window, which shown
 * periods get the new day as their end.
 */
import { effectScope, ref } from 'vue'
import { expect, it, vi } from 'vitest'
import { followToday } from './followToday'

it.each([
  ['a period up to today goes on', '2027-03-01', '2027-03-06'],
  ['a day stays a day', '2027-03-05', '2027-03-05'],
])('over midnight %s', (_, from, to) => {
  vi.useFakeTimers({ now: new Date('2027-03-05T18:00:00Z') })
  const shown = ref({ from: '2027-02-20', to: '2027-03-05' })
  const scope = effectScope()
  scope.run(() => followToday(shown, (period) => void (shown.value = period)))
  // Has to come before the clock moves: the synchronous watcher judges the period right here.
  shown.value = { from, to: '2027-03-05' }
  vi.setSystemTime(new Date('2027-03-06T09:00:00Z'))
  window.dispatchEvent(new Event('focus'))
  expect(shown.value).toEqual({ from, to })
  scope.stop()
  vi.useRealTimers()
})
