import '@fontsource-variable/golos-text'
import '@/ui/styles/tokens.css'
import '@/ui/styles/base.css'
import { createApp, watchEffect } from 'vue'
import App from '@/App.vue'
import FailedStart from '@/FailedStart.vue'
import { hearAfterClockSetBack } from '@/core/device/clockSetBack'
import { useDeviceStore } from '@/core/device/store'
import { HttpFailure } from '@/core/http/exchange'
import { setDisplayZone } from '@/core/format/zone'
import { openAfterNewBuild } from '@/core/router/newBuild'
import { keepFocus } from '@/core/router/keptFocus'
import { focusNewPages } from '@/core/router/pageFocus'
import { createAppRouter, isPublicRoute, leaveRefusedPages } from '@/core/router/router'
import { keepRightsFresh } from '@/core/session/freshRights'
import { onSessionEnd, startSession } from '@/core/session/session'
import { useUserStore } from '@/core/session/user'
import { createStores } from '@/core/stores'
import { appRoutes } from '@/routes'

hearAfterClockSetBack()
const app = createApp(App).use(createStores())
// A refused request has shown its notice; it is no fault of the page.
app.config.errorHandler = (error) => {
  if (!(error instanceof HttpFailure)) console.error(error)
}

const device = useDeviceStore()
const user = useUserStore()
device.changeLang(device.lang)
setDisplayZone(user.timezone)
// On the page's root as well, so that scroll bars and native fields follow.
watchEffect(() => {
  document.documentElement.dataset.theme = device.theme
  document.body.dataset.theme = device.theme
  document.documentElement.lang = device.lang
})

const router = createAppRouter(appRoutes)
startSession(user.fetchProfile)
keepRightsFresh()
onSessionEnd(() => {
  if (!isPublicRoute(router.currentRoute.value)) void router.push({ name: 'login' })
})

openAfterNewBuild(router)
focusNewPages(router)
keepFocus()
leaveRefusedPages(router)
app.use(router)
router.isReady().then(() => app.mount('#app'), showFailedStart)

/** The client isn't mounted, but nobody is left before an empty page either. */
function showFailedStart(error: unknown) {
  console.error(error)
  // What the server has said waits among the notices, which the client alone would show.
  createApp(FailedStart, { reason: device.notifications.pop()?.text }).mount('#app')
}
