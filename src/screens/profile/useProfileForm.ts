import { watch } from 'vue'
import { notify } from '@/core/device/notify'
import { useMessages } from '@/core/i18n/messages'
import { holdForm } from '@/core/router/leaving'
import {
  fullName,
  noPendingProfile,
  type PendingProfile,
  type UserProfile,
} from '@/core/session/records'
import { useUserStore } from '@/core/session/user'
import { useBusy } from '@/ui/form/useBusy'
import { useDraft } from '@/ui/layout/useDraft'
import { workerCabinetMessages } from './messages'
import { reloadProfile } from './reloadProfile'

export type ProfileFields = Pick<UserProfile, 'firstName' | 'middleName' | 'lastName' | 'timezone'>

/** The fields of the own profile that can be edited, also in another window. */
export function useProfileForm(close: () => void) {
  const { t } = useMessages(workerCabinetMessages)
  const store = useUserStore()
  const { isBusy, guarded } = useBusy()

  const stored = () => (store.user ? fieldsOf(store.user) : undefined)
  const {
    draft: form,
    follow,
    isChanged,
    save: send,
  } = useDraft<ProfileFields>({
    stored,
    make: () => fieldsOf(store.user!),
    async reread() {
      await store.fetchProfile()
      return stored()
    },
    async send(fields) {
      await store.profileUpdate(updateRequest(store.user!, fields))
      // The user may have signed out in another window meanwhile.
      if (store.user) store.setProfile({ ...store.user, ...fields })
    },
  })
  holdForm(isChanged)
  // The page shows the last visit's profile until the present one has come.
  watch(stored, () => isBusy.value || follow())

  const save = guarded(async () => {
    // A notice says why it isn't saved.
    if (!(await send().catch(() => false)) || !store.user) return
    notify.success(t('worker_profile_success_update'))
    store.setTimezone(store.user.timezone)
    close()
    void reloadProfile()
  })

  return { form, isBusy, save }
}

const fieldsOf = ({ lastName, firstName, middleName, timezone }: UserProfile): ProfileFields => ({
  lastName,
  firstName,
  middleName,
  timezone,
})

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
