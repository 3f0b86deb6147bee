export type Breakpoint = 'desktop' | 'laptop' | 'tablet' | 'phablet' | 'mobile'

/** Widest phone, and widest tablet: from one pixel more on, the next class begins. */
export const phoneWidth = 767
const tabletWidth = 1024

const ranges: readonly [Breakpoint, number, number][] = [
  ['desktop', 1369, Infinity],
  ['laptop', tabletWidth + 1, 1368],
  ['tablet', phoneWidth + 1, tabletWidth],
  ['phablet', 500, phoneWidth],
  ['mobile', 0, 499],
]

/** None for a width between two whole pixels: the class then stays as it was. */
export function breakpointAt(width: number): Breakpoint | undefined {
  return ranges.find(([, from, to]) => width >= from && width <= to)?.[0]
}

export type DeviceClass = 'desktop' | 'tablet' | 'mobile'

export function deviceClassAt(width: number): DeviceClass {
  if (width > tabletWidth) return 'desktop'
  return width > phoneWidth ? 'tablet' : 'mobile'
}
