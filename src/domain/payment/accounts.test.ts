/*
 * Checks what a receipt is offered before anyone has touched it: how its cost falls on deposits
 * and accounts, and which guest becomes the payer. Small builders make accounts, deposits held by
 * them and an unpaid receipt of 1000. The cases pass a filling function to calculated and compare
 * the values in the receipt it returns.
 */
import { expect, it } from 'vitest'
import {
  makePrecheckReceipt,
  type DepositAccount,
  type FinanceAccount,
} from '@/domain/payment/precheck'
import { calculated } from '@/domain/payment/precheckCalculator'
import { makeCustomer, makeReceipt, makeSaleLine } from '@/domain/terminal/records'
import { fillAccounts, isUntouched, missingSum, offerPayment } from './accounts'

const cash = { id: 1, isElectronic: false, isFiscal: true } as FinanceAccount
const card = { id: 2, isElectronic: true, isFiscal: true } as FinanceAccount
const own = { id: 3, isElectronic: true, isFiscal: false } as FinanceAccount

/**
 * The deposit takes over the kind of its account and points back to it by financeId, which
 * fillAccounts compares with the default account to rank deposits. Its value starts at 0, or
 * isUntouched would be false from the outset.
 */
const depositOn = ({ id, isElectronic, isFiscal }: FinanceAccount, depositBalance: number) =>
  ({
    id: `d${id}`,
    financeId: id,
    isElectronic,
    isFiscal,
    depositBalance,
    value: 0,
    isDeposit: true,
  }) as DepositAccount

/**
 * The three amounts make 1000 out of fractions that binary numbers can't hold exactly. The policy
 * turns to SEMI by identity: includes finds the constant own itself, not a copy of it.
 */
const receiptOf = (accounts: FinanceAccount[], depositAccounts: DepositAccount[] = []) =>
  makePrecheckReceipt({
    receipt: makeReceipt(),
    receiptId: 7,
    legalEntityId: 1,
    customers: [],
    selling: [0.1, 0.2, 999.7].map((amount) => makeSaleLine({ amount, isFiscal: true })),
    accounts,
    depositAccounts,
    fiscalPolicy: accounts.includes(own) ? 'SEMI' : 'ALL',
  })

// The last two columns are the values expected on accounts and on deposits, in the order given.
// With 500 on the cash deposit and 800 on the card's, the card's ranks first and gives 800, so the
// other gives only 200 and the accounts nothing.
it.each([
  ['the card', receiptOf([cash, card]), [0, 1000], []],
  ['the only account', receiptOf([cash]), [1000], []],
  ['a fiscal account', receiptOf([own, cash]), [0, 1000], []],
  [
    'deposits before the card, its own first',
    receiptOf([cash, card], [depositOn(cash, 500), depositOn(card, 300)]),
    [0, 200],
    [500, 300],
  ],
  [
    'no more of a deposit than is needed',
    receiptOf([cash, card], [depositOn(cash, 500), depositOn(card, 800)]),
    [0, 0],
    [200, 800],
  ],
  ['a deposit that covers all', receiptOf([card], [depositOn(card, 1300)]), [0], [1000]],
])('offers %s', (_, receipt, accounts, deposits) => {
  expect(isUntouched(receipt)).toBe(true)
  expect(missingSum(receipt)).toBe(1000)
  const filled = calculated(receipt, fillAccounts)
  expect(filled.accounts.map(({ value }) => value)).toEqual(accounts)
  expect(filled.depositAccounts.map(({ value }) => value)).toEqual(deposits)
  expect(isUntouched(filled)).toBe(false)
  expect(missingSum(filled)).toBe(0)
})

it('lets whoever has come to pay do so before his neighbours', () => {
  const customers = [501, 502].map((clientId) =>
    makeCustomer({ uid: `guest ${clientId}`, clientId, client: { id: clientId } as never }),
  )
  const deposits = customers.map(({ clientId }) => ({
    ...depositOn(card, 700),
    id: `of ${clientId}`,
    clientId: clientId!,
  }))
  const receipt = { ...receiptOf([card], deposits), customers }
  const offered = calculated(receipt, (copy) => offerPayment(copy, 'guest 502'))
  expect(offered.customerToPrecheck?.clientId).toBe(502)
  // Both deposits lie on the card, so only the guest decides: the one of 502 ranks 3 against 1 and
  // gives its 700, the neighbour's adds the missing 300. Ranking sorts a copy, so the receipt
  // keeps its order.
  expect(offered.depositAccounts.map(({ value }) => value)).toEqual([300, 700])
})
