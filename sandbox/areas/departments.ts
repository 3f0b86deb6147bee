/*
 * Keeps the departments of a café: their settings, their tiles, their staff and the plan of the
 * hall. A change is read from the form and checked before anything is written, so a refusal leaves
 * the department as it was. Update and delete first make sure that no guests, open receipts or
 * confirmed bookings depend on what goes, then write, free the remaining bookings from the lost
 * tiles and settle the staff. Who works where is written on the jobs of the staff, and
 * renewDepartmentStaff is called after they change.
 */
import type { Request, Router } from 'express'
import { departmentViews, guestStatuses, tileTypes } from '../data/lookups.ts'
import { pictureFrom } from '../files.ts'
import { idsOf, listOf, rowOf, textOf } from '../forms.ts'
import { addDepartment } from '../newCafe.ts'
import { avatarOf, personWith, renewDepartmentStaff, shortName, staffOf } from '../people.ts'
import { cafeOf, found, isSame, isYes, needs, refuse } from '../rules.ts'
import {
  db,
  nextId,
  now,
  type Booking,
  type Cafe,
  type Department,
  type Id,
  type Tile,
} from '../state.ts'
import { departmentsOf, isOpen } from './floor/floor.ts'
import { stockLines, stockPositions } from './floor/goods.ts'
import { menuPositionsOf } from './floor/priceList.ts'

/**
 * The names come in the order of the stored entities, not of the ids given, and an id without an
 * entity is left out.
 */
function entityNames(ids: Id[]) {
  return db()
    .legalEntities.filter((one) => ids.includes(one.id))
    .map((one) => ({ legalEntityId: one.id, name: one.name }))
}

/** A department as settings and terminal know it; the terminal writes its tiles in its own way. */
export function departmentRecord(department: Department) {
  return {
    id: department.id,
    name: department.name,
    photo: department.photo,
    employees: department.employeeIds.map((userId) => ({ userId })),
    status: department.status,
    tiles: department.tiles,
    departmentViews: department.departmentViews,
    departmentViewDefault: department.departmentViewDefault,
    legalEntities: entityNames(department.legalEntityIds),
    allowAddTransactionsCheck: department.allowAddTransactionsCheck,
    allowCalculateCheck: department.allowCalculateCheck,
    viewOtherAreaTerminal: department.viewOtherAreaTerminal,
    viewReportsOtherAreaODDS: department.viewReportsOtherAreaODDS,
    allowReception: department.allowReception,
    isStatus: department.isStatus,
    printer: department.printer,
  }
}

function settingsAnswer(cafe: Cafe) {
  return {
    department: departmentsOf(cafe.id).map(departmentRecord),
    legalEntities: entityNames(cafe.legalEntityIds),
    employees: staffOf(cafe.id).map(({ person, role }) => ({
      id: person.id,
      first_name: person.firstName,
      last_name: person.lastName,
      group_name: role?.name ?? '',
      initials: shortName(person),
    })),
    statusDefault: guestStatuses,
    tileTypes,
    // The hall's plan is a view of its own, which the editor switches on.
    departmentViews: departmentViews.filter(({ id }) => id !== 'schema'),
  }
}

/**
 * The search stays within the café's own departments, so an id from another café is answered as
 * not found.
 */
function departmentWith(cafe: Cafe, id: unknown): Department {
  return found(
    departmentsOf(cafe.id).find((one) => isSame(one.id, id)),
    'Отдел не найден',
  )
}

function tileFrom(value: unknown, stored: Tile[]): Tile {
  const form = rowOf(value)
  const userId = Number(form.userId) || null
  // An id is kept just when this department already has such a tile. "null", or the id of a tile
  // from elsewhere, gets a fresh one, so a form can't take over another department's tile.
  return {
    // A new tile comes with the id "null".
    id: stored.find((tile) => isSame(tile.id, form.id))?.id ?? nextId('tiles'),
    tileTypeId: form.tileTypeId === 'employee' ? 'employee' : 'table',
    tileNumber: Number(form.tileNumber) || 0,
    value: textOf(form.value),
    seatsAmount: Number(form.seatsAmount) || 0,
    userId,
    isVisibleInBooking: isYes(form.isVisibleInBooking),
  }
}

/**
 * A tile is in use while a guest who hasn't left sits at it or an open receipt belongs to it.
 * Records without a tile are passed over.
 */
function refuseWhileUsed(tileIds: Id[]): void {
  const { guests, receipts } = db()
  const isUsed =
    guests.some((one) => one.leftAt === null && one.tileId && tileIds.includes(one.tileId)) ||
    receipts.some((one) => isOpen(one) && one.tileId && tileIds.includes(one.tileId))
  if (isUsed) refuse(422, 'За плиткой есть гости')
}

