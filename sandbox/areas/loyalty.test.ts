// @vitest-environment node
import { afterAll, beforeAll, beforeEach, expect, test } from 'vitest'
import { db } from '../state.ts'
import { openFloor, resetFloor } from './floor/testFloor.ts'

/* eslint-disable @typescript-eslint/no-explicit-any -- answers are plain data */

let sandbox: Awaited<ReturnType<typeof openFloor>>
beforeAll(async () => (sandbox = await openFloor()))
afterAll(() => sandbox.close())
// Each test starts from the same five programs, which the ids and titles below rely on.
beforeEach(resetFloor)

const programs = async (): Promise<any[]> => (await sandbox.get('loyalty')).body.loyaltyPrograms

test('a program is made, changed, chosen and removed', async () => {
  const { menuFolder } = (await sandbox.get('loyalty')).body
  // An id of 0 asks for a new program. `default: 1` is sent to show that it is ignored: the answer
  // below says 0.
  const terms = {
    id: 0,
    title: 'Ночная',
    default: 1,
    loyaltyType: 'accumulative',
    discountType: 'condition',
    discountConditions: [{ purschaseAt: 0, percent: 5, _id: 'a', _new: true }],
    excludeMenuFolders: [menuFolder[0]],
  }
  await sandbox.post('loyalty/add', terms)
  const made = (await programs()).at(-1)
  expect(made).toMatchObject({
    ...terms,
    id: expect.any(Number),
    default: 0,
    loyaltyTypeName: 'Накопительная',
    discountTypeName: 'C переходами',
  })
  // `made` carries its real id, so this changes the program instead of adding another.
  await sandbox.post('loyalty/add', { ...made, title: 'Дневная' })
  await sandbox.post('loyalty/default', { id: made.id })
  // Five programs were there and the new one stands last; choosing it has cleared the mark on the
  // others.
  expect((await programs()).map((one) => one.default)).toEqual([0, 0, 0, 0, 0, 1])
  // The chosen program cannot be deleted, so it is still in the list of titles below.
  expect((await sandbox.post('loyalty/delete', { id: made.id })).status).toBe(422)
  await sandbox.post('loyalty/delete', { id: 4 })
  expect((await programs()).map((one) => one.title)).toEqual([
    'Без скидки',
    'Скидка 10 %',
    'Скидка по сумме',
    'Бонусы по сумме',
    'Дневная',
  ])
  // Clients must not go on pointing to a program that is gone.
  expect(db().clients.some((client) => client.loyaltyProgramId === 4)).toBe(false)
})

test('a refusal changes nothing', async () => {
  const before = await programs()
  // The fourth entry, where given, is the user who sends the request instead of the usual one.
  const cases: [path: string, body: object, status: number, user?: number][] = [
    ['add', { ...before[0], title: 'Своя' }, 422],
    ['add', { ...before[1], title: ' ' }, 422],
    ['add', { ...before[1], discount: 'много' }, 422],
    ['add', { ...before[1], id: 99 }, 404],
    ['add', before[1], 401, 2],
    ['delete', { id: 1 }, 422],
    ['default', { id: 99 }, 404],
  ]
  for (const [path, body, status, user] of cases) {
    expect((await sandbox.post(`loyalty/${path}`, body, user)).status, path).toBe(status)
  }
  // Comparing the whole list also catches a change that was half made before the refusal.
  expect(await programs()).toEqual(before)
})
