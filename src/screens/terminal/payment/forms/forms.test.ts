/*
 * Checks how the payment forms move a receipt's money between accounts when amounts, discounts,
 * bonuses or fiscal boxes change. Each test first puts a receipt into the terminal store with
 * `take`, then mounts a form with `show`, which hands over whatever receipt is active at that
 * moment. Changes come either through the form's own fields or straight through `changePrecheck`,
 * so both directions between field and receipt are covered. `receipt` and `values` read the
 * outcome back from the store, and tests wait for `nextTick` where the page has to follow a change
 * made outside it.
 */
import { mount, type VueWrapper } from '@vue/test-utils'
import { afterEach, beforeEach, describe, expect, it } from 'vitest'
import { nextTick, type Component } from 'vue'
import { routeLocationKey } from 'vue-router'
import { useDeviceStore } from '@/core/device/store'
import { useUserStore } from '@/core/session/user'
import type { LoyaltyProgram } from '@/domain/payment/loyalty'
import {
  makeFinanceAccount,
  makePrecheckReceipt,
  type FinanceAccount,
  type PrecheckReceipt,
} from '@/domain/payment/precheck'
import { changeAccountValue, changeDiscount, payBy } from '@/domain/payment/precheckCalculator'
import { makeCustomer, makeReceipt, makeSaleLine } from '@/domain/terminal/records'
import { useTerminalStore } from '@/domain/terminal/store'
import { offerPayment } from '@/domain/payment/accounts'
import { changePrecheck } from '@/domain/payment/changePrecheck'
import PaymentWarnings from '../PaymentWarnings.vue'
import CalculationForm from './CalculationForm.vue'
import LoyaltyForm from './LoyaltyForm.vue'
import { followTerms, setPayer } from '@/domain/payment/payer'
import ReceiptView from './ReceiptView.vue'

/**
 * What `show` has mounted and `afterEach` still has to take down.
 */
const shown: VueWrapper[] = []

function show(component: Component) {
  const receipt = useTerminalStore().activePrecheckReceipt
  const props = { receipt, receiptIds: [1], isRegisterConnected: true, printer: null }
  // The form has to hang in the real document, since focus is checked through
  // `document.activeElement`, which never points at a detached element. The route is a bare object
  // under the router's injection key, so no router has to be installed.
  const wrapper = mount(component, {
    attachTo: document.body,
    props: component === CalculationForm ? props : { receipt },
    global: { provide: { [routeLocationKey as symbol]: { params: { id: '1' } } } },
  })
  shown.push(wrapper)
  return wrapper
}

/**
 * Lines and accounts get ids from 1 in the order given, while `values()` and the lists of found
 * fields count from 0: account 1 is `values()[0]`. Every line starts out fiscal. `rest` is spread
 * last, so it can replace defaults such as the empty `customers`.
 */
function take(amounts: number[], accounts: Partial<FinanceAccount>[], rest = {}) {
  const terminal = useTerminalStore()
  const made = accounts.map((account, index) =>
    makeFinanceAccount({
      id: index + 1,
      posName: `Счёт ${index + 1}`,
      ...account,
    } as FinanceAccount),
  )
  terminal.precheckReceipts = [
    makePrecheckReceipt({
      receiptId: 1,
      receipt: makeReceipt({ id: 1 }),
      legalEntityId: 1,
      customers: [],
      selling: amounts.map((amount, index) =>
        makeSaleLine({ id: index + 1, positionName: `Чай ${index + 1}`, amount, isFiscal: true }),
      ),
      accounts: made,
      ...rest,
    }),
  ]
  terminal.setActivePrecheckReceipt(1)
}

/**
 * A function, like `values`, so that every expectation sees the receipt as it is then, not as it
 * was before a change.
 */
const receipt = () => useTerminalStore().activePrecheckReceipt as PrecheckReceipt
const values = () => receipt().accounts.map(({ value }) => value)
const cash = { isElectronic: false }
const card = { isElectronic: true }

beforeEach(() => {
  useDeviceStore().setWidth(1440)
  // Without this right the discount field is read-only, and tests that type a discount would fail.
  const permissions = [{ id: 1, slug: 'terminal_operation_dangerous_receipt_self_discount' }]
  useUserStore().user = { appointment: [{ cafeId: 1, permissions }] } as never
})

afterEach(() => {
  // `splice(0)` empties the list while handing out its items, so no form is unmounted a second
  // time after the next test.
  for (const wrapper of shown.splice(0)) wrapper.unmount()
})

