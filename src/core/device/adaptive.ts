import { defineAsyncComponent, defineComponent, h, type Component } from 'vue'
import { openAnew } from '@/core/router/newBuild'
import type { DeviceClass } from './breakpoints'
import { useDevice } from './useDevice'

type Loader = () => Promise<{ default: Component }>

interface Variants {
  desktop: Loader
  /** Without one tablets get the desktop's. */
  tablet?: Loader
  mobile: Loader
}

const shownView = (load: Loader) =>
  defineAsyncComponent(async () => {
    try {
      return await load()
    } catch (error) {
      void openAnew(window.location.hash.slice(1))
      throw error
    }
  })

/**
 * A screen whose views really differ from device to device: only the view shown is loaded, and a
 * change of device class starts the other one afresh. It gets every attribute, listener and slot.
 */
export function adaptive({ desktop, tablet = desktop, mobile }: Variants): Component {
  const views: Record<DeviceClass, Component> = {
    desktop: shownView(desktop),
    tablet: shownView(tablet),
    mobile: shownView(mobile),
  }
  return defineComponent({
    inheritAttrs: false,
    setup(_, { attrs, slots }) {
      const { deviceClass } = useDevice()
      return () => h(views[deviceClass.value], { key: deviceClass.value, ...attrs }, slots)
    },
  })
}
