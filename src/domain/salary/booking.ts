/*
 * Gives moneyOnce what it needs for salaries: a key, the sending, and a search of the history for
 * rows like a deed.
 */
import dayjs from 'dayjs'
import { defineStore } from 'pinia'
import { serverDay } from '@/core/format/utc'
import { serverNow } from '@/core/http/serverClock'
import { moneyOnce } from '@/core/moneyOnce'
import { getDetail, send, type SalaryDeed, type SalaryPlace } from './service'

/** The person's history since a moment, whatever zone the server counts its days in. */
async function rowsLike({ cafeId, userId, type, amount }: SalaryDeed, moment: number) {
  // A day is added at both ends: from a moment on 5 March in UTC the search begins with 4 March.
  const from = dayjs.utc(moment).subtract(1, 'day').format(serverDay)
  const to = dayjs.utc(serverNow()).add(1, 'day').format(serverDay)
  const { salaryHistory = [] } = await getDetail({ cafeId, userId, from, to })
  // The sign is dropped, since a payment of 617.25 can stand as -617.25.
  return salaryHistory
    .filter((one) => one.type === type && Math.abs(Number(one.amount)) === amount)
    .map(({ id = 0 }) => id)
}

/** Books each salary operation once. */
export const useSalaryBooking = defineStore(
  'salaryBooking',
  () =>
    moneyOnce<SalaryPlace, SalaryDeed>({
      // Sum and type aren't in the key, so another sum for the same person meets the unanswered
      // one.
      keyOf: ({ cafeId, userId }) => `${cafeId}/${userId}`,
      send,
      rowsLike,
    }),
  { scope: 'user', persist: ['unanswered'] },
)
