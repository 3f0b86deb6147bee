/*
 * Checks how a server's answer becomes a plan, how the plan is laid out in days, rows and bars,
 * how new and moved shifts get their times, and how the store writes them. The layout tests pass a
 * small made-up answer through `scheduleFrom` and then `rowsOf`; the store tests replace `fetch`
 * with a stub that plays the server. The display zone is shared state: it is Moscow, three hours
 * ahead of UTC, unless a test sets another, so expected clock times differ from the stored ones.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { displayZone } from '@/core/format/zone'
import { DoneBefore } from '@/core/once'
import type { WorkDay } from '@/domain/cafe/records'
import { belongsTo, daysOf, monthFromToday, openingHours, placeBars, rowsOf } from './grid'
import { scheduleFrom, type ScheduleAnswer, type ScheduleShift } from './records'
import { hindranceTo, movedTo, newShift } from './shifts'
import { useScheduleStore } from './store'

/**
 * Read while the module loads, before the first `beforeEach` overwrites it, so that `afterEach`
 * can put the real value back.
 */
const zone = displayZone.value
beforeEach(() => void (displayZone.value = 'Europe/Moscow'))
afterEach(() => {
  displayZone.value = zone
  vi.unstubAllGlobals()
  vi.useRealTimers()
})

/**
 * `rest` is spread last and so overrides the defaults. A list in which shifts must be told apart
 * has to pass its own `scheduleId`, as they are all 1 otherwise.
 */
const shift = (startShift: string, endShift: string, rest = {}): ScheduleShift => ({
  scheduleId: 1,
  userId: 1,
  departmentId: 7,
  startShift,
  endShift,
  ...rest,
})

const person = { firstName: '', lastName: '', groupName: '', initials: '', avatar: '' }
/**
 * Person 1 is in two departments and person 2 in none, while department 9 comes without
 * `employees`: these are the cases that `scheduleFrom` has to even out.
 */
const answer = (schedule: ScheduleShift[]): ScheduleAnswer => ({
  department: [
    { id: 7, name: 'Бар', employees: [{ userId: 1 }] },
    { id: 8, name: 'Кухня', employees: [{ userId: 1 }] },
    { id: 9, name: 'Склад' },
  ],
  cafeUsers: [1, 2].map((id) => ({ ...person, id, productionAreaId: 0 })),
  schedule,
})
const march = { from: '2027-03-01', to: '2027-03-31' }
/**
 * The period stays March whatever the shifts' dates are, so a test can put shifts outside it on
 * purpose.
 */
const planOf = (...schedule: ScheduleShift[]) => scheduleFrom(answer(schedule), march)

test('a shift stands and counts under the day on which it begins in the cafe', () => {
  const plan = planOf(
    // 01:00 to 09:00 of the 25th in Moscow
    shift('2027-03-24 22:00:00', '2027-03-25 06:00:00'),
    // Round the clock, as older clients have stored it
    shift('2027-03-25 20:00:00', '2027-03-25 20:00:00', { scheduleId: 2 }),
    // The first of April there
    shift('2027-03-31 21:30:00', '2027-04-01 05:00:00', { scheduleId: 3 }),
  )
  // Rows keep the order of `cafeUsers`, so the first one is person 1, to whom the shifts belong by
  // default.
  const [row] = rowsOf(plan)
  expect([...row!.shifts].map(([date, list]) => [date, list.map((one) => one.from)])).toEqual([
    ['2027-03-25', ['01:00', '23:00']],
  ])
  // Equal ends count as 24 hours, not as none. The shift that begins at 00:30 on 1 April is past
  // the period and adds nothing to the sum.
  expect(row!.secondsInPeriod).toBe((8 + 24) * 3600)
})

test('a plan shows the shifts of its first and its last day', () => {
  const days = ['2027-02-28', march.from, march.to, '2027-04-01']
  // 07:00 UTC is 10:00 in Moscow, so the date is the same by both clocks and only the period's
  // bounds decide what is dropped.
  const [row] = rowsOf(planOf(...days.map((day) => shift(`${day} 07:00:00`, `${day} 15:00:00`))))
  expect([...row!.shifts.keys()]).toEqual([march.from, march.to])
})

