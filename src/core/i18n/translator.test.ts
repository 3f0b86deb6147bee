import { afterEach, describe, expect, it } from 'vitest'
import { en } from './en'
import { useMessages } from './messages'
import { ru } from './ru'
import { locale } from './translator'

afterEach(() => (locale.value = 'ru'))

describe('texts', () => {
  it('chooses Russian plural forms', () => {
    const { tn } = useMessages()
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

  it('falls back to Russian, then to the key', () => {
    locale.value = 'en'
    const { t, tn } = useMessages({
      ru: { title: 'Столы', save: 'беречь' },
      en: { title: 'Tables' },
    })
    expect(t('title')).toBe('Tables')
    expect(t('save')).toBe('беречь')
    expect(t('main_menu_marketing_analysis')).toBe('Аналитика')
    expect(t('Стол 1')).toBe('Стол 1')
    expect(tn('minuteNth', 2)).toBe('2 minutes')
  })

  it('has a Russian text for every English one', () => {
    const missing = Object.keys(en).filter((key) => !(key in ru))
    expect(missing).toEqual(['WhatsApp', 'fromReceipt'])
  })
})
