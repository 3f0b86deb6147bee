import { randomInt } from 'node:crypto'
import type { Request, Response, Router } from 'express'
import { textOf } from '../forms.ts'
import { caller, refuse } from '../rules.ts'
import { db, now, type Id, type Person } from '../state.ts'

const hour = 3_600_000
/** Between two letters with a code to one number. */
const pause = 120_000
const mostWrongCodes = 5

interface SentCode {
  code: string
  at: number
}

/** Somebody's way to another number: a code of the present one, then one of the new. */
interface PhoneChange {
  phone: string
  /** By the number that each was sent to. */
  codes: Record<string, SentCode>
  isPresentConfirmed: boolean
}

declare module '../state.ts' {
  interface State {
    phoneChanges?: Map<Id, PhoneChange>
    /** When people have typed a wrong code. */
    wrongCodes?: Map<Id, number[]>
  }
}

const changes = () => (db().phoneChanges ??= new Map<Id, PhoneChange>())

function recentWrongCodes({ id }: Person): number[] {
  const all = (db().wrongCodes ??= new Map<Id, number[]>())
  const recent = (all.get(id) ?? []).filter((at) => at > now() - hour)
  all.set(id, recent)
  return recent
}

function checkLock(person: Person): void {
  if (recentWrongCodes(person).length <= mostWrongCodes) return
  refuse(429, 'Слишком много неверных кодов. Попробуйте через час')
}

/** Nothing is really sent, and no code goes to the console: they stand in the list of letters. */
function sendCode(person: Person, change: PhoneChange, phone: string): void {
  const code = change.codes[phone]?.code ?? String(randomInt(100_000, 1_000_000))
  change.codes[phone] = { code, at: now() }
  const letter = { email: phone, kind: 'phone', code, link: '', userId: person.id } as const
  db().letters.push({ ...letter, sentAt: now(), isUsed: false })
}

/** Leads people to another phone number, by a code for each of the two. */
export function phoneChange(api: Router): void {
  const path = '/profile/phone'

  /** Another window may have begun a change to a third number since. */
  function underWay(req: Request, res: Response): { person: Person; change: PhoneChange } {
    const person = caller(res)
    checkLock(person)
    const change = changes().get(person.id)
    const { phone = change?.phone } = req.body as { phone?: string }
    if (!change || change.phone !== phone) return refuse(409, 'Начните смену телефона заново')
    return { person, change }
  }

  function checkCode(person: Person, { codes }: PhoneChange, phone: string, typed: unknown) {
    const code = textOf(typed)
    if (code && codes[phone]?.code === code) return
    recentWrongCodes(person).push(now())
    checkLock(person)
    refuse(422, 'Неверный код')
  }

  api.post(`${path}/start`, (req, res) => {
    const person = caller(res)
    checkLock(person)
    const phone = textOf(req.body.phone).replace(/\D/g, '')
    if (phone.length < 11) refuse(422, 'Укажите телефон полностью')
    if (phone === person.phone) refuse(422, 'Это ваш нынешний номер')
    // Whoever goes back a step still holds the code that has just come.
    const sent = changes().get(person.id)?.codes[person.phone]
    const isFresh = sent && now() - sent.at < pause
    const codes = isFresh ? { [person.phone]: sent } : {}
    const change = { phone, codes, isPresentConfirmed: false }
    changes().set(person.id, change)
    if (!isFresh) sendCode(person, change, person.phone)
    res.json({})
  })

  api.post(`${path}/confirm`, (req, res) => {
    const { person, change } = underWay(req, res)
    checkCode(person, change, person.phone, req.body.code)
    // An answer may have been lost: the code is good for another press, and the letter has gone out.
    if (!change.isPresentConfirmed) sendCode(person, change, change.phone)
    change.isPresentConfirmed = true
    res.json({})
  })

  api.post(`${path}/change`, (req, res) => {
    const { person, change } = underWay(req, res)
    if (!change.isPresentConfirmed) refuse(409, 'Сначала подтвердите нынешний номер')
    checkCode(person, change, change.phone, req.body.code)
    person.phone = change.phone
    changes().delete(person.id)
    res.json({})
  })

  api.post(`${path}/resend`, (req, res) => {
    const { person, change } = underWay(req, res)
    const phone = change.isPresentConfirmed ? change.phone : person.phone
    const isTooSoon = now() - (change.codes[phone]?.at ?? 0) < pause
    if (isTooSoon) refuse(409, 'Код уже отправлен. Новый можно запросить через две минуты')
    sendCode(person, change, phone)
    res.json({})
  })
}
