import { onScopeDispose, reactive } from 'vue'
import type { SaleLine } from '@/domain/terminal/records'
import { lineKey } from '@/domain/terminal/saleLines'
import { useTerminalStore } from '@/domain/terminal/store'
import { saleIdsOf } from '@/domain/terminal/sales'

/** Presses of one line's plus button that the server hasn't been told of. */
interface Burst {
  count: number
  /** The line's sales: an answer may join it with the part that was split off it. */
  sales: ReadonlySet<number>
  timer: ReturnType<typeof setTimeout>
  /** Whether what was selected at the last press still is. */
  isStillSelected: () => boolean
}

const pause = 1000

export type AddedPieces = ReturnType<typeof useAddedPieces>

/**
 * Pieces that the plus buttons add to lines. They show at once and are sold together, a second
 * after the last press; before a pre-check, and when the panel goes, without that wait.
 */
export function useAddedPieces() {
  const store = useTerminalStore()
  const bursts = new Map<string, Burst>()
  const underWay = new Set<Promise<void>>()
  /** Pressed and not answered yet. */
  const unanswered = reactive(new Map<string, number>())

  const countFor = (line: SaleLine) => unanswered.get(lineKey(line)) ?? 0
  const raise = (key: string, by: number) =>
    void unanswered.set(key, (unanswered.get(key) ?? 0) + by)

  function add(line: SaleLine) {
    const key = lineKey(line)
    const before = bursts.get(key)
    clearTimeout(before?.timer)
    bursts.set(key, {
      count: (before?.count ?? 0) + 1,
      sales: new Set(saleIdsOf([line])),
      timer: setTimeout(() => send(key).catch(() => {}), pause),
      isStillSelected: rememberSelection(),
    })
    raise(key, 1)
  }

  function rememberSelection() {
    const { selectedCustomers, selectedReceiptCard } = store
    return () =>
      store.selectedCustomers === selectedCustomers &&
      store.selectedReceiptCard === selectedReceiptCard
  }

  function send(key: string): Promise<void> {
    const burst = bursts.get(key)!
    clearTimeout(burst.timer)
    bursts.delete(key)
    const request = sell(burst).finally(() => {
      underWay.delete(request)
      raise(key, -burst.count)
    })
    underWay.add(request)
    return request
  }

  async function sell({ count: quantity, sales, isStillSelected }: Burst) {
    const line = store.selling.find((one) => saleIdsOf([one]).some((id) => sales.has(id)))
    // Removed meanwhile: what was to be more of it must not bring it back.
    if (!line) return
    const { menuId, receiptId, tileId, customerUid } = line
    try {
      await store.addPosition({ menuId, receiptId, tileId, customerUid, quantity })
    } finally {
      // Whoever was chosen since the press is meant for the next sale.
      if (isStillSelected()) store.clearSelection()
    }
  }

  /** Sends what waits; fails when the server refuses any of it. */
  async function settle(): Promise<void> {
    for (const key of [...bursts.keys()]) void send(key)
    await Promise.all(underWay)
  }

  const forget = store.sendBeforePrecheck(settle)
  onScopeDispose(() => {
    forget()
    settle().catch(() => {})
  })

  return { add, countFor, settle }
}
