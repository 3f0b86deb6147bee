/*
 * Checks how the stores, their copy in local storage and a second window work together. `openPage`
 * builds new stores from what the storage holds, so calling it again within a test acts as a
 * reload. Tests call `writeStored` themselves, because a change otherwise reaches the storage only
 * after the current turn. Another window is played by writing the entry directly and, where this
 * window should hear of it, sending the event too.
 */
import { createPinia, defineStore, setActivePinia } from 'pinia'
import { createApp, ref } from 'vue'
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { useDeviceStore } from '@/core/device/store'
import { useAuthStore } from '@/core/session/auth'
import { endSession, startSession } from '@/core/session/session'
import { useUserStore } from '@/core/session/user'
import { readStored, writeStored } from './storage'
import { createStores, resetScope } from './stores'

/** As a page does at its start, with what the storage holds. */
function openPage() {
  const stores = createStores()
  // Pinia holds its plugins back until it is installed in an app, so an empty app is enough to
  // make them work.
  createApp({}).use(stores)
  setActivePinia(stores)
}
beforeEach(openPage)

const tokens = { accessToken: 'a', refreshToken: 'r', expiresIn: 1 }

describe('what stays on the device', () => {
  it('comes back after a reload, with lists replaced and not doubled', () => {
    useDeviceStore().theme = 'dark'
    useDeviceStore().searchOption[2]!.value = true
    useAuthStore().saveTokens(tokens)
    useUserStore().setProfile({ firstName: 'Илья', appointment: [{ cafeId: 1 } as never] })
    // Without this the reload below would read the copy as it was before these changes.
    writeStored()
    openPage()
    expect(useDeviceStore().theme).toBe('dark')
    // Adding the stored list to the default one would give 12 entries.
    expect(useDeviceStore().searchOption).toHaveLength(6)
    expect(useDeviceStore().searchOption[2]!.value).toBe(true)
    expect(useAuthStore().token).toBe('a')
    // The role was given with a `cafeId` only; the empty list comes from the defaults of
    // `makeJobRole`.
    expect(useUserStore().user!.appointment[0]!.permissions).toEqual([])
  })

  it("keeps another window's choice when only other fields change here", () => {
    const useHall = defineStore('hall', () => ({ name: ref(''), printer: ref('bar') }), {
      persist: ['printer'],
    })
    const hall = useHall()
    localStorage.setItem('vuex', JSON.stringify({ hall: { printer: 'kitchen' } }))
    hall.name = 'Веранда'
    writeStored()
    // `name` isn't among the persisted fields, so changing it neither writes it nor claims
    // `printer` for this window.
    expect(readStored().hall).toEqual({ printer: 'kitchen' })
    hall.printer = 'cellar'
    writeStored()
    expect(readStored().hall).toEqual({ printer: 'cellar' })
  })

  it('survives an unreadable copy', () => {
    localStorage.setItem('vuex', '{broken')
    openPage()
    expect(useDeviceStore().lang).toBe('ru')
  })

  it('takes of a damaged copy what can be read', () => {
    // Only `theme` has a usable form here: the other two have the wrong type and must fall back to
    // their defaults without taking `theme` along.
    const device = { theme: 'dark', isShowBurger: 'yes', searchOption: 5 }
    localStorage.setItem('vuex', JSON.stringify({ device, user: { user: 'nobody' }, auth: [] }))
    openPage()
    expect([useDeviceStore().theme, useDeviceStore().isShowBurger]).toEqual(['dark', true])
    expect(useDeviceStore().searchOption).toHaveLength(6)
    expect([useUserStore().timezone, useAuthStore().token]).toEqual(['Europe/Moscow', null])
  })

  it.each(['a text', 5, null])("starts with %j in a member's place", (device) => {
    localStorage.setItem('vuex', JSON.stringify({ device }))
    openPage()
    expect(useDeviceStore().theme).toBe('light')
  })

  it('leaves what other windows have changed alone', () => {
    useAuthStore().saveTokens(tokens)
    useDeviceStore().lang = 'en'
    writeStored()
    const { auth, device } = readStored()
    const stored = {
      auth: { ...auth, token: 'of another window' },
      device: { ...device, theme: 'dark' },
    }
    localStorage.setItem('vuex', JSON.stringify(stored))
    // No event was sent, so this window still holds the light theme. It has changed only
    // `menuOpen`, and the write must therefore take `theme` from the storage and leave `auth`
    // alone.
    useDeviceStore().menuOpen = false
    writeStored()
    expect(readStored().auth!.token).toBe('of another window')
    expect(readStored().device).toMatchObject({ theme: 'dark', menuOpen: false })
  })

  it('forgets user and tokens at sign-out', () => {
    useAuthStore().saveTokens(tokens)
    useUserStore().setProfile({ email: 'owner@example.com' })
    endSession()
    writeStored()
    // The whole text is searched, since `setProfile` puts the address into both `user` and
    // `profile`.
    expect(localStorage.getItem('vuex')).not.toContain('owner@example.com')
    expect(readStored().auth!.token).toBeNull()
  })
})

