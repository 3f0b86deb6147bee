/*
 * Gives ancestors a typed key for providing shared display settings.
 */
import type { InjectionKey } from 'vue'

interface SwitcherLook {
  color: string
  small: boolean
  big: boolean
  minWidth: string
  flex: boolean
}

export const switcherKey: InjectionKey<SwitcherLook> = Symbol('switcher')
