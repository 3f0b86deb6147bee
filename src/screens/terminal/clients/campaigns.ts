import { apiPath } from '@/core/http/apiPath'
import { http } from '@/core/http/http'

export interface Campaign {
  id: number
  name: string
}

/** The advertising campaigns that may have brought a client. */
export const getCohorts = (cafeId: number) =>
  http.get<Campaign[]>(apiPath`/api/cafe/${cafeId}/terminal/customer/client/cohort`)
