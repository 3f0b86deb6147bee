import { dateFormat } from '@/core/format/utc'

const day = (time: unknown) => (time ? dateFormat(String(time), 'DD.MM.YYYY') : '')

/** The days on which a shift was opened and closed; an open one has no second. */
export const shiftDays = (open: unknown, close: unknown) => `${day(open)} - ${day(close)}`
