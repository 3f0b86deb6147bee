import { promiseTimeout } from '@vueuse/core'
import { defineStore } from 'pinia'
import { ref, watch } from 'vue'
import { ApplicationError } from '@/core/errors'
import { HttpFailure } from '@/core/http/exchange'
import { useMessages } from '@/core/i18n/messages'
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
    /** Since when the server has answered renewals with 500 alone. */
    const failingSince = ref<number | null>(null)
    /** When the tokens were given or cleared; of two windows' tokens the later ones hold. */
    const changedAt = ref(0)

    function saveTokens(answer: Tokens) {
      const isWhole = [answer?.accessToken, answer?.refreshToken].every(
        (one) => typeof one === 'string' && one !== '',
      )
      // Anything else would overwrite a living sign-in with nothing.
      if (!isWhole) throw new ApplicationError(useMessages().t('foreignAnswer'))
      changedAt.value = nextMoment()
      loggedIn.value = true
      token.value = answer.accessToken
      refreshTokenValue.value = answer.refreshToken
      expiresIn.value = answer.expiresIn
      failingSince.value = null
    }

    /** `moment` is that of another window's sign-out. */
    function clearTokens(moment = nextMoment()) {
      changedAt.value = moment
      loggedIn.value = false
      token.value = null
      refreshTokenValue.value = null
      expiresIn.value = null
      tokenRefreshCountAttempts.value = 0
      failingSince.value = null
    }

    // Later than the last change, also on a clock that was set back.
    const nextMoment = () => Math.max(Date.now(), changedAt.value + 1)

    /** Whether a stored copy is later than this window's tokens. */
    function isOlderThan(stored: Record<string, unknown>): boolean {
      // An older build in another window stores no moment.
      return Number(stored.changedAt ?? Infinity) > changedAt.value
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
      failingSince,
      changedAt,
      isOlderThan,
      saveTokens,
      clearTokens,
    }
  },
  // Half the tokens of one window and half of another's would sign both out.
  { persist: 'as one', restore: withoutRefresh },
)

/**
 * A stored copy for this window: a refresh that another one had under way is none of its own, and
 * a window that took it for one would wait for nobody.
 */
export function withoutRefresh(stored: Record<string, unknown>): Record<string, unknown> {
  return { ...stored, tokenInRefreshing: false, tokenRefreshingPromise: null }
}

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
  const refused = auth.token
  try {
    await new Promise<void>((goOn, fail) => {
      // New tokens are enough, also another window's, though the lock stays for a moment.
      const stop = watch(
        () => auth.token,
        (token) => token && goOn(),
        { flush: 'sync' },
      )
      oneWindowAtATime(() => takeNewTokens(refused))
        .then(goOn, fail)
        .finally(stop)
    })
  } catch (failure) {
    const status = failure instanceof HttpFailure ? failure.status : undefined
    if (status) auth.failingSince = status === 500 ? (auth.failingSince ?? Date.now()) : null
    // A refusal ends the sign-in, whatever went before it.
    if (isRefused(status)) throw new HttpFailure((failure as Error).message, 401)
    if (!isTooOften || status) throw failure
    throw new ApplicationError(useMessages().t('refreshFailed'))
  }
}

/**
 * Servers refuse a renewal in different ways, some with 500. But one that is in trouble says the same
 * for a while.
 */
function isRefused(status = 0): boolean {
  if (status === 500) return Date.now() - useAuthStore().failingSince! >= 60_000
  return status >= 400 && status < 500 && ![408, 429].includes(status)
}

/** Windows of one browser share their tokens: the second one takes what the first was given. */
async function oneWindowAtATime(work: () => Promise<void>): Promise<void> {
  return navigator.locks ? navigator.locks.request('tabulo-token-refresh', work) : work()
}

async function takeNewTokens(refused: string | null): Promise<void> {
  const auth = useAuthStore()
  // Another window has renewed them while this one waited.
  if (auth.token && auth.token !== refused) return
  const stored = readStored().auth
  if (stored?.token && stored.token !== refused && auth.isOlderThan(stored)) {
    auth.$patch(withoutRefresh(stored))
    return
  }
  const answer = await refreshTokens(auth.refreshToken)
  // A sign-out while the answer was on its way stands, and so do tokens of another window.
  if (!auth.token) throw new ApplicationError(useMessages().t('somethingWentWrong'))
  if (auth.token !== refused) return
  auth.tokenRefreshCountAttempts = 0
  auth.saveTokens(answer)
  // The browser shows other windows what was stored a moment later; they would spend the old token.
  await promiseTimeout(1000)
}
