import type { InjectionKey } from 'vue'

export interface SwitcherLook {
  color: string
  small: boolean
  big: boolean
  minWidth: string
  flex: boolean
}

export const switcherKey: InjectionKey<SwitcherLook> = Symbol('switcher')
