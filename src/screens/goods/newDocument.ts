/*
 * Gives a new document its own id and a UTC start time by the server's clock, and looks names up
 * in lists by id.
 */
import dayjs from 'dayjs'
import { serverTime } from '@/core/format/utc'
import { serverNow } from '@/core/http/serverClock'
import { sameValue } from '@/core/values'
import { newUuid } from '@/core/uuid'

/** A document begins at the moment its wizard opens. */
export const newDocument = () => ({
  _id: newUuid(),
  date: dayjs.utc(serverNow()).format(serverTime),
})

/**
 * The first match counts; an id that is not in the list gives an empty text, not an error.
 */
export const nameIn = (entries: readonly { id: number; name: string }[], id: number) =>
  entries.find((one) => sameValue(one.id, id))?.name ?? ''
