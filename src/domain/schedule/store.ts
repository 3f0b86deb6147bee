import { defineStore } from 'pinia'
import { ref, shallowRef } from 'vue'
import type { Period } from '@/core/router/periodFromQuery'
import { sameValue } from '@/core/values'
import { scheduleFrom, type Schedule, type ScheduleShift } from './records'
import * as service from './service'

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

    /**
     * A new shift shows with the next load, which brings its id. Resolves with whether its day was
     * still free.
     */
    async function updateSchedule(cafeId: number, shift: ScheduleShift): Promise<boolean> {
      if (!shift.scheduleId) return (await service.addShift(cafeId, shift)) ?? true
      await service.updateSchedule(cafeId, shift)
      replaceShift(shift.scheduleId, shift)
      return true
    }

    async function deleteSchedule(cafeId: number, { userId, scheduleId }: ScheduleShift) {
      const none = { startShift: '', endShift: '', departmentId: null }
      await service.deleteSchedule(cafeId, { userId, scheduleId, ...none })
      replaceShift(scheduleId)
    }

    return { schedule, period, getSchedule, updateSchedule, deleteSchedule }
  },
  { scope: 'cafe', keep: ['period'] },
)
