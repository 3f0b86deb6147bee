import { http } from '@/core/http/http'
import { makeOnce, seenBy } from '@/core/once'
import { getProfile } from '@/core/session/service'

const path = '/api/profile/phone'
/** Whoever asks for them tells how it ends. */
const silent = { silent: true }

/** Begins the change of the own phone: a code goes to the present number. */
export const startPhoneChange = (phone: string) => http.change(`${path}/start`, { phone }, silent)

/**
 * The code of the present number; the next one goes to the new number. That is named each time:
 * another window may have begun a change to a third one.
 */
export const confirmPhone = (phone: string, code: string) =>
  http.change(`${path}/confirm`, { phone, code }, silent)

/** The last code once more. */
export const sendCodeAgain = () => http.change(`${path}/resend`, {}, silent)

/** The code of the new number, which takes the place of the present one. */
export const changePhone = makeOnce(
  'phone',
  (phone: string, code: string) => http.post(`${path}/change`, { phone, code }, silent),
  seenBy(
    async (phone: string) => (await getProfile()).phone === phone,
    (phone) => phone,
  ),
)
