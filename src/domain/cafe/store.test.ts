/*
 * Checks how the cafe store and its records turn server data into what screens read, without any
 * request. Profiles, printer rows and moderation reports are put straight into the store, and
 * defaults, the device's own settings and derived values are read back. Most tests use the stores
 * made afresh before each of them; the moderation cases make a plain Pinia of their own.
 */
import { createPinia, setActivePinia } from 'pinia'
import { createApp } from 'vue'
import { beforeEach, expect, test } from 'vitest'
import { createStores, resetScope } from '@/core/stores'
import type { ModerationReport } from './moderation'
import { hasFiscalRegister, makeEntityPrinter } from '@/domain/printing/entityPrinter'
import { makeCafe, type CafeProfile } from './records'
import { useCafeStore } from './store'

const profile: CafeProfile = {
  cafe: { id: 5, cafeName: 'Лаунж 1' },
  shift: { shiftCafe: { id: 1, previous: '' } },
  legalEntities: [{ id: 7, name: 'ООО' }],
  appointmentUserInCafe: [],
  timezone: [],
  changeWeek: [],
  billPreview: { billHeader: ['Привет'], billQrCodeReview: '/upload/own.png', depositPrinterId: 3 },
  depositPrintSettings: { enable: true, printerId: 2, ip: 'http://10.0.0.2', port: '50211' },
  settings: { isStockNegative: true },
}

// Pinia holds plugins back until an app has installed it, hence the empty app. Making it active
// lets `useCafeStore()` find it outside a component.
beforeEach(() => {
  const stores = createStores()
  createApp({}).use(stores)
  setActivePinia(stores)
})

test('a cafe without some of its parts can still be read', () => {
  // Only a null in place of an object gives way to the default; `false` and 0 are values and stay,
  // even where the default is 'off'.
  const cafe = makeCafe({ id: 5, social: null, type: null, booking: false, lat: 0 } as never)
  expect(cafe.social.vk).toBe('')
  expect(cafe.type.name).toBe('')
  expect(cafe.cafeSettingsNfc.isActive).toBe(false)
  expect([cafe.booking, cafe.lat]).toEqual([false, 0])
})

test('the profile brings the stored bill layout, placeholders only for what it lacks', () => {
  const store = useCafeStore()
  store.setState(profile)
  expect(store.billPreview).toMatchObject({
    billHeader: ['Привет'],
    billFIO: 'no',
    billQrCodeReview: '/upload/own.png',
    depositPrinterId: 3,
  })
})

test("the device's own printers win over the cafe's and stay when another cafe opens", () => {
  const store = useCafeStore()
  const own = { enable: false, printerId: 9, ip: 'http://127.0.0.1', port: '1' }
  store.depositPrintSettingsLocal = own
  store.entityPrintersLocal = [
    makeEntityPrinter({ cafeId: 5, legalEntityId: 7, legalentityName: 'Своё', kkmFiscalId: 4 }),
  ]
  // The order matters: `setState` picks the deposit printer at once, so the device's own must be
  // there already, and `setPrinterEntity` takes names from the legal entities that the profile
  // brings.
  store.setState(profile)
  // The first row matches the device's own despite its id being a string. Entity 8 isn't attached,
  // so its name stays empty, and the third row belongs to cafe 6, for which the device has no
  // printer.
  store.setPrinterEntity([
    { cafeId: 5, legalEntityId: '7' as never, kkmFiscalId: 1 },
    { cafeId: 5, legalEntityId: 8, kkmFiscalId: 2, platform: '' },
    { cafeId: 6, legalEntityId: 7, kkmFiscalId: 3 },
  ])
  expect(store.depositPrintSettings).toEqual(own)
  expect(
    store.entityPrinters.map((row) => [row.kkmFiscalId, row.legalentityName, row.platform]),
  ).toEqual([
    [4, 'Своё', 'web'],
    [2, '', 'web'],
    [3, 'ООО', 'web'],
  ])

  resetScope('cafe')
  expect(store.cafe.id).toBe(0)
  expect(store.entityPrinters).toEqual([])
  expect(store.entityPrintersLocal).toHaveLength(1)
  expect(store.depositPrintSettingsLocal).toEqual(own)
})

// On the web the register's id decides, and 0 means none. On a phone address and port decide, so
// an id alone isn't enough.
test.each([
  [{ platform: 'web', kkmFiscalId: 3 }, true],
  [{ platform: 'web', kkmFiscalId: 0 }, false],
  [{ platform: 'phone', fiscalIpAddress: '10.0.0.5', fiscalPort: '5555' }, true],
  [{ platform: 'phone', kkmFiscalId: 3 }, false],
])('%o has a fiscal register: %s', (source, expected) => {
  expect(hasFiscalRegister(makeEntityPrinter(source))).toBe(expected)
})

const accepted = { moderationStatus: 'accepted' }
const report = {
  cafe: accepted,
  cafePhoto: [accepted],
  cafeUrls: [],
  price: [],
  priceGroup: [],
  loyalty: [],
  promotion: [],
}

// The worst state wins: one 'new' among accepted entries makes the whole 'updated', and one
// 'new_declined' photo outweighs an 'updated' price.
test.each([
  [{}, 'accepted'],
  [{ price: [accepted, { moderationStatus: 'new' }] }, 'updated'],
  [{ cafe: { moderationStatus: 'updated' } }, 'updated'],
  [
    { price: [{ moderationStatus: 'updated' }], cafePhoto: [{ moderationStatus: 'new_declined' }] },
    'declined',
  ],
])('a report with %o is %s as a whole', (parts, expected) => {
  const store = useCafeStore(createPinia())
  expect(store.moderationStatus).toBe('accepted')
  store.moderation = { ...report, ...parts } as unknown as ModerationReport
  expect(store.moderationStatus).toBe(expected)
})
