import type { RouteParams } from 'vue-router'
import { sameValue } from '@/core/values'

/** A place in the terminal, with the one that the back button leads to. */
interface TerminalLocation {
  name: string
  params: RouteParams
  back: TerminalLocation | null
}

const views = [
  'cafe-terminal-reception',
  'cafe-terminal-tiles',
  'cafe-terminal-calendar',
  'cafe-terminal-schema',
]
/** A tile and its pre-check are one place, and so are a guest without a tile and his. */
const places = [
  ['cafe-terminal-tile', 'cafe-terminal-precheck-tile'],
  ['cafe-terminal-customer', 'cafe-terminal-precheck-customer'],
]
const bookingBacks = [
  'cafe-terminal-calendar',
  'cafe-terminal-tile',
  'cafe-terminal-reception',
  'cafe-terminal-tiles',
]

/** Going to one of these names from the given one is going back. */
const routeBackLinks: Record<string, readonly string[]> = {
  ...Object.fromEntries(views.map((view) => [view, ['cafe-terminal']])),
  'cafe-terminal-booking-new': bookingBacks,
  'cafe-terminal-booking-edit': bookingBacks,
  'cafe-terminal-tile': views,
  'cafe-terminal-customer': ['cafe-terminal-reception', 'cafe-terminal-precheck-tile'],
  'cafe-terminal-precheck-tile': ['cafe-terminal-tile', ...views],
  'cafe-terminal-precheck-customer': ['cafe-terminal-reception'],
}

const home: TerminalLocation = {
  name: 'cafe-terminal',
  params: {},
  back: { name: 'cafe-dashboard', params: {}, back: null },
}

let current = home
/** The department view shown last. */
let view: TerminalLocation | null = null
let cafeId: unknown

/**
 * The terminal's own way back. The browser's history would stack every tile, pre-check and view
 * that was looked at; here a step back leads to where the work came from.
 */
export const terminalHistory = {
  /** Tells that a terminal route has been entered. */
  enter(name: string, params: RouteParams = {}): void {
    // What lies behind belongs to the cafe it was made in.
    if (cafeId !== undefined && !sameValue(params.id, cafeId)) forget()
    cafeId = params.id
    const replaced = { name, params, back: current.back }

    if (places.some((states) => states.includes(name) && states.includes(current.name))) {
      current = replaced
      return
    }
    if (views.includes(name)) {
      view = { name, params, back: home }
      if (views.includes(current.name)) {
        current = replaced
        return
      }
    }
    if (name === home.name) forget()
    else if (name === current.name) current = replaced
    else if (routeBackLinks[current.name]?.includes(name)) current = earlier(name) ?? view ?? home
    else current = { name, params, back: current }
  },

  /** Where the back button leads; from then on that is the present place. */
  goBack(): TerminalLocation | null {
    if (current.back) current = current.back
    else return null
    return current
  },

  /** The department view shown last, else the home; becomes the present place. */
  goToView(): TerminalLocation {
    current = view ?? home
    return current
  },
}

function forget(): void {
  current = home
  view = null
}

/** The oldest place of that name on the way back; the dashboard behind the home is none. */
function earlier(name: string): TerminalLocation | undefined {
  let found: TerminalLocation | undefined
  for (let place: TerminalLocation | null = current; place?.back; place = place.back) {
    if (place.name === name) found = place
  }
  return found
}
