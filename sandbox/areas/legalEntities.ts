/*
 * Keeps the legal entities of the signed-in owner: lists them with cafes, people and tax choices,
 * looks companies up, and creates, changes or deletes entities. The link between cafe and entity
 * is stored on the cafe, in `legalEntityIds`, so saving an entity takes two steps: first its own
 * fields, then the lists of the owner's cafes. Create and update share the same reading of the
 * form, which refuses before anything is written. Deleting is possible once nothing in use refers
 * to the entity.
 */
import type { Router } from 'express'
import { findCompanies, taxForms, taxRates } from '../data/lookups.ts'
import { idsOf, textOf } from '../forms.ts'
import { fullName, jobsOf, personWith, roleOf } from '../people.ts'
import { caller, found, isSame, refuse } from '../rules.ts'
import { db, nextId, type Cafe, type Id, type LegalEntity, type Person } from '../state.ts'
import { addressLine } from './cafes.ts'
import { stockPositions } from './floor/goods.ts'

function cafesOf(owner: Person): Cafe[] {
  return db().cafes.filter((cafe) => cafe.ownerId === owner.id)
}

/**
 * The entity itself holds no list of cafes; `legalEntityCafe` is gathered here from the cafes that
 * name it.
 */
function entityRecord(entity: LegalEntity) {
  const cafes = db().cafes.filter((cafe) => cafe.legalEntityIds.includes(entity.id))
  return {
    id: entity.id,
    name: entity.name,
    status: entity.status,
    inn: entity.inn,
    ogrn: entity.ogrn,
    nameFull: entity.nameFull,
    dateFounding: entity.dateFounding,
    addressLegal: entity.addressLegal,
    kpp: entity.kpp,
    taxFormId: entity.taxFormId,
    taxRateId: entity.taxRateId,
    legalEntityCafe: cafes.map(({ id }) => id),
    legalEntityUser: entity.userIds,
    generalFounderId: entity.generalFounderId,
    phone: entity.phone,
    founderFio: entity.founderFio,
  }
}

function personRecord(person: Person) {
  return {
    userId: person.id,
    fio: fullName(person),
    firstName: person.firstName,
    middleName: person.middleName,
    lastName: person.lastName,
    cafes: jobsOf(person.id).flatMap((job) => {
      // A job whose cafe is not found drops out of the list, while a job without a role stays,
      // with an empty role name.
      const cafe = db().cafes.find((one) => one.id === job.cafeId)
      if (!cafe) return []
      const place = { name: cafe.cafeName, address: addressLine(cafe) }
      return [{ cafe: place, role: { name: roleOf(job)?.name ?? '' } }]
    }),
  }
}

function answer(owner: Person) {
  const cafes = cafesOf(owner)
  const cafeIds = cafes.map(({ id }) => id)
  const colleagues = db().jobs.filter((job) => cafeIds.includes(job.cafeId))
  // The owner comes first and is there even without a job. The set lists somebody who works in two
  // of the cafes once.
  const userIds = new Set([owner.id, ...colleagues.map((job) => job.userId)])
  return {
    legalEntities: db()
      .legalEntities.filter((one) => one.ownerId === owner.id)
      .map(entityRecord),
    users: [...userIds].flatMap((id) => personWith(id) ?? []).map(personRecord),
    userCompany: cafes.map((cafe) => ({
      id: cafe.id,
      cafeName: cafe.cafeName,
      address: addressLine(cafe),
      ltd: cafe.internalName,
      phoneCafe1: cafe.phoneCafe1,
    })),
    taxForm: taxForms,
    taxRate: taxRates.map(({ id, name }) => ({ id, name })),
  }
}

/**
 * Reads the form for both create and update. It returns neither `id` nor `ownerId`, so a form
 * cannot change them.
 */
