/*
 * Checks that `useBooking` does its work once, even if the journal's page fails to load after it.
 */
import { mount } from '@vue/test-utils'
import { expect, test, vi } from 'vitest'
import { createMemoryHistory, createRouter } from 'vue-router'
import { useBooking } from './useBooking'

test('a journal that fails to open has nothing booked again', async () => {
  // The first load fails, later ones succeed. The router asks the loader again after a failure.
  const journal = vi
    .fn()
    .mockRejectedValueOnce(new TypeError('Failed to fetch'))
    .mockResolvedValue({ render: () => null })
  const router = createRouter({
    history: createMemoryHistory(),
    routes: [
      { path: '/', component: { render: () => null } },
      { path: '/moving', name: 'moving', component: journal },
    ],
  })
  await router.push('/')
  let booking!: ReturnType<typeof useBooking>
  // Composables need a running `setup`; the function it returns draws nothing.
  const wizard = { setup: () => ((booking = useBooking()), () => null) }
  mount(wizard, { global: { plugins: [router] } })

  const work = vi.fn(async () => true)
  const finish = booking.finishing(work)
  await finish()
  // The work is done, only the way to the journal failed.
  expect(router.currentRoute.value.path).toBe('/')
  await finish()
  expect(router.currentRoute.value.path).toBe('/moving')
  // The second press skipped the work and just opened the journal.
  expect(work).toHaveBeenCalledTimes(1)
})
