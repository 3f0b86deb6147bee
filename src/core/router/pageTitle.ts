import { toValue, watchEffect, type MaybeRefOrGetter } from 'vue'
import { settings } from '@/core/settings'

/** Writes the window title, with the product's name behind it; an empty one changes nothing. */
export function usePageTitle(title: MaybeRefOrGetter<string | undefined>): void {
  watchEffect(() => {
    const text = toValue(title)
    if (text) document.title = `${text} ${settings.siteName}`
  })
}
