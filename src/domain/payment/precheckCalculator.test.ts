/*
 * Plays a cashier's steps on receipts drawn in memory and checks where the money ends up. A case
 * draws a receipt and passes a change to `calculated`, which hands back a recalculated copy that
 * the next step can start from. The first groups pin down worked sums for discounts, loyalty
 * programs, typed amounts and fiscal lines. The last group strings random steps together and
 * checks rules instead of sums.
 */
import { describe, expect, it } from 'vitest'
import { roundTo, sumOf } from '@/core/format/money'
import { pickDiscountCondition, type LoyaltyProgram } from './loyalty'
import {
  accountsSum,
  makeFinanceAccount,
  makePrecheckReceipt,
  precheckSums,
  type DepositAccount,
  type FinanceAccount,
  type FiscalPolicy,
  type PrecheckReceipt,
} from './precheck'
import {
  calculated,
  changeAccountValue,
  changeDiscount,
  changeDiscountPayedBonus,
  changeFiscalSelling,
  changeOf,
  changeToRoundCash,
  mostOn,
  payBy,
  setLoyaltyProgram,
} from './precheckCalculator'
import { makeReceipt, makeSaleLine } from '@/domain/terminal/records'

/**
 * The few facts that a case cares about. Position gives the ids: the first line and the first
 * account are 1, the first deposit is 'deposit 1'.
 */
interface Sketch {
  policy?: FiscalPolicy
  /** Amounts of the lines; the fiscal ones come first. */
  fiscal?: number[]
  other?: number[]
  accounts: Partial<FinanceAccount>[]
  deposits?: Partial<DepositAccount>[]
}

function draw({ policy = 'OFF', fiscal = [], other = [], accounts, deposits = [] }: Sketch) {
  const receipt = makeReceipt({ id: 1, legalEntityId: 1 })
  return makePrecheckReceipt({
    receiptId: 1,
    receipt,
    legalEntityId: 1,
    customers: [],
    selling: [...fiscal, ...other].map((amount, index) =>
      makeSaleLine({ id: index + 1, amount, toPay: amount, isFiscal: index < fiscal.length }),
    ),
    accounts: accounts.map((account, index) =>
      makeFinanceAccount({ id: index + 1, legalEntityId: 1, ...account } as FinanceAccount),
    ),
    depositAccounts: deposits.map((deposit, index) => ({
      id: `deposit ${index + 1}`,
      clientId: 1,
      value: 0,
      isFiscal: false,
      isElectronic: false,
      isDeposit: true,
      financeId: 1,
      depositBalance: deposit.value ?? 0,
      accountName: '',
      ...deposit,
    })),
    fiscalPolicy: policy,
  })
}

const card = (value: number) => ({ value, isElectronic: true })
const cash = (value: number) => ({ value })
/**
 * Accounts come first, then deposits, both in the order drawn: [0, 700, 300] may be cash, card and
 * deposit. The expected lists below rely on this order.
 */
const valuesOf = ({ accounts, depositAccounts }: PrecheckReceipt) =>
  [...accounts, ...depositAccounts].map((account) => account.value)
/** Key by key. */
function type(receipt: PrecheckReceipt, id: number | string, figure: string) {
  // The sums on the way matter: '3600' passes through 3, 36 and 360, and one of them may be just
  // what the bill comes to. What such a sum sets off has to be undone by the next key.
  for (const index of figure.split('').keys()) {
    changeAccountValue(receipt, id, Number(figure.slice(0, index + 1)))
  }
}
const toPayOf = ({ selling }: PrecheckReceipt) => selling.map((line) => line.toPay)

