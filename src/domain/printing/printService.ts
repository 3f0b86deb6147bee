import { apiPath } from '@/core/http/apiPath'
import { localClient } from '@/core/http/localClient'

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
  return {
    devices: ({ silent = false } = {}) => client.get<PrintDevice[]>('/api/printer', { silent }),
    checkConnection: (id: number) =>
      client.get<{ status: boolean }>(apiPath`/api/printer/${id}/check-connection`, quietly),
    printPrecheck: (id: number, bill: object) =>
      client.post(apiPath`/api/fiscal/precheck/${id}`, bill),
    // Orders come out of the same slot as bills; the service tells them apart.
    printOrder: (id: number, ticket: OrderTicket) =>
      client.post(apiPath`/api/fiscal/precheck/${id}`, ticket),
    printCancellation: (id: number, ticket: CancelTicket) =>
      client.post(apiPath`/api/print/cancel/${id}`, ticket),
    printDeposit: (id: number, slip: DepositSlip | object) =>
      client.post(apiPath`/api/fiscal/deposit/${id}`, slip),
    shiftStatus: (id: number) =>
      client.post<{ shiftOpened: boolean }>(
        apiPath`/api/fiscal/shift-status/${id}`,
        undefined,
        quietly,
      ),
    openShift: (id: number, name: string, vatin: string | number) =>
      client.post(apiPath`/api/fiscal/open-shift/${id}`, { name, vatin: String(vatin) }),
    closeShift: (id: number, name: string, vatin: string | number) =>
      client.post(apiPath`/api/fiscal/close-shift/${id}`, { name, vatin: String(vatin) }),
    // The payment tells what has come of it.
    fiscalDocument: (id: number, document: FiscalOperation) =>
      client.post(apiPath`/api/fiscal/fiscal/${id}`, withTextNumber(document), quietly),
  }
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
