/*
 * Runs thousands of random receipts through chains of payment changes and checks after each step
 * that the sums still agree. Each receipt is filled by fillAccounts, then changed eight times
 * through calculated, and every step is noted in a story that explains a failure. Overpayment,
 * negative values and line discounts that don't add up fail the test, while other oddities are
 * only counted or logged.
 */
import { expect, it } from 'vitest'
import { roundTo } from '@/core/format/money'
import { makePrecheckReceipt, makeFinanceAccount, precheckSums, accountsSum, type PrecheckReceipt } from './precheck'
import { calculated, changeAccountValue, changeDiscount, changeDiscountPayedBonus, changeFiscalSelling, changeToRoundCash, payBy, mostOn } from './precheckCalculator'
import { fillAccounts, isCovered } from './accounts'
let seed = 5
/**
 * A multiplicative generator with a fixed seed, so each run meets the same receipts. The product
 * stays below 2 to the 53rd and is therefore exact. The calls share one sequence: adding or moving
 * one changes all the cases after it.
 */
const random = (n: number) => (seed = (seed * 48271) % 2147483647) % n
const acc = (id: number, type: any, isFiscal: number, isElectronic: number) => makeFinanceAccount({ id, accountName: `${id}`, posName: '', showInPos: 1, currencyCode: 'RUB', accountBalance: 0, type, isFiscal, isElectronic, legalEntityId: 1 } as any)
const line = (id: number, amount: number, isFiscal: boolean) => ({ id, menuId: id, amount, price: amount, quantity: 1, isFiscal, toPay: amount, discount: 0, priceWithDiscount: amount, merged: [id], mergedWithQuantity: [] }) as any
const view = (r: PrecheckReceipt) => [...r.accounts, ...r.depositAccounts].map((a) => `${a.id}:${a.value}`).join(' ')
it('fuzz', () => {
  // The counter shown is shared by the different kinds of log line, so one frequent kind can use
  // up the room of the others.
  let uncovered = 0, moved = 0, shown = 0
  for (let k = 0; k < 4000; k++) {
    const policy = (['ALL', 'SEMI', 'OFF'] as const)[random(3)]!
    // Which accounts are fiscal follows the policy: all under ALL, none under OFF, and under SEMI
    // the first for certain, the second by chance and the third not. The ids must stay 1 to 3 in
    // this order, since deposit looks up its account at financeId - 1.
    const accounts = [acc(1, 'cash', policy === 'OFF' ? 0 : 1, 0), acc(2, 'electronical', policy === 'ALL' ? 1 : policy === 'SEMI' ? random(2) : 0, 1), acc(3, 'cash', policy === 'ALL' ? 1 : 0, 0)]
    const deposit = (id: string, financeId: number, b: number) => ({ id, clientId: 5, value: 0, isFiscal: accounts[financeId - 1]!.isFiscal, isElectronic: false, isDeposit: true as const, financeId, depositBalance: b, accountName: '' })
    let r = makePrecheckReceipt({ receiptId: 1, receipt: {} as any, legalEntityId: 1, customers: [], accounts, selling: Array.from({ length: 1 + random(4) }, (_, i) => line(i + 1, (1 + random(90000)) / 100, policy !== 'OFF')), depositAccounts: random(2) ? [deposit('d1', 1, random(60000) / 100), deposit('d2', 3, random(20000) / 100)] : [], fiscalPolicy: policy })
    r = calculated(r, fillAccounts)
    const story: string[] = []
    for (let i = 0; i < 8; i++) {
      const sum = precheckSums(r).sellingSum
      // Up to about a fifth more than the goods cost, in hundredths, so that excessive values are
      // tried too: for 10.00 the range is 0 to 11.99.
      const value = random(Math.round(sum * 120)) / 100
      const all = [...r.accounts, ...r.depositAccounts]
      const one = all[random(all.length)]!
      // Deed 1 raises the discount and takes it back on copies, leaving r alone; the others
      // replace r. When calculated throws, the assignment doesn't happen and the next step goes on
      // from the receipt as it was.
      const deed = random(6)
      const before = view(r)
      try {
        if (deed === 0) r = calculated(r, (c) => changeDiscount(c, value))
        else if (deed === 1) { const d = r.discount; const up = calculated(r, (c) => changeDiscount(c, Math.min(sum, d + value)));  const back = calculated(up, (c) => changeDiscount(c, d)); if (view(back) !== before && isCovered(r)) { moved++; if (shown++ < 6) console.log('MOVED', policy, r.accounts.map((a) => `${a.id}${a.isFiscal ? 'F' : ''}${a.isElectronic ? 'E' : ''}`).join(), 'before', before, '| discount', d, '+', value, '|', view(up), '| back', view(back), story.join(' ; ')) } }
        else if (deed === 2) r = calculated(r, (c) => changeDiscountPayedBonus(c, value))
        else if (deed === 3) r = calculated(r, (c) => changeAccountValue(c, one.id, value))
        else if (deed === 4) { r = calculated(r, (c) => payBy(c, one.id)); const now = [...r.accounts, ...r.depositAccounts].find((a) => a.id === one.id)!; const rest = mostOn(r, now); if (roundTo(now.value - rest) !== 0 && shown++ < 6) console.log('PRESSED', policy, one.id, 'has', now.value, 'of', rest, view(r)) }
        else r = calculated(r, (c) => changeFiscalSelling(c, [r.selling[random(r.selling.length)]!.id], Boolean(random(2))))
      } catch (e) { story.push(`refused ${deed}`) }
      story.push(`${deed}:${one.id}=${value} -> ${view(r)} d${r.discount}`)
      // What is paid plus the discount, less the goods. Goods of 100 with 30 off and 75 paid give
      // 5, which fails; 60 paid gives -10, which is only counted, and not after deeds 3 and 5, a
      // typed value and a changed fiscal mark.
      const total = roundTo(accountsSum([...r.accounts, ...r.depositAccounts]) + r.discount - precheckSums(r).sellingSum)
      if (total > 0) throw new Error('too much ' + story.join(' ; '))
      if (total < 0 && deed !== 3 && deed !== 5) { uncovered++; if (shown++ < 8) console.log('UNCOVERED', policy, total, story.slice(-2).join(' ; ')) }
      expect([...r.accounts, ...r.depositAccounts].every((a) => a.value >= 0)).toBe(true)
      // The discount of the receipt must be found on its lines to the last hundredth, whatever the
      // rounding of the shares left over.
      expect(roundTo(r.selling.reduce((s, l) => s + l.discount, 0) - r.discount)).toBe(0)
    }
  }
  console.log({ uncovered, moved })
})
