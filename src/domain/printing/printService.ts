import { notify } from '@/core/device/notify'
import { apiPath } from '@/core/http/apiPath'
import { HttpFailure } from '@/core/http/exchange'
import { localClient } from '@/core/http/localClient'
import { asMeant } from '@/core/records'

/** A printer or fiscal register that the service drives. */
export interface PrintDevice {
  id: number
  name: string
}

/** What a department's printer prints when something was ordered there. */
export interface OrderTicket {
  departmentName: string
  tileName: string
  employee: string
  receiptId: number | string
  /** "DD.MM.YYYY HH:mm" */
  date: string
  selling: { name: string; quantity: string; price: number }[]
}

interface CancelTicket extends OrderTicket {
  comment: string
}

interface DepositSlip {
  organization: string
  cashierName: string
  address: string
  clientName: string
  paymentType: 'Расчетный счет' | 'Наличные'
  operation: 'replenishment' | 'withdraw'
  depositAmount: number
  date: string
  time: string
}

/** The print and fiscal service on a machine of the venue. */
export function printService(address: string, port: string | number) {
  const client = localClient(address, port)
  const quietly = { silent: true }
  /** Some services write flags as texts. */
  const read = async <T extends object>(answer: Promise<unknown>, usual: T) =>
    asMeant((await answer) as T, usual)
  /** Any answer says yes, but for that of a task which has failed. */
  async function order(path: string, body: object, { silent = false } = {}): Promise<unknown> {
    const reason = failureOf(await client.post(path, body, { silent }))
    if (!reason) return undefined
    if (!silent) notify.danger(reason)
    throw new HttpFailure(reason, 409)
  }
  return {
    devices: ({ silent = false } = {}) => client.get<PrintDevice[]>('/api/printer', { silent }),
    checkConnection: (id: number) =>
      read(client.get(apiPath`/api/printer/${id}/check-connection`, quietly), { status: false }),
    printPrecheck: (id: number, bill: object) => order(apiPath`/api/fiscal/precheck/${id}`, bill),
    // Orders come out of the same slot as bills; the service tells them apart.
    printOrder: (id: number, ticket: OrderTicket) =>
      order(apiPath`/api/fiscal/precheck/${id}`, ticket),
    printCancellation: (id: number, ticket: CancelTicket) =>
      order(apiPath`/api/print/cancel/${id}`, ticket),
    printDeposit: (id: number, slip: DepositSlip | object) =>
      order(apiPath`/api/fiscal/deposit/${id}`, slip),
    shiftStatus: (id: number) =>
      read(client.post(apiPath`/api/fiscal/shift-status/${id}`, undefined, quietly), {
        shiftOpened: false,
      }),
    openShift: (id: number, name: string, vatin: string | number) =>
      order(apiPath`/api/fiscal/open-shift/${id}`, { name, vatin: String(vatin) }),
    closeShift: (id: number, name: string, vatin: string | number) =>
      order(apiPath`/api/fiscal/close-shift/${id}`, { name, vatin: String(vatin) }),
    // The payment tells what has come of it.
    fiscalDocument: (id: number, document: FiscalOperation) =>
      order(apiPath`/api/fiscal/fiscal/${id}`, withTextNumber(document), quietly),
  }
}

function failureOf(answer: unknown): string | undefined {
  const { status, message, error } = Object(answer)
  if (status !== 'FAIL' && status !== 'CANCELED') return undefined
  const told = [message, error, Object(error).message]
  return told.find((one) => typeof one === 'string' && one) ?? 'Произошла ошибка'
}

/** Any document that names its cashier. */
export interface FiscalOperation {
  operator: { name: string; vatin: string | number }
}

/** Registers take the cashier's tax number as text only. */
function withTextNumber(document: FiscalOperation): FiscalOperation {
  const { operator } = document
  return { ...document, operator: { ...operator, vatin: String(operator.vatin) } }
}
