import { defineStore } from 'pinia'
import { ref } from 'vue'
import { setDateLocale } from '@/core/format/utc'
import { useMessages } from '@/core/i18n/messages'
import { locale, type Lang } from '@/core/i18n/translator'
import { settings } from '@/core/settings'
import { newUuid } from '@/core/uuid'
import { breakpointAt, type Breakpoint } from './breakpoints'

type Theme = 'light' | 'dark'
type NoticeStatus = 'info' | 'success' | 'danger'

export interface Notice {
  _id: string
  status: NoticeStatus
  text: string
  timeout: number
  /** How often the same has been said again while it was on screen. */
  renewed: number
}

/** A field that a client search looks in, with the user's choice. */
interface SearchOption {
  label: string
  name: string
  value: boolean
}

function clientSearchOptions(): SearchOption[] {
  const { t } = useMessages()
  const on = ['fio', 'phone']
  return (['fio', 'phone', 'cardNumber', 'nfcNumber', 'nfc', 'qr'] as const).map((name) => ({
    label: t(name),
    name,
    value: on.includes(name),
  }))
}

function chosenOptions(stored: unknown): SearchOption[] {
  const kept: SearchOption[] = Array.isArray(stored) ? stored : []
  return clientSearchOptions().map((option) => ({
    ...option,
    value: kept.find(({ name }) => name === option.name)?.value ?? option.value,
  }))
}

/** What belongs to the device and its window, not to a user or a cafe. */
export const useDeviceStore = defineStore(
  'device',
  () => {
    const platform = ref<string>(settings.platform)
    const theme = ref<Theme>('light')
    const lang = ref<Lang>('ru')
    const currency = ref({ name: 'RUB', symbol: '₽' })
    const isShowBurger = ref(true)
    // On a tablet held upright the menu would take a third of the page.
    const menuOpen = ref(!(globalThis.innerWidth <= 1024))
    const notifications = ref<Notice[]>([])
    const loading = ref(0)
    const breakPoint = ref<Breakpoint>('desktop')
    const windowWidth = ref(0)
    const searchOption = ref(clientSearchOptions())

    function setWidth(width: number) {
      breakPoint.value = breakpointAt(width) ?? breakPoint.value
      windowWidth.value = width
    }

    function changeLang(to: Lang) {
      locale.value = to
      setDateLocale(to)
      lang.value = to
      const { textOf } = useMessages()
      for (const option of searchOption.value) option.label = textOf(option.name)
    }

    /** A text that is on screen already isn't shown a second time, but stays as long as a new one. */
    function addNotice(status: NoticeStatus, text: string, timeout = 0) {
      const shown = notifications.value.find((notice) => notice.text === text)
      const time = timeout || 3000
      if (shown) Object.assign(shown, { status, timeout: time, renewed: shown.renewed + 1 })
      else notifications.value.push({ _id: newUuid(), status, text, timeout: time, renewed: 0 })
    }

    function removeNotice(id: string) {
      notifications.value = notifications.value.filter((notice) => notice._id !== id)
    }

    return {
      platform,
      theme,
      lang,
      currency,
      isShowBurger,
      menuOpen,
      notifications,
      loading,
      breakPoint,
      windowWidth,
      searchOption,
      setWidth,
      changeLang,
      addNotice,
      removeNotice,
    }
  },
  {
    // Notices name guests, and the counter ends with its page: neither is kept.
    persist: [
      'platform',
      'theme',
      'lang',
      'currency',
      'isShowBurger',
      'menuOpen',
      'breakPoint',
      'windowWidth',
      'searchOption',
    ],
    // A new release may search in more fields: only the choice is the device's own.
    restore: (stored) => ({ ...stored, searchOption: chosenOptions(stored.searchOption) }),
  },
)
