import { computed, shallowRef, type Ref } from 'vue'
import { usePermissions } from '@/core/session/permissions'
import type { Receipt, SaleLine, TerminalCustomer } from '@/domain/terminal/records'
import { lineKey } from '@/domain/terminal/saleLines'
import { useTerminalStore } from '@/domain/terminal/store'
import type { TerminalText } from '@/screens/shared/messages/terminalMessages'
import { receiptName } from './receiptName'

export type DialogName =
  | 'saleLineRemove'
  | 'saleLineSplit'
  | 'saleLineMove'
  | 'customerRemove'
  | 'customerDetach'
  | 'customerMove'
  | 'receiptRemove'
  | 'departmentPrint'

/** An open dialog with what was selected when it was asked for. */
export interface OpenDialog {
  name: DialogName
  key: number
  lines: SaleLine[]
  /** The one of the lines that was selected last. */
  line?: SaleLine
  customers: TerminalCustomer[]
  receipt: Receipt | null
}

/** Something to be done with a selection; its texts are keys. */
export interface PanelAction {
  dialog: DialogName
  slug: string
  icon: string
  label: TerminalText
  /** A shorter one, for below the icon. */
  word?: TerminalText
  isDanger?: boolean
}

const remove = { icon: 'bin', label: 'remove', isDanger: true } as const

const lineActions: readonly PanelAction[] = [
  {
    ...remove,
    dialog: 'saleLineRemove',
    slug: 'terminal_operation_dangerous_receipt_sale_delete',
  },
  {
    dialog: 'saleLineSplit',
    slug: 'terminal_operation_sale_move',
    icon: 'concat',
    label: 'splitSm',
    word: 'splitSelling',
  },
  {
    dialog: 'saleLineMove',
    slug: 'terminal_operation_sale_move',
    icon: 'replace',
    label: 'replace',
  },
]

const customerActions: readonly PanelAction[] = [
  {
    ...remove,
    dialog: 'customerRemove',
    slug: 'terminal_operation_dangerous_receipt_customer_delete',
  },
  {
    dialog: 'customerDetach',
    slug: 'terminal_operation_customer_move_to_reception',
    icon: 'remove',
    label: 'detachFromTile',
    word: 'detach',
  },
  {
    dialog: 'customerMove',
    slug: 'terminal_operation_customer_move',
    icon: 'replace',
    label: 'relocate',
  },
]

const receiptActions: readonly PanelAction[] = [
  { ...remove, dialog: 'receiptRemove', slug: 'terminal_operation_dangerous_receipt_delete' },
]

interface PanelSelection {
  kind: 'nothing' | 'lines' | 'customer' | 'receipt'
  /** What is selected, by its name. */
  title: string
  actions: readonly PanelAction[]
}

interface SelectedLines {
  selectedLines: Readonly<Ref<SaleLine[]>>
  lastSelectedLine: Readonly<Ref<SaleLine | undefined>>
}

/** What the user may do with the selected lines, guest and receipt, and the dialog that does it. */
export function usePanelActions({ selectedLines, lastSelectedLine }: SelectedLines) {
  const store = useTerminalStore()
  const { can } = usePermissions()
  const dialog = shallowRef<OpenDialog>()

  const allowed = (actions: readonly PanelAction[], isPossible = (_: DialogName) => true) =>
    actions.filter((action) => can(action.slug) && isPossible(action.dialog))

  /** In the order in which they were chosen. */
  const chosenCustomers = () =>
    store.selectedCustomers.flatMap((uid) => store.customers.find((one) => one.uid === uid) ?? [])
  const andOthers = (count: number) => (count ? ` +${count}` : '')

  const selection = computed<PanelSelection>(() => {
    const { selectedReceiptCard } = store
    const customers = chosenCustomers()
    const line = lastSelectedLine.value
    if (customers.length) {
      const isSeated = customers.every(({ tileId }) => tileId)
      const actions = allowed(customerActions, (name) => name !== 'customerDetach' || isSeated)
      const title = customers.at(-1)!.fio + andOthers(customers.length - 1)
      return { kind: 'customer', title, actions }
    }
    if (selectedReceiptCard) {
      const title = receiptName(selectedReceiptCard)
      return { kind: 'receipt', title, actions: allowed(receiptActions) }
    }
    if (line) {
      const isPossible = (name: DialogName) => name !== 'saleLineSplit' || line.quantity > 1
      const title = line.positionName + andOthers(selectedLines.value.length - 1)
      return { kind: 'lines', title, actions: allowed(lineActions, isPossible) }
    }
    return { kind: 'nothing', title: '', actions: [] }
  })

  let opened = 0

  async function open(name: DialogName) {
    const chosen = selectedLines.value
    const keys = chosen.map(lineKey)
    const lastKey = lastSelectedLine.value && lineKey(lastSelectedLine.value)
    const { selectedReceiptCard: receipt } = store
    const customers = chosenCustomers()
    const key = ++opened
    function show(lines: SaleLine[]) {
      const line = lines.find((one) => lineKey(one) === lastKey) ?? lines.at(-1)
      dialog.value = { name, key, lines, line, customers, receipt }
    }
    // As they are on screen. Only whoever splits or moves a line has to choose among its pieces.
    const shown = ({ receiptId, uid }: SaleLine) =>
      store.linesOfReceipt(receiptId).filter((line) => line.uid === uid)
    if (!keys.length || name === 'saleLineRemove') show(chosen.flatMap(shown))
    if (!keys.length) return
    // Pieces on their way to a line belong to it. The end of a press on its plus ends the selection,
    // and a line that was sold just now gets its key with the answer.
    await store.settleSales().catch(() => {})
    const isMeant = (line: SaleLine) =>
      keys.includes(lineKey(line)) || store.selectedSelling.includes(line.uid)
    if (key === opened) show(store.selling.filter(isMeant))
  }

  return { selection, dialog, open }
}
