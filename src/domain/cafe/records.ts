import { asMeant } from '@/core/records'

/** A cafe as the list of the user's cafes names it. */
export interface CafeSummary {
  id: number
  cafeName: string
  /** Name inside the organisation; cafes are grouped by it. */
  ltd: string
  description: string
  address: string
  /** Code of the cafe's type, such as "timeCafe". */
  type: string
}

/** The cafe before its profile has come; also says which fields the profile has. */
function emptyCafe() {
  return {
    id: 0,
    userCeoId: null as number | null,
    addDate: '',
    cafeName: '',
    /** Name inside the organisation; saved as `internalName`. */
    ltd: '',
    type: { id: 0, name: '' },
    sumTables: '',
    address: '',
    phoneCafe1: '',
    phoneCafe2: '',
    country: '',
    postalCode: '',
    region: '',
    area: '',
    city: '',
    street: '',
    house: '',
    lat: 0,
    lon: 0,
    /** Links to the cafe on three map services. */
    map: { google: '', yandex: '', twogis: '' },
    social: { instagram: '', telegram: '', vk: '' },
    logo: '',
    photos: [] as CafePhoto[],
    description: '',
    timezone: 'Europe/Moscow',
    /** "off", "simple" or "calendar" */
    booking: 'off',
    /** The cafe's own part of the public booking link. */
    bookingUrl: null as string | null,
    /** What online booking tells guests about tables and employees. */
    bookingInformationToClient: {
      tile: {} as Record<string, boolean>,
      employee: {} as Record<string, boolean>,
    },
    qrCode: '',
    qrCodeApp: '',
    qrCodeUrlApp: '',
    qrCodeReview: '',
    qrCodeUrlReview: '',
    billPrint: { bill_qr_code_review: '' },
    billFiscal: { policy: 'off', cashierName: '', cashierInn: null as string | null, ndsType: -1 },
    cafeSettingsNfc: {
      isActive: false,
      percoIntegration: false,
      ipAddress: 'http://127.0.0.1',
      port: 50_211,
    },
    /** Rules of the terminal. */
    delPosition: false,
    requiredComment: false,
    timeChange: false,
    round: false,
    discountComment: false,
    periodOfTime: 0,
  }
}

export type Cafe = ReturnType<typeof emptyCafe>

export interface CafePhoto {
  id: number
  photo: string
  photoTmb?: string
}

/** Takes the answer as it is; screens may rely on the parts of a record that an answer lacks. */
export function makeCafe(source?: Partial<Cafe> | null): Cafe {
  const defaults = emptyCafe()
  const given = Object.entries(asMeant(source ?? {}, defaults)).filter(
    ([field, value]) => value !== null || !isPart(defaults[field as keyof Cafe]),
  )
  const cafe: Cafe = { ...defaults, ...Object.fromEntries(given) }
  const { tile, employee } = cafe.bookingInformationToClient
  return {
    ...cafe,
    bookingInformationToClient: { tile: readFlags(tile), employee: readFlags(employee) },
    cafeSettingsNfc: asMeant(cafe.cafeSettingsNfc, defaults.cafeSettingsNfc),
  }
}

const readFlags = (flags: Record<string, boolean>) =>
  asMeant(flags, Object.fromEntries(Object.keys(flags ?? {}).map((name) => [name, false])))

const isPart = (value: unknown) => typeof value === 'object' && value !== null

export interface NamedRecord {
  id: number
  name: string
}

/** What is always sent together: an entity that the list lacks is detached from the cafe. */
export interface MainData {
  legalEntityId: number[]
  typeId: number
  cafeName: string
  internalName: string
  phoneCafe1: string
  phoneCafe2: string
}

/** A day of the work week; times are "HH:mm" in UTC, flags 1 or 0. */
export interface WorkDay {
  id: number
  /** "Понедельник" to "Воскресенье" */
  dayWeek: string
  open: string
  close: string
  breakStart: string | null
  breakEnd: string | null
  isRestDay: 0 | 1
  isTwentyFour: 0 | 1
}

/** What a printed bill shows besides its lines. */
export interface BillPreview {
  billHeader: string[]
  billFooter: string[]
  /** The cashier's line: "no", "name" or "fio". */
  billFIO: string
  billPrint: 0 | 1
  billPrintQrCodeReview: 0 | 1
  billQrCodeReview: string
  printDeposit: number
  depositPrinterId: number | null
}

export const emptyBillPreview = (): BillPreview => ({
  billHeader: [],
  billFooter: [],
  billFIO: 'no',
  billPrint: 1,
  billPrintQrCodeReview: 1,
  billQrCodeReview: '/upload/qr-code-review-default.png',
  printDeposit: 0,
  depositPrinterId: null,
})

/** The answer that everything under a cafe's address waits for. */
export interface CafeProfile {
  cafe: Partial<Cafe>
  /** `shiftCafe` is null while none is open. */
  shift: { shiftCafe: { id: number; previous: string } | null }
  legalEntities: NamedRecord[]
  appointmentUserInCafe: { fio: string; groupName: string }[]
  timezone: { timezone: string; name: string }[]
  changeWeek: WorkDay[]
  billPreview: Partial<BillPreview>
  depositPrintSettings: DepositPrintSettings
  settings: { isStockNegative: boolean }
}

export const readWeek = (week: readonly WorkDay[] | null) =>
  (week ?? []).map((day) => asMeant(day, { isRestDay: 0, isTwentyFour: 0 }))

export const readSettings = (settings: CafeProfile['settings']) =>
  asMeant(settings, { isStockNegative: false })

/** A profile as it is meant, however the server writes it. */
export function readProfile(answer: CafeProfile): CafeProfile {
  const profile = asMeant(answer, { legalEntities: [], appointmentUserInCafe: [], timezone: [] })
  return {
    ...profile,
    changeWeek: readWeek(profile.changeWeek),
    billPreview: asMeant(profile.billPreview, emptyBillPreview()),
    depositPrintSettings: asMeant(profile.depositPrintSettings, { enable: false }),
    settings: readSettings(profile.settings),
  }
}

/** The parts of a profile that are edited: the store holds them, and a fresh answer brings the same. */
export function editedParts(profile: CafeProfile) {
  return {
    cafe: makeCafe(profile.cafe),
    legalEntitiesInCafe: profile.legalEntities,
    changeWeek: profile.changeWeek ?? [],
    billPreview: { ...emptyBillPreview(), ...profile.billPreview },
    depositPrintSettingsShared: profile.depositPrintSettings,
  }
}

export type EditedParts = ReturnType<typeof editedParts>

export function mainDataOf({ cafe, legalEntitiesInCafe }: EditedParts): MainData {
  const { type, cafeName, ltd, phoneCafe1, phoneCafe2 } = cafe
  return {
    legalEntityId: legalEntitiesInCafe.map(({ id }) => id),
    typeId: type.id,
    cafeName,
    internalName: ltd,
    phoneCafe1,
    phoneCafe2,
  }
}

/** The printer of deposit tickets on the venue's local print service. */
export interface DepositPrintSettings {
  enable: boolean
  printerId: number | null
  ip: string
  port: string
}
