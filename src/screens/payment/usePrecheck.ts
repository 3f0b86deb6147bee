import { computed, nextTick, onScopeDispose, reactive, ref, shallowRef, watch } from 'vue'
import { useRoute, useRouter } from 'vue-router'
import { notify } from '@/core/device/notify'
import { useDevice } from '@/core/device/useDevice'
import { useMessages } from '@/core/i18n/messages'
import { usePermissions } from '@/core/session/permissions'
import { useCafeStore } from '@/domain/cafe/store'
import { fiscalRegister } from '@/domain/shared/fiscalRegister'
import { precheckSums, type PrecheckReceipt } from '@/domain/terminal/precheck'
import { makePrecheckBill, type PrecheckBill } from '@/domain/terminal/precheckBill'
import { changeDiscount } from '@/domain/terminal/precheckCalculator'
import type { Id } from '@/domain/terminal/records'
import { useTerminalStore } from '@/domain/terminal/store'
import { useBusy } from '@/ui/form/useBusy'
import { terminalHistory } from '@/screens/shared/floor/history'
import { terminalMessages } from '@/screens/shared/messages/terminalMessages'
import { fillAccounts, isUntouched } from './accounts'
import { changePrecheck } from './changePrecheck'
import { connectDevices, type EntityDevices } from './entityDevices'
import { loadReceiptsAgain, takePayment } from './takePayment'

export type Precheck = ReturnType<typeof usePrecheck>

interface Screen {
  /** Asks for the reason of a discount; false when the cashier thinks better of it. */
  askReason: () => Promise<boolean>
  /** Prints the bill as drawn, where the legal entity has no printer for bills. */
  printDrawnBill: () => Promise<void>
}

