/*
 * Lets a cafe list, add, change and delete its bracelets, each known within the cafe by its uid.
 * The routes that change something find the bracelet through braceletWith, then alter the shared
 * state. A refusal ends the request before anything is altered.
 */
import type { Request, Router } from 'express'
import { textOf } from '../forms.ts'
import { cafeOf, found, isSame, needs, refuse } from '../rules.ts'
import { db, nextId } from '../state.ts'
import { floorOf } from './floor/floor.ts'
import { braceletRecords } from './floor/picture.ts'

/** The bracelets that a cafe hands to its guests. Every answer is the whole list. */
export function bracelets(api: Router): void {
  const path = '/cafe/:cafeId/nfc'

  const braceletWith = (req: Request) => {
    const cafe = cafeOf(req)
    return db().bracelets.find((one) => one.cafeId === cafe.id && isSame(one.uid, req.body.nfcUid))
  }
  // Leaves out the uid, so an update can't turn one bracelet into another. An outside id that is
  // empty, zero or not a number becomes null.
  const changes = ({ body }: Request) => ({
    name: textOf(body.name),
    number: textOf(body.number),
    percoCardId: Number(body.outsideId) || null,
  })

  api.get(path, needs('marketing_nfc'), (req, res) => {
    res.json(braceletRecords(cafeOf(req).id))
  })

  api.post(`${path}/add`, needs('marketing_nfc_update'), (req, res) => {
    const cafeId = cafeOf(req).id
    // refuse never returns, so past this line uid is not empty.
    const uid = textOf(req.body.nfcUid) || refuse(422, 'Приложите браслет к считывателю')
    if (braceletWith(req)) refuse(422, 'Такой браслет уже есть')
    db().bracelets.push({ id: nextId('bracelets'), cafeId, uid, ...changes(req) })
    res.json(braceletRecords(cafeId))
  })

  api.post(`${path}/update`, needs('marketing_nfc_update'), (req, res) => {
    Object.assign(found(braceletWith(req), 'Браслет не найден'), changes(req))
    res.json(braceletRecords(cafeOf(req).id))
  })

  api.post(`${path}/delete`, needs('marketing_nfc_update'), (req, res) => {
    const cafeId = cafeOf(req).id
    const bracelet = found(braceletWith(req), 'Браслет не найден')
    // Deletion is refused while a guest on the floor holds the bracelet.
    if (floorOf(cafeId).guests.some(({ nfcUid }) => nfcUid === bracelet.uid)) {
      refuse(409, 'Браслет сейчас у гостя')
    }
    db().bracelets = db().bracelets.filter((one) => one !== bracelet)
    res.json(braceletRecords(cafeId))
  })
}
