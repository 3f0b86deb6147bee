/*
 * Describes the signed-in user, his roles and the form of the profile page, and builds complete
 * records from partial answers or stored copies. `makeUserProfile` passes each role through
 * `makeJobRole`, and `makeProfileForm` puts the state of the page on top of such a profile.
 */
import { formatFullName } from '@/core/format/text'
import { withDefaults, type EditMode } from '@/core/records'
import { newUuid } from '@/core/uuid'

export interface Permission {
  id: number
  slug: string
  name?: string
  _onlyDepartments?: unknown
}

/** A person's role in one cafe, with the rights that it gives. */
export interface JobRole {
  _id: string
  id: number
  name: string
  permissions: Permission[]
  cafe: { id: number; name: string }
  type: { name: string } | null
  cafeId: number
  departments: { id: number; name: string }[]
  isCeo: boolean
}

export interface JobRoleAnswer extends Partial<JobRole> {
  roleId?: number
  roleName?: string
}

export function makeJobRole(source: JobRoleAnswer = {}): JobRole {
  const { roleId, roleName } = source
  // `cafe` is blanked here so that the default below is taken, which already holds what the source
  // gives: a cafe of { id: 7 } becomes { id: 7, name: '' }.
  const role = withDefaults<Omit<JobRole, '_id'>>(
    { ...source, id: source.id || roleId, name: source.name || roleName, cafe: undefined },
    {
      id: 0,
      name: '',
      permissions: [],
      cafe: { id: 0, name: '', ...source.cafe },
      type: null,
      cafeId: 0,
      departments: [],
      isCeo: false,
    },
  )
  // The key is new on each call, so two roles built from the same answer differ in `_id`; blank it
  // before comparing them.
  return { ...role, _id: newUuid() }
}

/** The signed-in user. */
export interface UserProfile {
  id: number
  userId: number
  firstName: string
  lastName: string
  middleName: string
  initials: string
  groupName: string
  email: string
  phone: string
  phoneSmsConfirm: boolean
  avatar: string
  timezone: string
  appointment: JobRole[]
  canCreateNewCafe: boolean
  isNewUser: boolean
}

export function makeUserProfile(source?: Partial<UserProfile> | null): UserProfile {
  const profile = withDefaults<UserProfile>(source, {
    id: 0,
    userId: 0,
    firstName: '',
    lastName: '',
    middleName: '',
    initials: '',
    groupName: '',
    email: '',
    phone: '',
    phoneSmsConfirm: false,
    avatar: '/upload/avatars/default.png',
    timezone: 'Europe/Moscow',
    appointment: [],
    canCreateNewCafe: false,
    isNewUser: false,
  })
  // An answer with only userId 12 gets 12 in both fields; with neither, both stay 0, which
  // `fetchProfile` refuses. `map` also passes an index, so a second parameter of `makeJobRole`
  // would receive it.
  return {
    ...profile,
    // A server may name a person by either.
    id: profile.id || profile.userId,
    userId: profile.userId || profile.id,
    appointment: profile.appointment.map(makeJobRole),
  }
}

export function fullName(user: Pick<UserProfile, 'firstName' | 'middleName' | 'lastName'>): string {
  return formatFullName(user.firstName, user.middleName, user.lastName)
}

/** Changes that the profile page has collected; sent as they stand. */
export interface PendingProfile {
  avatar: string
  phone: string
  timezone: string
  email: string
  fullName: string
  [member: string]: string
}

export function noPendingProfile(): PendingProfile {
  return { avatar: '', phone: '', timezone: '', email: '', fullName: '' }
}

/** The signed-in user as the profile page edits it. */
export interface ProfileForm extends UserProfile {
  mode: EditMode
  doSaveChanges: boolean
  passwordModal: boolean
  removeAccountModal: boolean
  updateAvatar: number
  newTempPhoneNum: string
  _tempData: PendingProfile
}

export function makeProfileForm(source?: Partial<UserProfile> | null): ProfileForm {
  // The page's own fields come after the spread and win: a stored form that is passed in comes
  // back in read mode, with its dialogs closed and no pending changes.
  return {
    ...makeUserProfile(source),
    mode: 'read',
    doSaveChanges: false,
    passwordModal: false,
    removeAccountModal: false,
    updateAvatar: 0,
    newTempPhoneNum: '',
    _tempData: noPendingProfile(),
  }
}
