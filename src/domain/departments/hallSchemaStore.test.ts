/*
 * Runs the store of hall plans against a stubbed fetch that returns whatever the mock was last
 * told to and records the bodies it gets. A case therefore sets the answer before the call that
 * needs it.
 */
import { expect, test, vi } from 'vitest'
import { useHallSchemaStore } from './hallSchemaStore'

const answer = vi.fn<() => unknown>()
const sent: unknown[] = []
// The mock is called at the time of the request, so a later mockReturnValue changes the next
// answer.
vi.stubGlobal('fetch', async (_: string, { body }: RequestInit) => {
  sent.push(body)
  return Response.json(answer())
})

const schema = { version: 1 }

test('one plan that is loaded or removed leaves the others known', async () => {
  const store = useHallSchemaStore()
  answer.mockReturnValue([
    { departmentId: 1, schema },
    { departmentId: 2, schema: null },
    { departmentId: 3, schema },
  ])
  // The caller gets a null for department 2, although the store keeps no entry for it.
  expect(await store.loadingSchemes(1)).toEqual([schema, null, schema])
  answer.mockReturnValue({ departmentId: 3, schema: null })
  await store.deleteSchema(1, 3)
  // Anything in the body would be saved as a plan.
  expect(sent.at(-1)).toBeUndefined()
  // Department 2 came without a plan, 3 has lost its own and 4 was never heard of; all three read
  // as null.
  expect([1, 2, 3, 4].map(store.getSchemaByDepartmentId)).toEqual([schema, null, null, null])
  expect(store.schemes.map(({ departmentId }) => departmentId)).toEqual([1])
})

test("a place shows its employee, also one who isn't in the cafe any more", async () => {
  const store = useHallSchemaStore()
  const gone = { id: 8, firstName: 'Анна', lastName: 'Савина', avatar: '' }
  const place = { tileTypeId: 'employee', tileNumber: 1, seatsAmount: 0, value: '' }
  answer.mockReturnValue({
    employees: [{ id: 7, first_name: 'Илья', last_name: 'Белов', avatar: '/a.png' }],
    tiles: [
      { ...place, id: 1, userId: 7, employee: gone },
      { ...place, id: 2, userId: 8, employee: gone },
      { ...place, id: 3, userId: 9 },
      { ...place, id: 4, userId: null, employee: gone },
    ],
  })
  await store.loadingTilesByDepartmentId(1, 1)
  // 7 is in the cafe's list, which wins over the tile's own record; 8 is known to the tile alone;
  // 9 is known to neither. The last tile has no userId, so its employee is ignored.
  expect(store.editorTilesList?.map(({ employee }) => employee?.firstName)).toEqual([
    'Илья',
    'Анна',
    undefined,
    undefined,
  ])
})
