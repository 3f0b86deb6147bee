/*
 * Plays sequences of entered routes against terminalHistory and checks where repeated back steps
 * lead. The history is module state that the tests share, so each starts by entering the home,
 * which forgets the former way and view.
 */
import { beforeEach, describe, expect, it } from 'vitest'
import { terminalHistory } from './history'

/** "tile 5" stands for the route cafe-terminal-tile of that tile. */
function enter(place: string, cafe = '1') {
  const [name, number = ''] = place.split(' ')
  terminalHistory.enter(name === 'home' ? 'cafe-terminal' : `cafe-terminal-${name}`, {
    id: cafe,
    number,
  })
}

function back() {
  const place = terminalHistory.goBack()
  if (!place) return 'nowhere'
  // The button of the screen shown then tells its own route.
  if (place.name !== 'cafe-dashboard')
    terminalHistory.enter(place.name, { id: '1', ...place.params })
  // The home's name has no trailing dash, so the first replacement leaves it to the second; the
  // dashboard's passes unchanged.
  const name = place.name.replace('cafe-terminal-', '').replace(/^cafe-terminal$/, 'home')
  return [name, place.params.number].filter(Boolean).join(' ')
}

beforeEach(() => enter('home'))

describe('the way back', () => {
  // In the second row the pre-check takes the tile's place and keeps its way back, so one step
  // gives tiles, not tile 5.
  it.each([
    [
      ['tiles', 'tile 5'],
      ['tiles', 'home', 'cafe-dashboard', 'nowhere'],
    ],
    [
      ['tiles', 'tile 5', 'precheck-tile 5'],
      ['tiles', 'home'],
    ],
    [['tiles', 'tile 5', 'tile 6'], ['tiles']],
    [['tiles', 'tile 5', 'reception'], ['home']],
    [['tiles 2', 'tile 5', 'tiles 2'], ['home']],
    [['calendar', 'booking-new', 'calendar'], ['home']],
    [
      ['reception', 'customer 1', 'precheck-customer 1'],
      ['reception', 'home'],
    ],
    [['reception', 'customer 1', 'customer 2'], ['reception']],
    [['tiles', 'calendar', 'reception'], ['home']],
  ])('after %j leads to %j', (way, places) => {
    way.forEach((place) => enter(place))
    expect(places.map(back)).toEqual(places)
  })

  it('never leads into another cafe', () => {
    enter('tiles')
    enter('tile 5')
    // Another cafe id drops tiles and tile 5, so only the home lies behind.
    enter('tiles', '2')
    expect(back()).toBe('home')
  })

  it('knows the view shown last', () => {
    expect(terminalHistory.goToView().name).toBe('cafe-terminal')
    enter('tiles')
    enter('tile 5')
    // A tile is no view, so tiles stays remembered.
    expect(terminalHistory.goToView().name).toBe('cafe-terminal-tiles')
  })
})
