import { onScopeDispose, watch } from 'vue'
import { useRoute, useRouter } from 'vue-router'
import { isFormHeld, useIsHere } from '@/core/router/leaving'
import { useTerminalStore } from '@/domain/terminal/store'
import { goToTile } from '@/screens/shared/goTo'
import { isOverlaid } from '@/ui/portal/useOverlay'

/**
 * Opens the tile that the address names, or the screen where it is worked on: of one in payment
 * that is its pre-check. `hasLeft` tells that this one is on its way out.
 */
export function useTileArrival() {
  const terminal = useTerminalStore()
  const route = useRoute()
  const router = useRouter()
  const isHere = useIsHere()
  const tileId = Number(route.params.tileId)

  let hasLeft = false
  onScopeDispose(() => (hasLeft = true))

  function leaveForItsPlace() {
    const { tile, departments } = terminal
    // Without departments the terminal itself is being left.
    if (hasLeft || !departments.length || (tile && tile.status !== 'prepay')) return
    // Nobody is fetched back, nor torn out of what he is typing or asked, where his press would hit
    // the payment: the next answer leads on.
    if (!isHere() || isFormHeld() || isOverlaid()) return
    hasLeft = true
    const query = route.query as Record<string, string>
    void router.replace(goToTile(tileId, query) ?? { name: 'cafe-terminal-tiles' })
  }

  terminal.getStateReceipts().catch(() => {})
  terminal.clearSelection()
  terminal.letOrder()
  terminal.setTileId(tileId)
  leaveForItsPlace()
  // Other terminals work on the tile as well: any answer may tell that it is in payment now.
  watch(() => terminal.selling, leaveForItsPlace)

  return { tileId, hasLeft: () => hasLeft }
}