function entityFrom(form: Record<string, unknown>, stored?: LegalEntity) {
  const inn = textOf(form.inn)
  // On update `stored` is left out of the search, or saving an entity with its own INN would be
  // refused. An empty INN may occur many times.
  const isHeld = inn !== '' && db().legalEntities.some((one) => one !== stored && one.inn === inn)
  if (isHeld) refuse(422, 'Юр. лицо с таким ИНН уже есть')
  // Text that is no number makes NaN, and `|| 0` turns that into 0, so these fields always hold a
  // number.
  return {
    name: textOf(form.name) || refuse(422, 'Укажите название юр. лица'),
    status: textOf(form.status),
    inn,
    ogrn: Number(form.ogrn) || 0,
    nameFull: textOf(form.nameFull),
    dateFounding: textOf(form.dateFounding),
    addressLegal: textOf(form.addressLegal),
    kpp: Number(form.kpp) || 0,
    taxFormId: Number(form.taxFormId) || 0,
    taxRateId: Number(form.taxRateId) || 0,
    generalFounderId: Number(form.generalFounderId) || 0,
    founderFio: textOf(form.founderFio),
    phone: textOf(form.phone),
    userIds: idsOf(form.legalEntityUser),
  }
}

/** A cafe trades under exactly the entities that name it. */
function putCafes(owner: Person, entityId: Id, cafeIds: Id[]): void {
  // Goes through the owner's cafes alone, so ids of other cafes in the form have no effect.
  for (const cafe of cafesOf(owner)) {
    const others = cafe.legalEntityIds.filter((id) => id !== entityId)
    const isIn = cafeIds.includes(cafe.id)
    // Writes only where the wish and the list differ. With entity 2, a cafe holding [1, 2] that is
    // no longer chosen gets [1], and a chosen one holding [1] gets [1, 2]. A cafe that already
    // fits keeps the order of its list.
    if (isIn !== cafe.legalEntityIds.includes(entityId)) {
      cafe.legalEntityIds = isIn ? [...others, entityId] : others
    }
  }
}

/**
 * Cafes and accounts hold an entity as soon as they name it; goods and menu folders do so just
 * until they are marked as removed.
 */
function isUsed({ id }: LegalEntity): boolean {
  const { cafes, accounts, menuFolders, menuPositions } = db()
  const goods = [...menuPositions, ...stockPositions()]
  return (
    cafes.some((cafe) => cafe.legalEntityIds.includes(id)) ||
    accounts.some((account) => account.legalEntityId === id) ||
    goods.some((position) => !position.isRemoved && position.legalEntityId === id) ||
    menuFolders.some((folder) => !folder.isRemoved && isSame(folder.values.legalEntityId, id))
  )
}

export function legalEntities(api: Router): void {
  // Looks among the owner's own entities, so somebody else's id gets the same answer as one that
  // does not exist.
  const ownEntity = (owner: Person, id: unknown) =>
    found(
      db().legalEntities.find((one) => one.ownerId === owner.id && isSame(one.id, id)),
      'Юр. лицо не найдено',
    )

  api.get('/legalentity', (_req, res) => {
    res.json(answer(caller(res)))
  })

  api.post('/legalentity/search-inn', (req, res) => {
    res.json({ suggestions: findCompanies(textOf(req.body.query)) })
  })

  api.post('/legalentity/create', (req, res) => {
    const owner = caller(res)
    const entity = { ...entityFrom(req.body), ownerId: owner.id, id: nextId('legalEntities') }
    db().legalEntities.push(entity)
    putCafes(owner, entity.id, idsOf(req.body.legalEntityCafe))
    res.json({})
  })

  api.post('/legalentity/update', (req, res) => {
    const owner = caller(res)
    const entity = ownEntity(owner, req.body.id)
    // The form is read completely before the assignment starts, so a refusal leaves the entity as
    // it was. Assigning in place also keeps the same object in the stored list.
    Object.assign(entity, entityFrom(req.body, entity))
    // The list sent is the whole truth: one of the owner's cafes that is not in it loses this
    // entity.
    putCafes(owner, entity.id, idsOf(req.body.legalEntityCafe))
    res.json({})
  })

  api.post('/legalentity/delete', (req, res) => {
    const entity = ownEntity(caller(res), req.body.id)
    // Has to come before the removal, as nothing here clears the references that cafes, accounts
    // or goods may still hold.
    if (isUsed(entity)) refuse(409, 'Юр. лицо ещё используется')
    db().legalEntities = db().legalEntities.filter((one) => one !== entity)
    res.json({})
  })
}
