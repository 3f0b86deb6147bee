import { db, now, setClock } from '../state.ts'

export const minute = 60_000
export const hour = 60 * minute
export const day = 24 * hour

/** Lets something happen at its own time, counted from the start of the open shift. */
export function at<Result>(offset: number, happen: () => Result): Result {
  setClock(db().shiftStart + offset)
  return happen()
}

/** Whatever times are lived through meanwhile, the clock then goes on as before. */
export function keepingClock(live: () => void): void {
  const clockShift = now() - Date.now()
  try {
    live()
  } finally {
    setClock(Date.now() + clockShift)
  }
}
