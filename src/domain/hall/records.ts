import type { EditorTile } from '../departments/hallSchema'

// All lengths are metres; x grows to the right and y downwards from the hall's top left corner.

export interface Point {
  x: number
  y: number
}

export interface Size {
  width: number
  height: number
}

export type Shape = 'circle' | 'quad'

/** What a thing takes up of the hall; a circle fills its box, whose sides are equal. */
export interface Box {
  shape: Shape
  /** The top left corner. */
  position: Point
  size: Size
}

/** A table or an employee's place on the plan. */
export interface PlacedTile extends Box {
  /** Counted anew whenever the plan opens: it may hold a tile twice. */
  id: number
  tile: EditorTile
}

/** What the tiles of a plan tell. */
export interface DisplayOptions {
  tile: { showTitle: boolean; showNumber: boolean; showNumberOfSeats: boolean }
  employee: { showPhoto: boolean; showFullName: boolean }
  checkInformation: { showTime: boolean; showAmount: boolean; showNumberOfCustomers: boolean }
}

export interface HallPlan {
  size: Size
  displayOptions: DisplayOptions
  things: PlacedTile[]
}