describe('the discount', () => {
  it('comes off the first account and is spread over the lines', () => {
    const receipt = draw({ other: [600, 400], accounts: [card(0), cash(1000)] })
    const moved = calculated(receipt, (copy) => changeAccountValue(copy, 1, 1000))
    expect(valuesOf(moved)).toEqual([1000, 0])
    const result = calculated(moved, (copy) => changeDiscount(copy, 100))
    expect(valuesOf(result)).toEqual([900, 0])
    // The 100 is shared out by amount: 600 of 1000 bears 60, 400 bears 40.
    expect(toPayOf(result)).toEqual([540, 360])
    expect(result.discountReceipt).toBe(100)
    // The receipt that went in is untouched, so a change that is given up costs nothing.
    expect(valuesOf(receipt)).toEqual([0, 1000])
  })

  // A third of 10 is no whole number of kopecks: two lines give up 3.33 and one 3.34, which leaves
  // it 6.66. With 29.99 off 30, a single kopeck remains and one line has to carry it. A discount
  // of 25 on lines worth 20 stops at zero and turns no line negative.
  it.each([
    // The remainder of the rounding has to end somewhere.
    [[10, 10, 10], 10, [6.66, 6.67, 6.67]],
    [[10, 10, 10], 29.99, [0.01, 0, 0]],
    [[5, 10], 14.99, [0, 0.01]],
    [Array(10).fill(1), 9.95, [...Array(5).fill(0), ...Array(5).fill(0.01)]],
    [[10, 10], 25, [0, 0]],
  ])('of lines %j by %d leaves %j to pay', (other, discount, left) => {
    const receipt = draw({ other, accounts: [cash(sumOf(other, Number))] })
    const result = calculated(receipt, (copy) => changeDiscount(copy, discount))
    expect(toPayOf(result)).toEqual(left)
    // The account started with the full price, so it has to come down to exactly what the lines
    // still ask for.
    expect(valuesOf(result)).toEqual([sumOf(left, Number)])
  })

  it('reaches the lines also when the accounts already fit', () => {
    const receipt = draw({ other: [100], accounts: [cash(70)] })
    expect(toPayOf(calculated(receipt, (copy) => changeDiscount(copy, 30)))).toEqual([70])
  })

  it('comes off the fiscal part first', () => {
    const accounts = [{ value: 100, isFiscal: true }, cash(50)]
    const receipt = draw({ policy: 'SEMI', fiscal: [100], other: [50], accounts })
    const little = calculated(receipt, (copy) => changeDiscount(copy, 30))
    expect([valuesOf(little), toPayOf(little)]).toEqual([
      [70, 50],
      [70, 50],
    ])
    // The fiscal line can give up 100 at most; the remaining 20 come off the other line, 50 - 20 =
    // 30. Taking the discount back restores both accounts, although the fiscal one had been
    // emptied.
    const much = calculated(little, (copy) => changeDiscount(copy, 120))
    expect([valuesOf(much), toPayOf(much)]).toEqual([
      [0, 30],
      [0, 30],
    ])
    expect(valuesOf(calculated(much, (copy) => changeDiscount(copy, 0)))).toEqual([100, 50])
  })

  it('comes off a deposit that would pay for more than the fiscal part', () => {
    const accounts = [{ value: 0, isFiscal: true }, cash(200)]
    const deposits = [{ value: 800, isFiscal: true }]
    // The deposit pays the fiscal 800 in full. The discount lowers that part to 700, so the
    // deposit has to give way, while the 200 in cash belong to the other line and stay.
    const receipt = draw({ policy: 'SEMI', fiscal: [800], other: [200], accounts, deposits })
    const result = calculated(receipt, (copy) => changeDiscount(copy, 100))
    expect(valuesOf(result)).toEqual([0, 200, 700])
  })

  it('leaves the money where it was when it gets smaller again', () => {
    const receipt = draw({ other: [1470], accounts: [cash(0), card(0)] })
    const paid = calculated(receipt, (copy) => payBy(copy, 2))
    // Each round starts again from `paid`, with 500 off first and the listed discount after it.
    // The card was chosen, so whatever is asked for again returns there and not to the cash: 1470
    // - 50 = 1420. Even a discount of the whole 1470 belongs to its own round and doesn't affect
    // the next.
    const results = [500, 50, 1470, 30, 0].reduce<number[][]>((all, discount) => {
      const result = calculated(paid, (copy) => {
        changeDiscount(copy, 500)
        changeDiscount(copy, discount)
      })
      return [...all, valuesOf(result)]
    }, [])
    expect(results).toEqual([
      [0, 970],
      [0, 1420],
      [0, 0],
      [0, 1440],
      [0, 1470],
    ])
  })

  it('of a program stays off what the program leaves out', () => {
    const receipt = draw({ other: [600, 270], accounts: [cash(870)] })
    const program = { loyaltyType: 'discount', discountType: 'fixed', discount: 33.33 }
    const choice = { program: program as LoyaltyProgram, client: null, coveredIds: [1] }
    const result = calculated(receipt, (copy) => setLoyaltyProgram(copy, choice))
    expect(toPayOf(result)).toEqual([400.02, 270])
    // Choosing an account recalculates the receipt, and that must not spread the program's
    // discount over both lines.
    expect(toPayOf(calculated(result, (copy) => payBy(copy, 1)))).toEqual([400.02, 270])
  })

  it('by bonuses is never more than the receipt', () => {
    const receipt = draw({ other: [500], accounts: [cash(500)] })
    // The 300 beyond the price are dropped; they must not turn up as a discount given by hand.
    const result = calculated(receipt, (copy) => changeDiscountPayedBonus(copy, 800))
    expect(result).toMatchObject({ discount: 500, discountPayedBonus: 500, discountReceipt: 0 })
  })

  it('takes up the odd cash and gives it back', () => {
    const receipt = draw({ other: [1234.5], accounts: [cash(1234.5)] })
    // 1234.5 - 4.5 = 1230. The 4.5 is also kept apart from the rest of the discount, so that
    // switching the rounding off can take back exactly that much.
    const rounded = calculated(receipt, (copy) => changeToRoundCash(copy, true))
    expect(rounded).toMatchObject({ discount: 4.5, isHasBeenRoundedTo: 4.5 })
    expect(valuesOf(rounded)).toEqual([1230])
    const back = calculated(rounded, (copy) => changeToRoundCash(copy, false))
    expect(back).toMatchObject({ discount: 0, isHasBeenRoundedTo: 0 })
    expect(valuesOf(back)).toEqual([1234.5])
  })
})

