/*
 * Builds the settings menu from a fixed table: pages whose route is not built drop out, and the
 * rest get a translated name. The right is only handed on with each item; nothing is checked
 * against the user here.
 */
import { useMessages } from '@/core/i18n/messages'
import { isBuilt } from '@/core/router/router'

/**
 * Each entry holds the label key, route name, icon and right, in that order, because the code
 * below takes them apart by position.
 */
const pages = [
  ['orgs', 'main-settins', 'home', 'cafe_settings_info'],
  ['employes', 'employers-settings', 'users', 'cafe_settings_employees'],
  ['terminal', 'terminal-settings', 'option', 'cafe_settings_terminal'],
  ['checks', 'cheques-settings', 'cheque', 'cafe_settings_receipts'],
  ['finance', 'finance-settings', 'finance', 'cafe_settings_finance'],
  ['NFC', 'nfc-settings', 'nfc', 'cafe_settings_nfc'],
  ['services', 'yolvi-services-settings', 'service', 'cafe_settings_services'],
  ['moderation', 'moderation', 'checkbox-checked-outline', 'cafe_settings_moderation'],
  ['stock', 'stock-settings', 'stock', 'cafe_settings_stock'],
] as const

/** The pages of a cafe's settings, in order, with the right that each asks for. */
export function settingsMenuItems() {
  const { t } = useMessages()
  return pages
    .filter(([, routeName]) => isBuilt(routeName))
    .map(([label, routeName, icon, permissionName]) => ({
      name: t(label),
      routeName,
      icon,
      permissionName,
    }))
}
