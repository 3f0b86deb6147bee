import dayjs from 'dayjs'
import { defineStore } from 'pinia'
import { ref } from 'vue'
import { serverDay } from '@/core/format/utc'
import { HttpFailure } from '@/core/http/exchange'
import { serverNow } from '@/core/http/serverClock'
import { getDetail, send, type SalaryDeed, type SalaryPlace } from './service'

interface Sent {
  deed: SalaryDeed
  at: number
  /** What the history held before. */
  known: number[]
}

const keyOf = ({ cafeId, userId }: SalaryPlace) => `${cafeId}/${userId}`

/** The history since a moment, whatever zone the server counts its days in. */
async function historySince({ cafeId, userId }: SalaryPlace, moment: number) {
  const from = dayjs.utc(moment).subtract(1, 'day').format(serverDay)
  const to = dayjs.utc(serverNow()).add(1, 'day').format(serverDay)
  return (await getDetail({ cafeId, userId, from, to })).salaryHistory ?? []
}

/**
 * Books each operation once, however many presses it takes. A request without an answer may have
 * been booked: before anything more is sent for that person, the history tells. What is unanswered
 * stays on the device, so that a reload of the page forgets nothing.
 */
export const useSalaryBooking = defineStore(
  'salaryBooking',
  () => {
    const unanswered = ref<Record<string, Sent>>({})

    const forget = (place: SalaryPlace) => void delete unanswered.value[keyOf(place)]

    /** What was sent before without an answer and has been booked all the same; told once. */
    async function findBooked(place: SalaryPlace): Promise<SalaryDeed | undefined> {
      const sent = unanswered.value[keyOf(place)]
      if (!sent) return undefined
      const { deed, known, at } = sent
      const isBooked = (await historySince(place, at)).some(
        ({ id = 0, type, amount }) =>
          !known.includes(id) && type === deed.type && Math.abs(Number(amount)) === deed.amount,
      )
      if (!isBooked) return undefined
      forget(place)
      return deed
    }

    /** Resolves with what is booked now: after a loss it may be what was sent before. */
    async function book(deed: SalaryDeed): Promise<SalaryDeed> {
      const earlier = await findBooked(deed)
      if (earlier) return earlier
      const at = serverNow()
      const known = (await historySince(deed, at)).map(({ id = 0 }) => id)
      unanswered.value[keyOf(deed)] = { deed, at, known }
      try {
        await send(deed)
        forget(deed)
        return deed
      } catch (failure) {
        // A gateway's failure says nothing about the server behind it.
        if (failure instanceof HttpFailure && Number(failure.status) < 500) forget(deed)
        throw failure
      }
    }

    return { unanswered, findBooked, book }
  },
  { scope: 'user', persist: true },
)
