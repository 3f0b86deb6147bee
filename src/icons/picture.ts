/** How a shape takes its paint. A shape's own attribute always wins over these. */
type IconPaint =
  /** fill and stroke in the colour */
  | 'paint'
  /** no fill; stroke in the colour, at the picture's opacity */
  | 'line'
  /** no fill; stroke in the colour, always at full opacity */
  | 'ownLine'
  /** fill in the colour, no stroke */
  | 'ownFill'
  /** nothing but its own attributes */
  | 'fixed'

export interface IconShape {
  kind: IconPaint
  /** SVG element; a path when left out. */
  tag?: 'path' | 'line' | 'rect' | 'circle' | 'ellipse' | 'polygon' | 'polyline'
  /** Outline of a path. */
  d?: string
  /** Own stroke width, in view-box units; else that of the picture. */
  strokeWidth?: number
  /** Round line caps and joins. */
  round?: boolean
  /** Even-odd fill rule: inner outlines become holes. */
  evenOdd?: boolean
  /** Under the pointer the fill stays as it is. */
  keepsFill?: boolean
  /** Under the pointer the stroke stays as it is. */
  keepsStroke?: boolean
  /** Geometry of other elements and fixed paint. */
  attrs?: Record<string, string | number>
}

/** One icon: a small module of its own holds one of these as its default export. */
export interface IconPicture {
  viewBox?: string
  width?: number
  height?: number
  color?: string
  hoverColor?: string
  strokeWidth?: number
  opacity?: number
  /** Stroke of the root, for shapes that inherit it; a caller's own `stroke` replaces it. */
  stroke?: string
  /** Degrees the whole picture is turned clockwise; adds up with a caller's own transform. */
  turn?: number
  /** Further inline style of the root. */
  style?: Record<string, string>
  shapes: IconShape[]
}
