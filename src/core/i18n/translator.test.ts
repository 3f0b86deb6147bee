/*
 * Looks texts up through `useMessages`, with the core catalogue alone and with an own one before
 * it. The language is a ref shared by the whole module, so it is set back after each test.
 */
import { afterEach, describe, expect, it } from 'vitest'
import { useMessages } from './messages'
import { locale } from './translator'

afterEach(() => (locale.value = 'ru'))

describe('texts', () => {
  it('chooses Russian plural forms', () => {
    const { tn } = useMessages()
    // 5 and 11 take the last form: 5 by its final digit, 11 because it lies between 10 and 20,
    // though it ends in 1 like 21.
    const shown = [0, 1, 3, 5, 11, 19, 21, 22, 111, 112, 115].map((n) => tn('minuteNth', n))
    expect(shown).toEqual([
      '0 минут',
      '1 минута',
      '3 минуты',
      '5 минут',
      '11 минут',
      '19 минут',
      '21 минута',
      '22 минуты',
      '111 минута',
      '112 минуты',
      '115 минут',
    ])
  })

  it('looks into the own texts first; one without English stands for both', () => {
    locale.value = 'en'
    const { t, tn } = useMessages({ title: ['Столы', 'Tables'], save: 'беречь' })
    expect(t('title')).toBe('Tables')
    expect(t('save')).toBe('беречь')
    expect(t('noRecords')).toBe('Нет записей')
    expect(tn('minuteNth', 2)).toBe('2 minutes')
  })
})
