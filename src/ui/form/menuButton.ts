import type { InjectionKey } from 'vue'

/** What a menu button hands to the entries inside it. */
interface MenuButton {
  toggleMenu: () => void
  noIcon: boolean
  /** The entries are rows of one sheet, no labels of their own. */
  isSheet?: boolean
}

export const menuButtonKey: InjectionKey<MenuButton | undefined> = Symbol('menu button')
