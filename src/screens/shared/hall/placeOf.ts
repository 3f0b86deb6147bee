import type { Box } from '@/domain/hall/records'

/** Lays a thing on its place of the floor. */
export const placeOf = ({ position, size }: Box, pixelsPerMetre: number) => ({
  transform: `translate(${position.x * pixelsPerMetre}px, ${position.y * pixelsPerMetre}px)`,
  width: `${size.width * pixelsPerMetre}px`,
  height: `${size.height * pixelsPerMetre}px`,
})
