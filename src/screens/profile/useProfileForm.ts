import { computed, reactive } from 'vue'
import { notify } from '@/core/device/notify'
import { useMessages } from '@/core/i18n/messages'
import {
  fullName,
  noPendingProfile,
  type PendingProfile,
  type UserProfile,
} from '@/core/session/records'
import { useUserStore } from '@/core/session/user'
import { useBusy } from '@/ui/form/useBusy'
import { accepted } from './accepted'
import { workerCabinetMessages } from './messages'
import { reloadProfile } from './reloadProfile'

export type ProfileFields = Pick<UserProfile, 'firstName' | 'middleName' | 'lastName' | 'timezone'>

/**
 * The fields of the profile that can be edited. Only what the user has changed is kept here, so
 * a profile that arrives meanwhile renews the other fields and takes nothing typed away.
 */
export function useProfileForm(user: () => UserProfile, close: () => void) {
  const { t } = useMessages(workerCabinetMessages)
  const store = useUserStore()
  const { isBusy, guarded } = useBusy()
  const changes = reactive<Partial<ProfileFields>>({})

  const field = (name: keyof ProfileFields) =>
    computed({
      get: () => changes[name] ?? user()[name],
      set: (value) => (changes[name] = value),
    })
  const form = reactive({
    lastName: field('lastName'),
    firstName: field('firstName'),
    middleName: field('middleName'),
    timezone: field('timezone'),
  })

  const save = guarded(async () => {
    const saved = { ...form }
    if (!(await accepted(store.profileUpdate(updateRequest(user(), saved))))) return
    // The user may have signed out in another window meanwhile.
    if (!store.user) return
    notify.success(t('worker_profile_success_update'))
    store.setProfile({ ...store.user, ...saved })
    store.setTimezone(saved.timezone)
    close()
    void reloadProfile()
  })

  return { form, isBusy, save }
}

/** The body of an update, with every member that the server expects. */
function updateRequest(user: UserProfile, changes: ProfileFields): PendingProfile {
  const { timezone, firstName, middleName, lastName } = changes
  return {
    ...noPendingProfile(),
    phone: user.phone,
    timezone,
    fullname: fullName(user),
    mail: user.email,
    firstName,
    middleName,
    lastName,
  }
}
