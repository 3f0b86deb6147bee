import { useEventListener } from '@vueuse/core'
import { watch } from 'vue'
import { readStored } from '@/core/storage'
import { useCafeStore } from '@/domain/cafe/store'
import { reportPrinted } from '@/domain/terminal/tickets/departmentPrinting'
import { useTerminalStore } from '@/domain/terminal/store'
import { hasSameContent } from '@/domain/terminal/unchanged'

/** Receipts go to the registers that are set up now, for the cafe or for this device alone. */
export function useDevicePrinters() {
  const terminal = useTerminalStore()
  const cafe = useCafeStore()
  // The page may have ended between an order's paper and its report.
  reportPrinted().catch(console.warn)

  watch(
    [() => terminal.settingsKkm, () => cafe.entityPrintersLocal],
    () => cafe.setPrinterEntity(terminal.settingsKkm),
    { immediate: true, deep: true },
  )

  // Another window may save this device's own.
  useEventListener('storage', () => {
    const stored = readStored().cafe?.entityPrintersLocal
    if (Array.isArray(stored) && !hasSameContent(stored, cafe.entityPrintersLocal)) {
      cafe.entityPrintersLocal = stored
    }
  })
}
