/*
 * Keeps a cafe's supplier cards: lists them, suggests companies for a search text, and creates,
 * changes and removes cards. Creating and updating send the request body through the same
 * normalizing step, so both write the same full set of fields. Removal only sets a flag on the
 * card; the list and the lookup behind later changes both skip flagged cards. Updates and removals
 * write straight into the object that the lookup finds.
 */
import type { Router } from 'express'
import { findCompanies } from '../data/lookups.ts'
import { cafeOf, found, isSame, needs, refuse } from '../rules.ts'
import { db, nextId } from '../state.ts'
import { suppliersOf, type Supplier, type SupplierContact } from '../suppliers.ts'

function answer({ cafeId: _cafeId, isRemoved: _isRemoved, ...supplier }: Supplier) {
  return supplier
}

/**
 * Anything but an array gives an empty list. Trimming only tests an entry and doesn't alter it: ['
 * a ', ' ', 5] becomes [' a ', '5'].
 */
const texts = (list: unknown) =>
  Array.isArray(list) ? list.map(String).filter((text) => text.trim()) : []

/** They are written anew with each save. */
function withIds(contacts: unknown): SupplierContact[] {
  if (!Array.isArray(contacts)) return []
  return (contacts as SupplierContact[]).map((one) => ({
    id: nextId('supplierContacts'),
    lastName: one.lastName ?? '',
    firstName: one.firstName ?? '',
    middleName: one.middleName ?? '',
    phone: one.phone ?? '',
    email: one.email ?? '',
    position: one.position ?? '',
  }))
}

/**
 * A name or an alias is enough. Each field listed here gets a value, so a field the request leaves
 * out is emptied, not kept. The id, the cafe and the removal flag aren't among them, so a request
 * can't change those through an update.
 */
function changes(body: Partial<Supplier>) {
  if (!body.name && !body.nameAlias) refuse(422, 'Укажите поставщика')
  return {
    nameAlias: body.nameAlias ?? '',
    addressFact: body.addressFact ?? '',
    phones: texts(body.phones),
    emails: texts(body.emails),
    inn: String(body.inn || ''),
    ogrn: String(body.ogrn || ''),
    kpp: String(body.kpp || ''),
    managment: body.managment ?? '',
    name: body.name ?? '',
    nameFull: body.nameFull ?? '',
    dateFounding: body.dateFounding ?? '',
    ogrnDate: Number(body.ogrnDate) || 0,
    addressLegal: body.addressLegal ?? '',
    status: body.status ?? '',
    contacts: withIds(body.contacts),
  }
}

/** The goods' suppliers of a cafe. */
export function suppliers(api: Router): void {
  const path = '/cafe/:cafeId/stock/suppliers'

  api.get(path, needs('suppliers'), (req, res) => {
    const cafe = cafeOf(req)
    const entities = db().legalEntities.filter((one) => cafe.legalEntityIds.includes(one.id))
    res.json({
      suppliers: suppliersOf(cafe.id)
        .filter((one) => !one.isRemoved)
        .map(answer),
      userCompany: entities.map(({ name, inn }) => ({ name, inn })),
    })
  })

  api.post(`${path}/search-inn`, needs('suppliers_update'), (req, res) => {
    res.json({ suggestions: findCompanies(String(req.body.query ?? '')) })
  })

  api.post(`${path}/create`, needs('suppliers_update'), (req, res) => {
    const cafeId = cafeOf(req).id
    // The result is dropped, but the push below asserts that the list of suppliers exists, so this
    // call has to stay ahead of it.
    suppliersOf(cafeId)
    const supplier: Supplier = {
      id: nextId('suppliers'),
      cafeId,
      userCompany: texts(req.body.userCompany),
      isRemoved: false,
      ...changes(req.body),
    }
    db().suppliers!.push(supplier)
    res.json(answer(supplier))
  })

  const supplierOf = (req: Parameters<typeof cafeOf>[0]) =>
    found(
      suppliersOf(cafeOf(req).id).find((one) => !one.isRemoved && isSame(one.id, req.body.id)),
      'Поставщик не найден',
    )

  api.post(`${path}/update`, needs('suppliers_update'), (req, res) => {
    // Both arguments are worked out before anything is assigned: an unknown id is refused first,
    // then a body without any name, and the stored card stays whole in either case.
    Object.assign(supplierOf(req), changes(req.body))
    res.json({})
  })

  api.post(`${path}/remove`, needs('suppliers_update'), (req, res) => {
    supplierOf(req).isRemoved = true
    res.json({})
  })
}
