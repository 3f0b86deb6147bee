import type { Router } from 'express'
import { fullName, personWith, roleOf } from '../people.ts'
import { caller, cafeOf, found, isSame, jobIn, needs, refuse, timeText } from '../rules.ts'
import {
  db,
  habit,
  nextId,
  now,
  type Cafe,
  type CafeShift,
  type Id,
  type WorkerShift,
} from '../state.ts'
import { zoneOffset } from '../zones.ts'
import { floorOf, groupBy, openShift, type Values } from './floor/floor.ts'
import { leave } from './floor/guests.ts'
import { sweepReceipts } from './floor/sales.ts'
import { finish, isRunning, resume } from './floor/wages.ts'

const hour = 3600_000
const day = 24 * hour

/** The cafe's shifts, the open or last one first. */
function shiftsOf(cafeId: Id): CafeShift[] {
  return db()
    .cafeShifts.filter((shift) => shift.cafeId === cafeId)
    .sort((a, b) => b.startedAt - a.startedAt)
}

export function currentShift(cafeId: Id): CafeShift | undefined {
  return shiftsOf(cafeId)[0]
}

function clockTime(clock: string): number {
  const [hours = 0, minutes = 0] = clock.split(':').map(Number)
  return hours * hour + minutes * 60_000
}

/** Opening and closing of that day, or of the next working day after it. */
function plannedTimes(cafe: Cafe, at: number): { open: number; close: number } | null {
  const offset = zoneOffset(cafe.timezone, at)
  const today = Math.floor((at + offset) / day) * day
  for (let date = today; date < today + 7 * day; date += day) {
    const workDay = cafe.workWeek[(new Date(date).getUTCDay() + 6) % 7]
    if (!workDay || workDay.isRestDay) continue
    const opening = clockTime(workDay.open)
    const open = date + ((opening + offset + day) % day) - offset
    // A day that closes before it opens closes on the next one.
    const length = (clockTime(workDay.close) - opening + day) % day || day
    return { open, close: open + length }
  }
  return null
}

/**
 * One record a person: everybody whose planned or worked shift touches the cafe's. An open one is
 * taken to last twelve hours, so that who comes in the evening can be seen from the start.
 */
function crewOf(shift: CafeShift): WorkerShift[] {
  // People come before their time, and then begin the next shift, not the last one again.
  const soon = now() + hour
  const end = shift.endedAt ?? Math.max(soon, shift.startedAt + 12 * hour)
  const touches = (from: number | null, to: number | null) =>
    from !== null && from < end && (to ?? Infinity) > shift.startedAt
  const touching = db().workerShifts.filter(
    (one) =>
      one.cafeId === shift.cafeId &&
      (one.cafeShiftId === shift.id ||
        touches(one.openedAt, one.closedAt) ||
        touches(one.plannedStart, one.plannedEnd)),
  )
  const startOf = ({ openedAt, plannedStart }: WorkerShift) => openedAt ?? plannedStart ?? 0
  touching.sort((a, b) => startOf(a) - startOf(b))
  return [...groupBy(touching, (one) => one.userId).values()].flatMap(
    (own) => own.find(isRunning) ?? own.findLast((one) => startOf(one) <= soon) ?? own[0] ?? [],
  )
}

/** The shift as the terminal knows it, also in a cafe without a working day. */
export function shiftRecord(cafeId: Id) {
  const cafe = found(db().cafes.find((one) => one.id === cafeId))
  const [shift, previous] = shiftsOf(cafeId)
  const isOpen = shift !== undefined && shift.endedAt === null
  const planned = plannedTimes(cafe, isOpen ? shift.startedAt : now())
  return {
    shiftCafe: {
      id: shift?.id ?? 0,
      status: isOpen ? 'opened' : 'closed',
      start: timeText(shift?.startedAt ?? null) ?? '',
      end: timeText(shift?.endedAt ?? null) ?? '',
      open: timeText(planned?.open ?? null) ?? '',
      close: timeText(planned?.close ?? null) ?? '',
      previous: timeText(previous?.startedAt ?? null) ?? '',
      beforeOpening: '',
    },
    shiftUser: (shift ? crewOf(shift) : []).map((one) => ({
      id: one.id,
      userId: one.userId,
      fio: fullName(personWith(one.userId)),
      openShift: timeText((beginsAnew() && one.reopenedAt) || one.openedAt),
      closeShift: timeText(one.closedAt),
    })),
    canCloseShift: isOpen && !floorOf(cafeId).receipts.length,
  }
}

