/*
 * Keeps the list of suppliers in the sandbox's state and makes it when it is first asked for.
 * suppliersOf fills a state that has none from the company lookup, joining each company by its
 * index with an alias and a contact person. Later calls filter that same stored list, so what they
 * return are the state's own objects, and a change to one of them stays.
 */
import { findCompanies } from './data/lookups.ts'
import { db, nextId, type Id } from './state.ts'

export interface SupplierContact {
  id: Id
  lastName: string
  firstName: string
  middleName: string
  phone: string
  email: string
  position: string
}

export interface Supplier {
  id: Id
  cafeId: Id
  nameAlias: string
  addressFact: string
  phones: string[]
  emails: string[]
  userCompany: string[]
  inn: string
  ogrn: string
  kpp: string
  managment: string
  name: string
  nameFull: string
  dateFounding: string
  ogrnDate: number
  addressLegal: string
  status: string
  contacts: SupplierContact[]
  isRemoved: boolean
}

declare module './state.ts' {
  interface State {
    suppliers?: Supplier[]
  }
}

/** The suppliers of the demonstration's first cafe. */
const aliases = ['Чайный склад', 'Молоко и сыр', '', 'Свежие овощи']
/**
 * Read by the same index as the aliases: a longer list of aliases needs a row more here, or taking
 * the names apart throws.
 */
const people = [
  ['Зимина', 'Ольга', 'Петровна', 'Менеджер'],
  ['Ершов', 'Глеб', 'Иванович', 'Менеджер'],
  ['Рябова', 'Инна', 'Львовна', 'Директор'],
  ['Котов', 'Пётр', 'Олегович', 'Экспедитор'],
] as const

function demonstration(): Supplier[] {
  return findCompanies('0')
    .slice(0, aliases.length)
    .map(({ value, data }, index) => {
      const [lastName, firstName, middleName, position] = people[index]!
      const phone = `7000555300${index + 1}`
      const email = `supplier${index + 1}@example.com`
      return {
        id: nextId('suppliers'),
        cafeId: 1,
        nameAlias: aliases[index] || value,
        addressFact: data.address?.value ?? '',
        phones: [phone],
        emails: [email],
        userCompany: [],
        inn: data.inn,
        ogrn: data.ogrn,
        kpp: data.kpp ?? '',
        managment: data.management?.name ?? '',
        name: value,
        nameFull: data.name.full_with_opf,
        dateFounding: '',
        ogrnDate: data.ogrn_date,
        addressLegal: data.address?.value ?? '',
        status: '',
        contacts: [
          {
            id: nextId('supplierContacts'),
            lastName,
            firstName,
            middleName,
            phone,
            email,
            position,
          },
        ],
        isRemoved: false,
      }
    })
}

/**
 * Only the cafe is compared, so removed suppliers are in the result and a caller that wants the
 * current ones looks at isRemoved. The array is a new one: pushing to it adds nothing to the
 * state.
 */
export function suppliersOf(cafeId: Id): Supplier[] {
  return (db().suppliers ??= demonstration()).filter((one) => one.cafeId === cafeId)
}

/** What goods documents and their supplier's select call it, whatever its other names are. */
export const supplierName = ({ nameAlias }: Supplier) => nameAlias