/** Guests who were told that they have a table come for it. */
function refuseWhileBooked({ timezone }: Cafe, isThere: (booking: Booking) => boolean): void {
  // Status 1 is a confirmed booking; an unconfirmed one doesn't block. It counts until its end, so
  // one that has already begun still does. The caller decides through isThere whether tiles or the
  // whole department matter.
  const booked = db().bookings.find((one) => one.status === 1 && one.endAt > now() && isThere(one))
  if (!booked) return
  const time = { day: '2-digit', month: '2-digit', hour: '2-digit', minute: '2-digit' } as const
  // The time is shown in the café's zone and not the server's: 18:00 UTC reads 21:00 in a café
  // three hours ahead.
  const when = new Date(booked.reservedAt).toLocaleString('ru', { ...time, timeZone: timezone })
  refuse(422, `Здесь подтверждена бронь: ${booked.name}, ${when}`)
}

/** Without it their orders would be printed nowhere, and their goods would stay in stock. */
function refuseWhileSelling({ id, cafeId }: Department): void {
  // A position counts if it is linked to the department itself or if one of its stock lines draws
  // from there.
  const names = menuPositionsOf(cafeId)
    .filter(
      (position) =>
        position.departmentIds.includes(id) ||
        stockLines(position).some(({ departmentId }) => departmentId === id),
    )
    .map(({ name }) => name)
  // At most five names are spelled out: with seven, the text ends in "и ещё 2".
  const more = names.length > 5 ? ` и ещё ${names.length - 5}` : ''
  if (names.length) {
    refuse(422, `Здесь готовят или отсюда списывают: ${names.slice(0, 5).join(', ')}${more}`)
  }
}

/** What the form says; a list that it doesn't name is empty. */
function changesFrom(form: Record<string, unknown>, cafe: Cafe, stored?: Department) {
  const printer = rowOf(form.printer)
  // The ids are matched against the known views below, so unknown ones drop out and the order is
  // that of the lookup, not of the form.
  const views = listOf(form.departmentViews).map(textOf)
  // A department may keep an entity that the café no longer lists. With [1, 2] at the café and [3]
  // on the department, a sent 3 stays and a sent 4 is dropped. A new department has just the
  // café's to choose from.
  const knownEntities = [...cafe.legalEntityIds, ...(stored?.legalEntityIds ?? [])]
  return {
    name: textOf(form.departmentName ?? form.name) || refuse(422, 'Укажите название отдела'),
    photo: pictureFrom(form.photo, stored?.photo ?? null),
    status: listOf(form.status).map((value, index) => {
      // The statuses are built anew at each save: each gets a fresh id and a position counted from
      // 1 in the order sent. An old id is not kept.
      const { name } = rowOf(value)
      return {
        id: nextId('departmentStatuses'),
        name: textOf(name),
        position: index + 1,
      }
    }),
    departmentViews: departmentViews.map(({ id }) => id).filter((id) => views.includes(id)),
    departmentViewDefault: textOf(form.departmentViewDefault),
    legalEntityIds: idsOf(form.legalEntities).filter((id) => knownEntities.includes(id)),
    allowAddTransactionsCheck: isYes(form.allowAddTransactionsCheck),
    allowCalculateCheck: isYes(form.allowCalculateCheck),
    viewOtherAreaTerminal: isYes(form.viewOtherAreaTerminal),
    viewReportsOtherAreaODDS: isYes(form.viewReportsOtherAreaODDS),
    allowReception: isYes(form.allowReception),
    isStatus: isYes(form.isStatus),
    printer: {
      id: Number(printer.id) || null,
      ip: textOf(printer.ip),
      port: textOf(printer.port),
      status: isYes(printer.status) ? (1 as const) : (0 as const),
    },
  }
}

/** Tiles that are gone let go of the bookings that were meant for them. */
function freeBookings(tileIds: Id[]): void {
  // The booking itself stays, with its department; it merely has no table any more.
  for (const booking of db().bookings) {
    if (booking.tileId && tileIds.includes(booking.tileId)) booking.tileId = null
  }
}

function putStaff(cafeId: Id, departmentId: Id, userIds: Id[]): void {
  // Goes through the jobs of the café's staff, so a sent id of someone who doesn't work there has
  // no effect.
  for (const { job } of staffOf(cafeId)) {
    const others = job.departmentIds.filter((id) => id !== departmentId)
    const isIn = userIds.includes(job.userId)
    // A job is rewritten just when the membership differs. With [1, 2] on the job, leaving
    // department 2 gives [1], and joining 3 gives [1, 2, 3].
    if (isIn !== job.departmentIds.includes(departmentId)) {
      job.departmentIds = isIn ? [...others, departmentId] : others
    }
  }
  renewDepartmentStaff(cafeId)
}

