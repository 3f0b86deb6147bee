import { http } from '@/core/http/http'
import type { NewCafeForm } from './records'

export interface Choice {
  id: number
  name: string
}

/** What a new cafe chooses from: its type and the user's legal entities. */
export const getCafeNew = () =>
  http.get<{ type?: Choice[]; userCompany?: Choice[] }>('/api/cafe/new')

export const createCafeNew = (form: NewCafeForm) => http.post('/api/cafe/new/add', form)
