import { computed } from 'vue'
import { appDirectory } from '@/core/platform/phone'
import { deviceClassAt, phoneWidth, type Breakpoint } from './breakpoints'
import { useDeviceStore } from './store'

/** Width tests and the application's own path, for templates and composables. */
export function useDevice() {
  const device = useDeviceStore()
  const phone = computed(() => device.windowWidth <= phoneWidth)
  return {
    phone,
    tabletUp: computed(() => !phone.value),
    deviceClass: computed(() => deviceClassAt(device.windowWidth)),
    isBreakpoint: (...names: Breakpoint[]) => names.includes(device.breakPoint),
    /** Stands before the path of a picture that comes with the client. */
    filePath: appDirectory(),
  }
}