describe('a loyalty program', () => {
  // Pairs of the purchases a step begins at and its percent.
  const conditions = (...steps: [number | null, number][]) =>
    steps.map(([purschaseAt, percent]) => ({ purschaseAt, percent, bonusMaxPayPercent: 0 }))
  const program = {
    id: 1,
    loyaltyType: 'discount',
    discountType: 'fixed',
    discount: 10,
    discountConditions: conditions([0, 20], [10000, 30], [15000, 40]),
  } as LoyaltyProgram

  // The fixed kind takes 10 percent of 1234. The conditional one goes by the client's purchases of
  // 10000, which reach the 30 percent step: 370.2. An accumulative program takes nothing off,
  // though it carries a discount of 10 as well. In all three cases the part given by hand stays 0.
  it.each([
    [{}, 123.4],
    [{ discountType: 'condition' }, 370.2],
    [{ loyaltyType: 'accumulative' }, 0],
  ] as const)('of the kind %j takes off %d', (kind, discount) => {
    const receipt = draw({ other: [1234], accounts: [cash(1234)] })
    const choice = { client: { loyaltyBillSum: 10000 }, coveredIds: [1] }
    const result = calculated(receipt, (copy) =>
      setLoyaltyProgram(copy, { program: { ...program, ...kind }, ...choice }),
    )
    expect(result).toMatchObject({ discount, discountLoyalty: discount, discountReceipt: 0 })
  })

  // A step counts from its very threshold: 10000 gives 30 percent, 9999 still 20. The order of the
  // list matters too, as the third row shows, so sorting the steps beforehand is not a neutral
  // change. A step without a threshold is not picked.
  it.each([
    [conditions([0, 20], [10000, 30], [15000, 40]), 10000, 30],
    [conditions([0, 20], [10000, 30], [15000, 40]), 9999, 20],
    [conditions([10000, 30], [0, 20]), 10000, 20],
    [conditions([15000, 40], [10000, 30]), 20000, 40],
    [conditions([null, 50]), 20000, undefined],
  ])('of steps %j gives %d purchases %s percent', (steps, billSum, percent) => {
    expect(pickDiscountCondition(steps, billSum)?.percent).toBe(percent)
  })
})

