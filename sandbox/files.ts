/*
 * Takes in uploaded pictures and answers the paths for pictures and downloads. An upload lives in
 * the state under its full path, and that path is what a form field is turned into. Drawn pictures
 * are computed from the request and kept nowhere, so only uploads depend on the current state.
 */
import { Router } from 'express'
import { db, nextId } from './state.ts'
import { refuse } from './rules.ts'
import { initialsPicture, isShape, shapePicture, svg } from './drawings.ts'
import { Upload } from './forms.ts'

/**
 * The type is told from the first bytes, not from the file's name. WebP has the longest pattern, 4
 * + 4 + 4 = 12 bytes, which is why keepPicture reads twelve.
 */
const signatures: [type: string, extension: string, pattern: RegExp][] = [
  ['image/png', 'png', /^\x89PNG\r\n/],
  ['image/jpeg', 'jpg', /^\xff\xd8\xff/],
  ['image/gif', 'gif', /^GIF8[79]a/],
  ['image/webp', 'webp', /^RIFF[^]{4}WEBP/],
]

/** Keeps an uploaded picture and gives its path. */
export function keepPicture(file: unknown): string {
  if (!(file instanceof Upload)) refuse(422, 'Выберите файл изображения')
  // latin1 makes exactly one character of each byte, so \x89 or \xff in a pattern matches that
  // very byte.
  const start = Buffer.from(file.bytes.subarray(0, 12)).toString('latin1')
  const known = signatures.find(([, , pattern]) => pattern.test(start))
  if (!known) refuse(422, 'Подойдёт изображение PNG, JPEG, GIF или WebP')
  const [type, extension] = known
  const path = `/upload/files/${nextId('uploads')}.${extension}`
  db().uploads.set(path, { type, bytes: file.bytes })
  return path
}

/**
 * A picture field of a form: a file is new, "" or "null" means none, and any other text (its old
 * path) or nothing at all keeps the stored one.
 */
export function pictureFrom(field: unknown, stored: string | null): string | null {
  if (field instanceof Upload) return keepPicture(field)
  return field === '' || field === 'null' || field === null ? null : stored
}

const silhouette = svg(
  400,
  400,
  '<rect width="400" height="400" fill="#c3cad3"/><g fill="#fff"><circle cx="200" cy="155" r="70"/>' +
    '<path d="M70 400c0-90 55-140 130-140s130 50 130 140z"/></g>',
)

/** Looks like a QR code, but leads nowhere. */
function sampleCode(): string {
  const corner = (x: number, y: number) =>
    `<path d="M${x} ${y}h7v7h-7z"/><path fill="#fff" d="M${x + 1} ${y + 1}h5v5h-5z"/>` +
    `<path d="M${x + 2} ${y + 2}h3v3h-3z"/>`
  // A grid of 21 by 21 cells, moved by 2 to leave a white margin in the 25 wide picture. The
  // second filter keeps 8 by 8 cells free at three corners, for a 7 wide mark and a blank line
  // beside it. The formula is fixed, so the code looks the same each time: cell (8, 0) gives 584 %
  // 11 = 1 and is dark.
  const dots = Array.from({ length: 21 * 21 }, (_, place) => [place % 21, Math.floor(place / 21)])
    .filter(([x = 0, y = 0]) => (x * 73 + y * 151 + x * y * 37) % 11 < 5)
    .filter(([x = 0, y = 0]) => !(x < 8 && (y < 8 || y > 12)) && !(x > 12 && y < 8))
    .map(([x = 0, y = 0]) => `M${x + 2} ${y + 2}h1v1h-1z`)
  return svg(
    25,
    25,
    '<path fill="#fff" d="M0 0h25v25H0z"/>' +
      corner(2, 2) +
      corner(16, 2) +
      corner(2, 16) +
      `<path d="${dots.join('')}"/>`,
  )
}

/** Everything below /upload. */
export function pictures(): Router {
  const router = Router()
  const drawn: [path: string, draw: (name: string) => string][] = [
    ['/avatars/default.png', () => silhouette],
    ['/users/avatars/default.jpg', () => silhouette],
    ['/qr-code-review-default.png', sampleCode],
    ['/drawn/:name.svg', initialsPicture],
  ]
  for (const [path, draw] of drawn) {
    router.get(path, (req, res) => {
      // The content is SVG even where the path ends in .png or .jpg, so the type has to be set by
      // hand.
      res.type('image/svg+xml').send(draw(String(req.params.name)))
    })
  }
  router.get('/drawn/:shape/:name.svg', (req, res, next) => {
    const { shape, name } = req.params
    if (isShape(shape)) res.type('image/svg+xml').send(shapePicture(shape, name))
    else next()
  })
  router.use((req, res, next) => {
    // Inside a mounted router req.path lacks the mount path, while the keys of uploads begin with
    // /upload.
    const upload = db().uploads.get(`/upload${req.path}`)
    if (upload) res.type(upload.type).send(Buffer.from(upload.bytes))
    else next()
  })
  return router
}

/** A small file for every path below /download. */
export function downloads(): Router {
  const router = Router()
  router.get('/*path', (req, res) => {
    const name = decodeURIComponent(req.path.slice(req.path.lastIndexOf('/') + 1))
    res.type('text/plain').send(`${name}\n\nФайл демонстрации.\n`)
  })
  return router
}
