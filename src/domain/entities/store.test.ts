import { expect, test, vi } from 'vitest'
import { companyOf } from './companies'
import { entityOfCompany, kppText, makeLegalEntity, withCompany } from './records'
import { useEntityStore } from './store'

test('a sole trader, who has no code and no address, is taken from the register', () => {
  const company = companyOf({
    value: 'ИП Фёдоров',
    data: {
      inn: '007000010401',
      ogrn: '100007',
      ogrn_date: Date.UTC(2019, 1, 28, 21),
      address: null,
    },
  })
  expect(entityOfCompany(company, 5)).toEqual(
    makeLegalEntity({
      name: 'ИП Фёдоров',
      status: 'Действующее',
      inn: '007000010401',
      ogrn: 100007,
      dateFounding: '2019-03-01',
      taxFormId: 1,
      taxRateId: 1,
      legalEntityUser: [5],
    }),
  )
  const own = { id: 2, status: 'Закрыто', taxFormId: 3, legalEntityCafe: [1], generalFounderId: 8 }
  expect(withCompany(makeLegalEntity({ ...own, kpp: 1 }), company)).toMatchObject({
    ...own,
    kpp: 0,
  })
})

test('a code shows its leading zeros again', () => {
  expect([10101001, 0].map(kppText)).toEqual(['010101001', ''])
})

test('an entity whose answer was lost is found, not sent again; one that is held is refused', async () => {
  const stored = [{ inn: '1' }]
  let posts = 0
  vi.stubGlobal('fetch', async (url: string, { body }: { body?: string }) => {
    if (url.endsWith('/legalentity')) return Response.json({ legalEntities: stored })
    posts++
    const { inn } = JSON.parse(body!) as { inn: string }
    if (stored.some((one) => one.inn === inn)) return Response.json({}, { status: 422 })
    stored.push({ inn })
    throw new TypeError('Failed to fetch')
  })
  const store = useEntityStore()
  await store.getEntityState()
  const create = (inn: string) => store.createEntity(makeLegalEntity({ inn }))
  await expect(create('2')).rejects.toThrow()
  await create('2')
  expect(posts).toBe(1)
  await expect(create('1')).rejects.toThrow()
  await expect(create('1')).rejects.toThrow()
})
