import { expect, it, vi } from 'vitest'
import { getDetail, profileGet } from './service'

it('a period up to today has what is booked in a cafe where it is tomorrow already', async () => {
  // 17:30 in Moscow, half past midnight in Vladivostok; tomorrow may end as it begins, in UTC.
  vi.useFakeTimers({ now: Date.UTC(2027, 2, 5, 14, 30) })
  const asked: object[] = []
  vi.stubGlobal('fetch', async (_: string, { body }: RequestInit) => {
    asked.push(JSON.parse(String(body)))
    return Response.json({ date: asked.at(-1) })
  })
  const person = { cafeId: 1, userId: 2 }
  await getDetail({ ...person, from: '2027-01-01', to: '2027-03-05' })
  await getDetail({ ...person, from: '2027-01-01', to: '2027-03-04' })
  expect(asked).toMatchObject([{ to: '2027-03-07' }, { to: '2027-03-04' }])
  // The page goes on with the period that was chosen.
  const period = { from: '2027-01-01', to: '2027-03-05' }
  expect((await profileGet(period)).date).toEqual(period)
  expect(asked.at(-1)).toMatchObject({ to: '2027-03-07' })
  vi.useRealTimers()
  vi.unstubAllGlobals()
})
