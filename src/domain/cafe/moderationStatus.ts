/** States of data that guests see only after it was looked at. */
export type ModerationStatus = 'accepted' | 'declined' | 'updated' | 'new' | 'new_declined'
