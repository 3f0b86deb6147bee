import { formatFullName } from '@/core/format/text'
import { withDefaults, type EditMode } from '@/core/records'
import { newUuid } from '@/core/uuid'

export interface Permission {
  id: number
  slug: string
  [member: string]: unknown
}

/** One row of the reward from sales. */
export interface RewardStep {
  type: string
  fromSum: number | null
  amount: number | null
  amountType: string
  _id: string
  _undeletable: boolean
  _isValid: boolean
  _new: boolean
  [member: string]: unknown
}

export function makeRewardStep(source?: object): RewardStep {
  return {
    type: 'shift',
    fromSum: null,
    amount: null,
    amountType: 'percent',
    _id: newUuid(),
    _undeletable: false,
    _isValid: true,
    _new: false,
    ...source,
  }
}

/** How a role is paid. */
export interface RewardRule {
  fixedRateType: string | null
  fixedRateAmount: number | null
  reward: RewardStep[]
  excludesMenu: unknown[]
  excludesMenuFolder: unknown[]
  includesMenuFolder: unknown[]
  fixedRate: boolean
  salesReward: boolean
}

export function makeRewardRule(source?: Partial<RewardRule> | null): RewardRule {
  const rule = withDefaults<RewardRule>(
    source,
    {
      fixedRateType: null,
      fixedRateAmount: null,
      reward: [],
      excludesMenu: [],
      excludesMenuFolder: [],
      includesMenuFolder: [],
      fixedRate: true,
      salesReward: true,
    },
    { keep: ['fixedRate', 'salesReward'] },
  )
  return { ...rule, reward: rule.reward.map(makeRewardStep) }
}

export function isValidRewardRule(rule: RewardRule): boolean {
  return rule.reward.every((step) => step._isValid)
}

/** A person's role in one cafe, with the rights that it gives. */
export interface JobRole {
  _id: string
  id: number
  name: string
  permissions: Permission[]
  cafe: { id: number; name: string; [member: string]: unknown }
  type: { name: string } | null
  salary: RewardRule
  cafeId: number
  departments: { id: number; name: string }[]
  isCeo: boolean
}

interface JobRoleAnswer extends Partial<JobRole> {
  roleId?: number
  roleName?: string
}

export function makeJobRole(source: JobRoleAnswer = {}): JobRole {
  return {
    _id: newUuid(),
    id: source.id || source.roleId || 0,
    name: source.name || source.roleName || '',
    permissions: source.permissions || [],
    cafe: { id: 0, name: '', ...source.cafe },
    type: source.type || null,
    salary: makeRewardRule(source.salary),
    cafeId: source.cafeId || 0,
    departments: source.departments || [],
    isCeo: source.isCeo || false,
  }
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
  return { ...profile, appointment: profile.appointment.map(makeJobRole) }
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
