/*
 * Checks how two people's choices of legal entities are merged, and that merging the result once
 * more changes nothing.
 */
import { expect, test } from 'vitest'
import type { Clash } from '@/core/mergeChanges'
import { mergeMainData } from './mergeMainData'
import type { MainData } from './records'

const data = (...legalEntityId: number[]) => ({ legalEntityId, cafeName: 'Лаунж' }) as MainData

// Columns: loaded, edited, fresh, merged, number of clashes. In the first case 1 became 3 here and
// 2 elsewhere: 3 takes the place of 2, and one clash is noted.
test.each([
  ['one place, two choices', [1], [3], [2], [3], 1],
  ['one place, the same choice', [1], [3], [3], [3], 0],
  ['two places', [1, 2], [3, 2], [1, 4], [3, 4], 0],
  ['a place of each one’s own', [1], [1, 3], [1, 2], [1, 2, 3], 0],
  ['a choice beside an added one', [1], [3], [1, 2], [3, 2], 0],
  ['a place that has gone meanwhile', [1, 2], [1, 3], [1], [1, 3], 0],
  ['the answer has an order of its own', [3, 2], [3, 2], [2, 3], [2, 3], 0],
])('%s', (_, loaded, edited, fresh, merged, clashCount) => {
  const clashes: Clash[] = []
  const result = mergeMainData(data(...loaded), data(...edited), data(...fresh), clashes)
  expect([result.legalEntityId, clashes.length]).toEqual([merged, clashCount])
  // What was typed elsewhere is laid over as ever, and the next press sends mine.
  const next = mergeMainData(data(...fresh), result, data(...fresh), [])
  expect(next.legalEntityId).toEqual(merged)
})
