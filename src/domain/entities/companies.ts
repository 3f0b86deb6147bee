/** A company of the state register. */
export interface Company {
  name: string
  /** With the legal form written out. */
  nameFull: string
  inn: string
  ogrn: string
  /** Milliseconds since 1970; 0 when the register doesn't name the day. */
  ogrnDate: number
  kpp: string
  managment: string
  addressFact: string
}

/** A hit of the register's search; sole traders have neither code nor head. */
export interface CompanyHit {
  value: string
  data: {
    inn: string
    ogrn: string
    ogrn_date?: number | null
    kpp?: string
    name?: { full_with_opf?: string }
    address?: { value?: string } | null
    management?: { name?: string } | null
  }
}

export function companyOf({ value, data }: CompanyHit): Company {
  return {
    name: value,
    nameFull: data.name?.full_with_opf ?? '',
    inn: data.inn,
    ogrn: data.ogrn,
    ogrnDate: data.ogrn_date ?? 0,
    kpp: data.kpp ?? '',
    managment: data.management?.name ?? '',
    addressFact: data.address?.value ?? '',
  }
}
