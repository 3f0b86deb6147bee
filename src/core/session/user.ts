/*
 * Keeps the signed-in user, the form that edits him and the time zones, and makes the server calls
 * that change them. A sign-in saves the tokens first and then loads the profile, since
 * `fetchProfile` drops its answer while nobody is logged in. `readRights` replaces the roles
 * alone, so that edits under way in `profile` survive. The state belongs to the scope 'user',
 * which `endSession` resets, and is rebuilt through the record makers when it comes from the
 * stored copy.
 */
import { defineStore } from 'pinia'
import { computed, ref } from 'vue'
import { ApplicationError, logged } from '@/core/errors'
import { isKnownZone, setDisplayZone, zoneOffset } from '@/core/format/zone'
import { useMessages } from '@/core/i18n/messages'
import { isEqual } from '@/core/mergeChanges'
import { matchesText, sameValue } from '@/core/values'
import { useAuthStore } from './auth'
import {
  fullName,
  makeProfileForm,
  makeUserProfile,
  type JobRole,
  type PendingProfile,
  type ProfileForm,
  type UserProfile,
} from './records'
import * as service from './service'
import { endSession } from './session'

/** The signed-in user. */
export const useUserStore = defineStore(
  'user',
  () => {
    const user = ref<UserProfile | null>(null)
    const profile = ref<ProfileForm | null>(null)
    const timezone = ref('Europe/Moscow')
    const timezones = ref<service.TimezoneEntry[]>([])

    const getAllTimezone = computed(() =>
      timezones.value
        .filter(({ timezone: zone }) => isKnownZone(zone))
        .map(({ timezone: zone, name }) => ({
          timezone: zone,
          name: `${name}  (GMT ${offsetText(zone)})`,
        })),
    )

    // User and form are built separately, so setting a field of the form leaves `user` as it is.
    // The display zone isn't touched; callers decide on that.
    function setProfile(answer: Partial<UserProfile>) {
      user.value = makeUserProfile(answer)
      profile.value = makeProfileForm(answer)
      timezone.value = user.value.timezone
    }

    function setTimezone(zone: string) {
      if (!zone) return
      timezone.value = zone
      setDisplayZone(zone)
    }

    let newestLoad = 0
    const fetchProfile = logged(async () => {
      // With loads 1 and 2 under way, answer 1 is taken only while there is no user yet; if answer
      // 2 came first, it is dropped.
      const mine = ++newestLoad
      const answer = makeUserProfile(await service.getProfile())
      // Neither a sign-out nor a newer load may be undone by an older answer.
      const isWanted = mine === newestLoad || !user.value
      if (!isWanted || !useAuthStore().loggedIn) return
      // Thrown before anything is set, so a user who is already known stays.
      if (!answer.id) throw new ApplicationError(useMessages().t('foreignAnswer'))
      // Later on the zone may be that of an open cafe.
      const isFirst = !user.value
      setProfile(answer)
      if (isFirst) setDisplayZone(timezone.value)
    })

    /** What else stands in the profile may be in somebody's hands just now. */
    async function readRights() {
      // Remembered before the wait: after a sign-out or a full load `user.value` is another value,
      // and this answer no longer applies.
      const known = user.value
      const answer = await service.getProfile({ silent: true, counted: false })
      const { id, appointment } = makeUserProfile(answer)
      if (!known || user.value !== known || !sameValue(id, known.id)) return
      // Each build gives roles new keys, so without blanking them no two lists with roles would
      // ever be equal.
      const withoutKeys = (roles: readonly JobRole[]) => roles.map((role) => ({ ...role, _id: '' }))
      if (isEqual(withoutKeys(appointment), withoutKeys(known.appointment))) return
      user.value = { ...known, appointment }
    }

    const login = logged(async (values: { login: string; password: string }) => {
      useAuthStore().saveTokens(await service.login(values.login, values.password))
      await fetchProfile()
      // `fetchProfile` sets the zone only if no user was there before; a sign-in sets it in either
      // case.
      setDisplayZone(timezone.value)
    })

    const logout = logged(async () => {
      // If this call fails, the session isn't ended and the user stays signed in.
      await service.logout()
      endSession()
    })

    const fetchSaveTimezone = logged(async (zone: string) => {
      await service.updateTimezone(zone)
      setTimezone(zone)
    })

    const fetchTimezones = logged(async () => {
      timezones.value = await service.getTimezones()
    })

    const profileUpdate = logged((pending: PendingProfile) => service.updateProfile(pending))
    const fetchUpdatePhoto = logged((form: FormData) => service.uploadPhoto(form))

    const requestConfirm = logged(async (phone: string) => {
      await service.requestPhoneConfirm(phone)
      if (user.value) user.value.phoneSmsConfirm = true
    })

    return {
      user,
      profile,
      timezone,
      timezones,
      getAllTimezone,
      setProfile,
      setTimezone,
      fetchProfile,
      readRights,
      login,
      logout,
      fetchSaveTimezone,
      fetchTimezones,
      profileUpdate,
      fetchUpdatePhoto,
      requestConfirm,
    }
  },
  {
    scope: 'user',
    persist: true,
    // Passing through the makers fills in fields that the copy lacks and gives the roles new keys.
    restore: (stored) => ({
      ...stored,
      user: stored.user ? makeUserProfile(stored.user) : null,
      profile: stored.profile ? makeProfileForm(stored.profile) : null,
    }),
  },
)

/** Names come with and without a second one, in either order. */
const wordsOf = (name: string) => name.split(/\s+/).filter(Boolean).toSorted().join(' ')

/** Whether a name that the server gives is the user's; how it spells names is its own affair. */
export function namesMe(name: string | null | undefined): boolean | 'perhaps' {
  const { user } = useUserStore()
  if (!name?.trim() || !user) return 'perhaps'
  // Words are sorted before comparing, so "Новиков Олег" equals "Олег Новиков".
  if ([user.initials, fullName(user)].some((mine) => wordsOf(mine) === wordsOf(name))) return true
  // The last name alone gives no more than 'perhaps'; a user without one gets false here.
  return user.lastName !== '' && matchesText(name, user.lastName) && 'perhaps'
}

/** "+03:00"; nothing for a zone at UTC. */
function offsetText(zone: string): string {
  const minutes = zoneOffset(Date.now(), zone) / 60_000
  if (!minutes) return ''
  const part = (value: number) => String(value).padStart(2, '0')
  // The sign is taken off before dividing, as rounding down a negative number would give an hour
  // too many: -210 minutes become 210, then 3 and 30, hence "-03:30".
  const size = Math.abs(minutes)
  return `${minutes > 0 ? '+' : '-'}${part(Math.floor(size / 60))}:${part(size % 60)}`
}
