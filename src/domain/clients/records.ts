import dayjs from 'dayjs'
import { sumOf } from '@/core/format/money'
import { formatFullName, phone as formatPhone } from '@/core/format/text'
import { asMeant } from '@/core/records'

/** What a client has left on a money account. */
export interface ClientDeposit {
  financeId: number
  depositBalance: number
  accountName?: string
}

/** Somebody in the client base. Members that no screen shows travel back as they came. */
export interface Client {
  id: number | null
  firstName: string
  lastName: string
  middleName: string
  phone: string | null
  email: string
  /** "YYYY-MM-DD" */
  dob: string
  loyaltyId: number | null
  loyaltyProgram: unknown
  bonus: number
  /** The advertising campaign as the server sends it; a save reads `conversionId`. */
  conversion_id: number | null
  conversionId: number | null
  bonusBalance: number
  cardNumber: string | null
  loyaltyBillSum: number
  averageBillSum: number | string
  numberOfVisits: number
  lastVisitAt: string
  comment: string
  sex: 'male' | 'female' | null
  /** Consent to messages; a save reads `smsAllow`. */
  sms_allow: number
  smsAllow: number
  /** Other than 0: the client registered through the guests' own app. */
  qr_code: number | string
  deposit: ClientDeposit[]
  avatar: string
}

export function makeClient(source: Partial<Client> = {}): Client {
  const client = asMeant(source, {
    bonus: 0,
    bonusBalance: 0,
    loyaltyBillSum: 0,
    averageBillSum: 0,
    numberOfVisits: 0,
    sms_allow: 0,
  })
  const allowsMessages = client.sms_allow || 0
  return {
    id: null,
    firstName: '',
    lastName: '',
    middleName: '',
    phone: null,
    email: '',
    dob: '',
    loyaltyId: null,
    loyaltyProgram: null,
    bonus: 0,
    conversion_id: null,
    bonusBalance: 0,
    cardNumber: null,
    loyaltyBillSum: 0,
    averageBillSum: 0,
    numberOfVisits: 0,
    lastVisitAt: '',
    comment: '',
    sex: null,
    qr_code: 0,
    avatar: '',
    // A card without a birthday or a picture goes back without one.
    ...client,
    conversionId: source.conversionId ?? source.conversion_id ?? null,
    deposit: source.deposit ?? [],
    sms_allow: allowsMessages,
    smsAllow: allowsMessages,
  }
}

export const clientName = ({
  firstName,
  middleName,
  lastName,
}: Pick<Client, 'firstName' | 'middleName' | 'lastName'>) =>
  formatFullName(firstName, middleName, lastName)

/** The same without the gaps that missing parts leave. */
export const plainName = (client: Parameters<typeof clientName>[0]) =>
  clientName(client).trim().replace(/\s+/g, ' ')

/** What tells namesakes apart. */
export const contactOf = ({ phone, email }: Pick<Client, 'phone' | 'email'>) =>
  formatPhone(phone) || email

/** Who is meant, where a name alone might be somebody else's. */
export const clientTold = (client: Client) =>
  [plainName(client), contactOf(client)].filter(Boolean).join(' · ')

/** 8 000 … and 7 000 … are one number, but the server would make two clients of them. */
export const storedPhone = (phone: string | null) => phone && phone.replace(/^8(?=\d{10}$)/, '7')

/**
 * What a phone number is looked for by, however it was written: its last ten digits, since cards that a
 * cafe has brought along may hold an 8. Other texts stay; one that is still being typed is known by its
 * head: "8 (900) 1".
 */
export function searchedPhone(text: string): string {
  if (!/^[\d\s().+\-\u2010-\u2015]+$/.test(text)) return text
  const phone = text.replace(/^8(?=\D+\d{3}(\D|$))/, '7')
  const digits = phone.replace(/\D/g, '')
  return /^[78]?\d{10}$/.test(digits) ? digits.slice(-10) : phone
}

export const depositSum = ({ deposit }: Pick<Client, 'deposit'>) =>
  sumOf(deposit, ({ depositBalance }) => depositBalance)

/** Full years; 0 without a date of birth. */
export function ageOf({ dob }: Pick<Client, 'dob'>): number {
  const age = dob ? dayjs().diff(dayjs(dob), 'year') : 0
  return Number.isFinite(age) ? Math.max(0, age) : 0
}

/** Codes may have letters. */
export const isFromApp = ({ qr_code: code }: Pick<Client, 'qr_code'>) =>
  Boolean(code) && Number(code) !== 0

/** Given by the client himself; the terminal doesn't change them for one who has the guests' app. */
export const personalFields = [
  'firstName',
  'lastName',
  'middleName',
  'dob',
  'email',
  'phone',
  'sex',
] as const

/** A coupon as its holder's card lists it; times are UTC. */
export interface ClientCoupon {
  id: number
  uid: string
  name: string
  description: string
  photo: string | null
  promotionId: number
  dateStart: string
  dateEnd: string | null
  dateWriteOff: string | null
  receiptIdWriteOff: number | null
}

/** A paid receipt in a client's history; `change` is the cafe shift. */
export interface ClientReceipt {
  receiptId: number
  receiptOpenedAt: string
  receiptClosedAt: string
  payedAmount: number
  changeId: number
  changeOpen: string
  changeClose: string | null
}

/** An account that deposits may be kept on. */
export interface DepositAccount {
  id: number | string
  posName: string
  isElectronic: boolean
}

const accountFlags = { isElectronic: false, useInDeposit: false }

/** Those of a cafe's accounts that are meant for deposits: a server may list all, or these and not say so. */
export const depositAccounts = (accounts: readonly object[]) =>
  accounts
    .map((one) => asMeant(one as DepositAccount & { useInDeposit: boolean }, accountFlags))
    .filter(({ useInDeposit = true }) => useInDeposit)
