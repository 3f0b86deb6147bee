export interface BoxPlace {
  left: number
  top: number
  position: 'bottom' | 'top' | 'center'
}

interface Size {
  width: number
  height: number
}

/** Where a panel goes: under its field, above it, or near the top of the window. */
export function boxPlace(
  window: Size,
  field: Size & { left: number; top: number },
  panel: Size,
): BoxPlace {
  // A panel wider than the room to its field's right lies against the field's right edge.
  const fitsRight = panel.width + field.left <= window.width
  const left = fitsRight ? field.left : Math.max(0, field.left + field.width - panel.width)
  const below = field.top + field.height
  if (panel.height + below <= window.height) return { left, top: below, position: 'bottom' }
  if (panel.height + field.height < field.top) {
    return { left, top: field.top - panel.height, position: 'top' }
  }
  return { left, top: panel.height <= window.height ? 50 : field.top / 4, position: 'center' }
}