it('warns of a missing fiscal receipt only for money that needs one', async () => {
  take(
    [100],
    [
      { ...card, isFiscal: true },
      { ...cash, isFiscal: false },
    ],
  )
  changePrecheck((copy) => changeAccountValue(copy, 1, 100))
  const props = { receipt: receipt(), fault: 'registerMissing' as const }
  const warning = mount(PaymentWarnings, { props })
  expect(warning.text()).toContain('ККМ не настроена')
  // The fault given to the component stays the same. Only the move of the 100 from the fiscal card
  // to the non-fiscal cash account makes the warning go.
  changePrecheck((copy) => payBy(copy, 2))
  await nextTick()
  expect(warning.text()).toBe('')
})

describe('the calculation form', () => {
  const field = (form: VueWrapper, account: number) =>
    form.findAll<HTMLInputElement>('.account input')[account]!

  it('keeps the cash received and tells the change while it covers the sum', async () => {
    take([740], [cash, card])
    const form = show(CalculationForm)
    await nextTick()
    expect(document.activeElement).toBe(field(form, 0).element)

    // Only the 740 due go on the account, while the field keeps the 1000 received; the change is
    // 1000 − 740 = 260.
    await field(form, 0).setValue('1000')
    expect(values()).toEqual([740, 0])
    expect(field(form, 0).element.value).toBe('1000')
    expect(form.text()).toContain('Сдача 260,00')

    await field(form, 0).trigger('blur')
    expect(field(form, 0).element.value).toBe('1000')

    // A discount that comes later only makes the change larger.
    changePrecheck((copy) => changeDiscount(copy, 40))
    await nextTick()
    expect(field(form, 0).element.value).toBe('1000')
    expect(form.text()).toContain('Сдача 300,00')

    // The second button is the card's. It takes the whole 740 − 40 = 700, which leaves no cash to
    // give change from.
    await form.findAll('.account button')[1]!.trigger('click')
    expect(values()).toEqual([0, 700])
    expect(field(form, 0).element.value).toBe('')
    expect(form.text()).not.toContain('Сдача')
  })

  it('marks what is more than there is to pay, and takes it once there is room', async () => {
    take([740], [cash, card])
    // Leaves 740 − 540 = 200 to pay.
    changePrecheck((copy) => changeDiscount(copy, 540))
    const form = show(CalculationForm)
    await field(form, 1).setValue('30')
    // 30 fits into the 200, 300 doesn't. The refused figure also undoes the accepted 30, so cash
    // is back at the full 200, yet the field goes on showing 300.
    await field(form, 1).setValue('300')
    expect(values()).toEqual([200, 0])
    expect(field(form, 1).element.value).toBe('300')
    expect(field(form, 1).attributes('aria-invalid')).toBe('true')
    // With 740 due again the waiting 300 fits, and cash keeps the other 440.
    changePrecheck((copy) => changeDiscount(copy, 0))
    await nextTick()
    expect(values()).toEqual([440, 300])

    // A figure that is too large must not outlive a press on the account's name, which puts the
    // real 740 in its place.
    await field(form, 1).setValue('7000')
    await form.findAll('.account button')[1]!.trigger('click')
    expect(field(form, 1).element.value).toBe('740')
  })

  it('puts everything on the account whose name is pressed, also on a partly fiscal receipt', async () => {
    take([600, 400], [{ ...card, isFiscal: true }, { ...card, isFiscal: true }, cash], {
      fiscalPolicy: 'SEMI',
    })
    changePrecheck((copy) => changeAccountValue(copy, 1, 1000))
    const form = show(CalculationForm)
    await form.findAll('.account button')[1]!.trigger('click')
    expect(values()).toEqual([0, 1000, 0])
    expect(field(form, 1).element.readOnly).toBe(true)
  })

  it('leaves a per cent as it is typed, though the money it gives is rounded', async () => {
    take([33], [card])
    const form = show(CalculationForm)
    const discount = form.find<HTMLInputElement>('.discount__field input')
    // The unit has to be switched before typing, as the figure is meant as a per cent.
    await form
      .findAll('button')
      .find((button) => button.text() === '%')!
      .trigger('click')
    await discount.setValue('12,5')
    await nextTick()
    // 12.5 % of 33 is 4.125, rounded to 4.13. Reckoned back, that would be about 12.52 %, so
    // showing the outcome would alter the figure under the typist's hands.
    expect(receipt().discount).toBe(4.13)
    expect(discount.element.value).toBe('12,5')
  })

  it.each([
    [
      'a loyalty program',
      () => changePrecheck((copy) => (copy.loyaltyProgram = { id: 1 } as never)),
    ],
    ['a missing right', () => (useUserStore().user!.appointment[0]!.permissions = [])],
  ])('locks the discount for %s', async (_why, lock) => {
    take([33], [card])
    // Has to run after `take`, because the first case changes the active receipt, and before the
    // form is mounted.
    lock()
    expect(
      show(CalculationForm).find<HTMLInputElement>('.discount__field input').element.readOnly,
    ).toBe(true)
  })
})

