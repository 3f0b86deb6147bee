import { apiPath } from '@/core/http/apiPath'
import { formData } from '@/core/http/formData'
import { http, type CallOptions } from '@/core/http/http'
import type { EntityPrinter } from '@/domain/printing/entityPrinter'
import type { AddressParts } from './addresses'
import type { ModerationReport } from './moderation'
import type {
  BillPreview,
  Cafe,
  CafePhoto,
  CafeProfile,
  CafeSummary,
  DepositPrintSettings,
  MainData,
  NamedRecord,
  WorkDay,
} from './records'

/** The cafes in which the signed-in user has a role. */
export const getCafeList = () => http.get<CafeSummary[]>('/api/cafe')

export const getCafeProfile = (cafeId: number, options?: CallOptions) =>
  http.get<CafeProfile>(apiPath`/api/cafe/${cafeId}/profile`, options)

export const getModeration = (cafeId: number) =>
  http.get<ModerationReport>(apiPath`/api/cafe/${cafeId}/yolvi/moderation/report`)

/** Cafe types, and the user's own legal entities. */
export const getAdditionalInfo = () =>
  http.get<{ type: NamedRecord[]; userCompany: NamedRecord[] }>('/api/cafe/new')

// Fields save when they are left: were these calls counted, the click that left one would be lost.
const inPassing = { counted: false }
/** A phone's photo needs its time, and the page stays open meanwhile. */
const upload = { counted: false, timeout: 60_000 }

export const updateMainInfo = (cafeId: number, data: MainData) =>
  http.post<{ cafe: Partial<Cafe>; legalEntities: NamedRecord[] }>(
    apiPath`/api/cafe/${cafeId}/profile/update`,
    data,
    inPassing,
  )

export const timezoneUpdate = (cafeId: number, timezone: string) =>
  http.post(apiPath`/api/cafe/${cafeId}/profile/timezone`, { timezone }, inPassing)

export const updateCafeSchedule = (cafeId: number, days: WorkDay[], options?: CallOptions) =>
  http.post<WorkDay[]>(apiPath`/api/cafe/${cafeId}/profile/schedule/update`, days, options)

export const photoAdd = (cafeId: number, photo: File) =>
  http.post<{ photos: CafePhoto[] }>(
    apiPath`/api/cafe/${cafeId}/profile/photo/add`,
    formData({ photo }),
    upload,
  )

export const photoRemove = (cafeId: number, id: number) =>
  http.post(apiPath`/api/cafe/${cafeId}/profile/photo/delete`, { id })

export const aboutUpdate = (cafeId: number, data: { description: string; logo: File }) =>
  http.post(apiPath`/api/cafe/${cafeId}/profile/about/update`, formData(data), upload)

export const updateDescription = (cafeId: number, description: string) =>
  http.post(apiPath`/api/cafe/${cafeId}/profile/description`, { description }, inPassing)

export const updateCoords = (cafeId: number, data: AddressParts & Pick<Cafe, 'map'>) =>
  http.post(apiPath`/api/cafe/${cafeId}/profile/geo/update`, data, inPassing)

export const socialsUpdate = (cafeId: number, social: Cafe['social']) =>
  http.post(apiPath`/api/cafe/${cafeId}/profile/social/update`, { social }, inPassing)

export const updateBooking = (
  cafeId: number,
  data: Pick<Cafe, 'booking' | 'bookingInformationToClient'>,
) => http.post(apiPath`/api/cafe/${cafeId}/profile/booking/update`, data, inPassing)

export const changeBookingLink = (cafeId: number, bookingUrl: string) =>
  http.post(apiPath`/api/cafe/${cafeId}/profile/booking/url/update`, { bookingUrl })

export const checkUpdate = (cafeId: number, bill: BillPreview) =>
  http.post(apiPath`/api/cafe/${cafeId}/profile/bill/update`, bill)

export const getEntitiesPrinters = (cafeId: number) =>
  http.get<Partial<EntityPrinter>[]>(apiPath`/api/cafe/${cafeId}/settings/kkm`)

export const updateEntityPrinter = (cafeId: number, printer: EntityPrinter) =>
  http.post(apiPath`/api/cafe/${cafeId}/settings/kkm/update`, printer)

export const updatePrintDeposit = (cafeId: number, printer: DepositPrintSettings) =>
  http.post(apiPath`/api/cafe/${cafeId}/settings/deposit/print/update`, printer)

export const updateNfcSettings = (cafeId: number, reader: Cafe['cafeSettingsNfc']) =>
  http.post(apiPath`/api/cafe/${cafeId}/settings/nfc/update`, reader)

export const updateSettings = (cafeId: number, data: CafeProfile['settings']) =>
  http.post<CafeProfile['settings']>(apiPath`/api/cafe/${cafeId}/settings/update`, data)
