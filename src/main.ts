import '@fontsource-variable/golos-text'
import '@/ui/styles/tokens.css'
import '@/ui/styles/base.css'
import { createApp } from 'vue'
import App from '@/App.vue'
import { useDeviceStore } from '@/core/device/store'
import { HttpFailure } from '@/core/http/exchange'
import { setDisplayZone } from '@/core/format/zone'
import { useMessages } from '@/core/i18n/messages'
import { createAppRouter, isPublicRoute } from '@/core/router/router'
import { onSessionEnd, startSession } from '@/core/session/session'
import { useUserStore } from '@/core/session/user'
import { createStores } from '@/core/stores'
import { appRoutes } from '@/routes'

const app = createApp(App).use(createStores())
// A refused request has shown its notice; it is no fault of the page.
app.config.errorHandler = (error) => {
  if (!(error instanceof HttpFailure)) console.error(error)
}

const device = useDeviceStore()
const user = useUserStore()
device.changeLang(device.lang)
setDisplayZone(user.timezone)

const router = createAppRouter(appRoutes)
startSession(user.fetchProfile)
onSessionEnd(() => {
  if (!isPublicRoute(router.currentRoute.value)) void router.push({ name: 'login' })
})

app.use(router)
router.isReady().then(() => app.mount('#app'), showFailedStart)

/** Nothing is mounted, but nobody is left before an empty page either. */
function showFailedStart(error: unknown) {
  console.error(error)
  const { t } = useMessages()
  const page = document.querySelector('#app')!
  const button = document.createElement('button')
  button.textContent = t('retry')
  button.onclick = () => location.reload()
  page.replaceChildren(t('noConnection'), ' ', button)
}
