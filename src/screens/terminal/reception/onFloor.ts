import { HttpFailure } from '@/core/http/exchange'
import { useTerminalStore } from '@/domain/terminal/store'

/** A refusal tells that the floor isn't as it is shown, so it is asked for again. */
export async function onFloor(operation: Promise<void>): Promise<void> {
  try {
    await operation
  } catch (failure) {
    const isRefused = failure instanceof HttpFailure && failure.status
    if (isRefused) {
      useTerminalStore()
        .getStateReceipts()
        .catch(() => {})
    }
    throw failure
  }
}
