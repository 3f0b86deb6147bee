import { isOwnPhone } from '@/core/format/text'
import { withDefaults } from '@/core/records'
import { russia } from './countries'

/** The cafe that the wizard founds, as it is sent. */
export interface NewCafeForm {
  /** 0 stands for a row without a choice. */
  legalEntityId: number[]
  typeId: number
  cafeName: string
  address: string
  phoneCafe1: string
  phoneCafe2: string
  sumTables: number
  timezone: string
  country: string
  lat: number | string
  lon: number | string
  area: string
  city: string
  house: string
  index: string
  internalName: string
  region: string
  street: string
}

export function makeNewCafeForm(source?: Partial<NewCafeForm>): NewCafeForm {
  return withDefaults<NewCafeForm>(source, {
    legalEntityId: [0],
    typeId: 0,
    cafeName: '',
    address: '',
    phoneCafe1: '',
    phoneCafe2: '',
    sumTables: 0,
    timezone: '',
    country: russia,
    lat: '',
    lon: '',
    area: '',
    city: '',
    house: '',
    index: '',
    internalName: '',
    region: '',
    street: '',
  })
}

/** Only then the cafe itself is asked about. */
export function hasOwner({ country, legalEntityId }: NewCafeForm): boolean {
  return Boolean(country && legalEntityId[0])
}

const required = [
  'cafeName',
  'internalName',
  'typeId',
  'index',
  'region',
  'city',
  'street',
  'house',
  'timezone',
  'phoneCafe1',
] as const

const phones = ['phoneCafe1', 'phoneCafe2'] as const
const isHalf = (phone: string) => phone !== '' && !isOwnPhone(phone.replace(/\D/g, ''))

/** What still has to be filled in, or filled up: guests would be given half a phone number. */
export const missingFields = (form: NewCafeForm) => [
  ...required.filter((field) => !form[field]),
  ...phones.filter((field) => isHalf(form[field])),
]

export function isComplete(form: NewCafeForm): boolean {
  return form.cafeName.length <= 255 && !missingFields(form).length
}

/** With the address in one line, and without the rows that were left open. */
export function newCafeBody(form: NewCafeForm): NewCafeForm {
  const { country, region, city, street, house } = form
  return {
    ...form,
    legalEntityId: form.legalEntityId.filter(Boolean),
    address: `${country}, ${region}, ${city}, ${street} ${house}`,
    // They came with a Russian suggestion; an address typed for another country has none.
    ...(country !== russia && { lat: '', lon: '', area: '' }),
  }
}
