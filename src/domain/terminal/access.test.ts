/*
 * Checks who counts as being at work: whether the user's own shift is open, whether a shift or a
 * whole day was left open since an earlier working day, and who heads a cafe. The user and the
 * week are set in their stores first, because the functions under test read them there rather than
 * take them as arguments.
 */
import { expect, it, vi } from 'vitest'
import { useUserStore } from '@/core/session/user'
import { useCafeStore } from '@/domain/cafe/store'
import { hasOwnShift, isChief, isDayForgotten, noteReopening } from './access'
import { closedShift } from './snapshot'

const shift = (userId: number, openShift: string | null, closeShift: string | null) => ({
  id: 1,
  userId,
  fio: '',
  openShift,
  closeShift,
})

// The cafe opens at 06:00 on the 20th in each row. A shift begun at 04:00 that day still counts,
// as working days are compared and not times.
it.each([
  ['no record', [], false],
  ['a planned shift', [shift(3, null, null)], false],
  ['an open one', [shift(3, '2026-05-20 06:00:00', null)], true],
  ['yesterday’s', [shift(3, '2026-05-19 18:00:00', null)], false],
  ['one from before a closing by mistake', [shift(3, '2026-05-20 04:00:00', null)], true],
  ['a closed one', [shift(3, '2026-05-20 06:00:00', '2026-05-20 09:00:00')], false],
  [
    'a closed one before it',
    [shift(3, '2026-05-20 06:00:00', '2026-05-20 07:00:00'), shift(3, '2026-05-20 07:00:00', null)],
    true,
  ],
  ['only another’s', [shift(4, '2026-05-20 06:00:00', null)], false],
])('with %s the own shift is open: %s', (_name, shiftUser, isOpen) => {
  useUserStore().setProfile({ id: 3 })
  const shiftCafe = { ...closedShift().shiftCafe, start: '2026-05-20 06:00:00' }
  expect(hasOwnShift({ ...closedShift(), shiftCafe, shiftUser })).toBe(isOpen)
})

it('a forgotten shift is closed once, also where the server goes on with its record', () => {
  vi.useFakeTimers({ now: Date.UTC(2026, 4, 20, 7) })
  useUserStore().setProfile({ id: 3 })
  const yesterday = '2026-05-19 18:00:00'
  // The record keeps yesterday's opening and no closing, just as a server sends it that goes on
  // with the old one.
  const isOpenOn = (start: string) => {
    const shiftCafe = { ...closedShift().shiftCafe, start }
    return hasOwnShift({ ...closedShift(), shiftCafe, shiftUser: [shift(3, yesterday, null)] })
  }
  // This shift has no closing time, so nothing is noted and it stays forgotten.
  noteReopening(shift(3, yesterday, null))
  expect(isOpenOn('2026-05-20 06:00:00')).toBe(false)
  // Now the reopening is noted at the faked 07:00 of the 20th, which replaces yesterday's opening
  // in the comparison. It falls on the cafe's working day of the 20th, but is too early for that
  // of the 21st.
  noteReopening(shift(3, yesterday, '2026-05-20 06:50:00'))
  expect(isOpenOn('2026-05-20 06:00:00')).toBe(true)
  // Forgotten once more.
  expect(isOpenOn('2026-05-21 06:00:00')).toBe(false)
  vi.useRealTimers()
})

it.each([
  // Open from 18:00 to 05:00 in Moscow; Friday and Saturday round the clock, Sunday off.
  ['late in the same night', '2027-03-03 15:00', '2027-03-04 03:00', false],
  ['before the next opening', '2027-03-03 15:00', '2027-03-04 14:50', false],
  ['when the next day begins', '2027-03-03 15:00', '2027-03-04 15:00', true],
  ['round the clock, in the morning', '2027-03-05 15:00', '2027-03-06 07:00', false],
  ['round the clock, with the next shift', '2027-03-05 15:00', '2027-03-06 14:30', true],
  ['on a day off', '2027-03-06 15:00', '2027-03-07 15:00', false],
  ['after a day off', '2027-03-06 15:00', '2027-03-08 15:00', true],
])('a day that nobody closed shows %s', (_name, start, now, isForgotten) => {
  const day = { dayWeek: '', open: '15:00', close: '02:00', breakStart: null, breakEnd: null }
  // Ids count from Monday as 0, so 4 and 5 are Friday and Saturday, and 6 is Sunday.
  useCafeStore().changeWeek = Array.from({ length: 7 }, (_, id) => ({
    ...day,
    id,
    isTwentyFour: id === 4 || id === 5 ? 1 : 0,
    ...(id === 6 ? { open: '00:00', close: '00:00', isRestDay: 1 } : { isRestDay: 0 }),
  }))
  // Round the clock the limit is 23 hours after the opening: begun on Friday at 15:00, the day is
  // forgotten from 14:00 on Saturday, so 07:00 is too early and 14:30 is not.
  const shiftCafe = { ...closedShift().shiftCafe, status: 'opened' as const, start }
  // The Z makes the text be read as UTC, whatever zone the tests run in.
  const moment = Date.parse(`${now.replace(' ', 'T')}Z`)
  expect(isDayForgotten({ ...closedShift(), shiftCafe }, moment)).toBe(isForgotten)
})

it('knows the head of this cafe from that of another', () => {
  const appointment = [{ cafeId: 1, isCeo: true }, { cafeId: 2 }] as never
  useUserStore().setProfile({ id: 3, appointment })
  // An id given as text works too; an appointment without the flag and a cafe without an
  // appointment both give false.
  expect([1, '1', 2, 3].map(isChief)).toEqual([true, true, false, false])
})