test('whoever is in no department follows in an area of his own', () => {
  const { productionArea } = planOf()
  expect(productionArea.map(({ id, employees }) => [id, employees])).toEqual([
    [7, [{ userId: 1 }]],
    [8, [{ userId: 1 }]],
    [9, []],
    [null, [{ userId: 2 }]],
  ])
})

test('a shift belongs to the row of its department, or to each once its person has left that', () => {
  const plan = planOf()
  const [row] = rowsOf(plan)
  // The results follow the order of the areas: 7, 8, 9, and the one without an id, which accepts
  // any shift. The row's person is in 7 and 8 only, so a shift of 9 or of no department finds no
  // home among his own and shows everywhere.
  const isIn = (departmentId: number | null) =>
    plan.productionArea.map((area) => belongsTo(shift('', '', { departmentId }), area, row!))
  expect(isIn(7)).toEqual([true, false, false, true])
  expect(isIn(9)).toEqual([true, true, true, true])
  expect(isIn(null)).toEqual([true, true, true, true])
})

test('days hold both ends of the period and the hours of their weekday', () => {
  // All seven names are alike, so a day can be found by its place only; the last entry is Sunday,
  // which 7 March 2027 is. The hours are UTC: 05:00 to 02:00 becomes 08:00 to 05:00 of the next
  // morning.
  const week = Array.from({ length: 7 }, (_, day) => ({
    dayWeek: 'any language',
    open: day === 6 ? '00:00' : '05:00',
    close: day === 6 ? '00:00' : '02:00',
    isRestDay: day === 6 ? 1 : 0,
  })) as WorkDay[]
  expect(daysOf({ from: '2027-03-06', to: '2027-03-07' }, week)).toMatchObject([
    { date: '2027-03-06', open: '08:00', close: '05:00', isRestDay: false },
    { date: '2027-03-07', isRestDay: true },
  ])
  // A reversed period gives -1 + 1 = 0 days, hence an empty list and no error.
  expect(daysOf({ from: '2027-03-07', to: '2027-03-06' }, week)).toEqual([])

  // Already the fifth in Moscow.
  vi.useFakeTimers({ now: Date.UTC(2027, 2, 4, 22) })
  expect(monthFromToday()).toEqual({ from: '2027-03-05', to: '2027-04-05' })
})

// Each case holds opening, closing, shifts as start and hours, bars as minutes before and length,
// and the minutes left over. In the first, 10:00 is 120 minutes after 08:00, and 720 - 120 - 240
// leaves 360. In the second, the bar ends at 540 of 480 minutes, and the rest stops at 0 instead
// of going negative. Equal opening and closing count as no hours, so the bar's length is a share
// of 1 and not minutes.
test.each([
  ['08:00', '20:00', [['10:00', 4]], [[120, 240]], 360],
  ['18:00', '02:00', [['23:00', 4]], [[300, 240]], 0],
  // Before the opening: at the top.
  ['18:00', '05:00', [['01:00', 4]], [[0, 240]], 420],
  [
    '08:00',
    '20:00',
    [
      ['08:00', 2],
      ['18:00', 9],
    ],
    [
      [0, 120],
      [480, 540],
    ],
    0,
  ],
  ['00:00', '00:00', [['10:00', 4]], [[0, 1]], 0],
] as const)(
  'within %s to %s bars lie where their hours are',
  (open, close, shifts, bars, after) => {
    const planned = shifts.map(([from, hours]) => ({
      shift: shift('', ''),
      from,
      to: '',
      seconds: hours * 3600,
    }))
    const day = { date: '', open, close, isRestDay: false }
    expect(placeBars(openingHours([day]), planned)).toEqual({
      bars: bars.map(([before, length]) => ({ before, length })),
      after,
    })
  },
)

test('days with other hours share one height', () => {
  const day = (open: string, close: string, isRestDay = false) => ({
    date: '',
    open,
    close,
    isRestDay,
  })
  const days = [day('12:00', '02:00'), day('10:00', '22:00'), day('06:00', '23:00', true)]
  // The earliest opening is 10:00, minute 600; the latest closing is 02:00 of the next day, minute
  // 1560, which leaves 960. The rest day would have moved the opening to 360 if it counted.
  expect(openingHours(days)).toEqual({ opening: 600, hours: 960 })
})

