/*
 * Draws map tiles as SVG from their coordinates alone, so that a map works without a tile server.
 * The same x and y give the same picture at each zoom level, as z is not used.
 */
import { Router } from 'express'
import { svg } from './drawings.ts'

/** Streets, houses and a park of one tile; neighbours join at their edges. */
function tilePicture(x: number, y: number): string {
  // Tile (1, 1) gives 20 % 5 = 0 and has a park. The river depends on y alone, so it runs unbroken
  // through a whole row of tiles.
  const isPark = (x * 7 + y * 13) % 5 === 0
  const hasRiver = y % 6 === 0
  // A park drops the last two houses, which would stand on its green; the second condition leaves
  // one or two further gaps that vary from tile to tile.
  const houses = [
    [18, 18, 62, 40],
    [18, 74, 40, 36],
    [96, 18, 20, 92],
    [150, 18, 88, 30],
    [150, 64, 34, 46],
    [202, 64, 36, 46],
    [18, 150, 44, 88],
    [78, 150, 38, 36],
    [78, 202, 38, 36],
    [150, 150, 88, 40],
    [150, 206, 50, 32],
  ]
    .filter((_, place) => !(isPark && place > 8) && (x + y + place) % 7 !== 0)
    .map(([left, top, width, height]) => `M${left} ${top}h${width}v${height}h-${width}z`)
  return svg(
    256,
    256,
    '<path fill="#f1efe9" d="M0 0h256v256H0z"/>' +
      (isPark ? '<path fill="#cfe6c3" d="M142 142h104v104H142z"/>' : '') +
      (hasRiver ? '<path fill="#b6d6ea" d="M0 112h256v32H0z"/>' : '') +
      `<path fill="#dcd6cc" d="${houses.join('')}"/>` +
      (hasRiver ? '' : '<path stroke="#fff" stroke-width="18" d="M0 128h256"/>') +
      '<path stroke="#fff" stroke-width="18" d="M128 0v256"/>' +
      '<path stroke="#fff" stroke-width="8" d="M0 0h256M0 0v256M256 0v256M0 256h256"/>',
  )
}

/** A map of nowhere, in place of the tile server. */
export function mapTiles(): Router {
  const router = Router()
  router.get('/:z/:x/:y.png', (req, res) => {
    const [x, y] = [Number(req.params.x), Number(req.params.y)]
    res.type('image/svg+xml').send(tilePicture(x, y))
  })
  return router
}
