import { withDefaults } from '@/core/records'
import { newUuid } from '@/core/uuid'
import type { Company } from '@/domain/entities/companies'

export interface SupplierContact {
  id: number
  lastName: string
  firstName: string
  middleName: string
  phone: string
  email: string
  position: string
  _isEdit: boolean
  _id: string
}

export function makeSupplierContact(source?: Partial<SupplierContact>): SupplierContact {
  return {
    id: 0,
    lastName: '',
    firstName: '',
    middleName: '',
    phone: '',
    email: '',
    position: '',
    _isEdit: false,
    _id: newUuid(),
    ...source,
  }
}

/** Whoever supplies a cafe with goods. Tax number and its like are texts: they may begin with 0. */
export interface Supplier extends Omit<Company, 'inn' | 'ogrn' | 'kpp'> {
  id: number
  /** What the cafe calls the supplier. */
  nameAlias: string
  phones: string[]
  emails: string[]
  userCompany: unknown[]
  inn: string | number
  ogrn: string | number
  kpp: string | number
  nameFull: string
  dateFounding: string
  addressLegal: string
  status: string
  contacts: SupplierContact[]
}

export function makeSupplier(source?: Partial<Supplier>): Supplier {
  const supplier = withDefaults<Supplier>(
    source,
    {
      id: 0,
      nameAlias: '',
      addressFact: '',
      phones: [],
      emails: [],
      userCompany: [],
      inn: 0,
      ogrn: 0,
      kpp: 0,
      managment: '',
      name: '',
      nameFull: '',
      dateFounding: '',
      ogrnDate: 0,
      addressLegal: '',
      status: '',
      contacts: [],
    },
    { texts: ['ogrn', 'kpp', 'inn'] },
  )
  return { ...supplier, contacts: supplier.contacts.map(makeSupplierContact) }
}

/** A company of the register takes the place of the one before; what the cafe has noted stays. */
export function withCompany(supplier: Supplier, company: Company): Supplier {
  const addressFact = company.addressFact || supplier.addressFact
  return { ...supplier, ...company, addressFact }
}