// An end that is not later than the start falls on the next day, so 10:00 to 10:00 lasts 24 hours.
// The date is the cafe's: 01:00 on the 25th is stored as 22:00 UTC of the 24th.
test.each([
  ['22:00', '06:00', '2027-03-25 19:00:00', '2027-03-26 03:00:00'],
  ['01:00', '09:00', '2027-03-24 22:00:00', '2027-03-25 06:00:00'],
  ['10:00', '10:00', '2027-03-25 07:00:00', '2027-03-26 07:00:00'],
])('a new shift from %s to %s is the one of that day in the cafe', (from, to, start, end) => {
  const form = { date: '2027-03-25', from, to, userId: 1, departmentId: null }
  expect(newShift(form)).toMatchObject({ startShift: start, endShift: end, departmentId: null })
})

test('a moved shift keeps its times by the cafe’s clocks, over a clock change and midnight', () => {
  displayZone.value = 'America/New_York'
  // 20:00 to 04:00; clocks go forward on 14 March.
  const moved = movedTo(shift('2027-03-11 01:00:00', '2027-03-11 09:00:00'), '2027-03-15')
  // New York is five hours behind UTC before the change and four after it. The start at 20:00 is
  // therefore 01:00 UTC at first and 00:00 UTC once moved, and the shift still lasts eight hours.
  expect(moved).toMatchObject({ startShift: '2027-03-16 00:00', endShift: '2027-03-16 08:00' })
  // Older clients have stored a whole day with equal ends, which the server refuses.
  expect(movedTo(shift('2027-03-02 15:00', '2027-03-02 15:00'), '2027-03-03')).toMatchObject({
    startShift: '2027-03-03 15:00',
    endShift: '2027-03-04 15:00',
  })
})

test('the plan changes with the server’s answer only', async () => {
  const store = useScheduleStore()
  const planned = shift('2027-03-02 07:00:00', '2027-03-02 15:00:00')
  store.schedule = planOf(planned)
  // Reads the store afresh at each call, so it also sees a plan or a list that has been replaced.
  const starts = () => store.schedule!.shifts.map(({ startShift }) => startShift)

  vi.stubGlobal('fetch', async () => new Response('{"error":{"message":"Нет"}}', { status: 409 }))
  await expect(store.updateSchedule(1, movedTo(planned, '2027-03-05'))).rejects.toThrow('Нет')
  await expect(store.deleteSchedule(1, planned)).rejects.toThrow('Нет')
  expect(starts()).toEqual(['2027-03-02 07:00:00'])

  vi.stubGlobal('fetch', async () => new Response('{}'))
  await store.updateSchedule(1, movedTo(planned, '2027-03-05'))
  // The stub's answer names no shift: the new start, without seconds as `movedTo` writes it, comes
  // from what was sent.
  expect(starts()).toEqual(['2027-03-05 07:00'])
  // `planned` still has its old times, yet the moved shift goes.
  await store.deleteSchedule(1, planned)
  expect(starts()).toEqual([])
})

