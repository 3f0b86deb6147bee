import { apiPath } from '@/core/http/apiPath'
import { http } from '@/core/http/http'
import type { ModerationReport } from './moderation'
import type { CafeProfile, CafeSummary } from './records'

/** The cafes in which the signed-in user has a role. */
export const getCafeList = () => http.get<CafeSummary[]>('/api/cafe')

export const getCafeProfile = (cafeId: number) =>
  http.get<CafeProfile>(apiPath`/api/cafe/${cafeId}/profile`)

export const getModeration = (cafeId: number) =>
  http.get<ModerationReport>(apiPath`/api/cafe/${cafeId}/yolvi/moderation/report`)
