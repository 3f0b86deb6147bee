/*
 * Lists the caller's cafes, founds new ones and changes the profile of an existing one. Form
 * values pass through the check and from helpers, which either refuse them or turn them into the
 * shape that is stored. The handlers then write straight to the cafe object that cafeOf returns,
 * so a check must come before the first assignment it protects. Changes to names, pictures,
 * descriptions and social links are also handed to awaitModeration. The export registers the
 * reading routes itself and leaves the changes to profileChanges.
 */
import type { Router } from 'express'
import { cafeTypes, findAddresses, timezones } from '../data/lookups.ts'
import { keepPicture, pictureFrom } from '../files.ts'
import { idsOf, listOf, rowOf, textOf } from '../forms.ts'
import { awaitModeration, socialNetworks } from '../moderation.ts'
import { foundCafe } from '../newCafe.ts'
import { fullName, jobsOf, staffOf } from '../people.ts'
import { caller, cafeOf, isSame, isYes, needs, refuse, timeText } from '../rules.ts'
import { db, nextId, type Cafe, type Id, type WorkDay } from '../state.ts'
import { profileShift } from './shifts.ts'

/**
 * All three QR fields of a cafe's record show this one picture.
 */
const qrPicture = '/upload/qr-code-review-default.png'

/**
 * Empty parts are left out, so a missing region gives "country, city" and no double comma. The
 * postal code and the area aren't part of the line.
 */
export function addressLine({ address }: Cafe): string {
  const { country, region, city, street, house } = address
  return [country, region, city, street, house].filter(Boolean).join(', ')
}

/**
 * Undefined when typeId matches no known type, which is why its callers read the result with ?.
 */
function cafeType(cafe: Cafe) {
  return cafeTypes.find((type) => type.id === cafe.typeId)
}

function attachedEntities(cafe: Cafe) {
  return db()
    .legalEntities.filter((one) => cafe.legalEntityIds.includes(one.id))
    .map(({ id, name }) => ({ id, name }))
}

/**
 * The spread address puts city, street and the other parts at the top level, while the field
 * address is the joined line. terminalRules is spread last, so a field of the same name in it
 * would replace one set above.
 */
function cafeRecord(cafe: Cafe) {
  const type = cafeType(cafe)
  return {
    id: cafe.id,
    userCeoId: cafe.ownerId,
    addDate: timeText(cafe.addedAt),
    cafeName: cafe.cafeName,
    ltd: cafe.internalName,
    type: { id: type?.id, name: type?.name },
    sumTables: cafe.sumTables,
    phoneCafe1: cafe.phoneCafe1,
    phoneCafe2: cafe.phoneCafe2,
    timezone: cafe.timezone,
    ...cafe.address,
    address: addressLine(cafe),
    map: cafe.map,
    social: cafe.social,
    logo: cafe.logo,
    photos: cafe.photos,
    description: cafe.description,
    booking: cafe.booking,
    bookingUrl: cafe.bookingUrl,
    bookingInformationToClient: cafe.bookingInformationToClient,
    qrCode: qrPicture,
    qrCodeApp: qrPicture,
    qrCodeReview: qrPicture,
    qrCodeUrlApp: `https://app.example.com/cafe/${cafe.id}`,
    qrCodeUrlReview: `https://app.example.com/review/${cafe.id}`,
    billPrint: { bill_qr_code_review: cafe.billPreview.billQrCodeReview },
    billFiscal: { policy: 'off', cashierName: '', cashierInn: '', ndsType: -1 },
    cafeSettingsNfc: cafe.nfc,
    ...cafe.terminalRules,
  }
}

/** The days have names: which one the list begins with is the server's business. */
const fromSunday = (week: WorkDay[]) => [...week.slice(-1), ...week.slice(0, -1)]

/**
 * Gathers the whole profile page in one answer. The timezone at this level is the list to choose
 * from; the cafe's own zone is inside the cafe record.
 */
function profile(cafe: Cafe) {
  return {
    cafe: cafeRecord(cafe),
    appointmentUserInCafe: staffOf(cafe.id).map(({ person, role }) => ({
      fio: fullName(person),
      groupName: role?.name ?? '',
    })),
    shift: profileShift(cafe.id),
    legalEntities: attachedEntities(cafe),
    timezone: timezones,
    changeWeek: fromSunday(cafe.workWeek),
    billPreview: cafe.billPreview,
    depositPrintSettings: cafe.depositPrint,
    settings: { isStockNegative: cafe.isStockNegative },
  }
}

function checkZone(value: unknown): string {
  const zone = timezones.find((one) => one.timezone === value)
  return zone?.timezone ?? refuse(422, 'Неизвестный часовой пояс')
}

