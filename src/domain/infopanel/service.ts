import { http } from '@/core/http/http'
import type { Invitation, NewsItem } from './records'

export interface InfoPanelAnswer {
  newUser: boolean
  phone: string
  phoneSmsConfirm: boolean
  invite: Invitation[]
  review: unknown[]
  news: NewsItem[]
}

export type InvitationReply = 'accept' | 'decline'

export const getStatusInfoPanel = () => http.get<Partial<InfoPanelAnswer>>('/api/infopanel')

export const replyToInvite = (id: number, status: InvitationReply) =>
  http.post('/api/infopanel/invite', { id, status })
