/*
 * Runs linesToPay over two open receipts with a table of selections, and compares the ids of the
 * lines it charges. Ids run on across both receipts, so each expected list fixes the order as
 * well.
 */
import { expect, it } from 'vitest'
import { makeSaleLine } from './records'
import { linesToPay } from './toPay'

const line = (id: number, customerUid: string | null) => ({
  ...makeSaleLine({ id, customerUid }),
  uid: `line ${id}`,
})
const receipts = [
  {
    id: 70,
    customerUid: ['anna', 'boris'],
    lines: [line(1, 'anna'), line(2, 'boris'), line(3, null)],
  },
  { id: 71, customerUid: ['boris'], lines: [line(4, 'boris'), line(5, null)] },
]
const nothing = { selectedCustomers: [], selectedSelling: [] }

it.each([
  ['all', nothing, [1, 2, 3, 4, 5]],
  ['his own on a shared receipt', { ...nothing, selectedCustomers: ['anna'] }, [1]],
  ['nobody’s with a whole receipt', { ...nothing, selectedCustomers: ['boris'] }, [2, 4, 5]],
  [
    'all of guests who share it',
    { ...nothing, selectedCustomers: ['anna', 'boris'] },
    [1, 2, 3, 4, 5],
  ],
  ['one receipt', { ...nothing, selectedReceiptCardId: '71' }, [4, 5]],
  ['chosen lines', { ...nothing, selectedSelling: ['line 2', 'line 5'] }, [2, 5]],
])('a pre-check charges %s', (_name, selected, ids) => {
  expect(linesToPay(receipts, selected).map(({ id }) => id)).toEqual(ids)
})
