import { expect, it } from 'vitest'
import { useUserStore } from '@/core/session/user'
import { hasOwnShift, isChief } from './access'
import { closedShift } from './snapshot'

const shift = (userId: number, openShift: string | null, closeShift: string | null) => ({
  id: 1,
  userId,
  fio: '',
  openShift,
  closeShift,
})

it.each([
  ['no record', [], false],
  ['a planned shift', [shift(3, null, null)], false],
  ['an open one', [shift(3, '2026-05-20 06:00:00', null)], true],
  ['yesterday’s', [shift(3, '2026-05-19 18:00:00', null)], false],
  ['one from before a closing by mistake', [shift(3, '2026-05-20 04:00:00', null)], true],
  ['a closed one', [shift(3, '2026-05-20 06:00:00', '2026-05-20 09:00:00')], false],
  ['only another’s', [shift(4, '2026-05-20 06:00:00', null)], false],
])('with %s the own shift is open: %s', (_name, shiftUser, isOpen) => {
  useUserStore().setProfile({ id: 3 })
  const shiftCafe = { ...closedShift().shiftCafe, start: '2026-05-20 06:00:00' }
  expect(hasOwnShift({ ...closedShift(), shiftCafe, shiftUser })).toBe(isOpen)
})

it('knows the head of this cafe from that of another', () => {
  const appointment = [{ cafeId: 1, isCeo: true }, { cafeId: 2 }] as never
  useUserStore().setProfile({ id: 3, appointment })
  expect([1, '1', 2, 3].map(isChief)).toEqual([true, true, false, false])
})
