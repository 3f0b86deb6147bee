/*
 * Turns a moderation status into an icon and a colour through one shared table. The casts admit
 * any string, so `?.` is what makes an unknown one give undefined instead of throwing.
 */
import type { ModerationStatus } from '@/domain/cafe/moderationStatus'

/** Icon and colour of a moderation status; none for anything else. */
const marks: Record<ModerationStatus, { icon: string; color: string }> = {
  accepted: { icon: 'check', color: 'var(--success)' },
  declined: { icon: 'close', color: 'var(--error)' },
  updated: { icon: 'clock-outline', color: 'var(--yellow)' },
  new: { icon: 'clock-outline', color: 'var(--yellow)' },
  new_declined: { icon: 'close', color: 'var(--error)' },
}

export const moderationStatusIcon = (status: string) => marks[status as ModerationStatus]?.icon

export const moderationStatusColor = (status: string) => marks[status as ModerationStatus]?.color
