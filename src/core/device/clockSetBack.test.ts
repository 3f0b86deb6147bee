/*
 * Clicks a nested button before and after the clock goes back six hours, and expects both its
 * handler and the one around it to hear both clicks.
 */
import { mount } from '@vue/test-utils'
import { afterEach, expect, test, vi } from 'vitest'
import { defineComponent, h } from 'vue'
import { hearAfterClockSetBack } from './clockSetBack'

afterEach(() => vi.useRealTimers())

test('every handler hears a press after the clock was put back', () => {
  hearAfterClockSetBack()
  const outer = vi.fn()
  const inner = vi.fn()
  const page = mount(
    defineComponent({
      render: () => h('div', { onClick: outer }, h('button', { onClick: inner })),
    }),
    { attachTo: document.body },
  )
  const button = page.get('button').element as HTMLElement
  button.click()
  // `performance.now()` runs on unfaked: the change shows in its distance from `Date.now()`.
  vi.useFakeTimers({ now: Date.now() - 6 * 3_600_000, toFake: ['Date'] })
  button.click()
  expect([inner, outer].map((heard) => heard.mock.calls.length)).toEqual([2, 2])
  page.unmount()
})
