/*
 * Runs the client records, source and store against a stubbed fetch whose replies all come from
 * one shared `answer` mock. The record tests call plain functions; the others set the replies
 * first and then look at the outcome, the store's state or the bodies that were sent. The mock's
 * replies stay in force until a later test replaces them. The merge and deposit tests lose the
 * answer to a change on purpose, to see whether the code finds out by itself that the change was
 * made.
 */
import { beforeEach, describe, expect, test, vi } from 'vitest'
import { answerQuestions } from '@/core/ask'
import { useUserStore } from '@/core/session/user'
import { makeCustomer } from '@/domain/terminal/records'
import { isFromApp, makeClient, searchedPhone } from './records'
import { clientSource } from './source'
import { useClientsStore } from './store'

const answer = vi.fn<(path: string, body: unknown) => unknown>()
// An undefined reply becomes a 500, which is how a test loses an answer. A null reply is still a
// success, with an empty object as its body.
vi.stubGlobal('fetch', async (path: string, { body }: RequestInit) => {
  const data = answer(path, body && JSON.parse(String(body)))
  return new Response(JSON.stringify(data ?? {}), { status: data === undefined ? 500 : 200 })
})

// `smsAllow` comes as 1 in each row, yet the result follows `sms_allow` alone: with that
// undefined, both end as 0.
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

// Ten digits are enough for a whole number, so "8 (916) 123-45-6" first gets its 7 and then passes
// as 7916123456. "8 12 34" keeps its 8, because only two digits follow it where a code has three.
// The thirteen digits of a card are too many and stay whole.
test.each([
  ['8 (916) 123-45-67', '9161234567'],
  ['+7 916 123 45 67', '9161234567'],
  ['8.916.123.45.67', '9161234567'],
  ['916 123\u201145\u201167', '9161234567'],
  ['8 (916) 1', '7 (916) 1'],
  ['8 (916) 123-45-6', '7916123456'],
  ['123-45-67', '123-45-67'],
  ['8 12 34', '8 12 34'],
  ['2900000471108', '2900000471108'],
  ['Дом 8', 'Дом 8'],
])('a client is looked for by the number %s as %s', (typed, sent) => {
  expect(searchedPhone(typed)).toBe(sent)
})

test('a saved client keeps what no form shows and his campaign; numbers are written in one way', async () => {
  // The empty list means that no client like the new one is there already; other calls echo the
  // body, so the expectations below see what was sent.
  answer.mockImplementation((path, insertData) => (path.endsWith('/list') ? [] : { insertData }))
  const client = makeClient({ id: 5, conversion_id: 2, ...({ vip: 'yes', dob: null } as object) })
  const saved = await clientSource('office', 1).update(client)
  expect(saved).toMatchObject({ conversionId: 2, vip: 'yes', dob: null })
  for (const [phone, sent] of [
    ['89005551234', '79005551234'],
    [null, null],
  ] as const) {
    const created = await clientSource('office', 1).create(makeClient({ phone }))
    expect(created).toMatchObject({ phone: sent })
  }
})

// The flags may come as booleans, numbers or strings. The string "0" is truthy in JavaScript, so a
// filter without conversion would keep the second account too.
test.each([
  [true, false],
  [1, 0],
  ['1', '0'],
])('deposits are kept on the accounts that say %j, not %j', async (yes, no) => {
  const accounts = [
    { id: 1, posName: 'Касса', useInDeposit: yes, isElectronic: no },
    { id: 2, posName: 'Сейф', useInDeposit: no, isElectronic: no },
  ]
  answer.mockReturnValue(accounts)
  const store = useClientsStore()
  await store.getFinance(1)
  expect(store.finance).toMatchObject([{ id: 1, isElectronic: false }])
})

test.each([
  [{ fio: '', client: { firstName: 'Анна', lastName: 'Ким' } }, 'Ким Анна'],
  [{ fio: '' }, 'Клиент'],
  [{ fio: 'Стол Анны' }, 'Стол Анны'],
])('on the floor a guest who comes as %j is called %s', (guest, name) => {
  expect(makeCustomer(guest as object).fio).toBe(name)
})

// "a4f0-9c" converts to NaN, which differs from 0 and so counts as a code, while "0" converts to 0
// and doesn't.
test.each([
  [0, false],
  ['0', false],
  ['', false],
  [90506, true],
  ['a4f0-9c', true],
])('a client with the code %j is from the app: %s', (code, expected) => {
  expect(isFromApp({ qr_code: code })).toBe(expected)
})

// Id 0 asks for a blank client, so null gives the defaults; the same null for id 5 has to reject,
// or a save would make a new client of him.
test('somebody new may come as null, and whoever has gone isn’t taken for new', async () => {
  answer.mockReturnValue({ client: null })
  const { getClientDetails } = clientSource('office', 1)
  expect(await getClientDetails(0)).toEqual(makeClient())
  await expect(getClientDetails(5)).rejects.toMatchObject({ status: 404 })
})

