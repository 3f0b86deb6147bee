// @vitest-environment node
import { afterAll, beforeAll, beforeEach, expect, it } from 'vitest'
import { balanceOf } from './accounts.ts'
import { buildDemonstration } from './demonstration.ts'
import { db } from './state.ts'
import { startSandbox } from './testing.ts'

let sandbox: Awaited<ReturnType<typeof startSandbox>>
let owner: Awaited<ReturnType<typeof sandbox.signIn>>

// One server serves all tests here, and only its data is renewed between them.
beforeAll(async () => {
  sandbox = await startSandbox()
})
beforeEach(async () => {
  // Tests may change the state freely, as it is built anew each time. The sign-in comes afterwards
  // because sign-ins are kept in that state.
  buildDemonstration()
  owner = await sandbox.signIn('owner')
})
afterAll(() => sandbox.close())

/**
 * Values travel as text, as in a browser's form, which is why the tests write 'null', 'false' and
 * '0' as strings.
 */
function formOf(fields: Record<string, string | Blob>): FormData {
  const form = new FormData()
  for (const [name, value] of Object.entries(fields)) form.append(name, value)
  return form
}

it('gives every member of a cafe profile, also for a cafe that was never open', async () => {
  const { body } = await owner.get('/api/cafe/2/profile')
  // Comparing arrays fixes the order of the members as well as their names.
  expect(Object.keys(body)).toEqual([
    'cafe',
    'appointmentUserInCafe',
    'shift',
    'legalEntities',
    'timezone',
    'changeWeek',
    'billPreview',
    'depositPrintSettings',
    'settings',
  ])
  expect(body.shift.shiftCafe).toBeNull()
  // Ten o'clock in Yekaterinburg, and Sundays off: with them the week begins.
  expect(body.changeWeek[1]).toMatchObject({ dayWeek: 'Понедельник', open: '05:00', isRestDay: 0 })
  // Sunday has index 0 in this answer, while the stored week begins with Monday and has Sunday at
  // index 6.
  expect(body.changeWeek[0]).toMatchObject({ open: '00:00', close: '00:00', isRestDay: 1 })
})

it('founds a cafe that its owner finds everywhere', async () => {
  // Ids and coordinates come partly as text and partly as numbers, and both have to be accepted.
  // The 0 among the legal entities stands for no entity and is dropped, as the check of entity 3
  // below shows.
  const form = {
    legalEntityId: [0, 3],
    typeId: '2',
    cafeName: 'Третья',
    timezone: 'Asia/Omsk',
    country: 'Россия',
    city: 'г Новоалёшинск',
    street: 'ул Липовая',
    house: null,
    lat: '55.1',
    lon: 38.9,
  }
  const add = (changes: object) => owner.post('/api/cafe/new/add', { ...form, ...changes })
  expect((await add({ cafeName: '' })).status).toBe(422)
  // Once the 0 is dropped no legal entity is left, and a cafe needs one.
  expect((await add({ legalEntityId: [0] })).status).toBe(422)
  // Entity 4 exists but belongs to person 10, so this owner can't found a cafe with it.
  expect((await add({ legalEntityId: [4] })).status).toBe(422)
  expect((await add({ timezone: 'Europe/Nowhere' })).status).toBe(422)
  const waiter = await sandbox.signIn('waiter')
  expect((await waiter.post('/api/cafe/new/add', form)).status).toBe(403)
  // Five requests were refused, and none of them left a half-made cafe behind. The demonstration's
  // third cafe belongs to somebody else and is not listed.
  expect((await owner.get('/api/cafe')).body).toHaveLength(2)

  expect((await add({})).status).toBe(200)
  const { id, address } = (await owner.get('/api/cafe')).body[2]
  // The house was null, so the address ends with the street and has no empty part or trailing
  // comma.
  expect(address).toBe('Россия, г Новоалёшинск, ул Липовая')
  const { appointment } = (await owner.get('/api/profile')).body
  expect(appointment.at(-1)).toMatchObject({ id: 1, cafeId: id, isCeo: true })
  const { legalEntities } = (await owner.get('/api/legalentity')).body
  expect(legalEntities[2]).toMatchObject({ id: 3, legalEntityCafe: [id] })
  // Entity 3 now belongs to a cafe, and that tie is what makes its deletion a conflict.
  expect((await owner.post('/api/legalentity/delete', { id: 3 })).status).toBe(409)
})

