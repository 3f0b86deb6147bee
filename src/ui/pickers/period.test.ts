/*
 * Checks the ends of the ready periods at an hour when Moscow and UTC disagree on the date, then
 * how limits cut them and that they share the calendar's today.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { localClock, setDateLocale } from '@/core/format/utc'
import { displayZone } from '@/core/format/zone'
import { monthGrid } from './calendar'
import { periodOf } from './period'

describe('ready periods', () => {
  // Monday, half past one in Moscow; in UTC it is still Sunday.
  beforeEach(() => {
    vi.useFakeTimers({ now: new Date('2027-03-07T22:30:00Z') })
    displayZone.value = 'Europe/Moscow'
    setDateLocale('ru')
  })
  afterEach(() => {
    vi.useRealTimers()
    setDateLocale('en')
  })

  // Both ends count, so 28 days back from 8 March gives 8 February and a span of 29 days.
  it.each([
    ['week', '2027-03-08', '2027-03-14'],
    ['month', '2027-03-01', '2027-03-31'],
    ['4-weeks', '2027-02-08', '2027-03-08'],
    ['year', '2027-01-01', '2027-12-31'],
    ['all', '', ''],
  ] as const)('%s follows the clocks of the display zone', (mode, from, to) => {
    expect(periodOf(mode)).toEqual({ from, to })
  })

  // March runs from the 1st to the 31st, so both ends are pulled in to the limits.
  it('stay within the limits', () => {
    expect(periodOf('month', '2027-03-08', '2027-03-20')).toEqual({
      from: '2027-03-08',
      to: '2027-03-20',
    })
  })

  it('begin from the day that the calendar marks as today', () => {
    const days = monthGrid(localClock(), { selectedDate: '', from: '', to: '' })
    expect(days.find(({ isToday }) => isToday)?.dateText).toBe('2027-03-08')
  })
})
