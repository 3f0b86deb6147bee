import { useDeviceStore } from '@/core/device/store'
import { noticeSignOut, useSession } from '@/core/http/http'
import { onStoredElsewhere, storeMember } from '@/core/storage'
import { resetScope } from '@/core/stores'
import { isRefreshing, refreshSession, useAuthStore, withoutRefresh } from './auth'

const endings = new Set<() => void>()

/** Calls back whenever the sign-in of this window has ended, wherever that happened. */
export function onSessionEnd(callback: () => void): void {
  endings.add(callback)
}

const farewells = new Set<() => Promise<boolean>>()

/** Asked before a user signs out of his own accord: what is under way ends first, and a no keeps him. */
export function beforeSignOut(mayGo: () => Promise<boolean>): void {
  farewells.add(mayGo)
}

export async function maySignOut(): Promise<boolean> {
  for (const mayGo of farewells) if (!(await mayGo())) return false
  return true
}

/** Forgets tokens, user and all that was loaded for him, here and in the stored copy. */
export function endSession(moment?: number): void {
  useAuthStore().clearTokens(moment)
  noticeSignOut()
  resetScope('user')
  // What was announced may name guests and staff.
  useDeviceStore().notifications = []
  for (const callback of endings) callback()
}

/** Hands the sign-in to the HTTP calls and follows the browser's other windows. */
export function startSession(loadProfile: () => Promise<unknown>): void {
  const auth = useAuthStore()
  useSession({
    accessToken: () => auth.token,
    refresh: refreshSession,
    isRefreshing,
    end: endSession,
  })
  onStoredElsewhere(({ auth: stored }) => {
    if (!stored || stored.token === auth.token) return
    // A window writes the whole entry, at times from a view of it that has just grown old.
    if (!auth.isOlderThan(stored)) return storeMember('auth', { ...stored, ...auth.$state })
    // A window that has slept hears of it late: somebody may have signed in there since.
    if (!stored.token) return endSession(stored.changedAt as number | undefined)
    auth.$patch(withoutRefresh(stored))
    // The other window may have signed in somebody else; name and rights are asked for anew.
    loadProfile().catch(() => {})
  })
}
