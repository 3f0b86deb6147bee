// @vitest-environment node
import { afterAll, beforeAll, beforeEach, expect, test } from 'vitest'
import { buildDemonstration } from '../demonstration.ts'
import { startSandbox } from '../testing.ts'

let sandbox: Awaited<ReturnType<typeof startSandbox>>
beforeAll(async () => {
  sandbox = await startSandbox()
})
// Begun changes and wrong codes are kept in the state, so building it anew keeps them from
// reaching the next test.
beforeEach(() => buildDemonstration())
afterAll(() => sandbox.close())

const path = '/api/profile/phone'
const phone = '79161234567'

interface Letter {
  address: string
  kind: string
  code: string
}

/**
 * Gives the phone letters in the order they were sent; the tests pick them by position.
 */
async function codes(): Promise<Letter[]> {
  const { body } = await sandbox.nobody.get('/sandbox/letters')
  return (body as Letter[]).filter(({ kind }) => kind === 'phone')
}

test('a phone changes by the codes of both numbers, which no list of requests shows', async () => {
  const person = await sandbox.signIn('waiter')
  const send = async (step: string, body = {}) =>
    (await person.post(`${path}/${step}`, body)).status
  // Sent before any start, so it is refused as a step out of order and not as a wrong code.
  expect(await send('confirm', { code: '1' })).toBe(409)
  expect(await send('start', { phone: '7916' })).toBe(422)
  expect(await send('start', { phone })).toBe(200)
  expect(await send('resend')).toBe(409)
  // The pause between two letters to one number is two minutes, and exactly two are enough.
  await sandbox.nobody.post('/sandbox/clock', { minutes: 2 })
  expect(await send('resend')).toBe(200)
  const [first, again] = await codes()
  // A resend repeats the code, so whichever letter somebody opens will do.
  expect(again).toEqual(first)
  // The code itself is right, but the present number has not been confirmed yet.
  expect(await send('change', { code: first!.code })).toBe(409)
  // The second press of somebody who has missed the answer.
  expect(await send('confirm', { code: first!.code })).toBe(200)
  expect(await send('confirm', { code: first!.code })).toBe(200)
  // Two confirmations have sent a single letter to the new number: there is a third letter and no
  // fourth.
  const [, , last, none] = await codes()
  expect(none).toBeUndefined()
  expect(last!.address).toBe(phone)
  expect(await send('change', { code: last!.code })).toBe(200)
  expect((await person.get('/api/profile')).body.phone).toBe(phone)
  const shown = JSON.stringify((await sandbox.nobody.get('/sandbox/requests')).body)
  expect(shown).not.toContain(first!.code)
})

test('a window whose number another one has replaced changes nothing', async () => {
  const person = await sandbox.signIn('waiter')
  const other = '79160000000'
  await person.post(`${path}/start`, { phone })
  await person.post(`${path}/start`, { phone: other })
  // The second start finds the code of the present number still fresh and sends no other, so there
  // is one letter.
  const [{ code }] = (await codes()) as [Letter]
  // The code is right, but the request names the first number, which is no longer the one under
  // way.
  expect((await person.post(`${path}/confirm`, { phone, code })).status).toBe(409)
  expect((await person.post(`${path}/confirm`, { phone: other, code })).status).toBe(200)
  expect((await codes()).at(-1)!.address).toBe(other)
})

test('the sixth wrong code locks the change for an hour', async () => {
  const person = await sandbox.signIn('waiter')
  const start = async () => (await person.post(`${path}/start`, { phone })).status
  expect(await start()).toBe(200)
  const statuses: number[] = []
  for (let press = 0; press < 6; press++) {
    statuses.push((await person.post(`${path}/confirm`, { code: 'x' })).status)
  }
  // Five wrong codes within an hour are let by with 422; the sixth goes over the limit and gets
  // 429.
  expect(statuses).toEqual([422, 422, 422, 422, 422, 429])
  // The lock goes by person, so beginning anew does not lift it.
  expect(await start()).toBe(429)
  // Puts all six wrong codes more than an hour back, where they no longer count.
  await sandbox.nobody.post('/sandbox/clock', { minutes: 61 })
  // So long a time has ended the access token, but not the sign-in.
  const later = await sandbox.signIn('waiter')
  expect((await later.post(`${path}/start`, { phone })).status).toBe(200)
})
