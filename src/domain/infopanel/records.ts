import type { Named } from '@/domain/workers/records'

/** Somebody asks the user to work in his cafe. */
export interface Invitation {
  /** Number of the notice. */
  id: number
  /** The invitation's own number, which an answer names. */
  inviteId: number
  /** Who invites. */
  fio: string
  email: string
  /** What for; not every server tells. */
  cafe?: Named
  role?: Named
}

export interface NewsItem {
  id: number
  /** Path of a picture. */
  image: string
  date: string
  /** Not read yet; the server sends 1 or 0. */
  active: number | boolean
  header: string
  /** Markup from outside: show it through RichText alone. */
  previewText: string
}
