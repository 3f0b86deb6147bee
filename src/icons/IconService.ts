/*
 * Outlines a clipboard. The board's path is open at the top from 9 to 15, just where the clip
 * sits, so no line runs through the clip.
 */
import type { IconPicture } from './picture'

export default {
  color: '#C3D6E0',
  shapes: [
    {
      kind: 'ownLine',
      d: 'M9 5H7a2 2 0 0 0-2 2v12a2 2 0 0 0 2 2h10a2 2 0 0 0 2-2V7a2 2 0 0 0-2-2h-2',
      strokeWidth: 2,
      round: true,
    },
    {
      kind: 'ownLine',
      d: 'M10 3h4a1 1 0 0 1 1 1v2a1 1 0 0 1-1 1h-4a1 1 0 0 1-1-1V4a1 1 0 0 1 1-1Z',
      strokeWidth: 2,
      round: true,
    },
  ],
} satisfies IconPicture
