import { apiPath } from '@/core/http/apiPath'
import { formData } from '@/core/http/formData'
import { http, unreported, type CallOptions } from '@/core/http/http'
import { gone, makeOnce } from '@/core/once'
import { asMeant } from '@/core/records'
import { sure } from '@/core/sure'
import type { AddressParts } from './addresses'
import type { ModerationReport } from './moderation'
import {
  readProfile,
  readSettings,
  readWeek,
  type Cafe,
  type CafePhoto,
  type CafeProfile,
  type CafeSummary,
  type MainData,
  type NamedRecord,
  type WorkDay,
} from './records'

/** The cafes in which the signed-in user has a role. */
export const getCafeList = () => http.list<CafeSummary>('/api/cafe')

const profilePath = (cafeId: number) => apiPath`/api/cafe/${cafeId}/profile`

export const getCafeProfile = async (cafeId: number, options?: CallOptions) =>
  readProfile(await http.get<CafeProfile>(profilePath(cafeId), options))

// Fields save when they are left: were these calls counted, the click that left one would be lost.
const inPassing = { counted: false }
/** A phone's photo needs its time, and the page stays open meanwhile. */
const upload = { counted: false, timeout: 60_000 }

/** Belongs to a save, which ends also when another cafe has been opened meanwhile. */
export const getProfileToSave = (cafeId: number, isInPassing: boolean) =>
  unreported(() => getCafeProfile(cafeId, { counted: !isInPassing, silent: false }))

export const getModeration = async (cafeId: number) =>
  asMeant(await http.get<ModerationReport>(apiPath`/api/cafe/${cafeId}/yolvi/moderation/report`), {
    cafePhoto: [],
    cafeUrls: [],
    price: [],
    priceGroup: [],
    loyalty: [],
    promotion: [],
  })

/** Cafe types, and the user's own legal entities. */
export const getAdditionalInfo = () =>
  http.get<{ type: NamedRecord[]; userCompany: NamedRecord[] }>('/api/cafe/new')

export const updateMainInfo = (cafeId: number, data: MainData) =>
  http.change<{ cafe: Partial<Cafe>; legalEntities: NamedRecord[] }>(
    apiPath`/api/cafe/${cafeId}/profile/update`,
    data,
    inPassing,
  )

/** Hours follow the zone as soon as it stands, so a lost answer is looked for at once. */
export const timezoneUpdate = (cafeId: number, timezone: string) =>
  sure(
    () => http.change(apiPath`/api/cafe/${cafeId}/profile/timezone`, { timezone }, inPassing),
    async () => (await getCafeProfile(cafeId, inPassing)).cafe.timezone === timezone || undefined,
  )

export async function updateCafeSchedule(cafeId: number, days: WorkDay[], options?: CallOptions) {
  const path = apiPath`/api/cafe/${cafeId}/profile/schedule/update`
  return readWeek(await http.change<WorkDay[] | null>(path, days, options))
}

const getPhotos = async (cafeId: number) => (await getCafeProfile(cafeId, inPassing)).cafe.photos

export const photoAdd = makeOnce(
  'cafePhoto',
  async (cafeId: number, photo: File) => {
    const path = apiPath`/api/cafe/${cafeId}/profile/photo/add`
    return (await http.post<{ photos: CafePhoto[] }>(path, formData({ photo }), upload)).photos
  },
  {
    rows: async (cafeId: number) => (await getPhotos(cafeId)) ?? [],
    // Pictures can't be compared: the new one may be a colleague's.
    isLike: () => 'perhaps',
    called: (_, { name }) => name,
    answer: async (row, cafeId) => (await getPhotos(cafeId)) ?? [row],
  },
)

export const photoRemove = gone((cafeId: number, id: number) =>
  http.post(apiPath`/api/cafe/${cafeId}/profile/photo/delete`, { id }),
)

export const aboutUpdate = (cafeId: number, data: { description: string; logo: File }) =>
  http.change(apiPath`/api/cafe/${cafeId}/profile/about/update`, formData(data), upload)

export const updateDescription = (cafeId: number, description: string) =>
  http.change(apiPath`/api/cafe/${cafeId}/profile/description`, { description }, inPassing)

export const updateCoords = (cafeId: number, data: AddressParts & Pick<Cafe, 'map'>) =>
  http.change(apiPath`/api/cafe/${cafeId}/profile/geo/update`, data, inPassing)

export const socialsUpdate = (cafeId: number, social: Cafe['social']) =>
  http.change(apiPath`/api/cafe/${cafeId}/profile/social/update`, { social }, inPassing)

export const updateBooking = (
  cafeId: number,
  data: Pick<Cafe, 'booking' | 'bookingInformationToClient'>,
) => http.change(apiPath`/api/cafe/${cafeId}/profile/booking/update`, data, inPassing)

export const changeBookingLink = (cafeId: number, bookingUrl: string) =>
  http.change(apiPath`/api/cafe/${cafeId}/profile/booking/url/update`, { bookingUrl })

export const updateNfcSettings = (cafeId: number, reader: Cafe['cafeSettingsNfc']) =>
  http.change(apiPath`/api/cafe/${cafeId}/settings/nfc/update`, reader)

export const updateSettings = async (cafeId: number, data: CafeProfile['settings']) =>
  readSettings(
    await http.change<CafeProfile['settings']>(apiPath`/api/cafe/${cafeId}/settings/update`, data),
  )
