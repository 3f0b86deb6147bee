import { promiseTimeout } from '@vueuse/core'
import { notify } from '@/core/device/notify'
import { money } from '@/core/format/money'
import { isRefusal } from '@/core/http/exchange'
import { useMessages } from '@/core/i18n/messages'
import { sameValue } from '@/core/values'
import { useCafeStore } from '@/domain/cafe/store'
import { briefly, givePass } from '@/domain/nfc/pass'
import { missingSum } from '@/domain/payment/accounts'
import { makeFiscalDocument, type FiscalDocument } from '@/domain/payment/fiscalDocument'
import type { PrecheckReceipt } from '@/domain/payment/precheck'
import {
  unsettledMessages,
  useUnsettledPayments,
  type UnsettledPayment,
} from '@/domain/payment/unsettled'
import { hasFiscalRegister, type EntityPrinter } from '@/domain/printing/entityPrinter'
import { printFiscalReceipt, type FiscalOutcome } from '@/domain/printing/fiscalRegister'
import { useTerminalStore } from '@/domain/terminal/store'
import { terminalMessages } from '@/screens/shared/messages/terminalMessages'
import { printerOf } from './entityDevices'
import { followFloor } from './followFloor'
import { paymentMessages } from './messages'

/** Asks what has become of the receipts; false when nobody has answered. */
export async function loadReceiptsAgain(): Promise<boolean> {
  try {
    await useTerminalStore().getStateReceipts()
  } catch {
    // The notice is on screen, and the next payment asks again.
    return false
  }
  followFloor()
  return true
}

/**
 * Takes the payment of a receipt and goes on with the fiscal receipt while the next one is paid.
 * False: it has stopped before anything was sent, and the cashier knows why. Rejects when the
 * server has refused it or hasn't answered.
 */
export async function takePayment(receipt: PrecheckReceipt): Promise<boolean> {
  const { t } = useMessages(paymentMessages)
  const terminal = useTerminalStore()
  const unsettled = useUnsettledPayments()
  if (unsettled.isAnswerMissing(terminal.cafeId) && !(await loadReceiptsAgain())) return false
  // Another till has changed or closed it.
  if (terminal.activePrecheckReceipt !== receipt) return false
  const missing = missingSum(receipt)
  if (missing) {
    notify.danger(t('paymentMismatch', { sum: money(missing) }))
    return false
  }
  const printer = printerOf(receipt)
  const document = documentOf(receipt, printer)
  if (document === undefined) return false

  const passes = passesFor(receipt)
  const payment = unsettled.begin(terminal.cafeId, receipt.receiptId)
  const data = await terminal
    .precheckPayStart({ precheckReceipt: { ...receipt, plan: undefined }, billFiscal: document })
    .catch((failure: unknown) => {
      // A server in trouble, or one behind a broken line, may have booked it all the same.
      if (isRefusal(failure)) unsettled.end(payment)
      else void unsettled.findOut(payment)
      throw failure
    })
  const isPrintedHere = document && printer && hasFiscalRegister(printer)
  if (isPrintedHere) unsettled.book(payment)
  else unsettled.end(payment)
  await briefly(letOut(passes))
  if (isPrintedHere) void printFiscal(printer, document, payment)
  terminal.takeAnswer({ data })
  terminal.removePrecheckReceipt(receipt.receiptId)
  followFloor()
  return true
}

/** Undefined when the register could make no receipt of it. */
function documentOf(
  receipt: PrecheckReceipt,
  printer: EntityPrinter | null,
): FiscalDocument | null | undefined {
  try {
    return makeFiscalDocument(receipt, printer, useTerminalStore())
  } catch (failure) {
    const { t } = useMessages(paymentMessages)
    const { payload } = failure as { payload?: unknown }
    notify.danger(t('unknownTaxRate', { name: String(payload ?? '') }))
    return undefined
  }
}

type Pass = () => Promise<boolean>

/** Ways through the turnstile for guests who have nothing else to pay. */
function passesFor({ receiptId, customers }: PrecheckReceipt): Pass[] {
  const { cafeSettingsNfc } = useCafeStore().cafe
  const { nfc } = useTerminalStore()
  if (!cafeSettingsNfc.isActive || !cafeSettingsNfc.percoIntegration) return []
  return customers
    .filter((one) => one.nfcUid && one.receiptId.every((id) => sameValue(id, receiptId)))
    .map(({ nfcUid, fio }) => {
      const bracelet = nfc.find((one) => sameValue(one.nfcUid, nfcUid))
      return () => givePass(cafeSettingsNfc, bracelet, fio)
    })
}

async function letOut(passes: readonly Pass[]): Promise<void> {
  for (const [index, pass] of passes.entries()) {
    // The bridge takes no two cards within a second.
    if (index) await promiseTimeout(1000)
    await pass()
  }
}

/** Prints the fiscal receipt of a booked payment; cashier and server learn what has come of it. */
async function printFiscal(
  printer: EntityPrinter,
  document: FiscalDocument,
  payment: UnsettledPayment,
): Promise<void> {
  const { cafeId, receiptId } = payment
  const unsettled = useUnsettledPayments()
  const outcome = await printFiscalReceipt(printer, document)
  const fiscalPrinted = outcome.result === 'printed'
  if (fiscalPrinted) {
    unsettled.end(payment)
    notify.success(useMessages(terminalMessages).t('sentToFiscalPrint'))
  } else {
    // A page that is being left breaks off its requests. It is gone by then, and the next one tells.
    await promiseTimeout(1000)
    unsettled.tell(cafeId, receiptId, newsOf(outcome))
  }
  // The server is told what is certain alone.
  if (!fiscalPrinted && outcome.result !== 'refused') return
  await useTerminalStore()
    .precheckPayFinish({ receiptId, fiscalAnswer: document, fiscalPrinted })
    // Nobody at the till can do anything about a mark that the server doesn't want.
    .catch(() => {})
}

function newsOf(outcome: FiscalOutcome): string {
  const { t } = useMessages(unsettledMessages, terminalMessages)
  if (outcome.result === 'refused') return t('fiscalError') + outcome.reason
  return t(outcome.result === 'unreachable' ? 'kkmConnectionError' : 'checkFiscal')
}
