import { expect, test, vi } from 'vitest'
import { makeClient } from './records'
import { clientSource } from './source'
import { useClientsStore } from './store'

const answer = vi.fn<(path: string, body: unknown) => unknown>()
vi.stubGlobal('fetch', async (path: string, { body }: RequestInit) => {
  const data = answer(path, body && JSON.parse(String(body)))
  return new Response(JSON.stringify(data ?? {}), { status: data === undefined ? 500 : 200 })
})

test.each([
  [true, 1],
  [1, 1],
  ['1', 1],
  ['0', 0],
  [undefined, 0],
])('consent to messages that comes as %s counts as %i', (given, allowed) => {
  const client = makeClient({ sms_allow: given as never, smsAllow: 1 })
  expect([client.sms_allow, client.smsAllow]).toEqual([allowed, allowed])
})

test('a saved client keeps what no form shows, his campaign, and one way to write his number', async () => {
  answer.mockImplementation((_, insertData) => ({ insertData }))
  const client = makeClient({ id: 5, conversion_id: 2, phone: '89005551234', vip: 'yes' })
  const saved = await clientSource('office', 1).update(client)
  expect(saved).toMatchObject({ conversionId: 2, phone: '79005551234', vip: 'yes' })
  expect(await clientSource('office', 1).create(makeClient())).toMatchObject({ phone: null })
})

test('a merge stands although its history could not be read anew', async () => {
  const store = useClientsStore()
  const merge = [{ date: '2027-03-05', time: '10:00', employee: '', card1: 'А', card2: 'Б' }]
  answer.mockReturnValue({ merge })
  await store.getState(1)
  answer.mockImplementation((path) => (path.endsWith('crm-to-mobile') ? {} : undefined))
  await store.mergeCrmToMobile(1, 5, 6)
  expect(answer).toHaveBeenCalledWith(expect.anything(), { crmClientId: 5, mobileClientId: 6 })
  await vi.waitFor(() => expect(answer.mock.lastCall?.[0]).toBe('/api/cafe/1/client'))
  expect(store.merge).toEqual(merge)
})