describe('two windows', () => {
  // A browser sends the storage event only to the other windows, not to the one that wrote, so it
  // is dispatched by hand. The whole `auth` member is replaced; the others stay.
  const changeElsewhere = (auth: object) => {
    const newValue = JSON.stringify({ ...readStored(), auth })
    localStorage.setItem('vuex', newValue)
    window.dispatchEvent(new StorageEvent('storage', { key: 'vuex', newValue }))
  }

  it('share new tokens and the sign-out', () => {
    let loads = 0
    startSession(async () => loads++)
    useAuthStore().saveTokens(tokens)
    useUserStore().setProfile({ firstName: 'Илья' })
    changeElsewhere({ loggedIn: true, token: 'b', refreshToken: 'r2' })
    expect(useAuthStore().token).toBe('b')
    expect(loads).toBe(1)
    // A stored token of null makes `startSession` end the session here too, which empties the user
    // store.
    changeElsewhere({ loggedIn: false, token: null, refreshToken: null })
    expect(useAuthStore().loggedIn).toBe(false)
    expect(useUserStore().user).toBeNull()
  })

  it('let a page start with the profile it has, while another one is on its way', async () => {
    // Holds the release of each request, so that the test decides when an answer arrives.
    const waiting: (() => void)[] = []
    vi.stubGlobal('fetch', async () => {
      // The name is made before the wait, so its number tells the order of the requests, not of
      // the answers.
      const firstName = `Ответ ${waiting.length + 1}`
      await new Promise<void>((resolve) => waiting.push(resolve))
      return new Response(JSON.stringify({ id: 1, firstName }))
    })
    useAuthStore().saveTokens(tokens)
    const first = useUserStore().fetchProfile()
    const second = useUserStore().fetchProfile()
    await vi.waitFor(() => expect(waiting).toHaveLength(2))
    waiting[0]!()
    await first
    // The first answer is already outdated by the second load, but is taken because there is no
    // user to show yet.
    expect(useUserStore().user?.firstName).toBe('Ответ 1')
    waiting[1]!()
    await second
    expect(useUserStore().user?.firstName).toBe('Ответ 2')
    vi.unstubAllGlobals()
  })

  it("don't take each other's refresh for their own", () => {
    // These fields describe a refresh that runs in one window; another that took them over would
    // wait for a promise it doesn't have.
    const refreshing = { tokenInRefreshing: true, tokenRefreshingPromise: {} }
    localStorage.setItem('vuex', JSON.stringify({ auth: { token: 'a', ...refreshing } }))
    openPage()
    startSession(async () => {})
    // The foreign refresh comes in both ways: from the copy at the start, and here by the event.
    changeElsewhere({ loggedIn: true, token: 'b', refreshToken: 'r2', ...refreshing })
    writeStored()
    const none = { tokenInRefreshing: false, tokenRefreshingPromise: null }
    expect(useAuthStore().$state).toMatchObject({ token: 'b', ...none })
    expect(readStored().auth).toMatchObject({ token: 'b', ...none })
  })

  it('keep the later tokens when a window writes earlier ones back', () => {
    startSession(async () => {})
    useAuthStore().saveTokens(tokens)
    writeStored()
    // A `changedAt` of 1 lies far before the tokens just saved, so this window keeps its own and
    // queues them to be written back.
    changeElsewhere({ loggedIn: true, token: 'earlier', refreshToken: 'r0', changedAt: 1 })
    writeStored()
    expect(useAuthStore().token).toBe(tokens.accessToken)
    expect(readStored().auth!.token).toBe(tokens.accessToken)
  })
})

describe('scopes', () => {
  const useFloor = defineStore(
    'floor',
    () => ({ lines: ref<number[]>([]), printer: ref<string | null>(null) }),
    { scope: 'cafe', keep: ['printer'] },
  )

  it('empties a cafe store, but for what the device keeps', () => {
    const floor = useFloor()
    floor.lines.push(1, 2)
    floor.printer = 'bar'
    resetScope('cafe')
    expect(floor.lines).toEqual([])
    expect(floor.printer).toBe('bar')
    floor.lines.push(3)
    // Resetting the user scope empties cafe stores as well, so nothing loaded for a cafe outlasts
    // its user.
    resetScope('user')
    expect(floor.lines).toEqual([])
  })
})

it('works without the plugins', () => {
  // Plain Pinia ignores options such as `persist` and `scope`; the store must start from its own
  // defaults.
  setActivePinia(createPinia())
  expect(useDeviceStore().theme).toBe('light')
})