/**
 * Returns the id from the list and not the value sent, so what is stored has the list's type even
 * if the form gave it as text.
 */
function checkType(value: unknown): Id {
  const type = cafeTypes.find((one) => isSame(one.id, value))
  return type?.id ?? refuse(422, 'Выберите категорию заведения')
}

function checkName(value: unknown): string {
  return textOf(value) || refuse(422, 'Укажите название заведения')
}

/** The chosen entities: those of these people, and any that the cafe has already. */
function checkEntities(value: unknown, ownerIds: Id[], attached: Id[] = []): Id[] {
  // A single id that isn't allowed refuses the whole choice. An empty choice passes, because every
  // is true for an empty list; addOwnCafe therefore tests for that itself.
  const ids = idsOf(value)
  const allowed = db().legalEntities.filter((one) => ownerIds.includes(one.ownerId))
  const allowedIds = [...attached, ...allowed.map(({ id }) => id)]
  if (!ids.every((id) => allowedIds.includes(id))) refuse(422, 'Юр. лицо не найдено')
  return ids
}

/** Latitude and longitude; no point when one of them can't be read. */
function pointFrom(lat: unknown, lon: unknown) {
  // parseFloat reads the number that a text begins with, so "55.75 N" gives 55.75. A readable
  // latitude is dropped along with an unreadable longitude, and both become 0.
  const point = { lat: parseFloat(textOf(lat)), lon: parseFloat(textOf(lon)) }
  return Number.isFinite(point.lat) && Number.isFinite(point.lon) ? point : { lat: 0, lon: 0 }
}

/**
 * The postal code is passed separately because the two forms name it differently: index when a
 * cafe is founded, postalCode when its address is changed. The coordinates aren't included;
 * callers add them from pointFrom.
 */
function addressFrom(form: Record<string, unknown>, postalCode: unknown) {
  return {
    country: textOf(form.country),
    postalCode: textOf(postalCode),
    region: textOf(form.region),
    area: textOf(form.area),
    city: textOf(form.city),
    street: textOf(form.street),
    house: textOf(form.house),
  }
}

function addOwnCafe(ownerId: Id, form: Record<string, unknown>): void {
  // Everything that can be refused is checked before foundCafe runs, so a rejected form leaves no
  // half-made cafe.
  const cafeName = checkName(form.cafeName)
  const typeId = checkType(form.typeId)
  const timezone = checkZone(form.timezone)
  // A new cafe has no attached entities yet, so only those of its owner are accepted.
  const legalEntityIds = checkEntities(form.legalEntityId, [ownerId])
  if (!legalEntityIds.length) refuse(422, 'Выберите юр. лицо')
  const address = { ...addressFrom(form, form.index), ...pointFrom(form.lat, form.lon) }
  // Without its parts the address is kept as the one line that was typed.
  if (!address.city && !address.street) address.street = textOf(form.address)
  const cafe = foundCafe({
    ownerId,
    cafeName,
    internalName: textOf(form.internalName),
    typeId,
    timezone,
    legalEntityIds,
    phoneCafe1: textOf(form.phoneCafe1),
    phoneCafe2: textOf(form.phoneCafe2),
    sumTables: textOf(form.sumTables),
    address,
  })
  // Comes after the founding because the entry needs the new cafe's id.
  awaitModeration(cafe.id, 'content', 0, 'new')
}

export function cafes(api: Router): void {
  api.get('/cafe', (_req, res) => {
    // A job whose cafe isn't found gives undefined here and is filtered out below.
    const own = jobsOf(caller(res).id).map((job) => db().cafes.find(({ id }) => id === job.cafeId))
    res.json(
      own
        .filter((cafe) => cafe !== undefined)
        .map((cafe) => ({
          id: cafe.id,
          cafeName: cafe.cafeName,
          ltd: cafe.internalName,
          description: cafe.description,
          address: addressLine(cafe),
          type: cafeType(cafe)?.code,
        })),
    )
  })

  api.get('/cafe/new', (_req, res) => {
    // The same set that checkEntities accepts when the filled form comes back.
    const own = db().legalEntities.filter((one) => one.ownerId === caller(res).id)
    res.json({
      type: cafeTypes.map(({ id, name }) => ({ id, name })),
      userCompany: own.map(({ id, name }) => ({ id, name })),
    })
  })

  api.post('/cafe/new/add', (req, res) => {
    const owner = caller(res)
    // The permission to found a cafe is kept on the person, since there is no cafe yet for needs()
    // to check a right in.
    if (!owner.canCreateNewCafe) refuse(403, 'Вы не можете создавать заведения')
    addOwnCafe(owner.id, req.body)
    res.json({})
  })

  api.post('/suggest/address', (req, res) => {
    res.json({ suggestions: findAddresses(textOf(req.body.query)) })
  })

  api.get('/cafe/:cafeId/profile', needs(), (req, res) => {
    res.json(profile(cafeOf(req)))
  })

  profileChanges(api)
}

