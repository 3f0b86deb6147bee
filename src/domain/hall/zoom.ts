import { boundsOf, wholeMetres, within } from './geometry'
import type { Box, Size } from './records'

/** Zooms are percents above or below a plan's own scale. */
export const zoomRange = { least: -50, most: 50, step: 10 }

/** Pixels of a metre at zoom 0. */
const ownScale = 180

export const pixelsPerMetre = (zoom: number) => ownScale * (1 + zoom / 100)

export const nextZoom = (zoom: number, steps: 1 | -1) =>
  within(zoom + steps * zoomRange.step, zoomRange.least, zoomRange.most)

/** What a thing tells stays readable as long as the thing has room for it. */
export function contentScale({ size }: Box, zoom: number): number {
  if (zoom >= 0) return Math.min(1.5, 1 + zoom / 100)
  return Math.min(1, (Math.min(size.width, size.height) * pixelsPerMetre(zoom)) / ownScale)
}

/** The largest zoom at which everything fits into so many pixels; none if even the smallest fails. */
export function zoomToFit(boxes: readonly Box[], visible: Size): number | undefined {
  if (!boxes.length) return zoomRange.most
  const { size } = boundsOf(boxes)
  const fits = (zoom: number) =>
    wholeMetres(size.width) * pixelsPerMetre(zoom) <= visible.width &&
    wholeMetres(size.height) * pixelsPerMetre(zoom) <= visible.height
  for (let zoom = zoomRange.most; zoom >= zoomRange.least; zoom -= zoomRange.step) {
    if (fits(zoom)) return zoom
  }
  return undefined
}
