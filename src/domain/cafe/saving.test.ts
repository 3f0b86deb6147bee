import { beforeEach, expect, test, vi } from 'vitest'
import { displayZone, setDisplayZone } from '@/core/format/zone'
import { makeEntityPrinter } from '@/domain/printing/entityPrinter'
import { makePaymentAccount, useAccountsStore } from './accounts'
import { pricesInModeration, type ModerationReport } from './moderation'
import { makeCafe, type WorkDay } from './records'
import { useCafeStore } from './store'

/** What the server answers; nothing stands for a refusal. */
const answer = vi.fn<(path: string, body: never) => unknown>()
vi.stubGlobal('fetch', async (path: string, { body }: RequestInit) => {
  const data = answer(path, (typeof body === 'string' ? JSON.parse(body) : body) as never)
  return new Response(JSON.stringify(data ?? {}), { status: data === undefined ? 422 : 200 })
})
const sentTo = (end: string) =>
  answer.mock.calls.filter(([path]) => path.endsWith(end)).map(([, body]) => body)

beforeEach(() => {
  answer.mockReset().mockReturnValue({})
  const store = useCafeStore()
  store.cafe = makeCafe({ id: 5, cafeName: 'Лаунж', ltd: 'Сеть', description: 'Было' })
  store.legalEntitiesInCafe = [{ id: 7, name: 'ООО' }]
})

test('main data always names the attached entities, or the server would detach them', async () => {
  answer.mockReturnValue({ cafe: { cafeName: 'Новый' }, legalEntities: [{ id: 7, name: 'ООО' }] })
  const store = useCafeStore()
  await store.updateMainSettings({ cafeName: 'Новый' })
  expect(sentTo('/profile/update')).toMatchObject([
    { legalEntityId: [7], cafeName: 'Новый', internalName: 'Сеть' },
  ])
  expect(store.cafe).toMatchObject({ id: 5, cafeName: 'Новый', description: 'Было' })
})

test('another zone leaves the hours on the door as they are', async () => {
  setDisplayZone('Europe/Moscow')
  const store = useCafeStore()
  const day = { id: 1, open: '07:00', close: '17:00', isRestDay: 0, isTwentyFour: 0 } as WorkDay
  store.changeWeek = [day]
  answer.mockImplementation((path, body) => (path.endsWith('schedule/update') ? body : {}))
  await store.timezoneUpdate('Asia/Omsk')
  expect(sentTo('schedule/update')).toMatchObject([[{ open: '04:00', close: '14:00' }]])
  expect([displayZone.value, store.changeWeek[0]?.open]).toEqual(['Asia/Omsk', '04:00'])

  // Refused, the server goes on with the moved hours, and so does the screen.
  answer.mockImplementation((path) => (path.endsWith('schedule/update') ? undefined : {}))
  await expect(store.timezoneUpdate('Europe/Moscow')).rejects.toThrow()
  expect(store.changeWeek[0]?.open).toBe('04:00')
})

test('a description that was saved while the logo went up is not overwritten by it', async () => {
  const store = useCafeStore()
  answer.mockImplementation((path) => {
    if (path.endsWith('about/update')) store.cafe.description = 'Стало'
    return path.endsWith('/profile') ? { cafe: { logo: '/upload/new.png' } } : {}
  })
  await store.updateLogo(new File(['x'], 'logo.png'))
  expect(sentTo('/description')).toEqual([{ description: 'Стало' }])
  expect(store.cafe).toMatchObject({ logo: '/upload/new.png', description: 'Стало' })
})

test('the answer for a cafe that was left changes nothing in the next one', async () => {
  const store = useCafeStore()
  answer.mockImplementation(() => {
    store.cafe = makeCafe({ id: 6, description: 'Другое' })
    return {}
  })
  await store.updateDescription('Стало')
  expect(store.cafe.description).toBe('Другое')
})

test("the device's own printers go only when the cafe's were saved", async () => {
  const store = useCafeStore()
  const printer = makeEntityPrinter({ cafeId: 5, legalEntityId: 7 })
  const deposit = { enable: true, printerId: 1, ip: 'http://127.0.0.1', port: '1' }
  await store.updateEntityPrinter(printer, true)
  await store.updateEntityPrinter(printer, true)
  await store.updatePrintDeposit(deposit, true)
  expect(answer).not.toHaveBeenCalled()
  expect(store.entityPrintersLocal).toHaveLength(1)

  answer.mockReturnValue(undefined)
  await expect(store.updateEntityPrinter(printer)).rejects.toThrow()
  await expect(store.updatePrintDeposit({ ...deposit, enable: false })).rejects.toThrow()
  expect(store.entityPrintersLocal).toHaveLength(1)
  expect(store.depositPrintSettingsLocal).toEqual(deposit)

  answer.mockReturnValue({})
  await store.updateEntityPrinter(printer)
  expect(store.entityPrintersLocal).toEqual([])
})

test('an account whose answer was lost is not made twice', async () => {
  const accounts = useAccountsStore()
  const account = makePaymentAccount({ accountName: 'Сейф', legalEntityId: 7 })
  let made = 0
  answer.mockImplementation((path) => {
    if (path.endsWith('/finance')) return { finance: [{ ...account, id: 9 }], currencies: [] }
    made++
    throw new TypeError('The connection broke')
  })
  await expect(accounts.addFinanceAccount(5, account)).rejects.toThrow()
  await accounts.addFinanceAccount(5, account)
  expect(made).toBe(1)
  // Another one of the same name is wanted as such.
  await expect(accounts.addFinanceAccount(5, account)).rejects.toThrow()
  expect(made).toBe(2)
})

const items = (count: number, moderationStatus: string) =>
  Array.from({ length: count }, (_, id) => ({ id, name: '', moderationStatus }))

test.each([
  [3, 9, 3, 7, 2],
  [12, 5, 10, 0, 7],
  [4, 6, 4, 6, 0],
])(
  'of %i declined folders and %i positions ten are named',
  (folders, positions, shownFolders, shownPositions, further) => {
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