function updateDepartment(cafe: Cafe, form: Record<string, unknown>): void {
  const department = departmentWith(cafe, form.id)
  // The form names the full set of tiles. Stored ones that it lacks are gone, so a form without
  // tiles removes them all.
  const named = listOf(form.tiles)
  const gone = department.tiles
    .filter((tile) => !named.some((value) => isSame(rowOf(value).id, tile.id)))
    .map((tile) => tile.id)
  // Both checks have to run before the first write below. Here a booking blocks just when its own
  // tile goes.
  refuseWhileUsed(gone)
  refuseWhileBooked(cafe, ({ tileId }) => tileId !== null && gone.includes(tileId))
  Object.assign(department, changesFrom(form, cafe, department))
  // The new list is built while department.tiles still holds the old one, which tileFrom needs to
  // recognise the ids. The assign above leaves the tiles alone, as changesFrom returns none.
  department.tiles = named.map((value) => tileFrom(value, department.tiles))
  freeBookings(gone)
  putStaff(cafe.id, department.id, idsOf(form.employees))
}

function deleteDepartment(cafe: Cafe, id: unknown): void {
  const department = departmentWith(cafe, id)
  const tileIds = department.tiles.map((tile) => tile.id)
  refuseWhileUsed(tileIds)
  // Unlike an update, this goes by department, so a confirmed booking without a tile blocks too.
  refuseWhileBooked(cafe, ({ departmentId }) => departmentId === department.id)
  // The check by tiles misses guests who are in the department without sitting at one.
  const isWaitedIn = db().guests.some(
    (guest) => guest.leftAt === null && guest.departmentId === department.id,
  )
  if (isWaitedIn) refuse(422, 'В отделе есть гости')
  // Any amount other than 0 blocks, a negative one as well. Removed stock positions don't count.
  const holdsGoods = stockPositions().some(
    ({ isRemoved, remains }) =>
      !isRemoved && remains.some((one) => one.departmentId === department.id && one.amount),
  )
  if (holdsGoods) refuse(422, 'На складе отдела есть товар')
  refuseWhileSelling(department)
  // The department is marked with a time and its record stays, while its plan is dropped.
  department.removedAt = now()
  department.schema = null
  freeBookings(tileIds)
  // An empty list takes the department out of the jobs of all the café's staff.
  putStaff(cafe.id, department.id, [])
}

function schemaAnswer({ id, schema }: Department) {
  return { departmentId: id, schema }
}

/**
 * Adds the person behind each tile's userId; a tile without one, or with an id that finds nobody,
 * gets null.
 */
function tilesAnswer(cafe: Cafe, department: Department) {
  return {
    tiles: department.tiles.map((tile) => {
      const person = tile.userId ? personWith(tile.userId) : undefined
      return {
        ...tile,
        employee: person
          ? {
              id: person.id,
              firstName: person.firstName,
              lastName: person.lastName,
              avatar: avatarOf(person),
            }
          : null,
      }
    }),
    employees: staffOf(cafe.id).map(({ person }) => ({
      id: person.id,
      first_name: person.firstName,
      last_name: person.lastName,
      avatar: avatarOf(person),
    })),
  }
}

export function departments(api: Router): void {
  const path = '/cafe/:cafeId/settings/terminal/department'
  const mayEdit = needs('cafe_settings')
  const named = (req: Request) => departmentWith(cafeOf(req), req.params.departmentId)

  api.get(path, needs(), (req, res) => {
    res.json(settingsAnswer(cafeOf(req)))
  })

  api.post(`${path}/add`, mayEdit, (req, res) => {
    const cafe = cafeOf(req)
    const changes = changesFrom(req.body, cafe)
    // Compared with an empty list, every tile gets a new id, whatever the form says.
    const tiles = listOf(req.body.tiles).map((value) => tileFrom(value, []))
    const { id } = addDepartment({ cafeId: cafe.id, ...changes, tiles })
    // The staff can be set only now, because the jobs refer to the id that addDepartment has just
    // given.
    putStaff(cafe.id, id, idsOf(req.body.employees))
    res.json({})
  })

  api.post(`${path}/update`, mayEdit, (req, res) => {
    updateDepartment(cafeOf(req), req.body)
    res.json({})
  })

  api.post(`${path}/delete`, mayEdit, (req, res) => {
    deleteDepartment(cafeOf(req), req.body.id)
    res.json({})
  })

  api.get(`${path}/schemes`, needs(), (req, res) => {
    res.json(departmentsOf(cafeOf(req).id).map(schemaAnswer))
  })

  api.get(`${path}/:departmentId/schema`, needs(), (req, res) => {
    res.json(schemaAnswer(named(req)))
  })

  api.post(`${path}/:departmentId/schema`, needs('cafe_settings_terminal'), (req, res) => {
    const department = named(req)
    // JSON drops an undefined plan: only a request without any body means that there is none.
    const isEmpty = Number(req.headers['content-length'] ?? 0) === 0
    const schema = (isEmpty ? null : req.body.schema) as unknown
    // typeof calls null an object too, so null passes and clears the plan. Text, a number or a
    // body without the field is refused, and the stored plan stays.
    if (typeof schema !== 'object') refuse(422, 'Не удалось прочитать схему зала')
    department.schema = schema as Department['schema']
    res.json(schemaAnswer(department))
  })

  api.get(`${path}/:departmentId/tiles`, needs(), (req, res) => {
    res.json(tilesAnswer(cafeOf(req), named(req)))
  })
}