function workDayFrom(value: unknown, old: WorkDay): WorkDay {
  const form = rowOf(value)
  // Keeps hours and minutes from the start of the text: "09:30:00" gives "09:30", while "9:30"
  // doesn't match and gives null.
  const clock = (time: unknown) => /^\d\d:\d\d/.exec(textOf(time))?.[0] ?? null
  const isRestDay = isYes(form.isRestDay)
  const open = clock(form.open)
  const close = clock(form.close)
  // A working day needs both times, even one marked as open around the clock.
  if (!isRestDay && (!open || !close)) refuse(422, 'Укажите время работы')
  // Spreading the old day first keeps what the form doesn't set, such as its id. A rest day loses
  // its times whatever was sent: 10:00 to 22:00 is stored as 00:00 to 00:00, without a break.
  return {
    ...old,
    open: (!isRestDay && open) || '00:00',
    close: (!isRestDay && close) || '00:00',
    breakStart: isRestDay ? null : clock(form.breakStart),
    breakEnd: isRestDay ? null : clock(form.breakEnd),
    isRestDay: isRestDay ? 1 : 0,
    isTwentyFour: !isRestDay && isYes(form.isTwentyFour) ? 1 : 0,
  }
}

/**
 * The names come from the old flags, so the set of flags stays the same and unknown names in the
 * form are ignored.
 */
function flagsFrom(value: unknown, old: Record<string, boolean>): Record<string, boolean> {
  const form = rowOf(value)
  return Object.fromEntries(Object.keys(old).map((name) => [name, isYes(form[name])]))
}

/** What the form lacks is off or empty from now on. */
function billFrom(form: Record<string, unknown>): Cafe['billPreview'] {
  const fio = textOf(form.billFIO)
  // An unknown billFIO falls back to 'no' instead of being refused. A printer id that is missing,
  // zero or unreadable becomes null.
  return {
    billHeader: listOf(form.billHeader).map(textOf),
    billFooter: listOf(form.billFooter).map(textOf),
    billFIO: ['no', 'name', 'fio'].includes(fio) ? fio : 'no',
    billPrint: isYes(form.billPrint) ? 1 : 0,
    billPrintQrCodeReview: isYes(form.billPrintQrCodeReview) ? 1 : 0,
    billQrCodeReview: textOf(form.billQrCodeReview),
    printDeposit: Number(isYes(form.printDeposit)),
    depositPrinterId: Number(form.depositPrinterId) || null,
  }
}

