/**
 * Draws SVG pictures from names, so that rooms, goods and people can be shown without image files.
 * The path makers put a shape and a name into a path, and the picture makers turn the same values
 * into markup when that path is asked for. The name alone decides the hue, so equal names look
 * alike on each request and no picture has to be stored.
 */
type Drawing = [lit: string, solid: string]

/** 600 by 400, on a floor that begins at 300: what is lit, and what stands before it. */
const rooms = {
  tables: [
    'M296 0h8v70h-8zM250 110a50 42 0 0 1 100 0z',
    'M190 215h220v18H190zM291 233h18v87h-18zM255 320h90v12h-90zM130 190h14v70h52v72h-12v-54h-40v54h-14zM470 190h-14v70h-52v72h12v-54h40v54h14z',
  ],
  terrace: [
    'M470 40a36 36 0 1 1-.1 0zM180 170a120 100 0 0 1 240 0z',
    'M295 170h10v80h-10zM205 250h190v16H205zM290 266h20v60h-20zM250 326h100v10H250z',
  ],
  counter: [
    'M180 105h240v10H180zM200 60h18v45h-18zM230 48h18v57h-18zM262 66h24v39h-24zM300 48h18v57h-18zM332 60h18v45h-18zM364 72h26v33h-26z',
    'M150 200h300v22H150zM168 222h264v110H168zM195 245h60v64h-60zM270 245h60v64h-60zM345 245h60v64h-60z',
  ],
  couch: [
    'M400 92h50l20 58h-90zM168 196h70a20 20 0 0 1 20 20H148a20 20 0 0 1 20-20z',
    'M420 150h10v182h-10zM140 216h240v34H140zM156 250h14v82h-14zM350 250h14v82h-14z',
  ],
} satisfies Record<string, Drawing>

const goods = {
  cup: [
    'M262 80h14v62h-14zM293 66h14v76h-14zM324 80h14v62h-14zM185 322h230l-28 20H213z',
    'M205 165h190v70c0 52-38 82-95 82s-95-30-95-82zM390 180h23a40 40 0 0 1 0 80h-38v-20h38a20 20 0 0 0 0-40h-23z',
  ],
  glass: [
    'M338 60l14 6-38 84h-16zM238 170h124l-10 60H248z',
    'M222 140h156l-26 200H248zM244 160l20 162h72l20-162z',
  ],
  plate: [
    'M300 100a110 110 0 1 1-.1 0zM300 130a80 80 0 1 0 .1 0z',
    'M300 150a60 60 0 1 1-.1 0zM142 110h10v55h8v-55h10v75l-8 12v113h-12V197l-8-12zM440 110c20 10 26 50 26 90h-14v110h-12z',
  ],
  cake: ['M200 190l200-50v50zM190 322h220l-24 18H214z', 'M200 200h200v44H200zM200 258h200v54H200z'],
  clock: [
    'M300 90a115 115 0 1 1-.1 0z',
    'M292 130h16v71l46 46-12 12-50-51zM300 74a131 131 0 1 1-.1 0zM300 90a115 115 0 1 0 .1 0z',
  ],
  bag: [
    'M250 170v-30a50 50 0 0 1 100 0v30h-16v-30a34 34 0 0 0-68 0v30z',
    'M205 170h190l16 165H189z',
  ],
  coins: [
    'M220 150h110v26H220zM220 188h110v26H220zM220 226h110v26H220z',
    'M220 264h110v26H220zM220 302h110v26H220zM350 264h90v26h-90zM350 302h90v26h-90z',
  ],
} satisfies Record<string, Drawing>

/**
 * The two groups must not share a key: the goods would win the clash, yet shapePicture would still
 * treat the shape as a room.
 */
const shapes = { ...rooms, ...goods }

export type Shape = keyof typeof shapes

export function isShape(name: unknown): name is Shape {
  // Own keys only, so an inherited name such as toString is no shape and never reaches the
  // destructuring in shapePicture.
  return typeof name === 'string' && Object.hasOwn(shapes, name)
}

/** Path of a picture of a room or of goods; the name gives its colour. */
export function drawnShape(shape: Shape, name: string): string {
  // Encoding turns a slash in the name into %2F, which keeps the name a single segment of the
  // path.
  return `/upload/drawn/${shape}/${encodeURIComponent(name)}.svg`
}

/** Path of a picture that shows a person's initials. */
export function drawnInitials(name: string): string {
  return `/upload/drawn/${encodeURIComponent(name)}.svg`
}

/**
 * The content goes in as markup; plain text has to pass through escaped first.
 */
export function svg(width: number, height: number, content: string): string {
  return `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}" viewBox="0 0 ${width} ${height}">${content}</svg>`
}

function hueOf(name: string): number {
  // The remainder keeps the sum a hue below 360. "AB" gives 65, then 65 * 31 + 66 = 2081, which
  // leaves 281; an empty name gives 0.
  return [...name].reduce((sum, sign) => (sum * 31 + (sign.codePointAt(0) ?? 0)) % 360, 0)
}

/** Rooms are shown as wide strips as well: a row of small things stays whole in them. */
export function shapePicture(shape: Shape, name: string): string {
  const [lit, solid] = shapes[shape]
  const hue = hueOf(name)
  const drawing =
    `<path fill="hsl(${hue} 60% 96%)" d="${lit}"/>` +
    `<path fill="hsl(${hue} 34% 40%)" fill-rule="evenodd" d="${solid}"/>`
  const isRoom = shape in rooms
  // Each copy is 600 * .33 = 198 wide, so steps of 200 set three of them side by side.
  const row = [0, 200, 400].map(
    (x) => `<g transform="translate(${x} 126)scale(.33)">${drawing}</g>`,
  )
  // The small copies stand at 126 + 300 * .33 = 225, so the floor has to rise with them; a single
  // drawing keeps 300.
  const floor = isRoom ? 225 : 300
  return svg(
    600,
    400,
    `<path fill="hsl(${hue} 32% 84%)" d="M0 0h600v400H0z"/>` +
      `<path fill="hsl(${hue} 26% 74%)" d="M0 ${floor}h600v400H0z"/>` +
      (isRoom ? row.join('') : drawing),
  )
}

function escaped(text: string): string {
  return text.replace(/[&<>"']/g, (sign) => `&#${sign.charCodeAt(0)};`)
}

export function initialsPicture(name: string): string {
  // Spreading a word takes a whole code point, so a surrogate pair is not cut in half. "anna maria
  // kim" gives "AM", a single word one letter.
  const letters = name
    .split(/\s+/)
    .slice(0, 2)
    .map((word) => [...word][0] ?? '')
  return svg(
    400,
    400,
    `<rect width="400" height="400" fill="hsl(${hueOf(name)} 35% 45%)"/>` +
      '<text x="200" y="210" fill="#fff" font-family="sans-serif" font-size="150" ' +
      `text-anchor="middle" dominant-baseline="middle">${escaped(letters.join('').toUpperCase())}</text>`,
  )
}
