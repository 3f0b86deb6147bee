/*
 * Checks how raw cohort answers become campaigns with sums and column titles, and how typed
 * numbers are read.
 */
import { expect, test } from 'vitest'
import { campaignsOf, columnsHeaders, getAmountByIndex, wholeNumber } from './records'

const source = (id: number) => ({
  id,
  name: `№ ${id}`,
  date_start: '2027-01-01',
  duration: 1,
  budget: 0,
  description: '',
})

// Campaign 7 gets 99.5 + 50 + 0 = 149.5 from its first list; the second is passed over because the
// first has dates. The sums for 99 belong to no campaign and are dropped.
test('each campaign gets its own sums, once, and counts what has no date', () => {
  const campaigns = campaignsOf({
    conversion_of_sources: [source(12), source(3), source(7)],
    cohort_stats: [
      {
        conversion_id: 7,
        cohort: [{ date: '01.2027', sum: 99.5 }, { sum: 50 }, { date: '02.2027', sum: 0 }],
      },
      { conversion_id: 7, cohort: [{ date: '03.2027', sum: 1000 }] },
      { conversion_id: 99, cohort: [{ date: '01.2027', sum: 5 }] },
    ],
  })
  expect(campaigns.map(({ id, totalAmount }) => [id, totalAmount])).toEqual([
    [3, 0],
    [7, 149.5],
    [12, 0],
  ])
  const dates = ['01.2027', '02.2027', '03.2027']
  // Index 1 is campaign 7, as the result is sorted by id. 99.5 rounds to 100, and a date without a
  // sum gives 0.
  expect(dates.map((date) => getAmountByIndex(campaigns[1]!, date))).toEqual([100, 0, 0])
})

test('the campaign with most months gives the last six of them as columns', () => {
  const months = (first: number, count: number) =>
    Array.from({ length: count }, (_, index) => ({ date: String(first + index), sum: 1 }))
  const campaigns = campaignsOf({
    conversion_of_sources: [source(1), source(2), source(3)],
    cohort_stats: [
      { conversion_id: 1, cohort: months(1, 2) },
      { conversion_id: 2, cohort: months(11, 8) },
      { conversion_id: 3, cohort: months(21, 8) },
    ],
  })
  // Campaigns 2 and 3 both have eight dates; the earlier one wins a tie, and of its 11 to 18 the
  // last six remain.
  expect(columnsHeaders(campaigns)).toEqual(['13', '14', '15', '16', '17', '18'])
  expect(columnsHeaders([])).toEqual([])
})

// Reading stops at the first character that is neither digit nor blank, and a no-break space
// counts as a blank.
test.each([
  ['15 000', 15_000],
  ['15\u00a0000 ₽', 15_000],
  ['3 месяца', 3],
  ['15000.50', 15_000],
  ['1,5', 1],
  [' -7', -7],
  ['около 5', 0],
  ['', 0],
])('"%s" is read as %d', (text, number) => expect(wholeNumber(text)).toBe(number))
