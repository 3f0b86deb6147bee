import { useIntervalFn, useTimeoutFn } from '@vueuse/core'
import { computed, reactive, ref, shallowRef, watch } from 'vue'
import { useRoute } from 'vue-router'
import { notify } from '@/core/device/notify'
import { useDevice } from '@/core/device/useDevice'
import { isRefusal } from '@/core/http/exchange'
import { useMessages } from '@/core/i18n/messages'
import { usePermissions } from '@/core/session/permissions'
import { dueSums, precheckSums, type PrecheckReceipt } from '@/domain/payment/precheck'
import { changeDiscount, changeOf } from '@/domain/payment/precheckCalculator'
import { useUnsettledPayments } from '@/domain/payment/unsettled'
import type { Id, TerminalCustomer } from '@/domain/terminal/records'
import { useTerminalStore } from '@/domain/terminal/store'
import { useBusy } from '@/ui/form/useBusy'
import { terminalMessages } from '@/screens/shared/messages/terminalMessages'
import { isUntouched, offerPayment } from '@/domain/payment/accounts'
import { changePrecheck } from '@/domain/payment/changePrecheck'
import { forgetChange, showChange } from './changeNotice'
import { connectDevices, lookForRegister, type EntityDevices } from './entityDevices'
import { expectCancelled, followFloor } from './followFloor'
import { paymentMessages } from './messages'
import { loadReceiptsAgain, takePayment } from './takePayment'
import { useBill } from './useBill'
import { useWayOut } from './useWayOut'

export type Precheck = ReturnType<typeof usePrecheck>

interface Screen {
  /** Asks for the reason of a discount; false when the cashier thinks better of it. */
  askReason: () => Promise<boolean>
  /** Whether the goods are really to be given away. */
  confirmFree: () => Promise<boolean>
  /** Prints the bill as drawn, where the legal entity has no printer for bills. */
  printDrawnBill: () => Promise<void>
}