describe('an amount typed into an account', () => {
  // A row holds the account, the sum typed, the values of cash, card and deposit, and the change.
  // With 500 on the card, the deposit keeps its 300 and the cash fills up the missing 200. With
  // 900 in cash, only 700 are needed beside the deposit, so 200 go back to the guest.
  it.each([
    // What was charged on a card can't be less than what was typed.
    ['2', 900, [0, 900, 100], 0],
    ['2', 500, [200, 500, 300], 0],
    // Cash gives change instead.
    ['1', 500, [500, 200, 300], 0],
    ['1', 900, [700, 0, 300], 200],
    // A note that happens to be what the bill comes to: the guest was asked for less.
    ['1', 1000, [700, 0, 300], 300],
    ['deposit 1', 100, [0, 900, 100], 0],
    ['deposit 1', 0, [0, 1000, 0], 0],
  ])('%s takes %d: %j, change %d', (id, typed, expected, change) => {
    const receipt = draw({
      other: [1000],
      accounts: [cash(0), card(0)],
      deposits: [{ depositBalance: 300 }],
    })
    // Pressing the card puts the whole 1000 on it. Pressing the deposit then takes as much as its
    // balance allows, 300, and leaves 700 on the card.
    const begun = calculated(receipt, (copy) => {
      for (const one of [2, 'deposit 1']) payBy(copy, one)
    })
    expect(valuesOf(begun)).toEqual([0, 700, 300])
    const result = calculated(begun, (copy) => {
      type(copy, id, String(typed))
    })
    expect(valuesOf(result)).toEqual(expected)
    expect(changeOf(result)).toBe(change)
  })

  it.each([
    ['1', 1000],
    ['2', 0],
  ])('%s takes over from a deposit that would pay for all', (id, change) => {
    const receipt = draw({
      other: [1000],
      accounts: [cash(0), card(0)],
      deposits: [{ depositBalance: 1500 }],
    })
    const begun = calculated(receipt, (copy) => payBy(copy, 'deposit 1'))
    const pressed = calculated(begun, (copy) => payBy(copy, id))
    // Only the accounts are added up here, so 1000 means that nothing is left on the deposit.
    expect(sumOf(pressed.accounts, ({ value }) => value)).toBe(1000)
    const typed = calculated(begun, (copy) => {
      // The last figure is 2000 for the cash and 1000 for the card. Typing has to end where a
      // single press does, with the surplus cash as change. The small figures before it must not
      // leave a part on the deposit for good.
      for (const figure of [2, 20, 200, change + 1000]) changeAccountValue(copy, id, figure)
    })
    expect(valuesOf(typed)).toEqual(valuesOf(pressed))
    expect(changeOf(typed)).toBe(change)
  })

  // Expected values are cash, then card. In the first row 360 - 200 = 160 is needed in cash, so
  // 500 gives 340 back. In the row with 3600, the cash equals the bill at 360 and the card drops
  // to 0; the next zero has to bring the card's 200 back.
  it.each([
    // What was charged on a card stays, and the cash tells the change, in whatever order they come.
    [['card 200', 'cash 500'], [160, 200], 340],
    [['cash 500', 'card 200'], [160, 200], 340],
    [['cash 360', 'card 200'], [160, 200], 0],
    [['card 200', 'cash 100'], [100, 260], 0],
    // Just what the bill costs: he has thought better of the card. 3600 begins like that.
    [['card 200', 'cash 360'], [360, 0], 0],
    [['card 200', 'cash 3600'], [160, 200], 3440],
    [['card 200', 'cash', 'cash 500'], [360, 0], 140],
  ])('%j of a bill of 360: %j, change %d', (steps, expected, change) => {
    const receipt = draw({ other: [360], accounts: [cash(0), card(0)] })
    const result = calculated(receipt, (copy) => {
      payBy(copy, 2)
      // A step with a figure is typed key by key; a bare name such as 'cash' is a press of that
      // account, which takes over the whole bill.
      for (const [name, figure] of steps.map((step) => step.split(' '))) {
        const id = name === 'cash' ? 1 : 2
        if (!figure) payBy(copy, id)
        else type(copy, id, figure)
      }
    })
    expect(valuesOf(result)).toEqual(expected)
    expect(changeOf(result)).toBe(change)
  })

  it('leaves a deposit alone that a card has taken the place of', () => {
    const deposits = [{ depositBalance: 1500 }]
    const receipt = draw({ other: [1330], accounts: [cash(0), card(0)], deposits })
    const result = calculated(receipt, (copy) => {
      // The second press of the card takes the bill back from the deposit. When 230 is typed
      // afterwards, the other 1100 go to the cash, although the deposit's balance would cover
      // them. Of 2000 in cash, 900 are then change.
      for (const id of [2, 'deposit 1', 2]) payBy(copy, id)
      type(copy, 2, '230')
    })
    expect(valuesOf(result)).toEqual([1100, 230, 0])
    expect(changeOf(calculated(result, (copy) => type(copy, 1, '2000')))).toBe(900)
  })

  it.each([
    [0, [1330, 0, 0]],
    [500, [830, 500, 0]],
  ])("leaves a neighbour's deposit alone that could pay the rest of %d", (typed, expected) => {
    const deposits = [{ depositBalance: 1500 }, { depositBalance: 1500 }]
    const receipt = draw({ other: [1330], accounts: [card(0)], deposits })
    const result = calculated(receipt, (copy) => {
      // Deposit 2 is chosen and then replaced by deposit 1, so it has a history but no money. What
      // deposit 1 gives up must go to the card: with 500 typed, 1330 - 500 = 830.
      for (const id of [1, 'deposit 2', 'deposit 1']) payBy(copy, id)
      expect(valuesOf(copy)).toEqual([0, 1330, 0])
      type(copy, 'deposit 1', String(typed))
    })
    expect(valuesOf(result)).toEqual(expected)
  })

  it('leaves the rest to the other account, whatever the discount becomes', () => {
    const receipt = draw({ other: [1320], accounts: [cash(0), card(0)] })
    const paid = calculated(receipt, (copy) => {
      payBy(copy, 2)
      changeAccountValue(copy, 2, 1000)
    })
    expect(valuesOf(paid)).toEqual([320, 1000])
    // The 1000 was typed and stays; the cash was only the rest and bears the discount, 320 - 70 =
    // 250.
    expect(valuesOf(calculated(paid, (copy) => changeDiscount(copy, 70)))).toEqual([250, 1000])
  })

  it('turns nothing negative when the deposits pay for more than its part', () => {
    const receipt = draw({
      policy: 'SEMI',
      fiscal: [800],
      other: [200],
      accounts: [{ value: 500, isFiscal: true }, cash(0)],
      deposits: [{ value: 500 }],
    })
    // The non-fiscal deposit of 500 exceeds the non-fiscal line of 200, so it already pays for
    // some of the fiscal part. The fiscal account is left with 1000 - 500 - 100 = 400.
    const result = calculated(receipt, (copy) => changeAccountValue(copy, 2, 100))
    expect(valuesOf(result)).toEqual([400, 100, 500])
  })

  // The fiscal deposit stops at the 800 of the fiscal line, and the cash keeps its 200. The
  // non-fiscal one may pay for fiscal lines too, so it takes all 1000 and empties the rest.
  it.each([
    // What the register is paid beyond its own lines would be a receipt for nothing.
    ['deposit 1', 1000, [0, 200, 800, 0]],
    ['deposit 2', 1000, [0, 0, 0, 1000]],
  ])('into %s takes %d only where it may', (id, typed, expected) => {
    const receipt = draw({
      policy: 'SEMI',
      fiscal: [800],
      other: [200],
      accounts: [{ value: 800, isFiscal: true }, cash(200)],
      deposits: [{ isFiscal: true, depositBalance: 1500 }, { depositBalance: 1500 }],
    })
    const result = calculated(receipt, (copy) => changeAccountValue(copy, id, typed))
    expect(valuesOf(result)).toEqual(expected)
  })
})

