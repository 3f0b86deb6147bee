import type { NextFunction, Request, RequestHandler, Response } from 'express'
import { db, now, type Cafe, type Id, type Job, type Person, type SignIn } from './state.ts'

/** A refusal: the client shows the message word for word, so it is a Russian sentence. */
export class Refusal extends Error {
  readonly status: number

  constructor(status: number, message: string) {
    super(message)
    this.status = status
  }
}

export function refuse(status: number, message: string): never {
  throw new Refusal(status, message)
}

/** The record, or a 404. */
export function found<T>(record: T | undefined | null, message = 'Запись не найдена'): T {
  return record ?? refuse(404, message)
}

/** Ids may come as text: 5 and "5" are the same. */
export function isSame(a: unknown, b: unknown): boolean {
  return a !== null && a !== undefined && a !== '' && String(a) === String(b)
}

/** Flags come as true, 1, "1" or "true". */
export function isYes(value: unknown): boolean {
  return value === true || value === 1 || value === '1' || value === 'true'
}

/** Money and quantities may come as text; what is no number is refused. */
export function amountOf(value: unknown, message = 'Неверная сумма'): number {
  const number = typeof value === 'string' ? Number(value.replace(',', '.')) : Number(value ?? 0)
  return Number.isFinite(number) ? number : refuse(422, message)
}

/** Rounds as the client does: a kopeck's difference would part the receipt from its payment. */
export function money(value: number): number {
  return Number(value.toFixed(2))
}

/** "YYYY-MM-DD HH:mm:ss" in UTC. */
export function timeText(time: number | null): string | null {
  return time === null ? null : new Date(time).toISOString().slice(0, 19).replace('T', ' ')
}

/** Reads a UTC text with or without seconds; what can't be read is refused. */
export function readTime(text: unknown, message = 'Неверная дата'): number {
  const match = /^(\d{4}-\d\d-\d\d)[ T](\d\d:\d\d)(:\d\d)?/.exec(String(text ?? ''))
  const time = match ? Date.parse(`${match[1]}T${match[2]}${match[3] ?? ':00'}Z`) : NaN
  return Number.isNaN(time) ? refuse(422, message) : time
}

interface Locals {
  person?: Person
  signIn?: SignIn
}

function locals(res: Response): Locals {
  return res.locals as Locals
}

/** Every path but the open ones needs a living access token. */
export function signedIn(req: Request, res: Response, next: NextFunction): void {
  const token = /^Bearer (.+)$/.exec(req.headers.authorization ?? '')?.[1]
  const signIn = db().signIns.find(
    (one) =>
      !one.hasEnded &&
      one.accessTokens.some((access) => access.token === token && access.expiresAt > now()),
  )
  const person = signIn && db().people.find((one) => one.id === signIn.userId && !one.isRemoved)
  if (!person) refuse(401, 'Войдите в систему')
  Object.assign(locals(res), { person, signIn })
  next()
}

/** Who asks. */
export function caller(res: Response): Person {
  return locals(res).person ?? refuse(401, 'Войдите в систему')
}

export function callerSignIn(res: Response): SignIn {
  return locals(res).signIn ?? refuse(401, 'Войдите в систему')
}

/** The cafe that the path names. */
export function cafeOf(req: Request): Cafe {
  return found(
    db().cafes.find((cafe) => isSame(cafe.id, req.params.cafeId)),
    'Заведение не найдено',
  )
}

export function jobIn(userId: Id, cafeId: Id): Job | undefined {
  return db().jobs.find((job) => job.userId === userId && job.cafeId === cafeId)
}

/** One of the slugs is enough; without slugs any role in the cafe is. */
export function may(userId: Id, cafeId: Id, ...slugs: string[]): boolean {
  const job = jobIn(userId, cafeId)
  if (!job) return false
  return !slugs.length || job.permissions.some((permission) => slugs.includes(permission.slug))
}

/** Guards a path below /api/cafe/:cafeId. Like many servers it says 401 to who lacks a right, too. */
export function needs(...slugs: string[]): RequestHandler {
  return (req, res, next) => {
    if (!may(caller(res).id, cafeOf(req).id, ...slugs)) refuse(401, 'Недостаточно прав')
    next()
  }
}
