/*
 * Checks the helpers that show and read money, typed figures, phone numbers, long texts, web
 * addresses and durations against literal results. Amounts take their currency from the device
 * store, so the ruble rows rest on its initial value, and one case overwrites it.
 */
import { describe, expect, it } from 'vitest'
import { useDeviceStore } from '@/core/device/store'
import { formatDuration } from './duration'
import { money, roundTo, sumOf } from './money'
import { parseDecimal } from './numbers'
import { cut, phone, webLink } from './text'

// No-break blanks are written as plain ones here.
const plain = (text: string) => text.replace(/\u00a0/g, ' ')

describe('money', () => {
  // -0.001 rounds to -0, which isn't below zero, so no minus is written.
  it.each([
    [1234.5, '1 234,50 ₽'],
    [-167.05, '-167,05 ₽'],
    [1234567, '1 234 567,00 ₽'],
    ['99.9', '99,90 ₽'],
    [null, '0,00 ₽'],
    [-0.001, '0,00 ₽'],
  ])('shows %s as %s', (value, shown) => {
    expect(plain(money(value))).toBe(shown)
  })

  it('follows the display currency', () => {
    useDeviceStore().currency = { name: 'USD', symbol: '$' }
    expect(plain(money(1234.5))).toBe('$ 1 234,50')
    useDeviceStore().currency = { name: 'KZT', symbol: '₸' }
    expect(plain(money(5))).toBe('5,00 ₸')
  })

  it('adds up without the noise of binary fractions', () => {
    // Plain addition gives 0.6000000000000001; the sum is rounded once, at its end.
    expect(sumOf([0.1, 0.2, 0.3], (value) => value)).toBe(0.6)
    expect(roundTo(2.345)).toBe(2.35)
  })
})

// "1500,50," matches no grouping, so only its first comma becomes a point and the second one makes
// it null.
it.each([
  ['12,5', 12.5],
  ['0.05', 0.05],
  ['.5', 0.5],
  ['12.', 12],
  ['', null],
  ['1e3', null],
  ['12 руб', null],
  ['1\u00a0500,50 ₽', 1500.5],
  ['1.500,50', 1500.5],
  ['1,500.50', 1500.5],
  ['1.500.000', 1500000],
  ['1,234,567', 1234567],
  ['1,234,567.8', 1234567.8],
  ['1,5,', null],
  ['265,,50', null],
  ['1500,50,', null],
  ['12.5,50', null],
  ['$ 12', 12],
  ['7,5 %', 7.5],
])('reads the typed "%s" as %s', (text, number) => {
  expect(parseDecimal(text)).toBe(number)
})

it('lays out phone numbers', () => {
  expect(phone('7 (000) 555-00-01')).toBe('+7 (000) 555 00 01')
  expect(phone('8 916 555 00 01')).toBe('+7 (916) 555 00 01')
  // Twelve digits are no own number, and from eleven on a plus is added.
  expect(phone('375291234567')).toBe('+375291234567')
  expect(phone('12345')).toBe('12345')
  expect(phone(null)).toBe('')
})

it('cuts long texts only', () => {
  expect(cut('1234567890', 10)).toBe('1234567890')
  // The limit leaves out the dots: nine characters become twelve.
  expect(cut('1234567890', 9)).toBe('123456789...')
})

it('makes links of web addresses alone', () => {
  expect(webLink('https://example.com')).toBe('https://example.com')
  expect(webLink('javascript:alert(1)')).toBeUndefined()
})

it('tells durations', () => {
  expect(formatDuration(7500, 'hhh:mmm')).toBe(' 2 ч.   5 м.')
  expect(formatDuration(60 * 60 * 21)).toBe(' 21 час 0 минут')
})
