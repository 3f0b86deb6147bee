/*
 * Runs the suppliers store against a fetch that ignores the address and returns whatever `answer`
 * holds at that moment, so each step sets its answer before it calls the store.
 */
import { expect, test, vi } from 'vitest'
import { makeSupplier, withCompany } from './records'
import { useSuppliersStore } from './store'

const answer = vi.fn<() => unknown>()
vi.stubGlobal('fetch', async () => new Response(JSON.stringify(answer())))

test('a company without address or head is found, and leaves the address that was typed', async () => {
  answer.mockReturnValue({
    suggestions: [{ value: 'ИП Фёдоров', data: { inn: '0070', ogrn: '1', address: null } }],
  })
  const [found] = await useSuppliersStore().getByInn(1, '007')
  // The null address of the hit must not wipe the typed one, while name and tax number come from
  // the register.
  const own = { nameAlias: 'Овощи', addressFact: 'Рынок', phones: ['70005553004'] }
  expect(withCompany(makeSupplier(own), found!)).toMatchObject({
    ...own,
    name: 'ИП Фёдоров',
    inn: '0070',
    managment: '',
  })
})

test('the list takes what the server has stored, and nothing that has no id', async () => {
  const store = useSuppliersStore()
  answer.mockReturnValue({ id: 7, name: 'ООО' })
  await store.createSupplier(1, makeSupplier())
  // Without an id in the answer the record gets the default 0, and the store doesn't list it.
  answer.mockReturnValue({})
  await store.createSupplier(1, makeSupplier())
  expect(store.suppliers.map(({ id, phones }) => [id, phones])).toEqual([[7, []]])
  // The card's record holds the id as its address gave it.
  await store.updateSupplier(1, makeSupplier({ id: '7' as never, name: 'ООО «Дом»' }))
  expect(store.suppliers.map(({ id, name }) => [id, name])).toEqual([[7, 'ООО «Дом»']])
})
