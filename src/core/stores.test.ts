import { createPinia, defineStore, setActivePinia } from 'pinia'
import { createApp, ref } from 'vue'
import { beforeEach, describe, expect, it } from 'vitest'
import { useDeviceStore } from '@/core/device/store'
import { useAuthStore } from '@/core/session/auth'
import { endSession, startSession } from '@/core/session/session'
import { useUserStore } from '@/core/session/user'
import { readStored, writeStored } from './storage'
import { createStores, resetScope } from './stores'

/** As a page does at its start, with what the storage holds. */
function openPage() {
  const stores = createStores()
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
    writeStored()
    openPage()
    expect(useDeviceStore().theme).toBe('dark')
    expect(useDeviceStore().searchOption).toHaveLength(6)
    expect(useDeviceStore().searchOption[2]!.value).toBe(true)
    expect(useAuthStore().token).toBe('a')
    expect(useUserStore().user!.appointment[0]!.permissions).toEqual([])
  })

  it('survives an unreadable copy', () => {
    localStorage.setItem('vuex', '{broken')
    openPage()
    expect(useDeviceStore().lang).toBe('ru')
  })

  it('leaves the members of other windows alone', () => {
    useAuthStore().saveTokens(tokens)
    writeStored()
    const stored = { ...readStored(), auth: { ...readStored().auth, token: 'of another window' } }
    localStorage.setItem('vuex', JSON.stringify(stored))
    useDeviceStore().theme = 'dark'
    writeStored()
    expect(readStored().auth!.token).toBe('of another window')
  })

  it('forgets user and tokens at sign-out', () => {
    useAuthStore().saveTokens(tokens)
    useUserStore().setProfile({ email: 'owner@example.com' })
    endSession()
    writeStored()
    expect(localStorage.getItem('vuex')).not.toContain('owner@example.com')
    expect(readStored().auth!.token).toBeNull()
  })
})

describe('two windows', () => {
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
    changeElsewhere({ loggedIn: false, token: null, refreshToken: null })
    expect(useAuthStore().loggedIn).toBe(false)
    expect(useUserStore().user).toBeNull()
  })

  it('keep the later tokens when a window writes earlier ones back', () => {
    startSession(async () => {})
    useAuthStore().saveTokens(tokens)
    writeStored()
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
    resetScope('user')
    expect(floor.lines).toEqual([])
  })
})

it('works without the plugins', () => {
  setActivePinia(createPinia())
  expect(useDeviceStore().theme).toBe('light')
})
