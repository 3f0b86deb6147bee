/*
 * Runs the bracelet store against canned answers and checks which requests it sends, in what
 * order, and which list it ends with. The stub looks up its answer by path and logs each request
 * in sent, so a test sets the answers first and reads the log afterwards.
 */
import { expect, test, vi } from 'vitest'
import { useCafeStore } from '@/domain/cafe/store'
import { useNfcStore } from './store'

const sent: [path: string, body?: unknown][] = []
let answers: Record<string, unknown>
vi.stubGlobal('fetch', async (path: string, { body }: RequestInit) => {
  sent.push(body ? [path, JSON.parse(String(body))] : [path])
  const answer = answers[path]
  // A path without an answer is refused, so leaving one out is how a test makes a request fail.
  return answer ? Response.json(answer) : Response.json({}, { status: 422 })
})

const list = '/api/cafe/1/nfc'
const sync = 'http://bridge:5/api/perco/sync-cards'
const card = (nfcUid: string) => ({ nfcUid, outsideId: 7 })

async function synchronise(given: Record<string, unknown>) {
  // The log is compared and counted per run, and one test runs this twice.
  sent.length = 0
  answers = { [list]: [card('A')], ...given }
  const { cafe } = useCafeStore()
  cafe.id = 1
  Object.assign(cafe.cafeSettingsNfc, { ipAddress: 'http://bridge', port: 5 })
  const store = useNfcStore()
  const outcome = await store.percoSync(1).then(
    () => 'done',
    () => 'failed',
  )
  return { outcome, shown: store.bracelets.map(({ nfcUid }) => nfcUid) }
}

test('what the turnstiles know better is changed first, then added, one after the other', async () => {
  const result = await synchronise({
    [sync]: { toUpdateCRM: [card('A'), card('B')], toImportCRM: [card('C')] },
    [`${list}/update`]: [card('A'), card('B')],
    [`${list}/add`]: [card('A'), card('B'), card('C')],
  })
  expect(result).toEqual({ outcome: 'done', shown: ['A', 'B', 'C'] })
  expect(sent).toEqual([
    [list],
    [sync, [card('A')]],
    [`${list}/update`, card('A')],
    [`${list}/update`, card('B')],
    // Only what is new after this look can be the bracelet sent next.
    [list],
    [`${list}/add`, { ...card('C'), cafeId: 1 }],
  ])
})

test('a changed number leaves the name that a colleague has given meanwhile', async () => {
  const bracelet = { ...card('A'), cafeId: 1, name: 'Старый', number: '01' }
  // An empty list still counts as an answer here, as [] is truthy.
  answers = { [list]: [bracelet], [`${list}/update`]: [] }
  const store = useNfcStore()
  useCafeStore().cafe.id = 1
  await store.getNFCList(1)
  // The list changes behind the store's back: the update has to start from this fresh name and
  // bring only the number from the form.
  answers[list] = [{ ...bracelet, name: 'Новый' }]
  await store.updateNFC(1, { ...bracelet, number: '02' })
  expect(sent.at(-1)).toEqual([`${list}/update`, { ...bracelet, name: 'Новый', number: '02' }])
})

test('a synchronisation ends at the first refusal; without lists there is nothing to do', async () => {
  const cards = { toUpdateCRM: [card('A')], toImportCRM: [card('C')] }
  expect((await synchronise({ [sync]: cards })).outcome).toBe('failed')
  // The list, the comparison and the refused update; the card to be added is never sent.
  expect(sent).toHaveLength(3)
  expect((await synchronise({ [sync]: {} })).outcome).toBe('done')
  expect(sent).toHaveLength(2)
})