it('lets a verified newcomer found a cafe', async () => {
  const person = await sandbox.signIn('newcomer')
  // The sandbox's control sets canCreateNewCafe on person 9; it needs no sign-in, so nobody sends
  // it.
  await sandbox.nobody.post('/sandbox/owner', { userId: 9 })
  expect((await person.get('/api/profile')).body.canCreateNewCafe).toBe(true)
  await person.post('/api/legalentity/create', { name: 'ИП Новикова', inn: '007000009901' })
  const { userCompany } = (await person.get('/api/cafe/new')).body
  const legalEntityId = [userCompany[0].id]
  const form = { legalEntityId, typeId: 1, cafeName: 'Первая', timezone: 'Europe/Moscow' }
  expect((await person.post('/api/cafe/new/add', form)).status).toBe(200)
  expect((await person.get('/api/profile')).body).toMatchObject({
    isNewUser: false,
    appointment: [{ id: 1, isCeo: true }],
  })
})

it('saves a department from its form and keeps a tile with guests', async () => {
  const path = '/api/cafe/1/settings/terminal/department'
  // Bracketed names spell out nested lists. Of the department's tiles only 10 is sent, so saving
  // would remove the others, tile 9 included, and a tile with the id 'null' is a new one.
  const form = {
    id: '2',
    photo: 'null',
    departmentName: 'Терраса',
    'tiles[0][id]': '10',
    'tiles[0][tileNumber]': '0',
    'tiles[0][value]': 'У окна',
    'tiles[0][seatsAmount]': '6',
    'tiles[0][isVisibleInBooking]': 'false',
    'tiles[1][id]': 'null',
    'tiles[1][tileTypeId]': 'employee',
    'tiles[1][userId]': '5',
    allowCalculateCheck: 'true',
    'departmentViews[0]': 'list',
    'employees[0]': '5',
    'legalEntities[0]': '0',
    'printer[id]': '',
    'printer[status]': '0',
  }
  const guest = {
    uid: 'test',
    cafeId: 1,
    name: 'Клиент',
    clientId: null,
    nfcUid: '',
    receiptIds: [],
    tileId: 9,
    departmentId: 2,
    startedAt: 0,
    leftAt: null as number | null,
  }
  // The server runs in this process, so a guest can be put straight into its state. The object
  // itself is stored, and setting leftAt on it later lets the guest leave.
  db().guests.push(guest)
  const before = (await owner.get(path)).body
  expect(await owner.post(`${path}/update`, formOf(form))).toEqual({
    status: 422,
    body: { error: { message: 'За плиткой есть гости' } },
  })
  // The refusal has to come before anything is written: the new name and the other tiles must not
  // be saved either.
  expect((await owner.get(path)).body).toEqual(before)

  guest.leftAt = 1
  expect((await owner.post(`${path}/update`, formOf(form))).status).toBe(200)
  const { department } = (await owner.get(path)).body
  // Text is turned into values: 'false' becomes false, an empty printer id null, and the legal
  // entity '0' an empty list, while tile number 0 stays 0. A box that was not sent, such as
  // allowAddTransactionsCheck, counts as off.
  expect(department[1]).toMatchObject({
    name: 'Терраса',
    employees: [{ userId: 5 }],
    departmentViews: ['list'],
    legalEntities: [],
    allowCalculateCheck: true,
    allowAddTransactionsCheck: false,
    printer: { id: null, status: 0 },
    tiles: [
      { id: 10, tileNumber: 0, value: 'У окна', seatsAmount: 6, isVisibleInBooking: false },
      { tileTypeId: 'employee', userId: 5 },
    ],
  })
  // The new tile gets a fresh id, not one that has just become free, such as 9.
  expect(department[1].tiles[1].id).toBeGreaterThan(27)
})

it('returns a hall schema unchanged and deletes it when none is sent', async () => {
  const path = '/api/cafe/1/settings/terminal/department/3/schema'
  // The server doesn't know the member called later; it has to keep it all the same.
  const schema = { version: 1, entities: [], later: { kept: true } }
  expect((await owner.post(path, { departmentId: 3, schema })).body.schema).toEqual(schema)
  expect((await owner.get(path)).body).toEqual({ departmentId: 3, schema })
  // What JSON leaves of a plan that got lost on the way.
  expect((await owner.post(path, { departmentId: 3 })).status).toBe(422)
  expect((await owner.get(path)).body.schema).toEqual(schema)
  // Only a request without any body deletes the plan. One that names the department but lacks the
  // schema was refused above.
  expect((await owner.post(path)).body).toEqual({ departmentId: 3, schema: null })
})

it('books a balance that was typed anew as a correction', async () => {
  const path = '/api/cafe/1/settings/finance'
  const { finance } = (await owner.get(path)).body
  // The balance is typed with a decimal comma and comes back as the number 100.5.
  const changed = { ...finance[0], accountBalance: '100,50' }
  expect((await owner.post(`${path}/update`, changed)).status).toBe(200)
  expect((await owner.get(path)).body.finance[0]).toEqual({ ...finance[0], accountBalance: 100.5 })
  const account = db().accounts[0]
  // At moment 0 nothing had been booked yet, so this is the bare opening. It is unchanged, which
  // shows that the difference was booked as a movement.
  expect(account && balanceOf(account, 0)).toBe(account?.opening)
  expect((await owner.post(`${path}/add`, { ...changed, id: null, legalEntityId: 0 })).status).toBe(
    422,
  )
})