describe('the paying guest', () => {
  // `loyaltyId` ties the guest to the program with that id; the name serves as uid too, so tests
  // can choose a payer by it.
  const guest = (uid: string, loyaltyId: number) =>
    makeCustomer({ uid, fio: uid, client: { id: 1, loyaltyId, bonusBalance: 100 } as never })
  const program = (id: number, rest: object) =>
    ({
      id,
      discountType: 'fixed',
      excludeMenuFolders: [],
      excludeMenuPositions: [],
      ...rest,
    }) as unknown as LoyaltyProgram
  const customers = () => [guest('Анна', 1), guest('Олег', 2)]

  beforeEach(() => {
    useTerminalStore().loyaltyPrograms = [
      program(1, { loyaltyType: 'discount', discount: 10 }),
      program(2, { loyaltyType: 'accumulative', bonusMaxPayPercent: 30 }),
    ]
    take([200], [card], { customers: customers() })
  })

  it('is the first one, with the discount of his program', () => {
    changePrecheck(offerPayment)
    // 10 % of 200 is 20, which leaves 180 for the card.
    expect(receipt()).toMatchObject({ discountLoyalty: 20, customerToPrecheck: { uid: 'Анна' } })
    expect(values()).toEqual([180])
    changePrecheck((copy) => setPayer(copy, null))
    expect(receipt()).toMatchObject({ discount: 0, customerToPrecheck: null, loyaltyProgram: null })
  })

  it('keeps a discount by hand when he is chosen again, or his terms are read anew', () => {
    changePrecheck(offerPayment)
    // The 50 replaces the program's 20. Neither choosing the same guest again nor rereading his
    // terms may bring the 20 back.
    changePrecheck((copy) => changeDiscount(copy, 50))
    changePrecheck((copy) => setPayer(copy, 'Анна'))
    changePrecheck(followTerms)
    expect(receipt()).toMatchObject({ discount: 50, discountReceipt: 50 })
  })

  it('gets a discount by hand while his program gives nothing yet', () => {
    useTerminalStore().loyaltyPrograms = [program(1, { loyaltyType: 'discount', discount: 0 })]
    changePrecheck(offerPayment)
    const { element } = show(CalculationForm).find<HTMLInputElement>('.discount__field input')
    // Makes sure the field is open despite a program, not for want of one.
    expect(receipt().loyaltyProgram).not.toBeNull()
    expect(element.readOnly).toBe(false)
  })

  it('pays with as many bonuses as the program allows', async () => {
    changePrecheck((copy) => setPayer(copy, 'Олег'))
    const form = show(LoyaltyForm)
    // 30 % of 200 is 60. The guest has 100 bonuses, so it is the program that sets the limit here.
    expect(form.text()).toContain('Максимум 60,00')
    // One too many is refused outright, not cut down to 60, so the discount stays 0.
    await form.find('input').setValue('61')
    expect(receipt().discount).toBe(0)
    await form.find('input').setValue('60')
    expect(receipt()).toMatchObject({ discount: 60, discountPayedBonus: 60 })
  })
})

describe("a line's fiscal box", () => {
  it('moves the money without the calculation form', async () => {
    take([700, 300], [{ ...card, isFiscal: true }, cash], { fiscalPolicy: 'SEMI' })
    changePrecheck((copy) => changeAccountValue(copy, 1, 1000))
    // Unticks the second line, worth 300. Its money leaves the fiscal card for the cash account,
    // though only the receipt view is mounted.
    await show(ReceiptView).findAll('input[type=checkbox]')[1]!.setValue(false)
    expect(values()).toEqual([700, 300])
  })

  it('stays, with the money, when there is no account for the other part', async () => {
    take([700, 300], [{ ...card, isFiscal: true }], { fiscalPolicy: 'SEMI' })
    changePrecheck((copy) => changeAccountValue(copy, 1, 1000))
    const box = show(ReceiptView).findAll<HTMLInputElement>('input[type=checkbox]')[1]!
    // The browser's box is already unticked when the change is refused, so the box and the line's
    // `isFiscal` both have to be checked: one could be right while the other is not.
    await box.setValue(false)
    expect(box.element.checked).toBe(true)
    expect(receipt().selling[1]!.isFiscal).toBe(true)
    expect(values()).toEqual([1000])
    expect(useDeviceStore().notifications.at(-1)?.status).toBe('danger')
  })
})
