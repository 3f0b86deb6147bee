/*
 * Serves a cafe's loyalty programs: reading them together with the price list, saving, deleting
 * and choosing the default. Name and terms are read from the request before a program is looked up
 * or stored, so a refusal writes nothing. System programs can be neither changed nor deleted, and
 * the default must be handed to another program before it can go. Programs are changed in place in
 * the shared state, and deleting one also takes it from the clients who had it.
 */
import type { Request, Router } from 'express'
import { listOf, rowOf, textOf } from '../forms.ts'
import { amountOf, cafeOf, found, isSame, isYes, needs, refuse } from '../rules.ts'
import { db, nextId, type LoyaltyProgram } from '../state.ts'
import type { Values } from './floor/floor.ts'
import { programRecords, programsOf } from './floor/loyalty.ts'
import { priceList } from './floor/priceList.ts'

/**
 * Gives back the matching choice, so the result is a string from the list whatever type came in.
 * There is no fallback: a missing value is refused too.
 */
function oneOf(value: unknown, ...choices: string[]): string {
  return choices.find((choice) => choice === value) ?? refuse(422, 'Выберите тип программы')
}

/**
 * Picks the known fields one by one, so anything else in the body, `default` for instance, is not
 * stored. A missing amount passes, but one like 'много' is refused.
 */
function termsFrom(body: Values) {
  return {
    description: textOf(body.description),
    unlimited: isYes(body.unlimited),
    periodStart: textOf(body.periodStart),
    periodEnd: textOf(body.periodEnd),
    loyaltyType: oneOf(body.loyaltyType, 'discount', 'accumulative'),
    discountType: oneOf(body.discountType, 'fixed', 'condition'),
    discount: amountOf(body.discount),
    bonusPercent: amountOf(body.bonusPercent),
    bonusMaxPayPercent: amountOf(body.bonusMaxPayPercent),
    bonusRegister: amountOf(body.bonusRegister),
    discountConditions: listOf(body.discountConditions)
      .map(rowOf)
      .map((step) => ({
        purschaseAt: amountOf(step.purschaseAt),
        percent: amountOf(step.percent),
        bonusMaxPayPercent: amountOf(step.bonusMaxPayPercent),
        _id: step._id,
        _new: isYes(step._new),
        _isValid: isYes(step._isValid),
        _undeletable: isYes(step._undeletable),
      })),
    excludeMenuFolders: listOf(body.excludeMenuFolders),
    excludeMenuPositions: listOf(body.excludeMenuPositions),
  }
}

/** What a cafe's clients get for what they buy. */
export function loyalty(api: Router): void {
  const path = '/cafe/:cafeId/loyalty'

  // Searches the programs of the cafe in the address alone, so an id that belongs to another cafe
  // counts as not found.
  const programIn = (req: Request): LoyaltyProgram =>
    found(
      programsOf(cafeOf(req).id).find((one) => isSame(one.id, req.body.id)),
      'Программа лояльности не найдена',
    )

  api.get(path, needs('marketing_loyalty'), (req, res) => {
    const { id } = cafeOf(req)
    res.json({ loyaltyPrograms: programRecords(id), ...priceList(id) })
  })

  api.post(`${path}/add`, needs('marketing_loyalty_update'), (req, res) => {
    const cafeId = cafeOf(req).id
    const name = textOf(req.body.title) || refuse(422, 'Укажите название')
    const values = termsFrom(req.body)
    // An id of 0, none at all or one that is no number means a new program. Any other id must
    // exist: 99 is answered with 404 instead of being created.
    if (Number(req.body.id)) {
      const program = programIn(req)
      if (program.isSystem) refuse(422, 'Системную программу нельзя изменить')
      // Replaces the terms as a whole, so a field left out does not keep its old value. The
      // default mark is not touched.
      Object.assign(program, { name, values })
    } else {
      // The first program of a cafe becomes its default by itself; a sixth beside five others does
      // not.
      db().loyaltyPrograms.push({
        id: nextId('loyaltyPrograms'),
        cafeId,
        name,
        isDefault: !programsOf(cafeId).length,
        isSystem: false,
        isRemoved: false,
        values,
      })
    }
    res.json({})
  })

  api.post(`${path}/delete`, needs('marketing_loyalty_update'), (req, res) => {
    const program = programIn(req)
    if (program.isSystem) refuse(422, 'Системную программу нельзя удалить')
    if (program.isDefault) refuse(422, 'Программу по умолчанию нельзя удалить')
    // The record stays in the state and is merely marked. Clients hold its id, so the loop below
    // has to clear it for them.
    program.isRemoved = true
    for (const client of db().clients) {
      if (client.loyaltyProgramId === program.id) client.loyaltyProgramId = null
    }
    res.json({})
  })

  api.post(`${path}/default`, needs('marketing_loyalty_select_default'), (req, res) => {
    const chosen = programIn(req)
    // One pass sets the mark on the chosen program and clears it on the rest. The choice was found
    // beforehand, so an unknown id leaves the old default standing. Comparing with `===` needs
    // `programsOf` to hand out the stored objects, not copies.
    for (const one of programsOf(cafeOf(req).id)) one.isDefault = one === chosen
    res.json({})
  })
}
