/*
 * Tests `brokenRule` on its own, without a form: first whether a value keeps its rules, then which
 * message comes back for a broken one.
 */
import { describe, expect, it } from 'vitest'
import { brokenRule } from './rules'

describe('rules', () => {
  // An empty text keeps `email`, as most rules skip empty values, but breaks `decimal`, which
  // tests them too. The number 0 isn't empty, so it keeps `required` and fails only at
  // `min_value:1`. The exponent in "1e-3" doesn't count towards the two decimals.
  it.each([
    ['12.34', 'decimal:2', true],
    ['-5', 'decimal:2', true],
    ['.5', 'decimal:2', true],
    ['1e-3', 'decimal:2', true],
    ['12.345', 'decimal:2', false],
    ['5.', 'decimal:2', false],
    ['1,5', 'decimal:2', false],
    ['-', 'decimal:2', false],
    ['e5', 'decimal', false],
    ['', 'decimal', false],
    ['12', 'decimal:0', true],
    ['12.0', 'decimal:0', false],
    ['1.500', 'cents', false],
    ['1,234', 'cents', false],
    [1.5, 'cents', true],
    ['a@example.com', 'required|email', true],
    ['a@example', 'email', false],
    ['', 'email', true],
    ['  ', 'required', false],
    [0, 'required', true],
    [0, 'required|min_value:1', false],
    ['abc', { confirmed: 'abc' }, true],
    ['abc', { confirmed: 'abd' }, false],
    [new File([], 'a.png', { type: 'image/png' }), { mimes: 'image/*' }, true],
    [new File([], 'a.pdf', { type: 'application/pdf' }), { mimes: 'image/*' }, false],
  ])('%o under %o: %s', (value, rules, isKept) => {
    expect(brokenRule(value, rules) === undefined).toBe(isKept)
  })

  it('says what is wrong', () => {
    expect(brokenRule(0, 'min_value:5')).toBe('Мин. значение: 5')
    // Rules are tried in their written order and the first broken one speaks.
    expect(brokenRule('', 'required|email')).toBe('Обязательное поле')
    expect(brokenRule('x', 'decimal', 'Цена')).toBe(
      'The Цена field must contain only decimal values',
    )
  })
})
