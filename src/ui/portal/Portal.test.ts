/*
 * Mounts a page that sends content to a named target in its header and reads what is visible there
 * while the senders come and go. Each change of a ref is followed by a tick, since Vue renders the
 * page again only then.
 */
import { mount } from '@vue/test-utils'
import { defineComponent, h, inject, nextTick, provide, ref } from 'vue'
import { expect, it } from 'vitest'
import Portal from './Portal.vue'
import PortalTarget from './PortalTarget.vue'

/**
 * Without a provider above it this draws "nothing", so "hello" shows that the page's injection
 * still reaches the sent content.
 */
const Greeting = defineComponent({ setup: () => () => h('b', inject('greeting', 'nothing')) })

it('shows what was sent last, then the one before, then the default, with its injections', async () => {
  const first = ref(true)
  const second = ref(false)
  const page = mount(
    defineComponent({
      setup() {
        provide('greeting', 'hello')
        return () => [
          first.value && h(Portal, { to: 'title' }, () => h(Greeting)),
          second.value && h(Portal, { to: 'title' }, () => 'second'),
          h(
            'header',
            h(PortalTarget, { name: 'title' }, () => 'default'),
          ),
        ]
      },
    }),
    { attachTo: document.body },
  )
  // A piece that holds another is left out, or the inner text would be counted twice.
  const visible = () =>
    [...page.find('header').element.querySelectorAll<HTMLElement>('.portal-piece')]
      .filter((piece) => piece.style.display !== 'none' && !piece.querySelector('.portal-piece'))
      .filter((piece) => !piece.classList.contains('portal-piece_unseen'))
      .map((piece) => piece.textContent)
      .join('')

  await nextTick()
  expect(visible()).toBe('hello')
  second.value = true
  await nextTick()
  expect(visible()).toBe('second')
  second.value = false
  await nextTick()
  expect(visible()).toBe('hello')
  first.value = false
  await nextTick()
  expect(visible()).toBe('default')
})
