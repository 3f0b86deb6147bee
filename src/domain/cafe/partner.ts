import { defineStore } from 'pinia'
import { ref } from 'vue'
import { apiPath } from '@/core/http/apiPath'
import { http } from '@/core/http/http'
import { latest } from '@/core/http/latest'
import { holds } from '@/core/mergeChanges'
import { makeOnce } from '@/core/once'

/** Whom the partner calls, and the bank account that it charges. */
export interface PartnerRequest {
  contactName: string
  contactPhone: string
  bankName: string
  bankBik: string
  bankRs: string
}

export interface PartnerInfo extends PartnerRequest {
  /** null: nothing was ever asked for. */
  status: 'request' | 'active' | 'blocked' | null
  /** What the cafe owes for rewards. */
  balance: number
}

export interface PartnerOperation {
  id: number
  time: string
  coupon: string
  yolviUser: string
  amount: number
}

export function makePartnerRequest(source?: Partial<PartnerRequest> | null): PartnerRequest {
  const { contactName, contactPhone, bankName, bankBik, bankRs } = source ?? {}
  return {
    contactName: contactName ?? '',
    contactPhone: contactPhone ?? '',
    bankName: bankName ?? '',
    bankBik: bankBik ?? '',
    bankRs: bankRs ?? '',
  }
}

/** A request that was sent is changed; sent again, it would be a second one. */
export const hasRequest = (info: PartnerInfo | null) =>
  info?.status === 'request' || info?.status === 'active'

const getInfo = (cafeId: number) => http.get<PartnerInfo>(apiPath`/api/cafe/${cafeId}/yolvi`)

const getHistory = (cafeId: number) =>
  http.list<PartnerOperation>(apiPath`/api/cafe/${cafeId}/yolvi/history`)

const sendYolviRequest = makeOnce(
  'partnerRequest',
  (cafeId: number, request: PartnerRequest) =>
    http.post(apiPath`/api/cafe/${cafeId}/yolvi/request`, request),
  {
    // A cafe has one request at most.
    rows: async (cafeId: number) => [await getInfo(cafeId)].filter(hasRequest),
    mark: () => 'request',
    isLike: (row, _, request) => holds(row, request),
    called: (_, { contactName }) => contactName,
  },
)

const updateYolviRequest = (cafeId: number, request: PartnerRequest) =>
  http.change(apiPath`/api/cafe/${cafeId}/yolvi/update`, request)

/** The cafe's part in the partner tourism service. */
export const usePartnerStore = defineStore(
  'cafePartner',
  () => {
    const yolviInfo = ref<PartnerInfo | null>(null)
    const yolviHistory = ref<PartnerOperation[]>([])

    const getYolviData = latest(getInfo, (answer) => void (yolviInfo.value = answer))
    const getYolviHistory = latest(getHistory, (answer) => void (yolviHistory.value = answer))

    return {
      yolviInfo,
      yolviHistory,
      getYolviData,
      getYolviHistory,
      sendYolviRequest,
      updateYolviRequest,
    }
  },
  { scope: 'cafe' },
)
