/*
 * Checks which detail is added to cafes that share a name.
 */
import { expect, test } from 'vitest'
import { withTitles } from './cafeList'

test('cafes of one name are told apart by what differs', () => {
  const cafe = (cafeName: string, ltd: string, address = '') => ({ cafeName, ltd, address })
  const cafes = [
    cafe('Чай', 'Центр'),
    cafe('Чай', 'Чай, порт'),
    cafe('Чай', 'Север', 'Мира, 1'),
    cafe('Чай', 'Север', 'Мира, 2'),
    cafe('Кофе', 'Центр'),
  ]
  // «Чай, порт» already begins with the shared name, so it replaces it instead of going into
  // brackets.
  expect(withTitles(cafes).map(({ cafeName }) => cafeName)).toEqual([
    'Чай (Центр)',
    'Чай, порт',
    'Чай (Мира, 1)',
    'Чай (Мира, 2)',
    'Кофе',
  ])
})
