import dayjs from 'dayjs'
import { defineStore } from 'pinia'
import { ref, shallowRef } from 'vue'
import { momentOf, serverDay, utcToLocal } from '@/core/format/utc'
import { HttpFailure } from '@/core/http/exchange'
import type { Period } from '@/core/router/periodFromQuery'
import { sameValue } from '@/core/values'
import { scheduleFrom, type Schedule, type ScheduleShift } from './records'
import * as service from './service'

const statusOf = (failure: unknown) => (failure instanceof HttpFailure && failure.status) || 0
/** The plan no longer holds the shift. */
const isGone = (failure: unknown) => statusOf(failure) === 404
/** Without an answer, or with a gateway's, the change may have been booked. */
const isUnsure = (failure: unknown) => !statusOf(failure) || statusOf(failure) >= 500
/** What is shown may no longer be what the server holds. */
export const isOutdatedBy = (failure: unknown) => isGone(failure) || isUnsure(failure)

const dayOf = ({ startShift }: ScheduleShift) => utcToLocal(startShift, serverDay)

/** A shift as the plan holds it, by its person and times. */
async function findPlanned(cafeId: number, shift: ScheduleShift) {
  // The days around it, whatever zone the server counts them in.
  const start = dayjs.utc(momentOf(shift.startShift))
  const { schedule } = await service.getSchedule(cafeId, {
    from: start.subtract(1, 'day').format(serverDay),
    to: start.add(1, 'day').format(serverDay),
  })
  return schedule.find(
    ({ userId, startShift, endShift }) =>
      sameValue(userId, shift.userId) &&
      momentOf(startShift) === momentOf(shift.startShift) &&
      momentOf(endShift) === momentOf(shift.endShift),
  )
}

/** Who works when in the open cafe. */
export const useScheduleStore = defineStore(
  'cafeSchedule',
  () => {
    /** Shown again on the next visit, until the new answer comes. */
    const schedule = shallowRef<Schedule | null>(null)
    /** The period that was chosen; until then a month from today counts. */
    const period = ref<Period | null>(null)

    const getSchedule = async (cafeId: number, period: Period) =>
      scheduleFrom(await service.getSchedule(cafeId, period), period)

    function replaceShift(id: number, ...by: ScheduleShift[]) {
      if (!schedule.value) return
      const shifts = schedule.value.shifts.flatMap((one) =>
        sameValue(one.scheduleId, id) ? by : one,
      )
      schedule.value = { ...schedule.value, shifts }
    }

    /** A new shift that went out without an answer; it has an id once it was found in the plan. */
    const unanswered = shallowRef<ScheduleShift | null>(null)

    /** One that was booked all the same takes what is typed now, so that no second one joins it. */
    async function addShift(cafeId: number, shift: ScheduleShift) {
      let earlier = unanswered.value
      if (earlier?.userId !== shift.userId || dayOf(earlier) !== dayOf(shift)) earlier = null
      if (earlier?.scheduleId === 0) earlier = (await findPlanned(cafeId, earlier)) ?? null
      const { startShift, endShift, departmentId } = shift
      const sent = earlier ? { ...earlier, startShift, endShift, departmentId } : shift
      try {
        await service.updateSchedule(cafeId, sent)
        unanswered.value = null
      } catch (failure) {
        unanswered.value = isUnsure(failure) ? sent : earlier
        throw failure
      }
    }

    /** A new shift shows with the next load, which brings its id. */
    async function updateSchedule(cafeId: number, shift: ScheduleShift) {
      if (!shift.scheduleId) return addShift(cafeId, shift)
      await service.updateSchedule(cafeId, shift)
      replaceShift(shift.scheduleId, shift)
    }

    async function deleteSchedule(cafeId: number, { userId, scheduleId }: ScheduleShift) {
      const none = { startShift: '', endShift: '', departmentId: null }
      try {
        await service.deleteSchedule(cafeId, { userId, scheduleId, ...none })
      } catch (failure) {
        // Somebody else has removed it, or this did, and its answer was lost.
        if (!isGone(failure)) throw failure
      }
      replaceShift(scheduleId)
    }

    return { schedule, period, unanswered, getSchedule, updateSchedule, deleteSchedule }
  },
  { scope: 'cafe', keep: ['period'] },
)
