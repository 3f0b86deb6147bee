import { db, type Id } from './state.ts'

export type ModerationStatus = 'accepted' | 'declined' | 'updated' | 'new' | 'new_declined'

/** What of a cafe's published data is looked at by itself; single things have the id 0. */
export type PublishedKind =
  | 'content'
  | 'description'
  | 'logo'
  | 'photo'
  | 'social'
  | 'folder'
  | 'position'
  | 'loyalty'
  | 'promotion'

/** Published data without a mark is accepted. */
export interface ModerationMark {
  cafeId: Id
  kind: PublishedKind
  id: Id
  status: ModerationStatus
}

/** Counted from 1 in the marks. */
export const socialNetworks = [
  { key: 'instagram', name: 'Instagram' },
  { key: 'telegram', name: 'Telegram' },
  { key: 'vk', name: 'VK' },
] as const

/** The cafe's contract with the partner tourism service. */
export interface PartnerService {
  cafeId: Id
  status: 'request' | 'active' | 'blocked'
  contactName: string
  contactPhone: string
  bankName: string
  bankBik: string
  bankRs: string
  /** Rewards for coupons, and below 0 what was paid off; their sum is the cafe's debt. */
  history: { id: Id; at: number; coupon: string; person: string; amount: number }[]
}

declare module './state.ts' {
  interface State {
    moderationMarks?: ModerationMark[]
    partnerServices?: PartnerService[]
  }
}

export function moderationMarks(): ModerationMark[] {
  return (db().moderationMarks ??= [])
}

export function partnerServices(): PartnerService[] {
  return (db().partnerServices ??= [])
}

export function moderationStatus(cafeId: Id, kind: PublishedKind, id: Id = 0): ModerationStatus {
  const mark = moderationMarks().find(
    (one) => one.cafeId === cafeId && one.kind === kind && one.id === id,
  )
  return mark?.status ?? 'accepted'
}

/** To be called when published data was saved: it has to be looked at again. */
export function awaitModeration(
  cafeId: Id,
  kind: PublishedKind,
  id: Id = 0,
  status: 'updated' | 'new' = 'updated',
): void {
  const marks = moderationMarks()
  const mark = marks.find((one) => one.cafeId === cafeId && one.kind === kind && one.id === id)
  if (!mark) marks.push({ cafeId, kind, id, status })
  // What is new stays new until somebody has looked at it.
  else if (mark.status !== 'new') mark.status = status
}
