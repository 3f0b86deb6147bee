import { apiPath } from '@/core/http/apiPath'
import { isRefusal } from '@/core/http/exchange'
import { http, unreported } from '@/core/http/http'
import { useMessages } from '@/core/i18n/messages'
import type { Catalogue } from '@/core/i18n/translator'
import { gone, makeOnce, seenBy } from '@/core/once'
import { checkRecoveryCode, login } from './service'
import { endSession } from './session'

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

const texts = {
  newPassword: ['Новый пароль', 'New password'],
} satisfies Catalogue

/** What a request is refused with; nothing when it is accepted. */
async function refusalOf(request: Promise<unknown>): Promise<number | undefined> {
  try {
    await request
    return undefined
  } catch (failure) {
    if (isRefusal(failure)) return failure.status
    throw failure
  }
}

/** Whoever could sign in, if only the address were confirmed, is registered. */
export const register = makeOnce(
  'registration',
  (form: Registration) => http.post('/api/auth/register', form),
  {
    ...seenBy(
      async ({ email, password }: Registration) =>
        [undefined, 403].includes(await refusalOf(login(email, password))),
      ({ email }) => email,
    ),
    triesPassword: true,
  },
)

const openLink = (code: string) => http.get(apiPath`/api/auth/email-confirm/${code}`)

/** Asked again after a lost answer it may be used up already: its page tells what that means. */
export const confirmEmail = (code: string) =>
  unreported(() => openLink(code)).catch((failure) => {
    if (isRefusal(failure)) throw failure
    return openLink(code)
  })

/** The link is used up with the new password; one that was dead before proves nothing. */
export const finishRecovery = makeOnce(
  'recovery',
  (code: string, data: { password: string; passwordConfirm: string }) =>
    http.post(apiPath`/api/auth/recovery/${code}/confirm`, data),
  {
    ...seenBy(
      async (code: string) => !(await checkRecoveryCode(code)).status,
      () => useMessages(texts).t('newPassword'),
    ),
    shown: undefined,
  },
)

const setPassword = (currentPassword: string, newPassword: string) =>
  http.post('/api/profile/password-change', { currentPassword, newPassword })

/** Accepted as the present one, the new password stands. */
export const changePassword = makeOnce('password', setPassword, {
  ...seenBy(
    async (_: string, password: string) => !(await refusalOf(setPassword(password, password))),
    () => useMessages(texts).t('newPassword'),
  ),
  triesPassword: true,
})

/** The sign-in goes with the account: after a lost answer its end tells that it is done. */
export const removeAccount = gone(async () => {
  await http.post('/api/profile/suicide')
  endSession()
})
