/*
 * Runs the cafe and accounts stores, the price hours and the moderation summary, with a stub in
 * place of `fetch`, so that what was sent and what the stores hold afterwards can both be checked.
 * A test sets `answer` first, then calls the code, then reads the recorded bodies through
 * `sentTo`. Before each test the mock is emptied and cafe 5 is open again. Several mocks also
 * change the store or their own data while a request is under way, which is how a change of cafe
 * or a colleague's save is played.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { makePaymentAccount, useAccountsStore } from './accounts'
import { pricesInModeration, type ModerationReport } from './moderation'
import { keepPriceHours } from './priceHours'
import { mainDataOf, makeCafe, type WorkDay } from './records'
import { useCafeStore } from './store'

/** What the server answers; nothing stands for a refusal. */
const answer = vi.fn<(path: string, body: never) => unknown>()
/**
 * JSON bodies are parsed again and forms pass as they are, so tests compare values and not text.
 * An `undefined` from the mock becomes status 422, while `null` still counts as an empty success.
 * A mock that throws rejects the promise, as `fetch` does when the connection fails.
 */
const answering = async (path: string, { body }: RequestInit) => {
  const data = answer(path, (typeof body === 'string' ? JSON.parse(body) : body) as never)
  return Response.json(data ?? {}, { status: data === undefined ? 422 : 200 })
}
const sentTo = (end: string) =>
  answer.mock.calls.filter(([path]) => path.endsWith(end)).map(([, body]) => body)

// `mockReset` drops recorded calls along with answers; otherwise `sentTo` would count those of the
// test before. The id must be the 5 that the tests pass to the store, because answers for a cafe
// other than the open one are ignored.
beforeEach(() => {
  vi.stubGlobal('fetch', answering)
  vi.useRealTimers()
  answer.mockReset().mockReturnValue({})
  const store = useCafeStore()
  store.cafe = makeCafe({ id: 5, cafeName: 'Лаунж', ltd: 'Сеть', description: 'Было' })
  store.legalEntitiesInCafe = [{ id: 7, name: 'ООО' }]
})

test('main data always names the attached entities, or the server would detach them', async () => {
  answer.mockReturnValue({ cafe: { cafeName: 'Новый' }, legalEntities: [{ id: 7, name: 'ООО' }] })
  const store = useCafeStore()
  await store.updateMainSettings(5, { ...mainDataOf(store), cafeName: 'Новый' })
  expect(sentTo('/profile/update')).toMatchObject([
    { legalEntityId: [7], cafeName: 'Новый', internalName: 'Сеть' },
  ])
  // The answer has neither id nor description, and `makeCafe` would fill them with 0 and an empty
  // string. They survive because only the main fields are copied into the open cafe.
  expect(store.cafe).toMatchObject({ id: 5, cafeName: 'Новый', description: 'Было' })
})

// Hours travel in UTC: 07:00 is 10:00 in Moscow (UTC+3), and 10:00 in Omsk (UTC+6) is 04:00 UTC.
// Closing moves likewise from 17:00 to 14:00.
test('another zone leaves the hours on the door as they are', async () => {
  const store = useCafeStore()
  const day = { id: 1, open: '07:00', close: '17:00', isRestDay: 0, isTwentyFour: 0 } as WorkDay
  const inMoscow = { timezone: 'Europe/Moscow', changeWeek: [day] }
  answer.mockImplementation((path, body) => (path.endsWith('schedule/update') ? body : {}))
  await store.timezoneUpdate(5, 'Asia/Omsk', inMoscow)
  expect(sentTo('schedule/update')).toMatchObject([[{ open: '04:00', close: '14:00' }]])
  expect([store.cafe.timezone, store.changeWeek[0]?.open]).toEqual(['Asia/Omsk', '04:00'])

  // Refused, the server goes on with the moved hours, and so does the screen, which asks for them;
  // the former zone brings the hours that were meant.
  answer.mockImplementation((path) => (path.endsWith('schedule/update') ? undefined : {}))
  // The way back to Moscow makes 07:00 of 04:00, but that week is refused. The store shows 04:00
  // again and keeps 07:00 in `weekToRestore`.
  const inOmsk = { timezone: 'Asia/Omsk', changeWeek: store.changeWeek }
  await store.timezoneUpdate(5, 'Europe/Moscow', inOmsk)
  expect([store.changeWeek[0]?.open, store.weekToRestore?.[0]?.open]).toEqual(['04:00', '07:00'])
  answer.mockImplementation((path, body) => (path.endsWith('schedule/update') ? body : {}))
  // The shift starts from the 07:00 kept in `weekToRestore`, not from the 04:00 passed in, which
  // would end at 01:00.
  await store.timezoneUpdate(5, 'Asia/Omsk', { ...inOmsk, timezone: 'Europe/Moscow' })
  expect([store.changeWeek[0]?.open, store.weekToRestore]).toEqual(['04:00', null])
})

