import { HttpFailure } from '@/core/http/exchange'
import { isEqual } from '@/core/mergeChanges'

interface Steps<T, Made> {
  create(record: T): Promise<Made>
  /** What a request without an answer has made after all. */
  find(sent: T): Promise<Made | undefined>
  /** Lays what was typed since then over it. */
  change(made: Made, record: T, sent: T): Promise<Made>
}

/**
 * A form's record is made once, however many presses it takes: a request without an answer may have
 * arrived, so the next press looks for its record before it sends another one.
 */
export function creatingOnce<T, Made>({ create, find, change }: Steps<T, Made>) {
  let unanswered: { sent: T } | undefined
  let found: { made: Made; sent: T } | undefined

  return async function createOnce(record: T): Promise<Made> {
    if (unanswered) {
      const { sent } = unanswered
      const made = await find(sent)
      unanswered = undefined
      if (made !== undefined) found = { made, sent }
    }
    // A refused change leaves it there: the press after that changes it too.
    if (found) {
      const { made, sent } = found
      return isEqual(record, sent) ? made : change(made, record, sent)
    }
    try {
      return await create(record)
    } catch (failure) {
      // A gateway's failure says nothing about the server behind it.
      const isRefused = failure instanceof HttpFailure && Number(failure.status) < 500
      if (!isRefused) unanswered = { sent: record }
      throw failure
    }
  }
}
