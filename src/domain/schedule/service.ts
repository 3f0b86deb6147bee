import dayjs from 'dayjs'
import { apiPath } from '@/core/http/apiPath'
import { momentOf, serverDay, utcToLocal } from '@/core/format/utc'
import { http, unreported } from '@/core/http/http'
import { useMessages } from '@/core/i18n/messages'
import type { Catalogue } from '@/core/i18n/translator'
import { holds, isEqual } from '@/core/mergeChanges'
import { gone, makeOnce } from '@/core/once'
import type { Period } from '@/core/router/periodFromQuery'
import type { ScheduleAnswer, ScheduleShift } from './records'
import { conflictOf, dayOf } from './shifts'

const texts = {
  shift: ['смена {start} - {end}', 'shift {start} - {end}'],
} satisfies Catalogue

/**
 * The plan of these days, and of some around them: the server's may begin and end elsewhere than the
 * cafe's, and the last one be over as it begins.
 */
export const getSchedule = (cafeId: number, { from, to }: Period) =>
  http.ask<ScheduleAnswer>(apiPath`/api/cafe/${cafeId}/schedule`, {
    from: dayjs.utc(from).subtract(1, 'day').format('DD.MM.YYYY'),
    to: dayjs.utc(to).add(2, 'day').format('DD.MM.YYYY'),
  })

async function planAround(cafeId: number, { startShift }: ScheduleShift) {
  const day = dayjs.utc(momentOf(startShift)).format(serverDay)
  const { schedule } = await getSchedule(cafeId, { from: day, to: day })
  return schedule ?? []
}

const timesOf = ({ startShift, endShift }: ScheduleShift) => [startShift, endShift].map(momentOf)

/**
 * Plans a new shift; it has an id with the next load. Resolves with false when another one is in
 * its way, which somebody else may have planned meanwhile.
 */
export const addShift = makeOnce(
  'shift',
  async (cafeId: number, shift: ScheduleShift): Promise<boolean> => {
    const plan = await planAround(cafeId, shift)
    if (conflictOf(shift, plan)) return false
    await unreported(() => http.post(apiPath`/api/cafe/${cafeId}/schedule/update`, shift))
    return true
  },
  {
    rows: planAround,
    mark: ({ scheduleId }) => scheduleId,
    isLike: (row, _, shift) =>
      holds(row, { userId: shift.userId, departmentId: shift.departmentId }) &&
      isEqual(timesOf(row), timesOf(shift)),
    called: (_, { startShift, endShift }) =>
      useMessages(texts).t('shift', {
        start: utcToLocal(startShift, 'DD.MM, HH:mm'),
        end: utcToLocal(endShift, 'HH:mm'),
      }),
    // Somebody has one shift a day: whatever is typed next for that day is meant in its place.
    place: (cafeId, shift) => [cafeId, shift.userId, dayOf(shift)].join('/'),
    answer: () => true,
  },
)

/** A shift that is planned already. */
export const updateSchedule = (cafeId: number, shift: ScheduleShift) =>
  http.change(apiPath`/api/cafe/${cafeId}/schedule/update`, shift)

export const deleteSchedule = gone((cafeId: number, shift: ScheduleShift) =>
  http.post(apiPath`/api/cafe/${cafeId}/schedule/delete`, shift),
)