/** The profile tells of an open shift alone. */
export function profileShift(cafeId: Id) {
  const { shiftCafe, ...rest } = shiftRecord(cafeId)
  return { ...rest, shiftCafe: shiftCafe.status === 'opened' ? shiftCafe : null }
}

function openCafe(cafeId: Id, { id }: Values, userId: Id): void {
  const last = currentShift(cafeId)
  if (last?.endedAt === null) refuse(409, 'Заведение уже открыто')
  if (id !== undefined && !isSame(id, last?.id ?? 0)) refuse(404, 'Смена не найдена')
  db().cafeShifts.push({
    id: nextId('cafeShifts'),
    cafeId,
    startedAt: now(),
    endedAt: null,
    openedBy: userId,
  })
}

function closeCafe(cafeId: Id, shiftId: unknown, userId: Id): void {
  const shift = openShift(cafeId)
  if (!isSame(shift.id, shiftId)) refuse(409, 'Эта смена уже закрыта')
  const floor = floorOf(cafeId)
  if (floor.sales.length) refuse(409, 'Закройте открытые чеки')
  leave(floor.guests)
  sweepReceipts(cafeId, userId)
  shift.endedAt = now()
}

/** A person's own shift; only the head of the cafe has a hand in the others'. */
function workerShiftFor(cafeId: Id, id: unknown, userId: Id): WorkerShift {
  const worked = found(
    db().workerShifts.find((one) => one.cafeId === cafeId && isSame(one.id, id)),
    'Смена не найдена',
  )
  const job = jobIn(userId, cafeId)
  const isHead = job && roleOf(job)?.isCeo
  return worked.userId === userId || isHead ? worked : refuse(403, 'Это смена другого сотрудника')
}

/**
 * Whoever closes his shift and opens it at once has the same record again, with its first opening.
 * Habit `ownShift`: "anew" is a server that begins today's work with a record of its own.
 */
const beginsAnew = () => habit('ownShift') === 'anew'

/**
 * Closed by mistake, or by somebody whose night lasts longer than the cafe's shift, it isn't over. One
 * that was forgotten yesterday may be: today's work then has a shift and a pay of its own.
 */
function goesOn({ cafeShiftId, openedAt, closedAt }: WorkerShift): boolean {
  if (now() - closedAt! >= hour) return false
  if (!beginsAnew()) return true
  const cafeShift = db().cafeShifts.find(({ id }) => id === cafeShiftId)
  if (!cafeShift) return false
  const { endedAt } = cafeShift
  return endedAt === null || (now() - endedAt < hour && now() - openedAt! < 16 * hour)
}

/** Whoever comes long before his time begins the shift that is planned for him. */
const planFor = (userId: Id, cafeId: Id) =>
  db().workerShifts.find(
    ({ plannedStart, plannedEnd, ...one }) =>
      one.userId === userId &&
      one.cafeId === cafeId &&
      one.openedAt === null &&
      (plannedStart ?? Infinity) < now() + 12 * hour &&
      (plannedEnd ?? 0) > now(),
  )

function openOwnShift(cafeId: Id, { id }: Values, userId: Id): void {
  const given = workerShiftFor(cafeId, id, userId)
  const opened = { cafeShiftId: openShift(cafeId).id, openedAt: now(), closedAt: null }
  if (isRunning(given)) refuse(409, 'Смена уже открыта')
  if (given.closedAt !== null && goesOn(given)) return resume(given)
  // A shift that is over keeps its hours and its pay.
  const next = given.closedAt === null ? given : planFor(given.userId, cafeId)
  if (next) Object.assign(next, opened)
  else {
    const { userId: workerId, departmentId } = given
    const unplanned = { plannedStart: null, plannedEnd: null }
    const record = { id: nextId('workerShifts'), cafeId, userId: workerId, departmentId }
    db().workerShifts.push({ ...record, ...unplanned, ...opened })
  }
}

function closeOwnShift(cafeId: Id, { id }: Values, userId: Id): void {
  const worked = workerShiftFor(cafeId, id, userId)
  if (!isRunning(worked)) refuse(409, 'Смена не открыта')
  finish(worked)
}

export function shifts(api: Router): void {
  const path = '/cafe/:cafeId/shift'
  const deeds: [path: string, deed: (cafeId: Id, body: Values, userId: Id) => void][] = [
    ['/cafe/open', openCafe],
    ['/cafe/close', (cafeId, { id }, userId) => closeCafe(cafeId, id, userId)],
    ['/user/open', openOwnShift],
    ['/user/close', closeOwnShift],
  ]
  for (const [name, deed] of deeds) {
    api.post(path + name, needs('terminal'), (req, res) => {
      deed(cafeOf(req).id, req.body, caller(res).id)
      res.json({})
    })
  }
}