test('a saved week stays as it is, however the server writes it back', async () => {
  const store = useCafeStore()
  const day = { id: 1, open: '07:00', close: '17:00', isRestDay: 0, isTwentyFour: 1 } as WorkDay
  // The flags come back as strings, and `toEqual` tells '1' from 1, so this passes only if
  // `readWeek` has turned them into numbers.
  answer.mockReturnValue([{ ...day, isRestDay: '0', isTwentyFour: '1' }])
  await store.updateCafeSchedule(5, [day])
  expect(store.changeWeek).toEqual([day])
})

test('the hours follow a zone whose answer was lost', async () => {
  const day = { id: 1, open: '07:00', close: '17:00', isRestDay: 0, isTwentyFour: 0 } as WorkDay
  // The zone's request breaks, yet the profile read afterwards already names Omsk. That counts as
  // saved, so the week must still be sent.
  answer.mockImplementation((path, body) => {
    if (path.endsWith('/timezone')) throw new TypeError('The connection broke')
    return path.endsWith('/profile') ? { cafe: { timezone: 'Asia/Omsk' } } : body
  })
  const inMoscow = { timezone: 'Europe/Moscow', changeWeek: [day] }
  await useCafeStore().timezoneUpdate(5, 'Asia/Omsk', inMoscow)
  expect(sentTo('schedule/update')).toMatchObject([[{ open: '04:00', close: '14:00' }]])
})

test('evening prices keep their hours in another zone, and those that can’t be saved are named', async () => {
  const range = (timeRangeStart: string) => [{ timeRangeStart, timeRangeEnd: '' }]
  const menuPosition = [
    { id: 1, positionName: 'Час', priceTimeRange: range('15:00') },
    { id: 2, positionName: 'Чай', priceTimeRange: range('') },
    { id: 3, positionName: 'Ночь', priceTimeRange: range('20:00') },
  ]
  // The position without hours is skipped, so two forms go out. The refused one is among them,
  // since the mock records a call before it answers: 15:00 becomes 12:00, and 20:00 becomes 17:00.
  answer.mockImplementation((path, body) => {
    if (!path.endsWith('position/update')) return { menuPosition }
    return (body as FormData).get('positionName') === 'Ночь' ? undefined : {}
  })
  expect(await keepPriceHours(5, 'Europe/Moscow', 'Asia/Omsk')).toEqual(['Ночь'])
  const sent = sentTo('position/update') as unknown as FormData[]
  expect(sent.map((form) => form.get('priceTimeRange[0][timeRangeStart]'))).toEqual([
    '12:00',
    '17:00',
  ])
})

