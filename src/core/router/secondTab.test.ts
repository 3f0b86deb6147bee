/*
 * Runs a real router on a memory history, with `window.open` spied on, to tell pushes that open a
 * tab from those that move this one.
 */
import { expect, it, vi } from 'vitest'
import { createMemoryHistory, createRouter } from 'vue-router'
import { openSecondTabs, pressWithCtrl } from './secondTab'

it('opens a page in a second tab with Ctrl or the middle button, and what is saved stays here', async () => {
  const component = { template: '' }
  const routes = [
    { path: '/', component },
    { path: '/card', component },
  ]
  const router = createRouter({ history: createMemoryHistory(), routes })
  openSecondTabs(router)
  await router.push('/')
  const open = vi.spyOn(window, 'open').mockReturnValue(null)

  // Outside the document its clicks would never pass the window's capturing listener, which notes
  // Ctrl before `onclick` pushes.
  const row = document.body.appendChild(document.createElement('div'))
  row.onclick = () => void router.push('/card')
  row.onauxclick = pressWithCtrl
  row.dispatchEvent(new MouseEvent('click', { ctrlKey: true, bubbles: true }))
  // `pressWithCtrl` answers with a Ctrl click on the row, hence the second '/card'.
  row.dispatchEvent(new MouseEvent('auxclick', { button: 1, bubbles: true }))
  expect(open.mock.calls.map(([address]) => address)).toEqual(['/card', '/card'])
  expect(router.currentRoute.value.path).toBe('/')

  // A save ends later.
  await new Promise((resolve) => setTimeout(resolve))
  await router.push('/card')
  // Still two: the clicks' timers have cleared the flag.
  expect(open).toHaveBeenCalledTimes(2)
  expect(router.currentRoute.value.path).toBe('/card')
})
