import { notify } from '@/core/device/notify'
import { HttpFailure } from '@/core/http/exchange'
import { useMessages } from '@/core/i18n/messages'
import { sameValue } from '@/core/values'
import { useCafeStore } from '@/domain/cafe/store'
import { givePass } from '@/domain/nfc/pass'
import type { EntityPrinter } from '@/domain/printing/entityPrinter'
import { fiscalRegister } from '@/domain/printing/fiscalRegister'
import { makeFiscalDocument, type FiscalDocument } from '@/domain/payment/fiscalDocument'
import type { PrecheckReceipt } from '@/domain/payment/precheck'
import type { Id } from '@/domain/terminal/records'
import { useTerminalStore } from '@/domain/terminal/store'
import { terminalMessages } from '@/screens/shared/messages/terminalMessages'
import { isCovered } from '@/domain/payment/accounts'
import type { EntityDevices } from './entityDevices'
import { followFloor } from './followFloor'
import { paymentMessages } from './messages'

/**
 * Payments that were sent and have no answer: they may have been booked. They outlive the screen,
 * since the cashier may leave it and come back before the answer.
 */
const unanswered = new Set<Id>()

/** Asks what has become of the receipts. */
export async function loadReceiptsAgain(): Promise<void> {
  const asked = [...unanswered]
  try {
    await useTerminalStore().getStateReceipts()
  } catch {
    // The notice is on screen, and the next payment asks again.
    return
  }
  for (const id of asked) unanswered.delete(id)
  followFloor()
}

/**
 * Takes the payment of a receipt and goes on with the fiscal receipt while the next one is paid.
 * False: it has stopped before anything was sent, and the cashier knows why. Rejects when the
 * server has refused it or hasn't answered.
 */
export async function takePayment(
  receipt: PrecheckReceipt,
  devices: EntityDevices,
): Promise<boolean> {
  const { t } = useMessages(paymentMessages)
  const terminal = useTerminalStore()
  await devices.checked
  if (unanswered.size) {
    await loadReceiptsAgain()
    if (unanswered.size || terminal.activePrecheckReceipt !== receipt) return false
  }
  if (!isCovered(receipt)) {
    notify.danger(t('paymentMismatch'))
    return false
  }
  const document = documentOf(receipt, devices.printer)
  if (document === undefined) return false

  const { receiptId } = receipt
  const data = await send(receipt, document)
  await givePasses(receipt)
  if (document && devices.printer && devices.isRegisterConnected) {
    void printFiscal(devices.printer, document, receiptId)
  }
  terminal.updateState({ data })
  terminal.removePrecheckReceipt(receiptId)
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

async function send(precheckReceipt: PrecheckReceipt, billFiscal: FiscalDocument | null) {
  const { receiptId } = precheckReceipt
  unanswered.add(receiptId)
  try {
    const data = await useTerminalStore().precheckPayStart({ precheckReceipt, billFiscal })
    unanswered.delete(receiptId)
    return data
  } catch (failure) {
    const status = failure instanceof HttpFailure ? failure.status : undefined
    // A server in trouble, or one behind a broken line, may have booked it all the same.
    if (status && status < 500) unanswered.delete(receiptId)
    throw failure
  }
}

/** Lets guests who have nothing else to pay through the turnstile, one after the other. */
async function givePasses({ receiptId, customers }: PrecheckReceipt): Promise<void> {
  const { cafeSettingsNfc } = useCafeStore().cafe
  if (!cafeSettingsNfc.isActive || !cafeSettingsNfc.percoIntegration) return
  const leaving = customers.filter(
    (customer) =>
      customer.nfcUid &&
      customer.receiptId.length === 1 &&
      sameValue(customer.receiptId[0], receiptId),
  )
  for (const [index, { nfcUid, fio }] of leaving.entries()) {
    // The bridge takes no two cards within a second.
    if (index) await new Promise((resolve) => setTimeout(resolve, 1000))
    const bracelet = useTerminalStore().nfc.find((one) => sameValue(one.nfcUid, nfcUid))
    await givePass(cafeSettingsNfc, bracelet, fio)
  }
}

/** Prints the fiscal receipt of a payment that is booked, and tells the server what came of it. */
async function printFiscal(
  printer: EntityPrinter,
  document: FiscalDocument,
  receiptId: Id,
): Promise<void> {
  const { t } = useMessages(terminalMessages)
  let fiscalPrinted = true
  try {
    await fiscalRegister(printer).fiscalDocument(document)
    notify.success(t('sentToFiscalPrint'))
  } catch (failure) {
    fiscalPrinted = false
    notify.danger(t('fiscalError') + (failure as Error).message)
  }
  // The request layer has shown a failure.
  await useTerminalStore()
    .precheckPayFinish({ receiptId, fiscalAnswer: document, fiscalPrinted })
    .catch(() => {})
}
