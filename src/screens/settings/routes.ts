import type { AppRoute } from '@/core/router/routes'

export const settingsRoutes: AppRoute[] = [
  {
    path: 'dashboard',
    name: 'cafe-dashboard',
    meta: { name: 'Профиль заведения' },
    component: () => import('./CafeDashboardPage.vue'),
  },
  {
    path: 'settings/main',
    name: 'main-settins',
    meta: { name: 'Общие сведения', cafePermissions: ['cafe_settings_info'] },
  },
  {
    path: 'settings/employers',
    name: 'employers-settings',
    meta: { name: 'Сотрудники', cafePermissions: ['cafe_settings_employees'] },
  },
  {
    path: 'settings/cheques',
    name: 'cheques-settings',
    meta: { name: 'Настройки чеков', cafePermissions: ['cafe_settings_receipts'] },
  },
  {
    path: 'settings/finance',
    name: 'finance-settings',
    meta: { name: 'Настройки финансов', cafePermissions: ['cafe_settings_finance'] },
  },
  {
    path: 'settings/account/add',
    name: 'account-add',
    meta: { name: 'Добавить счет', cafePermissions: ['cafe_settings_finance'] },
  },
  {
    path: 'settings/account/edit/:accId',
    name: 'account-edit',
    meta: { name: 'Редактирование счета', cafePermissions: ['cafe_settings_finance'] },
  },
  {
    path: 'settings/terminal',
    name: 'terminal-settings',
    meta: { name: 'Терминал', cafePermissions: ['cafe_settings_terminal'] },
  },
  {
    path: 'settings/nfc',
    name: 'nfc-settings',
    meta: { name: 'NFC', cafePermissions: ['cafe_settings_nfc'] },
  },
  {
    path: 'settings/services/yolvi',
    name: 'yolvi-services-settings',
    meta: { name: 'Services Yolvi', cafePermissions: ['cafe_settings_services'] },
  },
  {
    path: 'settings/services/yolvi/request',
    name: 'yolvi-request-services-settings',
    meta: { name: 'Request Yolvi', cafePermissions: ['cafe_settings_services'] },
  },
  {
    path: 'settings/stock',
    name: 'stock-settings',
    meta: { name: 'Stock', cafePermissions: ['cafe_settings_stock'] },
  },
  {
    path: 'settings/moderation',
    name: 'moderation',
    meta: { name: 'Moderation', cafePermissions: ['cafe_settings_moderation'] },
  },
  {
    path: 'terminal/add',
    name: 'terminal-add-departament',
    meta: { name: 'Новый отдел', cafePermissions: ['cafe_settings'] },
  },
  {
    path: 'terminal/departament/:depId',
    name: 'terminal-departament-edit',
    meta: { name: 'Новый отдел', cafePermissions: ['cafe_settings'] },
  },
  {
    path: 'cheques/printer/:entityId',
    name: 'cheques-printer-edit',
    meta: { name: 'Настройка принтера', cafePermissions: ['cafe_settings'] },
  },
]