function profileChanges(api: Router): void {
  const path = '/cafe/:cafeId/profile'
  // Shared by all the changes below except the bill, which has a right of its own.
  const mayEdit = needs('cafe_settings_info')

  api.post(`${path}/update`, mayEdit, (req, res) => {
    const cafe = cafeOf(req)
    const { legalEntityId, typeId, cafeName, internalName, phoneCafe1, phoneCafe2 } = req.body
    // The new values are all worked out before Object.assign writes any of them, so a failed check
    // leaves the cafe as it was. Entities of the person who edits are accepted next to the
    // owner's.
    Object.assign(cafe, {
      cafeName: checkName(cafeName),
      typeId: checkType(typeId),
      legalEntityIds: checkEntities(
        legalEntityId,
        [cafe.ownerId, caller(res).id],
        cafe.legalEntityIds,
      ),
      internalName: textOf(internalName),
      phoneCafe1: textOf(phoneCafe1),
      phoneCafe2: textOf(phoneCafe2),
    } satisfies Partial<Cafe>)
    // Sent to moderation on each update, without comparing old and new values.
    awaitModeration(cafe.id, 'content')
    res.json({ cafe: cafeRecord(cafe), legalEntities: attachedEntities(cafe) })
  })

  api.post(`${path}/timezone`, mayEdit, (req, res) => {
    cafeOf(req).timezone = checkZone(req.body.timezone)
    res.json({})
  })

  api.post(`${path}/schedule/update`, mayEdit, (req, res) => {
    const cafe = cafeOf(req)
    const days = listOf(req.body)
    // The cafe's own days lead: each must be found in the form, and days the cafe doesn't have are
    // ignored. The result is assigned only when the whole week has passed, so one bad day keeps
    // the old schedule.
    const week = cafe.workWeek.map((old) =>
      workDayFrom(
        days.find((day) => isSame(rowOf(day).id, old.id)) ?? refuse(422, 'Нужны все семь дней'),
        old,
      ),
    )
    cafe.workWeek = week
    // Answers in the order that the profile uses: a week stored as days 1 to 7 goes out as 7, 1, 2
    // and so on up to 6.
    res.json(fromSunday(week))
  })

  api.post(`${path}/photo/add`, mayEdit, (req, res) => {
    const cafe = cafeOf(req)
    // Checked before the picture is kept, so a refused one isn't stored. With nine photos a tenth
    // is accepted; with ten, the next is refused.
    if (cafe.photos.length >= 10) refuse(422, 'Не больше 10 фотографий')
    const photo = keepPicture(req.body.photo)
    // The same id marks the photo and its moderation entry, which ties the two together.
    const id = nextId('photos')
    cafe.photos.push({ id, photo, photoTmb: photo })
    awaitModeration(cafe.id, 'photo', id, 'new')
    res.json({ photos: cafe.photos })
  })

  api.post(`${path}/photo/delete`, mayEdit, (req, res) => {
    const cafe = cafeOf(req)
    const kept = cafe.photos.filter((photo) => !isSame(photo.id, req.body.id))
    // Equal lengths mean that the filter removed nothing, so no photo had that id.
    if (kept.length === cafe.photos.length) refuse(404, 'Фотография не найдена')
    cafe.photos = kept
    res.json({})
  })

  api.post(`${path}/about/update`, mayEdit, (req, res) => {
    const cafe = cafeOf(req)
    const logo = pictureFrom(req.body.logo, cafe.logo) ?? ''
    // Has to run before the assignment, or the two would always be equal. Clearing the logo counts
    // as a change too.
    if (logo !== cafe.logo) awaitModeration(cafe.id, 'logo')
    cafe.logo = logo
    describe(cafe, req.body.description)
    res.json({})
  })

  api.post(`${path}/description`, mayEdit, (req, res) => {
    describe(cafeOf(req), req.body.description)
    res.json({})
  })

  api.post(`${path}/geo/update`, mayEdit, (req, res) => {
    const cafe = cafeOf(req)
    const { lat, lon, postalCode, map } = req.body
    // Replaces the address as a whole instead of merging it, so the form must send all the parts
    // that should remain.
    cafe.address = { ...addressFrom(req.body, postalCode), ...pointFrom(lat, lon) }
    const { google, yandex, twogis } = rowOf(map)
    cafe.map = { google: textOf(google), yandex: textOf(yandex), twogis: textOf(twogis) }
    res.json({})
  })

  api.post(`${path}/social/update`, mayEdit, (req, res) => {
    const cafe = cafeOf(req)
    const links = rowOf(req.body.social)
    socialNetworks.forEach(({ key }, index) => {
      const link = textOf(links[key])
      // Only links that changed are sent on. Moderation gets the network's place in socialNetworks
      // counted from 1, so reordering that list changes the numbers.
      if (link !== cafe.social[key]) awaitModeration(cafe.id, 'social', index + 1)
      cafe.social[key] = link
    })
    res.json({})
  })

  api.post(`${path}/booking/update`, mayEdit, (req, res) => {
    const cafe = cafeOf(req)
    const { booking, bookingInformationToClient: shown } = req.body
    if (!['off', 'simple', 'calendar'].includes(booking)) refuse(422, 'Неизвестный вид брони')
    // The present flags tell flagsFrom which names exist, so they are read before the object is
    // replaced.
    const { tile, employee } = cafe.bookingInformationToClient
    cafe.booking = booking
    cafe.bookingInformationToClient = {
      tile: flagsFrom(rowOf(shown).tile, tile),
      employee: flagsFrom(rowOf(shown).employee, employee),
    }
    res.json({})
  })

  api.post(`${path}/booking/url/update`, mayEdit, (req, res) => {
    const cafe = cafeOf(req)
    const bookingUrl = textOf(req.body.bookingUrl) || refuse(422, 'Укажите ссылку')
    // The cafe itself is left out, so saving its own link again passes. Case is ignored: "MyCafe"
    // is taken if another cafe has "mycafe".
    const isTaken = db().cafes.some(
      (one) => one !== cafe && one.bookingUrl?.toLowerCase() === bookingUrl.toLowerCase(),
    )
    if (isTaken) refuse(422, 'Эта ссылка уже занята')
    cafe.bookingUrl = bookingUrl
    res.json({})
  })

  api.post(`${path}/bill/update`, needs('cafe_settings_receipts'), (req, res) => {
    const cafe = cafeOf(req)
    cafe.billPreview = billFrom(req.body)
    res.json({})
  })
}

/**
 * Shared by the two routes that can change the description, so both send it to moderation only
 * when the text differs.
 */
function describe(cafe: Cafe, text: unknown): void {
  const description = textOf(text)
  if (description !== cafe.description) awaitModeration(cafe.id, 'description')
  cafe.description = description
}
