/*
 * Runs the store against a stubbed fetch, so that the service and its HTTP layer take part as
 * well. Each test sets the next answer before it calls the store.
 */
import { expect, test, vi } from 'vitest'
import { useInfoPanelStore } from './store'

let answer: () => Response
// The answer is looked up at the time of the call, which lets a test change it between two
// requests.
vi.stubGlobal('fetch', async () => answer())
const answering = (body: object, status = 200) => {
  answer = () => new Response(JSON.stringify(body), { status })
}

test('an answered invitation goes, not the one whose notice has the same number', async () => {
  const store = useInfoPanelStore()
  // The number 5 is a notice in one entry and an invitation in another; the last entry has only
  // its notice number to go by.
  const invites = [{ id: 5, inviteId: 8 }, { id: 7, inviteId: 5 }, { id: 9 }]
  answering({ invite: invites })
  await store.getStatusInfoPanel()

  answering({ error: { message: 'Приглашение не найдено' } }, 404)
  // A refused reply must leave the list as it was.
  await expect(store.replyToInvite({ id: 5, response: 'accept' })).rejects.toThrow()
  expect(store.invites).toEqual(invites)

  answering({})
  await store.replyToInvite({ id: 5, response: 'accept' })
  expect(store.invites).toEqual([{ id: 5, inviteId: 8 }, { id: 9 }])
  await store.replyToInvite({ id: 9, response: 'decline' })
  expect(store.invites).toEqual([{ id: 5, inviteId: 8 }])
})

test('an answer without its lists empties them', async () => {
  const store = useInfoPanelStore()
  answering({ invite: [{ id: 1, inviteId: 2 }], news: [{ id: 1 }], review: [{}] })
  await store.getStatusInfoPanel()
  answering({ newUser: true })
  await store.getStatusInfoPanel()
  expect([store.newUser, store.invites, store.news, store.reviews]).toEqual([true, [], [], []])
})
