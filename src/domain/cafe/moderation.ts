import type { ModerationStatus } from '@/domain/cafe/moderationStatus'

interface ModeratedItem {
  id: number
  name?: string
  moderationStatus: ModerationStatus
}

/** How the data that the cafe shows its guests stands with the moderators. */
export interface ModerationReport {
  cafe: {
    name: string
    moderationStatus: ModerationStatus
    contentStatus: ModerationStatus
    descriptionStatus: ModerationStatus
    logoStatus: ModerationStatus
  }
  cafePhoto: (ModeratedItem & { photoTmb: string })[]
  cafeUrls: (ModeratedItem & { service: string })[]
  price: ModeratedItem[]
  priceGroup: ModeratedItem[]
  loyalty: ModeratedItem[]
  promotion: ModeratedItem[]
  /** What is filled in well enough to be published. */
  report: Record<'cafeDescription' | 'changeWeek' | 'cafePhoto' | 'cafeLogo', ModerationStatus>
}

/** One declined part makes the whole declined; else one that waits makes it "updated". */
export function overallStatus(report: ModerationReport): ModerationStatus {
  const { cafe, cafePhoto, price, cafeUrls, loyalty, promotion, priceGroup } = report
  const parts = [cafe, ...cafePhoto, ...price, ...cafeUrls, ...loyalty, ...promotion, ...priceGroup]
  const has = (...statuses: ModerationStatus[]) =>
    parts.some(({ moderationStatus }) => statuses.includes(moderationStatus))
  if (has('declined', 'new_declined')) return 'declined'
  return has('updated', 'new') ? 'updated' : 'accepted'
}

const isDeclined = ({ moderationStatus }: Pick<ModeratedItem, 'moderationStatus'>) =>
  moderationStatus === 'declined' || moderationStatus === 'new_declined'

const shownAtMost = 10

/** The price list in the report: what waits is counted, what was declined is named. */
export function pricesInModeration({ price, priceGroup }: ModerationReport) {
  const declined = [
    ...priceGroup.filter(isDeclined).map((item) => ({ ...item, isFolder: true })),
    ...price.filter(isDeclined).map((item) => ({ ...item, isFolder: false })),
  ]
  const waiting = [...priceGroup, ...price].filter(({ moderationStatus }) =>
    ['updated', 'new'].includes(moderationStatus),
  )
  return {
    waiting: waiting.length,
    declined: declined.length,
    rows: declined.slice(0, shownAtMost),
    further: Math.max(0, declined.length - shownAtMost),
  }
}
