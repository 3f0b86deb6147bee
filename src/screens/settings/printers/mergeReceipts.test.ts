/*
 * Checks that receipt headers merge place by place, each case starting from the loaded lines a and
 * b.
 */
import { expect, test } from 'vitest'
import type { Clash } from '@/core/mergeChanges'
import { emptyBillPreview } from '@/domain/cafe/records'
import { mergeReceipts } from './mergeReceipts'

const bill = (...billHeader: string[]) => ({ ...emptyBillPreview(), billHeader })

// In the last case place 0 turns from a to b, place 1 empties and place 2 is new, which gives b,
// added.
test.each([
  ['different lines keep their order', ['a', 'mine'], ['theirs', 'b'], ['theirs', 'mine'], 0],
  ['the same line is printed once', ['mine', 'b'], ['theirs', 'b'], ['mine', 'b'], 1],
  ['a line taken off stays off', ['b'], ['a', 'b', 'added'], ['b', 'added'], 0],
])('%s', (_, edited, fresh, merged, clashCount) => {
  const clashes: Clash[] = []
  const result = mergeReceipts(bill('a', 'b'), bill(...edited), bill(...fresh), clashes)
  expect([result.billHeader, clashes.length]).toEqual([merged, clashCount])
})
