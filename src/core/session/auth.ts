import { defineStore } from 'pinia'
import { ref } from 'vue'
import { ApplicationError } from '@/core/errors'
import { readStored } from '@/core/storage'
import { refreshTokens, type Tokens } from './service'

/** The sign-in tokens of this window. */
export const useAuthStore = defineStore(
  'auth',
  () => {
    const loggedIn = ref(false)
    const token = ref<string | null>(null)
    const refreshTokenValue = ref<string | null>(null)
    const expiresIn = ref<number | null>(null)
    const tokenRefreshCountAttempts = ref(0)

    function saveTokens(answer: Tokens) {
      loggedIn.value = true
      token.value = answer.accessToken
      refreshTokenValue.value = answer.refreshToken
      expiresIn.value = answer.expiresIn
    }

    function clearTokens() {
      loggedIn.value = false
      token.value = null
      refreshTokenValue.value = null
      expiresIn.value = null
      tokenRefreshCountAttempts.value = 0
    }

    return {
      // Windows that still run an older build look for these two in the stored copy.
      tokenInRefreshing: ref(false),
      tokenRefreshingPromise: ref(null),
      loggedIn,
      token,
      refreshToken: refreshTokenValue,
      expiresIn,
      tokenRefreshCountAttempts,
      saveTokens,
      clearTokens,
    }
  },
  { persist: true },
)

/** The refresh under way in this window; everybody who needs a new token waits for it. */
let shared: Promise<void> | undefined

export const isRefreshing = () => shared !== undefined

export function refreshSession(): Promise<void> {
  shared ??= refreshOnce().finally(() => (shared = undefined))
  return shared
}

async function refreshOnce(): Promise<void> {
  const auth = useAuthStore()
  const isTooOften = auth.tokenRefreshCountAttempts > 3
  if (!isTooOften) auth.tokenRefreshCountAttempts++
  const refresh = oneWindowAtATime(() => takeNewTokens(auth.token))
  if (!isTooOften) return refresh
  // The request still goes out: its success lets the next refresh pass.
  refresh.catch(() => {})
  throw new ApplicationError('Exceed maximum attempt count refreshing token')
}

/** Windows of one browser share their tokens: the second one takes what the first was given. */
async function oneWindowAtATime(work: () => Promise<void>): Promise<void> {
  return navigator.locks ? navigator.locks.request('tabulo-token-refresh', work) : work()
}

async function takeNewTokens(refused: string | null): Promise<void> {
  const auth = useAuthStore()
  const stored = readStored().auth
  if (stored?.token && stored.token !== refused && auth.token === refused) {
    auth.$patch(stored)
    return
  }
  const answer = await refreshTokens(auth.refreshToken)
  // A sign-out while the answer was on its way stands.
  if (auth.token !== refused) throw new ApplicationError('somethingWentWrong')
  auth.tokenRefreshCountAttempts = 0
  auth.saveTokens(answer)
}
