import type { NextFunction, Request, Response } from 'express'
import { refuse } from './rules.ts'

/** A file that came with a form. */
export class Upload {
  readonly name: string
  readonly bytes: Uint8Array

  constructor(name: string, bytes: Uint8Array) {
    this.name = name
    this.bytes = bytes
  }

  /** What the list of requests shows of it. */
  toJSON() {
    return { file: this.name, size: this.bytes.length }
  }
}

type Field = string | Upload | Fields
interface Fields {
  [name: string]: Field
}

function isGroup(field: Field | undefined): field is Fields {
  return typeof field === 'object' && !(field instanceof Upload)
}

// Without a prototype no key of a form can reach anything but the form.
function emptyGroup(): Fields {
  return Object.create(null) as Fields
}

/** `tiles[0][id]` becomes tiles → 0 → id; such keys win over a plain key of the same name. */
function putField(fields: Fields, key: string, value: string | Upload): void {
  const names = key.replaceAll(']', '').split('[')
  const last = names.pop() ?? ''
  let group = fields
  for (const name of names) {
    const inner = group[name]
    group = isGroup(inner) ? inner : (group[name] = emptyGroup())
  }
  if (!isGroup(group[last])) group[last] = value
}

/** Puts a multipart form into `req.body`; its raw bytes have been read before. */
export async function readForm(req: Request, _res: Response, next: NextFunction): Promise<void> {
  if (req.is('multipart/form-data') && Buffer.isBuffer(req.body)) {
    const headers = { 'content-type': req.headers['content-type'] ?? '' }
    const form = await new Response(new Uint8Array(req.body), { headers })
      .formData()
      .catch(() => refuse(400, 'Не удалось прочитать форму'))
    const fields = emptyGroup()
    for (const [key, value] of form) {
      const field =
        typeof value === 'string'
          ? value
          : new Upload(value.name, new Uint8Array(await value.arrayBuffer()))
      putField(fields, key, field)
    }
    req.body = fields
  }
  next()
}

/** A list as it came: JSON lists as they are, a form's rows in their order, else none. */
export function listOf(value: unknown): unknown[] {
  return typeof value === 'object' && value !== null && !(value instanceof Upload)
    ? Object.values(value)
    : []
}

/** Members of a row, whatever came in its place. */
export function rowOf(value: unknown): Record<string, unknown> {
  return typeof value === 'object' && value !== null ? (value as Record<string, unknown>) : {}
}

export function textOf(value: unknown): string {
  return typeof value === 'string' || typeof value === 'number' ? String(value).trim() : ''
}

/** Ids of a list; 0 stands for a row without a choice. */
export function idsOf(value: unknown): number[] {
  const ids = listOf(value).map(Number)
  return [...new Set(ids.filter((id) => Number.isInteger(id) && id > 0))]
}
