/*
 * Draws 500 samples for a tile of two seats, enough to meet 0, 1 and 2 guests, and matches times
 * and amounts by shape; zero or null seats give '0'.
 */
import { expect, it } from 'vitest'
import { sampleValues } from './sampleValues'

it('draws values as a till would show them', () => {
  const drawn = Array.from({ length: 500 }, () => sampleValues({ numberOfSeats: 2 }))
  expect(new Set(drawn.map(({ customers }) => customers))).toEqual(new Set(['0', '1', '2']))
  for (const { time, amount } of drawn) {
    expect(time).toMatch(/^(1\d|2[0-3]):[1-5]\d$/)
    expect(amount).toMatch(/^[1-9]\d{0,2}\s[1-9]\d\d\s₽$/)
  }
  expect(sampleValues({ numberOfSeats: 0 }).customers).toBe('0')
  expect(sampleValues({ numberOfSeats: null as never }).customers).toBe('0')
})
