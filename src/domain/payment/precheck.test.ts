/*
 * Checks how a receipt is made ready for payment and how its money is added up. The first group
 * sends small floors through `preparePrecheck` and looks at the fiscal policy, the deposits, the
 * copied lines and the choice of receipts. The second group needs no floor: it works on sums and
 * on the default account.
 */
import { describe, expect, it } from 'vitest'
import {
  accountsSum,
  getDefaultAccount,
  makeFinanceAccount,
  precheckSums,
  preparePrecheck,
  type FinanceAccountAnswer,
} from './precheck'
import {
  makeCustomer,
  makeReceipt,
  makeSaleLine,
  type FloorClient,
} from '@/domain/terminal/records'

function account(id: number, flags: Partial<FinanceAccountAnswer> = {}): FinanceAccountAnswer {
  return {
    id,
    accountName: `Счёт ${id}`,
    posName: '',
    currencyCode: 'RUB',
    accountBalance: 0,
    type: 'cash',
    legalEntityId: 1,
    showInPos: 1,
    isFiscal: 1,
    isElectronic: 0,
    ...flags,
  }
}

const receipt = makeReceipt({ id: 7, legalEntityId: 1, tileId: 3, readyToPay: true })
const line = makeSaleLine({ id: 1, receiptId: 7, amount: 100, discount: 0 })

/**
 * The tile is given as text while the receipt holds the number 3, so the match must not depend on
 * the type of an id.
 */
function prepare(finance: FinanceAccountAnswer[], deposit: FloorClient['deposit'] = []) {
  const client = { id: 50, deposit } as unknown as FloorClient
  const customer = makeCustomer({ uid: 'a', client, receiptId: [7] })
  const floor = { receipts: [receipt], customers: [customer], selling: [line], finance }
  return preparePrecheck(floor, { tileId: '3' })[0]!
}

describe('preparing a receipt for payment', () => {
  // Without accounts the policy is ALL, because `every` holds for an empty list. Accounts of
  // another entity or hidden from the terminal are dropped before the policy is chosen, so a
  // fiscal one among them can't turn OFF into SEMI. The text '0' has to count as unset.
  it.each([
    ['ALL', [], true],
    ['ALL', [account(1)], true],
    ['SEMI', [account(1), account(2, { isFiscal: 0 })], true],
    ['OFF', [account(2, { isFiscal: '0' })], false],
    // Of another entity, and not offered in the terminal.
    ['OFF', [account(1, { legalEntityId: 2 }), account(2, { isFiscal: 0 })], false],
    ['OFF', [account(1, { showInPos: '0' }), account(2, { isFiscal: 0 })], false],
  ] as const)('gives the policy %s', (policy, accounts, isFiscal) => {
    const prepared = prepare([...accounts])
    expect(prepared.fiscalPolicy).toBe(policy)
    expect(prepared.selling[0]!.isFiscal).toBe(isFiscal)
  })

  it('offers a deposit only on an account that the receipt can be paid to', () => {
    const deposit = [1, 2].map((financeId) => ({ financeId, depositBalance: 300, accountName: '' }))
    const prepared = prepare(
      [account(1, { isElectronic: 1 }), account(2, { showInPos: 0 })],
      deposit,
    )
    expect(prepared.depositAccounts).toMatchObject([
      { financeId: 1, clientId: 50, value: 0, depositBalance: 300, isElectronic: true },
    ])
  })

  it('leaves no trace of a given-up payment on the floor', () => {
    // Both calls start from the same shared `line`; without the copy made in preparing, the 90
    // would show up in the second result.
    prepare([account(1)]).selling[0]!.discount = 90
    expect(prepare([account(1)]).selling[0]!.discount).toBe(0)
  })

  it('takes only what is in payment, of the tile or of the guest', () => {
    const receipts = [
      receipt,
      makeReceipt({ id: 8, tileId: 3 }),
      makeReceipt({ id: 9, tileId: 4, readyToPay: true, customerUid: ['a'] }),
    ]
    // Receipt 8 is at the right tile but not in payment. An owner with neither tile nor guest gets
    // nothing, rather than everything.
    const floor = { receipts, customers: [], selling: [], finance: [] }
    const idsOf = (owner: object) => preparePrecheck(floor, owner).map((one) => one.receiptId)
    expect(idsOf({ tileId: 3 })).toEqual([7])
    expect(idsOf({ customerUid: 'a' })).toEqual([9])
    expect(idsOf({})).toEqual([])
  })
})

describe('the money of a receipt', () => {
  it('is exact to the kopeck', () => {
    const selling = [100, 50.1, 0.2].map((amount) => makeSaleLine({ amount }))
    expect(precheckSums({ selling, discount: 0.1 })).toEqual({ sellingSum: 150.3, toPay: 150.2 })
  })

  it('adds up the accounts of one kind', () => {
    const accounts = [
      makeFinanceAccount(account(1, { value: 0.1, isElectronic: 1 })),
      makeFinanceAccount(account(2, { value: 0.2 })),
      makeFinanceAccount(account(3, { value: 5, isFiscal: 0 })),
    ]
    expect(accountsSum(accounts)).toBe(5.3)
    // Plain addition makes 0.30000000000000004 of 0.1 and 0.2, so this fails if the sum isn't
    // rounded.
    expect(accountsSum(accounts, { isFiscal: true })).toBe(0.3)
  })

  it('goes to an electronic account first, under a part-fiscal policy to a fiscal one', () => {
    const cash = makeFinanceAccount(account(1))
    const card = makeFinanceAccount(account(2, { isElectronic: 1, isFiscal: 0 }))
    const defaultOf = (fiscalPolicy: 'ALL' | 'SEMI', accounts = [cash, card]) =>
      getDefaultAccount({ receiptId: 7, accounts, fiscalPolicy })
    // ALL ignores the fiscal flag, so the electronic account wins. SEMI first drops the non-fiscal
    // card, and when nothing is left it throws.
    expect(defaultOf('ALL')).toBe(card)
    expect(defaultOf('SEMI')).toBe(cash)
    expect(() => defaultOf('SEMI', [card])).toThrow('notFoundAccountsToPrecheck')
  })
})
