import { localClock, serverDay } from '@/core/format/utc'
import { withDefaults } from '@/core/records'
import type { Company } from './companies'

/** Under whose tax number the user's cafes trade. */
export interface LegalEntity {
  id: number | null
  name: string
  status: string
  inn: string
  ogrn: number
  nameFull: string
  /** "YYYY-MM-DD" */
  dateFounding: string
  addressLegal: string
  kpp: number
  taxFormId: number
  taxRateId: number
  legalEntityCafe: number[]
  /** The founders. */
  legalEntityUser: number[]
  /** The general director. */
  generalFounderId: number
  phone: string
  founderFio: string
}

export function makeLegalEntity(source?: Partial<LegalEntity>): LegalEntity {
  return withDefaults<LegalEntity>(
    source,
    {
      id: null,
      name: '',
      status: '',
      inn: '',
      ogrn: 0,
      nameFull: '',
      dateFounding: '',
      addressLegal: '',
      kpp: 0,
      taxFormId: 0,
      taxRateId: 0,
      legalEntityCafe: [],
      legalEntityUser: [],
      generalFounderId: 0,
      phone: '',
      founderFio: '',
    },
    { texts: ['ogrn', 'kpp'] },
  )
}

/** Somebody who can be a founder: the user and the people of his cafes. */
export interface EntityUser {
  userId: number
  fio: string
  firstName: string
  middleName: string
  lastName: string
  cafes: { cafe: { name: string; address: string }; role: { name: string } }[]
}

export interface EntityCafe {
  id: number
  cafeName: string
  address: string
  /** Name inside the organisation. */
  ltd: string
  phoneCafe1: string
}

/** What the state register says, as a legal entity holds it. */
function registered(company: Company) {
  const { name, nameFull, inn, ogrn, ogrnDate, kpp, addressFact } = company
  return {
    name,
    nameFull,
    inn,
    ogrn: Number(ogrn) || 0,
    // The register's day is Moscow's, wherever the user is.
    dateFounding: ogrnDate ? localClock(ogrnDate, 'Europe/Moscow').format(serverDay) : '',
    kpp: Number(kpp) || 0,
    addressLegal: addressFact,
  }
}

/** A new entity is what the register says; whoever enters it is its first founder. */
export function entityOfCompany(company: Company, userId: number): LegalEntity {
  return makeLegalEntity({
    ...registered(company),
    status: 'Действующее',
    taxFormId: 1,
    taxRateId: 1,
    legalEntityUser: [userId],
  })
}

export function withCompany(entity: LegalEntity, company: Company): LegalEntity {
  return { ...entity, ...registered(company) }
}

/** The code's leading zeros are lost in the number. */
export const kppText = (kpp: number | string) => (Number(kpp) ? String(kpp).padStart(9, '0') : '')
