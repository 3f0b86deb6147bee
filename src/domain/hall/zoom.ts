import { boundsOf, wholeMetres, within } from './geometry'
import type { Box, Size } from './records'

/** Zooms are percents above or below a plan's own scale. */
const zoomRange = { least: -50, most: 50, step: 10 }

/** Pixels of a metre at zoom 0. */
export const ownScale = 180

export const pixelsPerMetre = (zoom: number) => ownScale * (1 + zoom / 100)

/** `fitting` is the zoom at which everything is seen: for a large hall it goes on down to there. */
export function nextZoom(zoom: number, steps: 1 | -1, fitting = zoomRange.least): number {
  const { least, most, step } = zoomRange
  const next = zoom + steps * step
  const isPassing = (zoom - least) * (next - least) < 0
  return isPassing ? least : within(next, Math.min(least, fitting), most)
}

/** What a thing tells stays readable as long as the thing has room for it. */
export function contentScale({ size }: Box, zoom: number): number {
  if (zoom >= 0) return Math.min(1.5, 1 + zoom / 100)
  return Math.min(1, (Math.min(size.width, size.height) * pixelsPerMetre(zoom)) / ownScale)
}

/**
 * The largest zoom at which everything fits into so many pixels. A hall that is too large for the
 * least one is still seen whole.
 */
export function zoomToFit(boxes: readonly Box[], visible: Size): number {
  const { least, most, step } = zoomRange
  if (!boxes.length) return most
  const { size } = boundsOf(boxes)
  const scale = Math.min(
    visible.width / wholeMetres(size.width),
    visible.height / wholeMetres(size.height),
  )
  for (let zoom = most; zoom >= least; zoom -= step) if (pixelsPerMetre(zoom) <= scale) return zoom
  // A window that isn't laid out yet has no room at all.
  return scale > 0 ? (scale / ownScale - 1) * 100 : least
}
