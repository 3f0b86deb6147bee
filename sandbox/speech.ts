import type { NextFunction, Request, Response } from 'express'
import { fullName, shortName } from './people.ts'
import { db } from './state.ts'

// Another server may say the same in other words: figures and flags as its database writes them,
// null where there is nothing, people by their whole names, refusals without JSON. POST
// /sandbox/speech makes this one do so until the next reset.

/** Ids, and instants in milliseconds, are the same in every speech; the kind of a price is a figure. */
const isFixed = (name: string) =>
  /(^|_)id$|Id$|[dD]ate$/.test(name) && !/^price_?type_?id$/i.test(name)

/** What a database keeps with decimals; places, guests and receipts are counted whole. */
const hasDecimals = (name: string) =>
  /(amount|sum|price|balance|quantity|discount|bonus|percent|cash|check|menu)$/i.test(name) &&
  !/^(seats|customer|client|transaction)/.test(name)

/** The short form is what is asked for there, or somebody has typed it himself. */
const isShort = (name: string) => /^(initials|cashierName)$/.test(name)

function numberText(name: string, value: number): string {
  const text = String(value)
  return hasDecimals(name) && !/\.\d\d/.test(text) ? value.toFixed(2) : text
}

function reworded(name: string, value: unknown, names: ReadonlyMap<string, string>): unknown {
  // Drawings come back as they were sent, companies from a register of their own.
  if (name === 'schema' || name === 'suggestions') return value
  if (value === '' || value === null) return null
  if (Array.isArray(value)) {
    // What stands in a list by itself is an id or a text.
    const entry = (one: unknown) => (typeof one === 'object' ? reworded('', one, names) : one)
    return value.length ? value.map(entry) : null
  }
  switch (typeof value) {
    case 'boolean':
      return value ? '1' : '0'
    case 'number':
      return isFixed(name) ? value : numberText(name, value)
    case 'string':
      return isShort(name) ? value : (names.get(value) ?? value)
  }
  const members = Object.entries(value as object)
  return Object.fromEntries(members.map(([key, one]) => [key, reworded(key, one, names)]))
}

/** The data of an answer in the speech of the moment. */
export function spoken(data: unknown): unknown {
  if (!db().speaksFreely) return data
  const names = new Map(db().people.map((person) => [shortName(person), fullName(person)]))
  // As it goes out: what is undefined isn't there.
  return reworded('', JSON.parse(JSON.stringify(data)), names)
}

/** The body of a refusal, and its type. */
export function refusalIn(message: string): { type: string; body: string } {
  return db().speaksFreely
    ? { type: 'text/plain; charset=utf-8', body: message }
    : { type: 'application/json; charset=utf-8', body: JSON.stringify({ error: { message } }) }
}

/** Rewords all that goes out as JSON; of the venue's machines the refusals alone. */
export function speech(words = spoken) {
  return (req: Request, res: Response, next: NextFunction): void => {
    const json = res.json.bind(res)
    const isProfile = req.originalUrl.split('?')[0] === '/api/profile'
    res.json = (data: { error: { message: string } }) => {
      if (!db().speaksFreely) return json(data)
      if (res.statusCode >= 400) {
        const { type, body } = refusalIn(data.error.message)
        return res.type(type).send(body)
      }
      // A person has one number: here it is called `id`.
      return json(words(isProfile ? { ...data, userId: undefined } : data))
    }
    next()
  }
}
