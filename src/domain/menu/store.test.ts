/*
 * Runs the menu store against a stubbed `fetch` to check which list it ends up with after reads,
 * saves and lost answers. The later tests need no server: they check which stock a write-off
 * offers, how goods are added to it, and how its lines survive a merge. Records are built with the
 * make functions throughout, so defaults and keys are those of the running program.
 */
import { expect, test, vi } from 'vitest'
import { mergeChanges } from '@/core/mergeChanges'
import { makeMenuPosition, makeStockWriteOffLine } from './priceList'
import { useMenuStore } from './store'
import { stockOnOffer, withGoods } from './writeOff'
import { makeStockFolder, makeStockPosition } from '@/domain/stock/records'

test('a list that was asked for before a save is dropped when it comes after it', async () => {
  // Every request leaves its resolver here, so the test itself decides which answer comes first.
  const answers: ((body: object) => void)[] = []
  const listOf = (name: string) => ({ menuPosition: [{ id: 1, positionName: name }] })
  vi.stubGlobal(
    'fetch',
    () =>
      new Promise((resolve) => answers.push((body) => resolve(new Response(JSON.stringify(body))))),
  )
  const store = useMenuStore()
  // The order matters: the read becomes answers[0] and the save answers[1].
  const read = store.get(1)
  const save = store.savePosition(1, makeMenuPosition({ id: 1, positionName: 'Чай' }))
  // Both requests must be out before either is answered, or there would be no resolver to call.
  await vi.waitUntil(() => answers.length === 2)
  answers[1]!({ menuData: listOf('new') })
  await save
  // The older request is answered last and must not overwrite the list that came with the save.
  answers[0]!(listOf('old'))
  await read
  expect(store.menuPosition.map(({ name }) => name)).toEqual(['new'])
})

test('a list that was just read isn’t read again for a price', async () => {
  // The parent of folder 4 is 9, which the list doesn't contain, so the store is expected to move
  // the folder to the root, 1.
  const list = {
    menuFolder: [{ id: 4, parentFolderId: 9 }],
    menuPosition: [{ id: 1, parentFolderId: 4, priceTypeId: 1 as const, price: 150 }],
  }
  const paths: string[] = []
  // Notes the method and the last part of the path, and answers each write with the unchanged
  // list, in which the price stays 150.
  vi.stubGlobal('fetch', async (url: string, { method }: RequestInit) => {
    paths.push(`${method} ${url.split('/').at(-1)}`)
    return Response.json(method === 'GET' ? list : { menuData: list })
  })
  const store = useMenuStore()
  await store.get(1)
  // Nothing leads to its folder, which would vanish with all that it holds.
  expect(store.menuFolder[0]).toMatchObject({ parentId: 1, parentFolderId: 1 })
  const [before] = store.menuPosition
  // The third argument is the position as it was before the edit. As the server's list still says
  // 150, reading 190 afterwards shows that the store kept the saved record and took no list.
  await store.savePosition(1, { ...before!, price: 190 }, before)
  expect(store.menuPosition[0]!.price).toBe(190)
  expect(paths).toEqual(['GET price', 'POST update'])
  // What a new write-off costs is known to the server alone.
  const stockWriteOff = [makeStockWriteOffLine({ stockId: 5, amount: 9 })]
  // Now the write-off differs from `before` too, so the server's list is taken and the price goes
  // back to its 150.
  await store.savePosition(1, { ...before!, price: 190, stockWriteOff }, before)
  expect(store.menuPosition[0]!.price).toBe(150)
})

