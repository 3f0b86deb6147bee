/*
 * Fills four path strings imported from IconWallet, so editing an outline there changes this icon
 * too. Only the dot goes without the even-odd rule.
 */
import type { IconPicture } from './picture'
import { body, clasp, dot, flap } from './IconWallet'

export default {
  color: 'var(--font-active)',
  shapes: [
    { kind: 'ownFill', d: body, evenOdd: true },
    { kind: 'ownFill', d: flap, evenOdd: true },
    { kind: 'ownFill', d: clasp, evenOdd: true },
    { kind: 'ownFill', d: dot },
  ],
} satisfies IconPicture