/** The receipts of a tile or a guest are paid one after the other. */
export function usePrecheck({ askReason, printDrawnBill }: Screen) {
  const terminal = useTerminalStore()
  const cafe = useCafeStore()
  const route = useRoute()
  const router = useRouter()
  const { can } = usePermissions()
  const { phone } = useDevice()
  const { t } = useMessages(terminalMessages)
  const payment = useBusy()
  const printing = useBusy()

  const isTile = route.name === 'cafe-terminal-precheck-tile'
  const receipt = computed(() => terminal.activePrecheckReceipt)
  const devices = shallowRef<EntityDevices | null>(null)
  const isReady = ref(false)
  const failure = ref('')
  const bill = shallowRef<PrecheckBill | null>(null)
  /** The payment that a phone confirms; it goes on when this has been taken away. */
  const completed = ref<{ cashierName: string } | null>(null)

  /** A second press that comes late was not meant for the receipt that has just appeared. */
  const isJustShown = ref(false)

  let isGone = false
  onScopeDispose(() => (isGone = true))

  async function start() {
    const { tileId, customerUid } = route.params
    if (isTile) terminal.setTileId(Number(tileId))
    terminal.precheckPrepare(
      isTile ? { tileId: Number(tileId) } : { customerUid: `${customerUid}` },
    )
    open(terminal.precheckReceipts[0]?.receiptId ?? null)
    await devices.value?.checked
    isReady.value = true
  }

  /** Shows a receipt, the first time with a way to pay it, and looks for its register. */
  function open(id: Id | null) {
    terminal.setActivePrecheckReceipt(id)
    devices.value = null
    failure.value = ''
    try {
      if (receipt.value && isUntouched(receipt.value)) changePrecheck(fillAccounts)
      devices.value = connectDevices(receipt.value)
    } catch (error) {
      failure.value = t((error as Error).message)
    }
  }

  async function goTo(name: string) {
    // Who has gone somewhere else meanwhile isn't fetched back.
    if (isGone) return
    // What was done here is done, wherever the cashier ends up.
    await router.replace({ name }).catch(() => {})
  }

  function leave() {
    if (!isTile) return goTo('cafe-terminal-reception')
    if (!terminal.receipts.some(({ tileId }) => tileId)) return goTo('cafe-terminal-tiles')
    return goTo(phone.value ? terminalHistory.goToView().name : 'cafe-terminal-tile')
  }

  // One that was changed elsewhere has come anew: what was typed for it belonged to the former one.
  const showing = ref(0)
  watch(receipt, () => showing.value++, { flush: 'sync' })

  // A receipt goes when it has been paid here, or turns out to be closed by somebody else.
  watch(
    () => !receipt.value && !payment.isBusy.value && !completed.value,
    (isDone) => {
      if (!isDone) return
      const next = terminal.precheckReceipts[0]
      if (next) {
        open(next.receiptId)
        isJustShown.value = true
        setTimeout(() => (isJustShown.value = false), 500)
      } else void leave()
    },
  )

  const isReasonMissing = ({ discountReceipt, discountComment }: PrecheckReceipt) =>
    can('terminal_operation_dangerous_receipt_self_discount_comment') &&
    discountReceipt > 0 &&
    !discountComment.trim()

  /** `undo` runs when the receipt stays unpaid, before anybody else's changes to it come in. */
  async function complete(paid: PrecheckReceipt, { isReasonWanted = false, undo = () => {} }) {
    if (!devices.value) return
    const { cashierName = '' } = devices.value.printer ?? {}
    try {
      const isMeant = !(isReasonWanted || isReasonMissing(paid)) || (await askReason())
      if (!isMeant || !(await takePayment(paid, devices.value))) undo()
      else if (phone.value) completed.value = { cashierName }
    } catch {
      undo()
      await loadReceiptsAgain()
    }
  }

  const pay = payment.guarded(async () => {
    if (receipt.value) await complete(receipt.value, {})
  })

  /** Gives the whole receipt as a discount and closes it. */
  const closeWithoutPay = payment.guarded(async () => {
    if (!receipt.value) return
    const before = amountsOf(receipt.value)
    changePrecheck((copy) => changeDiscount(copy, precheckSums(copy).sellingSum))
    await complete(receipt.value, {
      isReasonWanted: can('terminal_operation_dangerous_receipt_close_without_pay_comment'),
      undo: () => terminal.updatePrecheckReceipt(before),
    })
  })

  const cancel = payment.guarded(async () => {
    if (!receipt.value) return
    try {
      await terminal.precheckCancel(receipt.value.receiptId)
    } catch {
      await loadReceiptsAgain()
      return
    }
    await goTo(isTile ? 'cafe-terminal-tile' : 'cafe-terminal-reception')
  })

  const printPrecheck = printing.guarded(async () => {
    if (!receipt.value || !devices.value) return
    const { printer, checked } = devices.value
    bill.value = makePrecheckBill(receipt.value, cafe.billPreview)
    await checked
    if (!printer || !devices.value?.isBillPrinterConnected) {
      await nextTick()
      return printDrawnBill()
    }
    await fiscalRegister(printer)
      .precheckDocument(bill.value)
      .then(
        () => notify.success(t('sentToPrint')),
        // The register's layer has shown why.
        () => {},
      )
  })

  void start()

  return reactive({
    receipt,
    /** Key of everything that shows the receipt. */
    showing,
    receipts: computed(() => terminal.precheckReceipts),
    receiptIds: computed(() => terminal.precheckReceipts.map((one) => one.receiptId)),
    devices,
    isReady,
    failure,
    bill,
    completed,
    isBusy: computed(() => payment.isBusy.value || isJustShown.value),
    isPrinting: printing.isBusy,
    open,
    pay,
    closeWithoutPay,
    cancel,
    printPrecheck,
  })
}

/** What a discount changes on a receipt; the calculator writes new lists, so these stay. */
function amountsOf(receipt: PrecheckReceipt) {
  const { receiptId, discount, isHasBeenRoundedTo, discountPayedBonus } = receipt
  const { discountLoyalty, discountReceipt, accounts, depositAccounts, selling } = receipt
  return {
    receiptId,
    discount,
    isHasBeenRoundedTo,
    discountPayedBonus,
    discountLoyalty,
    discountReceipt,
    accounts,
    depositAccounts,
    selling,
  }
}
