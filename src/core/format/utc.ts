import dayjs, { type Dayjs } from 'dayjs'
import 'dayjs/locale/ru'
import customParseFormat from 'dayjs/plugin/customParseFormat'
import utc from 'dayjs/plugin/utc'
import { serverNow } from '@/core/http/serverClock'
import { displayZone, zoneOffset } from './zone'

dayjs.extend(utc)
dayjs.extend(customParseFormat)

/** How the server writes a moment. */
export const serverTime = 'YYYY-MM-DD HH:mm:ss'
export const serverDay = 'YYYY-MM-DD'

const bareDay = /^\d{4}-\d\d-\d\d$/
const serverText = /^(\d{4})-(\d\d)-(\d\d)[ T](\d\d):(\d\d)(?::(\d\d))?/

/** Milliseconds of a server time; NaN for what is none. */
export function momentOf(text: unknown): number {
  const parts = serverText.exec(String(text ?? ''))
  if (!parts) return dayjs.utc(String(text ?? '')).valueOf()
  const [, year, month, day, hour, minute, second = 0] = parts.map(Number)
  return Date.UTC(year!, month! - 1, day, hour, minute, second || 0)
}

/**
 * The reading of the display zone's clocks at a moment: a date value whose fields are the local
 * ones. Such values are compared and formatted among themselves only.
 */
export function localClock(moment: number = serverNow(), zone = displayZone.value): Dayjs {
  return dayjs.utc(moment + zoneOffset(moment, zone))
}

/** The moment at which the zone's clocks show the given reading. */
export function momentAt(local: Dayjs, zone = displayZone.value): number {
  const wanted = local.valueOf()
  const guess = wanted - zoneOffset(wanted, zone)
  // On a clock-change day the first guess may lie on the other side of the change.
  return wanted - zoneOffset(guess, zone)
}

/** A server time as the display zone's clocks show it; a date without a time stays that day. */
export function utcToLocal(text: string | null | undefined, format = serverTime): string {
  if (!text) return ''
  if (bareDay.test(text)) return dayjs.utc(text).format(format)
  const moment = momentOf(text)
  return Number.isNaN(moment) ? '' : localClock(moment).format(format)
}

/** A local date-time as the server's UTC text; a date without a time is never converted. */
export function localToUtc(text: string | null | undefined, format = serverTime): string {
  if (!text) return ''
  const local = dayjs.utc(text)
  if (!local.isValid()) return ''
  return bareDay.test(text) ? text : dayjs.utc(momentAt(local)).format(format)
}

/** Days as the moments at which the first begins and the last ends, by the display zone's clocks. */
export const daysToUtc = ({ from, to }: { from: string; to: string }) => ({
  from: localToUtc(from && `${from} 00:00:00`),
  to: localToUtc(to && `${to} 23:59:59`),
})

const clockText = /^([01]?\d|2[0-3]):([0-5]\d)/

/** "HH:mm" in UTC as the display zone shows it today. */
export function clockToLocal(text: string | null | undefined): string {
  return shiftClock(text, zoneOffset(serverNow()))
}

export function clockToUtc(text: string | null | undefined): string {
  return shiftClock(text, -zoneOffset(serverNow()))
}

function shiftClock(text: string | null | undefined, by: number): string {
  const parts = clockText.exec(text ?? '')
  if (!parts) return ''
  const day = 24 * 60
  const minutes = (Number(parts[1]) * 60 + Number(parts[2]) + by / 60_000 + day) % day
  return [Math.floor(minutes / 60), minutes % 60]
    .map((number) => String(number).padStart(2, '0'))
    .join(':')
}

/**
 * A server time for display; with `isLocal` the value already is a local one. What is empty or no
 * date is returned as it is. The value may be a pair of text and its exact input format.
 */
export function dateFormat(
  value: string | readonly [string, string] | null | undefined,
  format: string,
  { isLocal = false } = {},
): string {
  if (!value) return ''
  const [text, inputFormat] = typeof value === 'string' ? [value, undefined] : value
  const moment = inputFormat ? dayjs.utc(text, inputFormat, true).valueOf() : momentOf(text)
  if (!text || Number.isNaN(moment)) return text
  return (isLocal || bareDay.test(text) ? dayjs.utc(moment) : localClock(moment)).format(format)
}

/** Month and day names follow the interface's language. */
export function setDateLocale(lang: 'ru' | 'en'): void {
  dayjs.locale(lang)
}
