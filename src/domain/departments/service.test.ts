/*
 * Checks what createDep makes of a request whose answer gets lost. The stubbed server stores a
 * department and then fails, so the outcome depends on whether the list read afterwards holds one
 * like the draft. The rows of the table vary what was stored and tell whether the creation should
 * count as done.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { draftOf, newTile } from './editing'
import { useDepartmentsStore } from './store'

/** The service: stores a department in its own way, and loses the answer. */
const server = { departments: [] as object[], stores: {}, posts: 0 }
vi.stubGlobal('fetch', async (_: string, { method }: RequestInit) => {
  // Employee 4 has to be listed here, because the store drops staff that the cafe's list doesn't
  // name before it sends a draft.
  const lists = { legalEntities: [], employees: [{ id: 4 }], tileTypes: [] }
  const departmentViews = [{ id: 'tile', name: 'Плитка' }]
  if (method === 'GET') {
    return Response.json({ ...lists, departmentViews, department: server.departments })
  }
  server.posts++
  server.departments.push({ id: 7, ...server.stores })
  throw new TypeError('Failed to fetch')
})

beforeEach(() => {
  vi.useFakeTimers()
  // The object itself is kept, since the stubbed fetch refers to it; its stores are set by the
  // test.
  Object.assign(server, { departments: [], posts: 0 })
})

const draft = draftOf({
  name: 'Терраса',
  photo: new File(['x'], 'icon.png'),
  departmentViews: ['tile'],
  employees: [{ userId: 4 }],
  tiles: [{ ...newTile(), value: 'Гамак' }],
  legalEntities: [{ legalEntityId: 0, name: '' }],
})
const stored = {
  name: 'Терраса',
  photo: '/upload/1.png',
  departmentViews: ['tile'],
  departmentViewDefault: 'tile',
  employees: [{ userId: 4 }],
  tiles: [{ id: 20, tileTypeId: 'table', value: 'Гамак', seatsAmount: 0, tileNumber: 0 }],
  allowReception: false,
}

test.each([
  ['as it was sent', {}, {}, true],
  ['without the tiles that a reception has none of', { tiles: [] }, { allowReception: true }, true],
  ['of the same name, with another table', { tiles: [{ id: 20, value: 'Шезлонг' }] }, {}, false],
  ['of the same name, with nobody in it', { employees: [] }, {}, false],
])('a new department that is there %s', async (_, difference, change, isDone) => {
  // The change goes into the draft as well, so a reception is compared with a reception, while the
  // difference is the server's alone.
  server.stores = { ...stored, ...difference, ...change }
  const store = useDepartmentsStore()
  await store.getDep(1)
  // Both outcomes become a boolean before the clock moves, so a rejection is already handled when
  // it comes.
  const done = store.createDep(1, { ...draft, ...change }).then(
    () => true,
    () => false,
  )
  await vi.advanceTimersByTimeAsync(5000)
  expect(await done).toBe(isDone)
  // Done or not, the department must not be posted a second time.
  expect(server.posts).toBe(1)
})
