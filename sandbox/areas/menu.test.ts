// @vitest-environment node
import { afterAll, beforeAll, expect, test } from 'vitest'
import { startSandbox } from '../testing.ts'

let sandbox: Awaited<ReturnType<typeof startSandbox>>
let owner: Awaited<ReturnType<typeof sandbox.signIn>>
// Nothing is built anew between these tests: they share one server, and what one of them deletes
// stays deleted for those after it.
beforeAll(async () => {
  sandbox = await startSandbox()
  owner = await sandbox.signIn('owner')
})
afterAll(() => sandbox.close())

const path = '/api/cafe/1/price'

/**
 * Forms carry text, so numbers, nulls and lists have to be written as strings, lists with an index
 * in the key.
 */
function form(values: Record<string, string>): FormData {
  const data = new FormData()
  for (const [key, value] of Object.entries(values)) data.append(key, value)
  return data
}

test('a position is stored as it was sent, and the till has it at once', async () => {
  // Holds the awkward values on purpose: 'null' as text, a department '0' that must drop out of
  // the list, and a barcode whose leading zero must survive.
  const sent = form({
    id: '0',
    parentFolderId: '4',
    positionName: 'Флэт уайт',
    price: '250.5',
    priceTypeId: '1',
    legalEntityId: '1',
    photo: 'null',
    'departmentId[0]': '3',
    'departmentId[1]': '0',
    'barcode[0][value]': '0123',
    'stockWriteOff[0][stockId]': '204',
    'stockWriteOff[0][amount]': '18',
    'stockWriteOff[0][departmentId]': 'null',
  })
  const { status, body } = await owner.post(`${path}/position/add`, sent)
  expect(status).toBe(200)
  // The answer to a change has the list under `menuData`, while the plain GET further down has it
  // at the top. The new id is not known, so the name serves to find the position.
  const stored = body.menuData.menuPosition.find(
    (one: { positionName: string }) => one.positionName === 'Флэт уайт',
  )
  // `costPrice` and the name of the stock were not sent; the server adds them. 18 units cost 28.8
  // here, which makes 1.6 for one.
  expect(stored).toMatchObject({
    price: 250.5,
    costPrice: 28.8,
    photo: null,
    departmentId: [3],
    barcode: [{ value: '0123' }],
    stockWriteOff: [{ stockId: 204, amount: 18, departmentId: null, name: 'Кофе в зёрнах' }],
  })
  // The whole answer is searched as text, so the test does not depend on where the till keeps its
  // positions.
  const terminal = await owner.get('/api/cafe/1/terminal')
  expect(JSON.stringify(terminal.body)).toContain('Флэт уайт')

  // Deleting by the stored id also clears away what this test added, as the data is shared.
  expect((await owner.post(`${path}/position/delete`, { id: stored.id })).status).toBe(200)
  const list = await owner.get(path)
  expect(JSON.stringify(list.body)).not.toContain('Флэт уайт')
})

test.each([
  ['folder/update', { folderId: '2', parentFolderId: '3', folderName: 'а', legalEntityId: '1' }],
  ['folder/add', { parentFolderId: '1', folderName: ' ', legalEntityId: '1' }],
  ['position/add', { parentFolderId: '1', positionName: 'а', legalEntityId: '1' }],
  ['position/add', { parentFolderId: '4', positionName: 'а', legalEntityId: '' }],
])('%s refuses %o', async (end, values) => {
  expect((await owner.post(`${path}/${end}`, form(values))).status).toBe(422)
})

test('what guests have ordered with a booking stays until they have come', async () => {
  // The message is compared as well, because a 409 alone would not tell a booking from another
  // reason to refuse.
  const { status, body } = await owner.post(`${path}/position/delete`, { id: 130 })
  expect([status, body.error.message]).toEqual([409, expect.stringContaining('заказано с бронью')])
})

test('a folder goes with all that lies in it, unless a guest still has to pay for some', async () => {
  // The refusal for folder 2 and the success for folder 12 show that the check looks at what lies
  // in the folder.
  expect((await owner.post(`${path}/folder/delete`, { id: 2 })).status).toBe(409)
  expect((await owner.post(`${path}/folder/delete`, { id: 12 })).status).toBe(200)
  const { body } = await owner.get(path)
  // Looks at the parents of the positions, not at the folders: a position left behind in folder 12
  // would show up here. Finding 4 proves that the list is not simply empty.
  const parents = body.menuPosition.map((one: { parentFolderId: number }) => one.parentFolderId)
  expect(parents).toContain(4)
  expect(parents).not.toContain(12)
})