/** The receipts of a tile or a guest are paid one after the other. */
export function usePrecheck({ askReason, confirmFree, printDrawnBill }: Screen) {
  const terminal = useTerminalStore()
  const route = useRoute()
  const { can } = usePermissions()
  const { phone } = useDevice()
  const { t, textOf } = useMessages(paymentMessages, terminalMessages)
  const { goBack, goOn } = useWayOut()
  const payment = useBusy()

  const receipt = computed(() => terminal.activePrecheckReceipt)
  const devices = shallowRef<EntityDevices | null>(null)
  const failure = ref('')
  /** The payment that a phone confirms; it goes on when this has been taken away. */
  const completed = ref<{ cashierName: string; change: number; fromDeposits: number } | null>(null)
  /** A press that comes too early was meant for the receipt or the sum that stood there before. */
  const { isPending: isJustShown, start: letRead } = useTimeoutFn(() => {}, 700, {
    immediate: false,
  })

  function start() {
    const { tileId, customerUid } = route.params
    if (tileId) terminal.setTileId(Number(tileId))
    open(null)
    terminal.precheckPrepare(
      tileId ? { tileId: Number(tileId) } : { customerUid: `${customerUid}` },
    )
    open(nextReceipt()?.receiptId ?? null)
  }

  /** Where a bracelet has led here, its wearer wants to pay, and may have several. */
  function nextReceipt() {
    const isAsked = ({ uid }: TerminalCustomer) => uid === route.query.customerUid
    const asked = terminal.precheckReceipts.find(({ customers }) => customers.some(isAsked))
    return asked ?? terminal.precheckReceipts[0]
  }

  const open = (id: Id | null) => terminal.setActivePrecheckReceipt(id)

  /**
   * A receipt comes with a way to pay it, and its register is looked for. The cashier sees how that
   * stands; a payment asks it again.
   */
  function prepare(shown: PrecheckReceipt | null) {
    devices.value = null
    failure.value = ''
    try {
      if (shown && isUntouched(shown)) {
        changePrecheck((copy) => offerPayment(copy, String(route.query.customerUid)))
      }
      devices.value = shown && connectDevices(shown)
    } catch (error) {
      failure.value = textOf((error as Error).message)
      // The owner may just have made the account that was missing.
      void terminal.followTerms(0)
    }
  }

  // A receipt that was changed elsewhere comes as a new one, and so do its forms.
  const showing = ref(0)
  watch(
    receipt,
    (shown) => {
      showing.value++
      prepare(shown)
    },
    { flush: 'sync' },
  )
  useIntervalFn(() => devices.value && void lookForRegister(devices.value), 5000)

  // A receipt goes when it has been paid here, or turns out to be closed by somebody else.
  watch(
    () => !receipt.value && !payment.isBusy.value && !completed.value,
    (isDone) => {
      if (!isDone) return
      const next = nextReceipt()
      if (next) {
        open(next.receiptId)
        letRead()
      } else void goOn()
    },
  )

  // The answer to a payment was lost, and the receipt turns out to be closed.
  const unsettled = useUnsettledPayments()
  watch(
    () => terminal.precheckReceipts.some(({ receiptId }) => unsettled.isTold(receiptId)),
    (isClosed) => isClosed && loadReceiptsAgain(),
  )
  // Then its change is due as well.
  const unanswered = shallowRef<PrecheckReceipt>()
  watch(
    () => unanswered.value && unsettled.isTold(unanswered.value.receiptId),
    (isClosed) => isClosed && showChange(unanswered.value!),
  )

  const isReasonMissing = ({ discountReceipt, discountComment }: PrecheckReceipt) =>
    can('terminal_operation_dangerous_receipt_self_discount_comment') &&
    discountReceipt > 0 &&
    !discountComment.trim()

  /** Beside a payment that went through it would still say that it hasn't. */
  let refusal = ''

  /** `undo` runs when the receipt stays unpaid, before anybody else's changes to it come in. */
  async function complete(
    paid: PrecheckReceipt,
    { isReasonWanted = false, undo = (): unknown => undefined },
  ) {
    if (!devices.value) return
    const { cashierName = '' } = devices.value.printer ?? {}
    forgetChange()
    notify.takeBack(refusal)
    try {
      const isMeant = !(isReasonWanted || isReasonMissing(paid)) || (await askReason())
      if (!isMeant || !(await takePayment(paid))) return void undo()
      unanswered.value = undefined
      const { fromDeposits } = dueSums(paid)
      if (phone.value) completed.value = { cashierName, change: changeOf(paid), fromDeposits }
      else showChange(paid)
    } catch (failure) {
      refusal = (failure as Error).message
      unanswered.value = { ...paid }
      undo()
      // An account that was hidden meanwhile is refused.
      if (isRefusal(failure)) await terminal.followTerms(0)
      await loadReceiptsAgain()
    }
  }

  const pay = payment.guarded(async () => {
    if (receipt.value) await complete(receipt.value, {})
  })

  /** Gives the whole receipt as a discount and closes it. */
  const closeWithoutPay = payment.guarded(async () => {
    const paid = receipt.value
    const isReasonWanted = can('terminal_operation_dangerous_receipt_close_without_pay_comment')
    const isMeant = isReasonWanted || (await confirmFree())
    if (!isMeant || !paid || receipt.value !== paid) return
    const before = amountsOf(paid)
    changePrecheck((copy) => changeDiscount(copy, precheckSums(copy).sellingSum))
    await complete(paid, {
      isReasonWanted,
      // Onto this very record: one that has come anew since has amounts of its own.
      undo: () => Object.assign(paid, before),
    })
  })

  const cancel = payment.guarded(async () => {
    if (!receipt.value) return
    const { receiptId } = receipt.value
    try {
      await terminal.precheckCancel(receiptId)
    } catch (failure) {
      if (!isRefusal(failure)) expectCancelled(receiptId)
      return void (await loadReceiptsAgain())
    }
    await goBack()
  })

  start()
  // Somebody else's turn.
  forgetChange()
  expectCancelled()
  // The office may have changed the guest's program, or made an account: the next payment has that.
  void terminal.followTerms(0)
  // Other tills take payments and deposits of these guests, and the office changes their terms.
  watch(
    () => [terminal.receipts, terminal.loyaltyPrograms],
    () => {
      if (payment.isBusy.value) return
      const shown = receipt.value
      const before = shown && splitOf(shown)
      followFloor()
      if (!shown) return
      // One that is shown anew comes with a notice of its own.
      if (receipt.value !== shown) return letRead()
      if (splitOf(shown) === before) return
      notify.info(t('receiptChanged'))
      letRead()
    },
  )

  return reactive({
    receipt,
    /** Key of everything that shows the receipt. */
    showing,
    receipts: computed(() => terminal.precheckReceipts),
    receiptIds: computed(() => terminal.precheckReceipts.map((one) => one.receiptId)),
    devices,
    failure,
    completed,
    /** From the press to the end nothing changes what is paid. */
    isPaying: payment.isBusy,
    isBusy: computed(() => payment.isBusy.value || isJustShown.value),
    letRead,
    open,
    pay,
    closeWithoutPay,
    cancel,
    ...useBill(devices, printDrawnBill),
  })
}

/** Who pays how much; the same text as long as nothing of it changes. */
const splitOf = ({ discount, accounts, depositAccounts }: PrecheckReceipt) =>
  [discount, ...[...accounts, ...depositAccounts].map(({ value }) => value)].join()

/** What a discount changes on a receipt; the calculator writes new lists, so these stay. */
function amountsOf(receipt: PrecheckReceipt) {
  const { discount, isHasBeenRoundedTo, discountPayedBonus, discountLoyalty } = receipt
  const { discountReceipt, accounts, depositAccounts, selling, plan } = receipt
  return {
    discount,
    isHasBeenRoundedTo,
    discountPayedBonus,
    discountLoyalty,
    discountReceipt,
    accounts,
    depositAccounts,
    selling,
    plan,
  }
}
