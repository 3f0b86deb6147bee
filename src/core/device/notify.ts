import { useDeviceStore } from './store'

/** On-screen notices; they close by themselves after `timeout` milliseconds (3000). */
export const notify = {
  info: (text: string, timeout?: number) => useDeviceStore().addNotice('info', text, timeout),
  success: (text: string, timeout?: number) => useDeviceStore().addNotice('success', text, timeout),
  danger: (text: string, timeout?: number) => useDeviceStore().addNotice('danger', text, timeout),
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
