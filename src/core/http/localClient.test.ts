/*
 * Runs `localClient` with `fetch` replaced by a canned answer, so each row passes through the real
 * `exchange` and only the body, status and content type vary.
 */
import { afterEach, expect, it, vi } from 'vitest'
import { localClient } from './localClient'

const machine = localClient('http://127.0.0.1', 50210)

function answers(body: BodyInit, status: number, type: string) {
  vi.stubGlobal(
    'fetch',
    async () => new Response(body, { status, headers: { 'Content-Type': type } }),
  )
}
afterEach(() => vi.unstubAllGlobals())

it.each(['text/plain', 'text/html; charset=utf-8', 'application/json'])(
  'takes a plain "OK" for a yes that holds nothing (%s)',
  async (type) => {
    answers('OK', 200, type)
    expect(await machine.post('/api/fiscal/precheck/1', {})).toBeUndefined()
  },
)

/**
 * The same words as in the rows around it, but not valid UTF-8: they come out right only if the
 * charset in the content type is heeded.
 */
const cyrillic = new Uint8Array([0xcd, 0xe5, 0xf2, 0x20, 0xe1, 0xf3, 0xec, 0xe0, 0xe3, 0xe8])

it.each([
  ['Нет бумаги', 'text/plain', 'Нет бумаги'],
  ['{"message":"Нет бумаги"}', 'application/json', 'Нет бумаги'],
  ['{"error":"Нет бумаги"}', 'application/json', 'Нет бумаги'],
  [cyrillic, 'text/plain; charset=windows-1251', 'Нет бумаги'],
  ['<h1>Internal Server Error</h1>', 'text/html', 'Произошла ошибка'],
])('tells what a machine in trouble says: %s', async (body, type, message) => {
  answers(body, 500, type)
  // A silent call rejects like any other and only skips the notice, so the failure's message can
  // be checked alone.
  const call = machine.post('/api/fiscal/precheck/1', {}, { silent: true })
  await expect(call).rejects.toMatchObject({ status: 500, message })
})