describe('a line that leaves the fiscal document', () => {
  it('takes its money along', () => {
    const accounts = [{ value: 1000, isFiscal: true }, cash(0)]
    const receipt = draw({ policy: 'SEMI', fiscal: [800, 200], accounts })
    const result = calculated(receipt, (copy) => changeFiscalSelling(copy, [2], false))
    expect(valuesOf(result)).toEqual([800, 200])
    const back = calculated(result, (copy) => changeFiscalSelling(copy, [2], true))
    expect(valuesOf(back)).toEqual([1000, 0])
  })

  it('leaves nothing unpaid beside a deposit', () => {
    const receipt = draw({
      policy: 'SEMI',
      fiscal: [800, 200],
      accounts: [{ value: 700, isFiscal: true }, cash(0)],
      deposits: [{ value: 300 }],
    })
    // The deposit's 300 cover the 200 that leave the fiscal part and 100 of what remains in it.
    // The fiscal account therefore still has 700 to pay, and no money moves.
    const result = calculated(receipt, (copy) => changeFiscalSelling(copy, [2], false))
    expect(valuesOf(result)).toEqual([700, 0, 300])
  })

  it('stays where no account could take its money', () => {
    const accounts = [{ value: 1000, isFiscal: true }]
    const receipt = draw({ policy: 'SEMI', fiscal: [800, 200], accounts })
    // Wrapped in a function, since `toThrow` has to make the call itself. The change fails on the
    // copy, which is why the line of the original is still fiscal afterwards.
    const change = () => calculated(receipt, (copy) => changeFiscalSelling(copy, [2], false))
    expect(change).toThrow('Not found account')
    expect(receipt.selling[1]!.isFiscal).toBe(true)
  })
})

