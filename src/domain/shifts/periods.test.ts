/*
 * Checks that four lists return exactly what falls on the two days of a period as the display zone
 * counts them. The stubbed fetch plays the server: it reads the asked bounds as UTC and returns
 * the rows of the shared `entries` that lie between them. Each case refills `entries` per zone,
 * then runs a list through its real service code, so both the bounds it sends and any trimming it
 * does afterwards are covered. The zone is global state, hence its reset after each test.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { setDisplayZone } from '@/core/format/zone'
import { getOddsByPeriod } from '@/domain/cashflow/service'
import { getList } from '@/domain/goods/service'
import { rowsOf } from '@/domain/schedule/grid'
import { useScheduleStore } from '@/domain/schedule/store'
import { shiftsInfo } from './shiftList'

/** What a server answers that compares times to the letter: a bare day is the moment it begins. */
const entries: { at: string }[] = []
/**
 * Accepts both notations as UTC: "03.02.2027 00:00:00" becomes "2027-02-03T00:00:00Z", and an
 * ISO-ordered text only gains its T and Z.
 */
const momentOf = (text: string) =>
  new Date(`${text.replace(/(\d\d)\.(\d\d)\.(\d{4})/, '$3-$2-$1').replace(' ', 'T')}Z`).valueOf()

vi.stubGlobal('fetch', async (url: string, { body }: RequestInit) => {
  const period = JSON.parse(String(body)) as Record<string, string>
  // A bare day has 10 characters and gets midnight, so an end of "04.02.2027" would drop that day
  // from its first second on.
  const [from, to] = [period.from ?? period.dateFrom!, period.to ?? period.dateTo!].map((text) =>
    momentOf(text.length > 10 ? text : `${text} 00:00:00`),
  )
  // Both bounds are inclusive. One time fills every field, so each list finds it under the name it
  // reads.
  const rows = entries
    .filter(({ at }) => momentOf(at) >= from! && momentOf(at) <= to!)
    .map(({ at }) => ({ changeOpen: at, createdAt: at, startShift: at, endShift: at, userId: 1 }))
  if (url.endsWith('/statistics')) return Response.json(rows)
  const plan = { schedule: rows, cafeUsers: [{ id: 1 }], department: [] }
  return Response.json({ history: rows, income: { category: rows }, ...plan })
})

beforeEach(() => void vi.useFakeTimers())
afterEach(() => {
  vi.useRealTimers()
  setDisplayZone('Europe/Moscow')
})

const lists = {
  shifts: async (period: { from: string; to: string }) =>
    (await shiftsInfo(1, period)).map(({ changeOpen }) => changeOpen),
  report: async (period: { from: string; to: string }) =>
    ((await getOddsByPeriod(1, period)).income!.category as unknown as { createdAt: string }[]).map(
      ({ createdAt }) => createdAt,
    ),
  journal: async ({ from, to }: { from: string; to: string }) =>
    (await getList(1, from, to)).map(({ createdAt }) => createdAt),
  schedule: async (period: { from: string; to: string }) =>
    rowsOf(await useScheduleStore().getSchedule(1, period)).flatMap(({ shifts }) =>
      [...shifts.values()].flat().map(({ shift }) => shift.startShift),
    ),
}

test.each(Object.entries(lists))(
  'the %s holds both days of a period whole, in every zone',
  async (_, list) => {
    for (const [zone, offset] of [
      ['Europe/Moscow', 3],
      ['Asia/Vladivostok', 10],
      ['America/New_York', -5],
    ] as const) {
      setDisplayZone(zone)
      // `Date.UTC` carries hours over: midnight of 3 February in Moscow is hour -3, thus
      // "2027-02-02 21:00:00".
      const at = (day: number, clock: number) =>
        new Date(Date.UTC(2027, 1, day, clock - offset))
          .toISOString()
          .slice(0, 19)
          .replace('T', ' ')
      const inside = [at(3, 0), at(3, 12), at(4, 1), at(4, 23)]
      // `at(5, 0)` is the first moment after the period and must stay out.
      const all = [at(2, 1), at(2, 23), ...inside, at(5, 0), at(5, 23)]
      // Refilled in place, because the stub reads this very array.
      entries.splice(0, Infinity, ...all.map((time) => ({ at: time })))
      expect(await list({ from: '2027-02-03', to: '2027-02-04' })).toEqual(inside)
    }
  },
)

test('all shifts are asked for by days as well, up to now', async () => {
  // In Moscow it is already 01:00 on 5 February, and the later entry opened there at 00:30. An end
  // at the close of 4 February would lose it.
  vi.setSystemTime(Date.UTC(2027, 1, 4, 22))
  entries.splice(0, Infinity, { at: '2020-01-01 10:00:00' }, { at: '2027-02-04 21:30:00' })
  expect(await lists.shifts({ from: '', to: '' })).toHaveLength(2)
})
