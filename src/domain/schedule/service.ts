import dayjs from 'dayjs'
import { apiPath } from '@/core/http/apiPath'
import { http } from '@/core/http/http'
import type { Period } from '@/core/router/periodFromQuery'
import type { ScheduleAnswer, ScheduleShift } from './records'

/** Days as this endpoint reads them. */
export const formatPeriod = ({ from, to }: Period): Period => ({
  from: dayjs.utc(from).format('DD.MM.YYYY'),
  to: dayjs.utc(to).format('DD.MM.YYYY'),
})

export const getSchedule = (cafeId: number, period: Period) =>
  http.ask<ScheduleAnswer>(apiPath`/api/cafe/${cafeId}/schedule`, formatPeriod(period))

export const updateSchedule = (cafeId: number, shift: ScheduleShift) =>
  http.post(apiPath`/api/cafe/${cafeId}/schedule/update`, shift)

export const deleteSchedule = (cafeId: number, shift: ScheduleShift) =>
  http.post(apiPath`/api/cafe/${cafeId}/schedule/delete`, shift)
