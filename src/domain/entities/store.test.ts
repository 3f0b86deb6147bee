/*
 * Checks three things: how a company from the register becomes a legal entity, how a code is
 * shown, and how the store creates an entity when answers get lost. The last test replaces `fetch`
 * with a small server whose `stored` list outlives each call, so its steps build on one another.
 */
import { expect, test, vi } from 'vitest'
import { companyOf } from './companies'
import { entityOfCompany, kppText, makeLegalEntity, withCompany } from './records'
import { useEntityStore } from './store'

test('a sole trader, who has no code and no address, is taken from the register', () => {
  // Month 1 is February: 28 February, 21:00 UTC is midnight of 1 March at UTC+3, hence
  // `2019-03-01` below.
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
  // None of these comes from the register, so they must survive, while the old `kpp` gives way to
  // 0.
  const own = { id: 2, status: 'Закрыто', taxFormId: 3, legalEntityCafe: [1], generalFounderId: 8 }
  expect(withCompany(makeLegalEntity({ ...own, kpp: 1 }), company)).toMatchObject({
    ...own,
    kpp: 0,
  })
})

test('a code shows its leading zeros again', () => {
  expect([10101001, 0].map(kppText)).toEqual(['010101001', ''])
})

test('an entity whose answer was lost is there as wanted; one that is held is refused', async () => {
  vi.useFakeTimers()
  const stored: object[] = [{ id: 1, inn: '1' }]
  let posts = 0
  vi.stubGlobal('fetch', async (url: string, { body }: { body?: string }) => {
    if (url.endsWith('/legalentity')) return Response.json({ legalEntities: stored })
    posts++
    const entity = JSON.parse(body!) as { inn: string }
    const isHeld = stored.some((one) => (one as typeof entity).inn === entity.inn)
    if (isHeld) return Response.json({}, { status: 422 })
    stored.push({ ...entity, id: 2 })
    // Thrown after the push: the entity is stored, but the caller hears only of a failure.
    throw new TypeError('Failed to fetch')
  })
  const store = useEntityStore()
  const create = async (inn: string) => {
    const outcome = store.createEntity(makeLegalEntity({ inn })).then(
      () => 'done',
      () => 'refused',
    )
    await vi.advanceTimersByTimeAsync(5000)
    return outcome
  }
  expect(await create('2')).toBe('done')
  // One POST was enough, so the entity was not sent again.
  expect(posts).toBe(1)
  expect([await create('1'), await create('2')]).toEqual(['refused', 'refused'])
})
