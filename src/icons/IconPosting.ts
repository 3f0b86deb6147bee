/*
 * Fills a sheet with a folded corner and a plus on it.
 */
import type { IconPicture, IconShape } from './picture'

/**
 * The inner contour runs against the outer one, so the middle stays hollow and the plus can be
 * seen.
 */
export const sheet = {
  kind: 'ownFill',
  d: 'M6 2h9l5 5v13a2 2 0 0 1-2 2H6a2 2 0 0 1-2-2V4a2 2 0 0 1 2-2ZM6 4v16h12V8h-4V4Z',
} satisfies IconShape

export default {
  color: 'var(--font-active)',
  shapes: [
    sheet,
    {
      kind: 'ownFill',
      d: 'M12 10.3a1 1 0 0 1 1 1V13h1.7a1 1 0 0 1 0 2H13v1.7a1 1 0 0 1-2 0V15H9.3a1 1 0 0 1 0-2H11v-1.7a1 1 0 0 1 1-1Z',
    },
  ],
} satisfies IconPicture
