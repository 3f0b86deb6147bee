/*
 * Outlines a receipt with a zigzag lower edge; IconPrintReceipt uses the sheet without its text
 * lines.
 */
import type { IconPicture } from './picture'

export const sheet =
  'M1 19V4A3 3 0 0 1 4 1H12A3 3 0 0 1 15 4V19L12.67 17L10.33 19L8 17L5.67 19L3.33 17Z'
/**
 * Works by plain joining because the sheet ends in Z and the added part starts with its own M.
 */
export const receipt = `${sheet}M5 5.5H11M5 9H11M9 12.5H11`

export default {
  viewBox: '0 0 16 20',
  width: 16,
  height: 20,
  shapes: [{ kind: 'line', d: receipt, strokeWidth: 2, round: true, keepsFill: true }],
} satisfies IconPicture
