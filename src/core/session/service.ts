/*
 * Ties sign-in, recovery and profile calls to their server paths and keeps no state: saving tokens
 * or ending the session is up to the callers. The token refresh goes straight to `exchange` and
 * therefore brings its own root, header and timeout, while the other calls go through `http`.
 */
import { apiPath } from '@/core/http/apiPath'
import { exchange } from '@/core/http/exchange'
import { http, type CallOptions } from '@/core/http/http'
import { isPhoneBuild, settings } from '@/core/settings'
import type { UserProfile } from './records'

export interface Tokens {
  accessToken: string
  refreshToken: string
  expiresIn: number
}

export interface TimezoneEntry {
  timezone: string
  name: string
}

/**
 * With an empty secret the spread adds nothing, so the member is absent from the body rather than
 * sent empty.
 */
export const login = (email: string, password: string) =>
  http.change<Tokens>('/api/auth/login', {
    ...(settings.clientSecret && { client_secret: settings.clientSecret }),
    email,
    password,
  })

/**
 * Tells only the server; tokens and user stay in this window until `endSession` runs.
 */
export const logout = () => http.get('/api/auth/logout')

/** Sent by itself: neither counted nor reported, and never the cause of another refresh. */
export const refreshTokens = async (refreshToken: string | null) =>
  (
    await exchange<Tokens>({
      url: `${settings.serverRoot}/api/auth/refresh-token`,
      method: 'POST',
      headers: { 'app-platform': isPhoneBuild ? 'mobile' : 'web' },
      body: { refreshToken },
      timeout: settings.httpTimeout,
    })
  ).data

export const startRecovery = (email: string) => http.change('/api/auth/recovery', { email })

/**
 * `finishRecovery` takes a false `status` after a lost answer as a sign that the link was used.
 */
export const checkRecoveryCode = (code: string) =>
  http.get<{ status: boolean }>(apiPath`/api/auth/recovery/${code}`)

export const getTimezones = () => http.list<TimezoneEntry>('/api/auth/timezone')

export const getProfile = (options?: CallOptions) =>
  http.get<Partial<UserProfile>>('/api/profile', options)

export const updateProfile = (data: object) => http.change('/api/profile/update', data)

export const updateTimezone = (timezone: string) =>
  http.change('/api/profile/timezone', { timezone })

export const uploadPhoto = (form: FormData) => http.change('/api/profile/upload-photo', form)

export const requestPhoneConfirm = (phone: string) =>
  http.change('/api/infopanel/phone-confirm', { phone })
