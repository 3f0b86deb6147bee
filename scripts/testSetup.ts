import { createPinia, setActivePinia } from 'pinia'
import { beforeEach } from 'vitest'

// Server-side tests have no window, and no stores either.
beforeEach(() => {
  if (typeof localStorage === 'undefined') return
  localStorage.clear()
  setActivePinia(createPinia())
})
