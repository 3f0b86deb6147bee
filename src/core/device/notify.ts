import { useDeviceStore } from './store'

/**
 * On-screen notices; they close by themselves after `timeout` milliseconds (3000). What may cost money
 * has the time `Infinity`: it stays until somebody closes it, or `takeBack` does when it isn't true
 * any more.
 */
export const notify = {
  info: (text: string, timeout?: number) => useDeviceStore().addNotice('info', text, timeout),
  success: (text: string, timeout?: number) => useDeviceStore().addNotice('success', text, timeout),
  danger: (text: string, timeout?: number) => useDeviceStore().addNotice('danger', text, timeout),
  /** For what isn't true any more, or is told in the place where it happened. */
  takeBack(text: string) {
    const device = useDeviceStore()
    device.notifications = device.notifications.filter((notice) => notice.text !== text)
  },
}

/** The counter that the progress bar follows. */
export const loading = {
  start: () => void useDeviceStore().loading++,
  finish: () => {
    const device = useDeviceStore()
    device.loading = Math.max(0, device.loading - 1)
  },
  clear: () => void (useDeviceStore().loading = 0),
}