describe('whatever the cashier does', () => {
  // A generator of our own, so that a failing run can be repeated by its number.
  function randomOf(seed: number) {
    let state = seed
    // Hands out whole numbers from 0 up to but not including `below`. `>>> 0` keeps the state
    // unsigned; a negative one would give negative indexes.
    return (below: number) => {
      state = (Math.imul(state, 1103515245) + 12345) >>> 0
      return Math.floor((state / 2 ** 32) * below)
    }
  }

  // Under SEMI the kinds alternate over at least two accounts, so there is one of either kind and
  // a line can change sides. The order of the draws is part of a run: adding or moving one gives
  // every seed another receipt.
  function anyReceipt(random: (below: number) => number) {
    const policy = (['ALL', 'OFF', 'SEMI'] as const)[random(3)]!
    const amounts = Array.from({ length: 1 + random(6) }, () => (1 + random(200_000)) / 100)
    const kinds = policy === 'SEMI' ? [true, false] : [policy === 'ALL']
    const accounts = Array.from({ length: kinds.length + random(3) }, (_, index) => ({
      isFiscal: kinds[index % kinds.length],
      isElectronic: random(2) === 1,
    }))
    const deposits = Array.from({ length: random(3) }, () => ({
      isFiscal: kinds[random(kinds.length)],
      depositBalance: random(150_000) / 100,
    }))
    // Under SEMI all lines start out fiscal; the random steps move them out and back.
    const lines = policy === 'OFF' ? { other: amounts } : { fiscal: amounts }
    return draw({ policy, ...lines, accounts, deposits })
  }

  // Amounts go up to 2999.99 and may exceed the bill, so the limits are tried as well. The
  // account, the line and the switches are drawn when the change runs, from the same generator.
  // Outside SEMI the step for fiscal lines does nothing, but the receipt is still recalculated.
  function anyChange(random: (below: number) => number, receipt: PrecheckReceipt) {
    const any = <T>(list: T[]) => list[random(list.length)]!
    const amount = random(300_000) / 100
    const changes = [
      (copy: PrecheckReceipt) => changeDiscount(copy, amount),
      (copy: PrecheckReceipt) => changeDiscountPayedBonus(copy, amount),
      (copy: PrecheckReceipt) => payBy(copy, any([...copy.accounts, ...copy.depositAccounts]).id),
      (copy: PrecheckReceipt) => changeToRoundCash(copy, random(2) === 1),
      (copy: PrecheckReceipt) =>
        changeAccountValue(copy, any([...copy.accounts, ...copy.depositAccounts]).id, amount),
      (copy: PrecheckReceipt) =>
        receipt.fiscalPolicy === 'SEMI' &&
        changeFiscalSelling(copy, [any(copy.selling).id], random(2) === 1),
    ]
    return any(changes)
  }

  // Holds the rules for any state and tells whether the receipt is fully paid. Less than the price
  // is allowed midway, more is not.
  function check(receipt: PrecheckReceipt) {
    const { sellingSum } = precheckSums(receipt)
    const accounts = [...receipt.accounts, ...receipt.depositAccounts]
    const paid = roundTo(accountsSum(accounts) + receipt.discount)
    expect(paid).toBeLessThanOrEqual(sellingSum)
    for (const account of accounts) {
      expect(account.value).toBeGreaterThanOrEqual(0)
      expect(account.value).toBeLessThanOrEqual(mostOn(receipt, account))
      // Fails on a value with fractions of a kopeck.
      expect(account.value).toBe(roundTo(account.value))
    }
    for (const line of receipt.selling) {
      expect(line.toPay).toBeGreaterThanOrEqual(0)
      expect(line.discount).toBeGreaterThanOrEqual(0)
    }
    if (receipt.fiscalPolicy === 'SEMI') {
      const fiscalLines = receipt.selling.filter((line) => line.isFiscal)
      // Only an upper limit: fiscal lines may be paid from non-fiscal accounts, but not the other
      // way round.
      expect(accountsSum(accounts, { isFiscal: true })).toBeLessThanOrEqual(
        sumOf(fiscalLines, (line) => line.toPay),
      )
    }
    // Spreading the discount over the lines may neither lose nor add a kopeck.
    expect(sumOf(receipt.selling, (line) => line.discount)).toBe(receipt.discount)
    expect(sumOf(receipt.selling, (line) => line.toPay)).toBe(
      roundTo(sellingSum - receipt.discount),
    )
    return paid === sellingSum
  }

  it('the money adds up', () => {
    for (let seed = 1; seed <= 300; seed++) {
      const random = randomOf(seed)
      let receipt = anyReceipt(random)
      const steps: string[] = []
      try {
        for (let step = 0; step < 12; step++) {
          const change = anyChange(random, receipt)
          // The text of the function itself, which names the kind of step in the error message.
          steps.push(String(change))
          receipt = calculated(receipt, change)
          // With something unpaid there is no settled state to return to, so the trip to another
          // discount and back is left out; the steps go on.
          if (!check(receipt)) continue
          // What another discount takes away comes back with the present one.
          const other = calculated(receipt, (copy) => changeDiscount(copy, random(300_000) / 100))
          const back = calculated(other, (copy) => changeDiscount(copy, receipt.discount))
          expect(valuesOf(back)).toEqual(valuesOf(receipt))
        }
        // From wherever he has got to, a discount of his choice makes the receipt payable.
        receipt = calculated(receipt, (copy) => changeDiscount(copy, random(50_000) / 100))
        expect(check(receipt)).toBe(true)
      } catch (error) {
        // The seed is enough to play the run again, and the cause keeps the assertion that failed.
        throw new Error(`Receipt ${seed} after ${steps.join('\n')}`, { cause: error })
      }
    }
  }, 30_000)
})
