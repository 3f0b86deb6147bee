/*
 * Serves the planned shifts of one cafe: a list for a period, saving one shift and deleting one. A
 * plan isn't a record of its own but two times on a worker shift, which also carries the hours
 * really worked, so the code tells a plan by plannedStart not being null. planFrom checks the
 * whole form before a record is touched, and both overwriting and deleting find their record
 * through shiftOf.
 */
import type { Request, Router } from 'express'
import { avatarOf, shortName, staffOf } from '../people.ts'
import { cafeOf, found, isSame, needs, readTime, refuse, timeText } from '../rules.ts'
import { db, nextId, type Cafe, type WorkerShift } from '../state.ts'
import { boundsTest } from './statistics.ts'

/** "05.03.2027" as "2027-03-05". */
function dayFrom(text: unknown): string {
  // A text of another shape gives no match, so day is undefined and the period is refused.
  const [, day, month, year] = /^(\d\d)\.(\d\d)\.(\d{4})$/.exec(String(text)) ?? []
  return day ? `${year}-${month}-${day}` : refuse(422, 'Укажите период')
}

function answer(one: WorkerShift) {
  return {
    scheduleId: one.id,
    userId: one.userId,
    departmentId: one.departmentId || null,
    startShift: timeText(one.plannedStart),
    endShift: timeText(one.plannedEnd),
  }
}

/** Whom a planned shift is for, where and when. */
function planFrom({ body }: Request, cafe: Cafe) {
  const plannedStart = readTime(body.startShift)
  const plannedEnd = readTime(body.endShift)
  if (plannedEnd <= plannedStart) refuse(422, 'Смена должна закончиться позже, чем начнётся')
  const worker = staffOf(cafe.id).find(({ person }) => isSame(person.id, body.userId))
  if (!worker) refuse(422, 'Выберите сотрудника')
  const department = db().departments.find(
    (one) => one.cafeId === cafe.id && !one.removedAt && isSame(one.id, body.departmentId),
  )
  // An empty departmentId passes and is stored as 0, but one that names a removed department or
  // another cafe's is refused rather than dropped.
  if (body.departmentId && !department) refuse(422, 'Выберите отдел')
  // 0 stands for no department, as in the other records of people's work.
  return { userId: worker.person.id, departmentId: department?.id ?? 0, plannedStart, plannedEnd }
}

/** Who is planned to work when. */
export function schedule(api: Router): void {
  const path = '/cafe/:cafeId/schedule'

  api.post(path, needs('schedule_view'), (req, res) => {
    const cafe = cafeOf(req)
    const isAsked = boundsTest(dayFrom(req.body.from), dayFrom(req.body.to))
    // The start alone decides: a shift that begins on the last evening of the period and ends the
    // next morning is still listed.
    const isWithin = ({ plannedStart }: WorkerShift) =>
      plannedStart !== null && isAsked(plannedStart)
    const staff = staffOf(cafe.id)
    // The list shouldn't name a userId that cafeUsers lacks, so shifts of people outside the
    // current staff are left out.
    const isHere = ({ userId }: WorkerShift) => staff.some(({ person }) => person.id === userId)
    res.json({
      department: db()
        .departments.filter((one) => one.cafeId === cafe.id && !one.removedAt)
        .map(({ id, name, employeeIds }) => ({
          id,
          name,
          employees: employeeIds.map((userId) => ({ userId })),
        })),
      cafeUsers: staff.map(({ person, job, role }) => ({
        id: person.id,
        firstName: person.firstName,
        lastName: person.lastName,
        groupName: role?.name ?? '',
        initials: shortName(person),
        avatar: avatarOf(person),
        productionAreaId: job.departmentIds[0] ?? 0,
      })),
      schedule: db()
        .workerShifts.filter((one) => one.cafeId === cafe.id && isWithin(one) && isHere(one))
        .map(answer),
    })
  })

  // A record whose plan was deleted but whose hours stayed isn't found here, so its id can't be
  // used to plan or delete it again.
  const shiftOf = (req: Request) =>
    found(
      db().workerShifts.find(
        (one) =>
          one.cafeId === cafeOf(req).id &&
          one.plannedStart !== null &&
          isSame(one.id, req.body.scheduleId),
      ),
      'Смена не найдена',
    )

  api.post(`${path}/update`, needs('schedule_update'), (req, res) => {
    const cafe = cafeOf(req)
    const plan = planFrom(req, cafe)
    if (Number(req.body.scheduleId)) {
      // Only the four fields of the plan are overwritten; an opening or closing already on the
      // record stays.
      Object.assign(shiftOf(req), plan)
    } else {
      const unworked = { cafeShiftId: null, openedAt: null, closedAt: null }
      db().workerShifts.push({
        id: nextId('workerShifts'),
        cafeId: cafe.id,
        ...plan,
        ...unworked,
      })
    }
    res.json({})
  })

  api.post(`${path}/delete`, needs('schedule_update'), (req, res) => {
    const shift = shiftOf(req)
    if (shift.openedAt === null) db().workerShifts.splice(db().workerShifts.indexOf(shift), 1)
    // Worked hours and their pay stay.
    else Object.assign(shift, { plannedStart: null, plannedEnd: null })
    res.json({})
  })
}
