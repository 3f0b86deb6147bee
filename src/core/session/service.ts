import { apiPath } from '@/core/http/apiPath'
import { exchange } from '@/core/http/exchange'
import { http } from '@/core/http/http'
import { isPhoneBuild, settings } from '@/core/settings'
import type { UserProfile } from './records'

export interface Tokens {
  accessToken: string
  refreshToken: string
  expiresIn: number
}

export interface Registration {
  firstName: string
  middleName: string
  lastName: string
  email: string
  phone: string
  password: string
  passwordConfirm: string
  lang?: string
}

export interface TimezoneEntry {
  timezone: string
  name: string
}

export const login = (email: string, password: string) =>
  http.post<Tokens>('/api/auth/login', {
    ...(settings.clientSecret && { client_secret: settings.clientSecret }),
    email,
    password,
  })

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

export const register = (form: Registration) => http.post('/api/auth/register', form)

export const confirmEmail = (code: string) => http.get(apiPath`/api/auth/email-confirm/${code}`)

export const startRecovery = (email: string) => http.post('/api/auth/recovery', { email })

export const checkRecoveryCode = (code: string) =>
  http.get<{ status: boolean }>(apiPath`/api/auth/recovery/${code}`)

export const finishRecovery = (code: string, data: { password: string; passwordConfirm: string }) =>
  http.post(apiPath`/api/auth/recovery/${code}/confirm`, data)

export const getTimezones = () => http.get<TimezoneEntry[]>('/api/auth/timezone')

export const getProfile = () => http.get<Partial<UserProfile>>('/api/profile')

export const updateProfile = (data: object) => http.post('/api/profile/update', data)

export const updateTimezone = (timezone: string) => http.post('/api/profile/timezone', { timezone })

export const changePassword = (currentPassword: string, newPassword: string) =>
  http.post('/api/profile/password-change', { currentPassword, newPassword })

export const uploadPhoto = (form: FormData) => http.post('/api/profile/upload-photo', form)

export const removeAccount = () => http.post('/api/profile/suicide')

export const requestPhoneConfirm = (phone: string) =>
  http.post('/api/infopanel/phone-confirm', { phone })
