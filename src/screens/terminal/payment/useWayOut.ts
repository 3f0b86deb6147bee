import { useRoute, useRouter } from 'vue-router'
import { useDevice } from '@/core/device/useDevice'
import { useIsHere } from '@/core/router/leaving'
import { useTerminalStore } from '@/domain/terminal/store'
import { terminalHistory } from '@/screens/terminal/floor/history'
import { viewRoutes } from '@/screens/terminal/viewRoutes'

/** Where the cashier lands after the payment screen. */
export function useWayOut() {
  const terminal = useTerminalStore()
  const route = useRoute()
  const router = useRouter()
  const { phone } = useDevice()
  const isTile = route.name === 'cafe-terminal-precheck-tile'
  const isHere = useIsHere()

  async function goTo(name: string) {
    // Who has gone somewhere else meanwhile isn't fetched back.
    if (!isHere()) return
    // What was done here is done, whether or not the next screen opens.
    await router.replace({ name }).catch(() => {})
  }

  /** Where the department works on its plan, the plan is its floor. */
  const floorView = () =>
    viewRoutes[terminal.department?.departmentViewDefault === 'schema' ? 'schema' : 'tile']

  return {
    /** Back to the guests whose payment was cancelled. */
    goBack: () => goTo(isTile ? 'cafe-terminal-tile' : 'cafe-terminal-reception'),

    /** On to other guests when all is paid. */
    goOn() {
      if (!isTile) return goTo('cafe-terminal-reception')
      if (!terminal.receipts.some(({ tileId }) => tileId)) return goTo(floorView())
      return goTo(phone.value ? terminalHistory.goToView().name : 'cafe-terminal-tile')
    },
  }
}