test('a logo overwrites neither a description that others have set nor one saved meanwhile', async () => {
  const store = useCafeStore()
  const cafe = { id: 5, logo: '/upload/new.png', description: 'Коллега' }
  // The store begins with 'Было' while the server has 'Коллега', which the logo's form has to
  // carry. During the upload the store's description turns into 'Стало', as if saved meanwhile;
  // the form has then overwritten it, so it must be sent once more.
  answer.mockImplementation((path) => {
    if (path.endsWith('about/update')) store.cafe.description = 'Стало'
    if (path.endsWith('/description')) cafe.description = 'Стало'
    return path.endsWith('/profile') ? { cafe } : {}
  })
  await store.updateLogo(5, new File(['x'], 'logo.png'))
  const [form] = sentTo('about/update') as unknown as FormData[]
  expect(form!.get('description')).toBe('Коллега')
  expect(sentTo('/description')).toEqual([{ description: 'Стало' }])
  expect(store.cafe).toMatchObject({ logo: '/upload/new.png', description: 'Стало' })
})

test('the answer for a cafe that was left changes nothing in the next one', async () => {
  const store = useCafeStore()
  // Cafe 6 is opened before the answer for cafe 5 arrives, so `save` finds another id and drops
  // it.
  answer.mockImplementation(() => {
    store.cafe = makeCafe({ id: 6, description: 'Другое' })
    return {}
  })
  await store.updateDescription(5, 'Стало')
  expect(store.cafe.description).toBe('Другое')
})

test('of two photos both go to the cafe where they were chosen', async () => {
  const store = useCafeStore()
  const photos = [{ id: 1, photo: '' }]
  // The store moves to cafe 6 with the first request. The second photo must still go to cafe 5, so
  // its path has to come from the argument and not from the open cafe.
  answer.mockImplementation((path) => {
    store.cafe = makeCafe({ id: 6 })
    return path.endsWith('photo/add') ? { photos } : { cafe: { photos: [] } }
  })
  const photo = () => new File(['x'], 'зал.png')
  await Promise.all([store.photoAdd(5, photo()), store.photoAdd(5, photo())])
  const paths = answer.mock.calls.map(([path]) => path).filter((path) => path.endsWith('photo/add'))
  expect(paths.map((path) => /cafe\/\d/.exec(path)?.[0])).toEqual(['cafe/5', 'cafe/5'])
  expect(store.cafe.photos).toEqual([])
})

test('an account is known again though the server tells its type by itself', async () => {
  const accounts = useAccountsStore()
  const account = makePaymentAccount({ accountName: 'Сейф', legalEntityId: 7, isElectronic: true })
  const stored = { ...account, id: 9, type: 'electronical' }
  let finance: unknown[] = []
  // The account is stored before the connection breaks, so the next list contains it, with a
  // `type` that was never sent. Unless that row is recognised, the call would fail or add the
  // account twice.
  answer.mockImplementation((path) => {
    if (path.endsWith('/finance')) return { finance, currencies: [] }
    finance = [stored]
    throw new TypeError('The connection broke')
  })
  await accounts.addFinanceAccount(5, account)
  expect(sentTo('finance/add')).toHaveLength(1)
})

const items = (count: number, moderationStatus: string) =>
  Array.from({ length: count }, (_, id) => ({ id, name: '', moderationStatus }))

// Folders take the ten places first and positions get the rest: 3 folders leave 7 places for 9
// positions, so 2 remain as `further`. With 12 folders no position is shown, and 2 folders and 5
// positions make 7.
test.each([
  [3, 9, 3, 7, 2],
  [12, 5, 10, 0, 7],
  [4, 6, 4, 6, 0],
])(
  'of %i declined folders and %i positions ten are named',
  (folders, positions, shownFolders, shownPositions, further) => {
    // The one 'updated' folder and the two 'new' positions make the 3 that wait. They are counted
    // but not listed as rows, whereas 'new_declined' counts as declined.
    const report = {
      priceGroup: [...items(folders, 'new_declined'), ...items(1, 'updated')],
      price: [...items(positions, 'declined'), ...items(2, 'new')],
    } as unknown as ModerationReport
    const prices = pricesInModeration(report)
    expect(prices.rows.filter((row) => row.isFolder)).toHaveLength(shownFolders)
    expect(prices.rows.filter((row) => !row.isFolder)).toHaveLength(shownPositions)
    expect([prices.further, prices.waiting, prices.declined]).toEqual([
      further,
      3,
      folders + positions,
    ])
  },
)