test('a new shift whose answer was lost is planned once, and takes what is typed next', async () => {
  const store = useScheduleStore()
  let plan: ScheduleShift[] = []
  let isLineDown = false
  vi.useFakeTimers()
  // A write is stored first and then fails, as if only its answer had been lost. From then on all
  // requests fail, reads too, until `press` brings the line back. A shift sent with id 0 gets its
  // place in the list as its id.
  vi.stubGlobal('fetch', async (url: string, { body }: RequestInit) => {
    if (isLineDown) throw new TypeError('Failed to fetch')
    if (!url.endsWith('/update')) return new Response(JSON.stringify(answer(plan)))
    const sent = JSON.parse(String(body)) as ScheduleShift
    plan = [...plan.filter((one) => one.scheduleId !== sent.scheduleId), sent]
    plan = plan.map((one, index) => ({ ...one, scheduleId: one.scheduleId || index + 1 }))
    isLineDown = true
    throw new TypeError('Failed to fetch')
  })
  async function press(shift: ScheduleShift) {
    // The failure is caught before the timers run, so it is handled whenever it comes, and `press`
    // returns it like a result. The fake timers let waits pass at once.
    const outcome = store.updateSchedule(1, shift).catch((failure: unknown) => failure)
    await vi.runAllTimersAsync()
    isLineDown = false
    return outcome
  }
  const form = { date: '2027-03-25', from: '22:00', to: '06:00', userId: 1, departmentId: 7 }
  expect(await press(newShift(form))).toMatchObject({ message: 'Нет соединения' })
  const found = await press(newShift({ ...form, to: '05:00' }))
  expect(found).toBeInstanceOf(DoneBefore)
  // 03:00 UTC is 06:00 in Moscow: the row found is the one stored by the first press, not the
  // 05:00 typed into the second.
  expect(found).toMatchObject({ row: { scheduleId: 1, endShift: '2027-03-26 03:00:00' } })
  expect(plan).toHaveLength(1)
  // Another day is another shift.
  await press(newShift({ ...form, date: '2027-03-26' }))
  expect(plan).toHaveLength(2)
})

test('a day that somebody else has planned meanwhile gets no second shift', async () => {
  const form = { date: '2027-03-25', from: '22:00', to: '06:00', userId: 1, departmentId: 7 }
  const sent: string[] = []
  // The stub's plan never changes: person 1 works from 22:00 on the 25th to 06:00 on the 26th,
  // under an id of its own. Only writes are collected, so an empty `sent` proves that a refusal
  // came before anything was posted.
  vi.stubGlobal('fetch', async (url: string) => {
    if (url.endsWith('/update')) sent.push(url)
    return new Response(JSON.stringify(answer([{ ...newShift(form), scheduleId: 5 }])))
  })
  const store = useScheduleStore()
  expect(await store.updateSchedule(1, newShift({ ...form, from: '10:00' }))).toBe(false)
  // The night before lasts until six.
  const morning = { ...form, date: '2027-03-26', from: '05:00', to: '09:00' }
  expect(await store.updateSchedule(1, newShift(morning))).toBe(false)
  expect(sent).toEqual([])
  // The following night begins after the stored shift has ended, and person 2 is free at the same
  // hours: both are sent.
  expect(await store.updateSchedule(1, newShift({ ...form, date: '2027-03-26' }))).toBe(true)
  expect(await store.updateSchedule(1, newShift({ ...form, userId: 2 }))).toBe(true)
  expect(sent).toHaveLength(2)
})

const [monday, tuesday, friday] = ['2027-03-01', '2027-03-02', '2027-03-05']
test.each([
  ['as it was', [monday], undefined],
  ['there already', [friday], undefined],
  ['moved elsewhere', [tuesday], 'isMoved'],
  ['gone', [], 'isGone'],
  ['left, with another one on the new day', [monday, friday], 'isTaken'],
])('a shift that is dragged from Monday to Friday may be %s', (_name, days, hindrance) => {
  // The first day makes the shift as the user sees it, the others make the plan as it is now.
  // Indexes 0 and 1 both give id 1, the same shift then and now; index 2 gives id 2, a different
  // one. An empty list leaves nothing in `now`.
  const [shown, ...now] = [monday, ...days].map((day, index) =>
    shift(`${day} 07:00:00`, `${day} 15:00:00`, { scheduleId: Math.max(1, index) }),
  )
  expect(hindranceTo(now, shown!, friday!)).toBe(hindrance)
})

test('a shift that somebody else has removed leaves the plan', async () => {
  const store = useScheduleStore()
  const planned = shift('2027-03-02 07:00:00', '2027-03-02 15:00:00')
  store.schedule = planOf(planned)
  vi.stubGlobal('fetch', async () => new Response('{}', { status: 404 }))
  // Unlike the 409 above, a 404 doesn't reject: the shift is gone already, which is what the
  // deletion wanted.
  await store.deleteSchedule(1, planned)
  expect(store.schedule.shifts).toEqual([])
})