it('lists a printer row for each attached legal entity', async () => {
  // Entity 2 loses its place here and entity 3 gains one, so the printer list must drop one row
  // and gain another.
  const cafe = { cafeName: 'Туманика', typeId: 1, legalEntityId: [0, 1, 3] }
  await owner.post('/api/cafe/1/profile/update', cafe)
  // Only some fields are sent. The others are answered with defaults, 0 for a printer and '' for
  // the brand, and the row of entity 1 keeps its printers.
  const row = { legalEntityId: '3', kkmFiscalId: '1', cashierName: 'Кассир', unknown: 1 }
  expect((await owner.post('/api/cafe/1/settings/kkm/update', row)).status).toBe(200)
  expect((await owner.get('/api/cafe/1/settings/kkm')).body).toMatchObject([
    { legalEntityId: 1, kkmFiscalId: 1, kkmPrecheckId: 2 },
    { legalEntityId: 3, kkmFiscalId: 1, kkmPrecheckId: 0, fiscalBrand: '' },
  ])
})

it('keeps pictures by their first bytes, whatever they are called', async () => {
  const add = (bytes: Uint8Array<ArrayBuffer>) =>
    owner.post('/api/cafe/1/profile/photo/add', formOf({ photo: new Blob([bytes]) }))
  // The blob has no type or useful name, so the contents alone decide, and markup is refused even
  // though it is a picture.
  expect((await add(new TextEncoder().encode('<svg onload="alert(1)"/>'))).status).toBe(422)
  // These zeros are no picture either, yet the answer is 413 and not 422: size is judged before
  // content.
  expect((await add(new Uint8Array(11_000_000))).status).toBe(413)

  // The last three bytes are mere filler, so a matching beginning is enough.
  const png = new Uint8Array([0x89, 0x50, 0x4e, 0x47, 0x0d, 0x0a, 0x1a, 0x0a, 1, 2, 3])
  const { photos } = (await add(png)).body
  // The demonstration has four photos, one for each of its rooms, and the new one is added at the
  // end.
  expect(photos).toHaveLength(5)
  const answer = await fetch(`http://${sandbox.address}${photos[4].photo}`)
  expect(answer.headers.get('content-type')).toBe('image/png')
  expect(answer.headers.get('x-content-type-options')).toBe('nosniff')
  expect(new Uint8Array(await answer.arrayBuffer())).toEqual(png)

  const { cafePhoto, report } = (await owner.get('/api/cafe/1/yolvi/moderation/report')).body
  // Photo 2 is declined by a mark in the demonstration, photos without a mark count as accepted,
  // and an upload starts as new.
  expect(cafePhoto.map((one: { moderationStatus: string }) => one.moderationStatus)).toEqual([
    'accepted',
    'declined',
    'accepted',
    'accepted',
    'new',
  ])
  expect(report.cafePhoto).toBe('accepted')
})

it('draws every picture that the demonstration names', async () => {
  const paths = [
    ...db().people.map((person) => person.avatar),
    ...db().news.map((item) => item.image),
    ...db().cafes.flatMap((cafe) => [cafe.logo, ...cafe.photos.map(({ photo }) => photo)]),
    ...db().menuFolders.map((folder) => String(folder.values.photo)),
  ].filter(Boolean)
  // The sum is written out by source: people, news, the first cafe's logo with its four photos,
  // and menu folders. Without it an empty list would let the loop pass unnoticed.
  expect(paths).toHaveLength(10 + 3 + 5 + 12)
  for (const path of paths) {
    const answer = await fetch(`http://${sandbox.address}${path}`)
    // The path is compared along with the type so that a failure names the picture.
    expect([path, answer.headers.get('content-type')]).toEqual([
      path,
      expect.stringContaining('image/svg+xml'),
    ])
  }
})

it('leaves everything as it was when the right is missing', async () => {
  const waiter = await sandbox.signIn('waiter')
  const before = (await owner.get('/api/cafe/1/profile')).body.cafe
  for (const path of ['update', 'description', 'geo/update', 'bill/update']) {
    const { status } = await waiter.post(`/api/cafe/1/profile/${path}`, { cafeName: 'Чужое' })
    // These routes answer a missing right with 401, whereas founding a cafe answers with 403.
    expect([path, status]).toEqual([path, 401])
  }
  expect((await owner.get('/api/cafe/1/profile')).body.cafe).toEqual(before)
})
