import { apiPath } from '@/core/http/apiPath'
import { http } from '@/core/http/http'
import { useMessages } from '@/core/i18n/messages'
import type { Catalogue } from '@/core/i18n/translator'
import { makeOnce, seenBy } from '@/core/once'
import { sameValue } from '@/core/values'
import { readShift, type TerminalShift, type TerminalSnapshot } from '@/domain/terminal/snapshot'

/** The shifts as they stand, asked for without a progress bar or a notice. */
export async function getShift(cafeId: number): Promise<TerminalShift> {
  const { shift } = await http.get<Pick<TerminalSnapshot, 'shift'>>(
    apiPath`/api/cafe/${cafeId}/terminal`,
    { counted: false, silent: true },
  )
  return readShift(shift)
}

const texts = { shift: ['Смена', 'Shift'] } satisfies Catalogue

/** Whoever has opened or closed a shift: how it stands tells whether that is done. */
const shiftDeed = (
  deed: 'cafe/open' | 'cafe/close' | 'user/open' | 'user/close',
  isDone: (shift: TerminalShift, id: number) => boolean,
  details: object = {},
) =>
  makeOnce(
    deed,
    (cafeId: number, id: number) =>
      http.post(`${apiPath`/api/cafe/${cafeId}/shift`}/${deed}`, { id, ...details }),
    {
      ...seenBy(
        async (cafeId: number, id: number) => isDone(await getShift(cafeId), id),
        () => useMessages(texts).t('shift'),
      ),
      place: (cafeId, id) => `${cafeId}/${id}`,
    },
  )

const isOpen = ({ shiftCafe }: TerminalShift) => shiftCafe.status === 'opened'

export const openCafeShift = shiftDeed('cafe/open', isOpen, {
  // The server's form; the terminal names no cashier and never reopens a closed shift.
  cashierName: '',
  cashierInn: 0,
  reopen: false,
})

export const closeCafeShift = shiftDeed(
  'cafe/close',
  (shift, id) => !isOpen(shift) || !sameValue(shift.shiftCafe.id, id),
)

const isWorking = ({ shiftUser }: TerminalShift, id: number) =>
  shiftUser.some((one) => sameValue(one.id, id) && one.openShift && !one.closeShift)

/**
 * `id` is that of the employee's record in the cafe's shift. Who has worked in an earlier one gets a
 * new record, and the old one isn't listed any more.
 */
export const openUserShift = shiftDeed(
  'user/open',
  (shift, id) => isWorking(shift, id) || !shift.shiftUser.some((one) => sameValue(one.id, id)),
)

export const closeUserShift = shiftDeed('user/close', (shift, id) => !isWorking(shift, id))