describe('a merge', () => {
  const venue = makeClient({ id: 5, firstName: 'А' })
  const app = makeClient({ id: 6, firstName: 'Б' })
  const entry = { date: '2027-03-05', time: '10:00', employee: '', card1: 'А', card2: 'Б' }

  test('stands although its history could not be read anew', async () => {
    const store = useClientsStore()
    answer.mockReturnValue({ merge: [entry] })
    await store.getState(1)
    let isMerged = false
    answer.mockImplementation((path) => {
      // Checked before the flag is set, so the merge call itself is still answered and only the
      // calls after it fail.
      if (isMerged) return undefined
      isMerged = path.endsWith('crm-to-mobile')
      return { merge: [entry] }
    })
    await store.mergeCrmToMobile(1, venue, app)
    expect(answer).toHaveBeenCalledWith(expect.anything(), { crmClientId: 5, mobileClientId: 6 })
    // The store doesn't wait for the history to be read anew, so the test has to wait until that
    // call has gone out.
    await vi.waitFor(() => expect(answer.mock.lastCall?.[0]).toBe('/api/cafe/1/client'))
    expect(store.merge).toEqual([entry])
  })

  // The bonus of 5 is only in the card that the server returns, not in `app`: its presence in the
  // update shows that the card was read afresh. "VIP" shows that a comment already there wins.
  test.each([
    ['elsewhere', { comment: '' }, [{ id: 6, comment: 'У окна', cardNumber: '4711', bonus: 5 }]],
    ['there', { comment: 'VIP' }, [{ id: 6, comment: 'VIP', cardNumber: '4711', bonus: 5 }]],
    ['by the server', { comment: 'У окна', cardNumber: '4711' }, []],
  ])('keeps comment and plastic card: they are %s', async (_, stored, updates) => {
    // Drops the calls of earlier tests, which would otherwise be counted among the updates below.
    answer.mockReset()
    answer.mockImplementation((path) =>
      path.endsWith('/client/6') ? { client: { ...app, bonus: 5, ...stored } } : { insertData: {} },
    )
    const goes = { ...venue, comment: 'У окна', cardNumber: '4711' }
    await useClientsStore().mergeCrmToMobile(1, goes, app)
    const sent = answer.mock.calls.filter(([path]) => path.endsWith('/update'))
    expect(sent.map(([, body]) => body)).toMatchObject(updates)
    expect(sent).toHaveLength(updates.length)
  })

  test('whose answer was lost is told as done when the history shows it', async () => {
    const merge: object[] = [entry]
    answer.mockImplementation((path) => {
      if (!path.endsWith('crm-to-mobile')) return { merge }
      // The other time gives this entry a mark of its own, so it can be told from the old merge of
      // the same names. A second post would add a third entry.
      merge.unshift({ ...entry, time: '11:00' })
      return undefined
    })
    await useClientsStore().mergeCrmToMobile(1, venue, app)
    expect(merge).toHaveLength(2)
  })
})

describe('a deposit', () => {
  const change = {
    clientId: 5,
    financeId: 1,
    operation: 'replenishment',
    depositAmount: 1000,
  } as const
  const listed = { ...change, receiptId: '' }
  /** The server's balance and the shift's list; what becomes of the next movement. */
  let balance: number
  let deposits: object[]
  let fate: () => void

  beforeEach(() => {
    vi.useFakeTimers()
    localStorage.clear()
    balance = 200
    deposits = []
    // A deposit post lets `fate` act and then loses its answer, so the outcome can only be learned
    // from the list and the balance.
    answer.mockImplementation((path) => {
      if (path.endsWith('/statistics/deposits')) return { deposits }
      if (!path.endsWith('/deposit')) {
        return { client: { deposit: [{ financeId: 1, depositBalance: balance }] } }
      }
      fate()
      return undefined
    })
    return () => vi.useRealTimers()
  })

  async function payIn(canSeeList: boolean, dialog = 'first') {
    const permissions = canSeeList ? [{ id: 1, slug: 'terminal_tab_statistics_deposits' }] : []
    useUserStore().user = { id: 7, userId: 7, appointment: [{ cafeId: 1, permissions }] } as never
    // Not awaited yet: the fake clock has to be moved first, or waits inside the call would never
    // end.
    const outcome = clientSource('terminal', 1)
      .setDeposit(change, dialog)
      .then(
        () => 'done',
        (failure: Error) => failure.name,
      )
    await vi.advanceTimersByTimeAsync(20_000)
    return outcome
  }
  // Without `who` only the balance moves. From 200, a listed 1000 leaves the unlisted part at 1200
  // - 1000 = 200, while an unlisted one raises it to 1200, which is a sign in doubt and leads to
  // the question.
  const moved = (by: number, who?: number) => () => {
    balance += by
    const createdAt = new Date().toISOString()
    if (who) deposits.push({ ...listed, createdUserId: who, depositAmount: by, createdAt })
  }
  const question = vi.fn(async () => false)
  answerQuestions(question)

  test.each([
    ['mine, as the list says', true, moved(1000, 7), 'done', 0],
    ["a colleague's", true, moved(1000, 8), 'HttpFailure', 0],
    ['made while the shift was closed', true, moved(1000), 'done', 1],
    ['like mine, for who may not read the list', false, moved(1000, 8), 'done', 1],
    ['another one, for who may not read the list', false, moved(-100, 8), 'done', 1],
  ])('after a lost answer: a movement %s', async (_, canSeeList, happened, outcome, asked) => {
    question.mockClear()
    fate = happened
    expect(await payIn(canSeeList)).toBe(outcome)
    expect(question).toHaveBeenCalledTimes(asked)
  })

  // The first dialog's money arrives late, so the second is told "DoneBefore" and moves nothing.
  // Asked once more, it does pay: 200 + 1000 + 1000 = 2200.
  test('is not taken for the same sum that another dialog asks for', async () => {
    fate = () => {}
    expect(await payIn(true)).toBe('HttpFailure')
    moved(1000, 7)()
    expect(await payIn(true, 'second')).toBe('DoneBefore')
    fate = moved(1000, 7)
    expect(await payIn(true, 'second')).toBe('done')
    expect(balance).toBe(2200)
  })
})