test('a position whose answer was lost is known again by all that was sent of it', async () => {
  // It has no id, as a new position does; it can be found again only by its content.
  const sent = makeMenuPosition({
    parentFolderId: 4,
    positionName: 'Флэт уайт',
    description: 'Кофе\nи молоко',
    price: 250,
    priceTypeId: 1,
    stockWriteOff: [{ stockId: 5, amount: 18 }] as never,
  })
  /** As the server writes it: worked-out costs, figures as text, lines as a form ends them. */
  const stored = {
    ...{ id: 7, parentFolderId: 4, positionName: 'Флэт уайт', priceTypeId: 1, price: '250.00' },
    ...{ description: 'Кофе\r\nи молоко', costPrice: 28.8, photo: '', legalEntityId: null },
    ...{ departmentAmount: [{ departmentId: 3, amount: 2 }], amount: 2 },
    stockWriteOff: [{ stockId: 5, amount: '18', departmentId: null, name: 'Кофе', unit: 'г' }],
  }
  // A colleague's of that name has another price.
  const colleagues = { ...stored, id: 6, price: '240.00' }
  // Counts the writes alone; reads return before it is raised.
  let sends = 0
  vi.stubGlobal('fetch', async (_url: string, { method }: RequestInit) => {
    if (method === 'GET') return Response.json({ menuPosition: [colleagues, stored] })
    sends++
    // Fails as a broken connection does: the caller can't tell whether the position was stored.
    throw new TypeError('Failed to fetch')
  })
  const store = useMenuStore()
  await store.savePosition(1, sent)
  // The save must not reject, and the list read back is shown with both rows. Row 7 matches, as
  // '250.00' equals the 250 that was sent; row 6 with '240.00' doesn't.
  expect(store.menuPosition.map(({ id }) => id)).toEqual([6, 7])
  // Finding the row must end the matter: a second send would store the position twice.
  expect(sends).toBe(1)
})

test('the write-off offers goods of its own entity, and the folders that lead to them', () => {
  // Folder 3 lies in folder 2 and holds all the goods; folder 4 is empty.
  const folders = [
    makeStockFolder({ id: 2, productionArea: [4] }),
    makeStockFolder({ id: 3, stockFolderId: 2, productionArea: [4] }),
    makeStockFolder({ id: 4, productionArea: [4] }),
  ]
  const departmentAmount = [{ departmentId: 3, amount: 0 }]
  const goods = { stockName: 'Чай', stockFolderId: 3, legalEntityId: 1, departmentAmount }
  const positions = [
    makeStockPosition({ ...goods, id: 1 }),
    makeStockPosition({ ...goods, id: 2, legalEntityId: 2 }),
    makeStockPosition({ ...goods, id: 3, departmentAmount: [] }),
  ]
  const idsIn = ({ folders, positions }: ReturnType<typeof stockOnOffer>) =>
    [folders, positions].map((list) => list.map(({ id }) => id))
  // Without departments only the entity counts: goods 2 belong to another one and drop out, and
  // the empty folder 4 stays.
  expect(idsIn(stockOnOffer(folders, positions, 1))).toEqual([
    [2, 3, 4],
    [1, 3],
  ])
  // With department 3 named, goods 3 drop out because they have no amount there. Folder 2 stays
  // since it leads to folder 3, although neither lists 3 as a production area.
  expect(idsIn(stockOnOffer(folders, positions, 1, [3]))).toEqual([[2, 3], [1]])
  // An empty list of departments offers nothing, unlike leaving the argument out.
  expect(idsIn(stockOnOffer(folders, positions, 1, []))).toEqual([[], []])
})

test('goods are written off once; only what both sides weigh brings its amount along', () => {
  const tea = makeStockPosition({ id: 5, stockName: 'Чай', unit: 'г', unitId: 2 })
  const piece = makeMenuPosition({ unitId: 1, unitAmount: 12 })
  // The position counts in unit 1 and the tea in unit 2, so 12 can't be carried over and the
  // amount is left for the user to type.
  expect(withGoods(piece, tea)).toMatchObject([{ stockId: 5, name: 'Чай', amount: null }])
  const weighed = makeMenuPosition({ ...piece, unitId: 2 })
  // Both sides now have unit 2, so `unitAmount` 12 becomes the amount.
  const stockWriteOff = withGoods(weighed, tea)
  expect(stockWriteOff).toMatchObject([{ stockId: 5, amount: 12 }])
  expect(withGoods({ ...weighed, stockWriteOff }, tea)).toHaveLength(1)
})

test('a changed write-off line takes the place of the one that was read anew', () => {
  const line = { stockId: 5, amount: 9, departmentId: 3 }
  // Each call builds new lines, yet their `_id` comes from `stockId`, so the lines for 5 and 6 can
  // be matched between readings.
  const read = () => makeMenuPosition({ stockWriteOff: [line, { ...line, stockId: 6 }] as never })
  const loaded = read()
  const edited = structuredClone(loaded)
  edited.stockWriteOff[0]!.amount = 12
  const { stockWriteOff } = mergeChanges(loaded, edited, read())
  // My 12 replaces the 9 in its own place. Lines with random keys would look like others at each
  // reading and could end up twice in the list.
  expect(stockWriteOff.map(({ stockId, amount }) => [stockId, amount])).toEqual([
    [5, 12],
    [6, 9],
  ])
})
