/*
 * Lists the vue-router records of the cafe's profile and settings pages. A page that stands in a
 * menu has a menu entry with its group and order; the pages that belong under it have only a name
 * and permissions. Such a family goes through section, and its result is spread into the same flat
 * array. The paths have no leading slash, so the records have to hang under a parent route.
 */
import type { RouteRecordRaw } from 'vue-router'
import { section } from '@/core/router/routes'

/**
 * Route names have to stay unique, as vue-router lets a later record replace an earlier one of the
 * same name. The entries of the settings group are numbered 1 to 9 in the order in which they
 * stand here.
 */
export const settingsRoutes: RouteRecordRaw[] = [
  {
    path: 'dashboard',
    name: 'cafe-dashboard',
    meta: {
      menu: {
        group: 'cafe',
        order: 2,
        label: ['Профиль организации', 'Profile'],
        icon: 'info',
        rights: ['cafe_settings_info'],
      },
      name: 'Профиль заведения',
    },
    // The import runs when the route is first entered, so a page's code isn't loaded before it is
    // needed. This page names its right within the menu entry; the settings pages name theirs
    // beside it, in cafePermissions.
    component: () => import('./CafeDashboardPage.vue'),
  },
  {
    path: 'settings/main',
    name: 'main-settins',
    component: () => import('./main/MainSettingsPage.vue'),
    meta: {
      menu: { group: 'settings', order: 1, label: ['Организации', 'Organization'], icon: 'home' },
      name: 'Общие сведения',
      cafePermissions: ['cafe_settings_info'],
    },
  },
  {
    path: 'settings/employers',
    name: 'employers-settings',
    component: () => import('./EmployeesPage.vue'),
    meta: {
      menu: { group: 'settings', order: 2, label: ['Сотрудники', 'Employees'], icon: 'users' },
      name: 'Сотрудники',
      cafePermissions: ['cafe_settings_employees'],
    },
  },
  ...section(
    {
      path: 'settings/terminal',
      name: 'terminal-settings',
      component: () => import('./departments/TerminalSettingsPage.vue'),
      meta: {
        menu: { group: 'settings', order: 3, label: ['Терминал', 'Terminal'], icon: 'option' },
        name: 'Терминал',
        cafePermissions: ['cafe_settings_terminal'],
      },
    },
    {
      path: 'terminal/add',
      name: 'terminal-add-departament',
      component: () => import('./departments/DepartmentPage.vue'),
      meta: { name: 'Новый отдел', cafePermissions: ['cafe_settings_terminal'] },
    },
    {
      path: 'terminal/departament/:depId',
      name: 'terminal-departament-edit',
      // The page for adding serves for editing, too. Only this route has a depId:
      // terminal/departament/7 gives the string '7', while terminal/add gives none.
      component: () => import('./departments/DepartmentPage.vue'),
      meta: { name: 'Новый отдел', cafePermissions: ['cafe_settings_terminal'] },
    },
  ),
  ...section(
    {
      path: 'settings/cheques',
      name: 'cheques-settings',
      component: () => import('./printers/ChequesPage.vue'),
      meta: {
        menu: { group: 'settings', order: 4, label: ['Чеки', 'Checks'], icon: 'cheque' },
        name: 'Настройки чеков',
        cafePermissions: ['cafe_settings_receipts'],
      },
    },
    {
      path: 'cheques/printer/:entityId',
      name: 'cheques-printer-edit',
      // The entityId comes out of the path as a string, so it has to be converted before it is
      // compared strictly with a number.
      component: () => import('./printers/EntityPrinterPage.vue'),
      meta: { name: 'Настройка принтера', cafePermissions: ['cafe_settings_receipts'] },
    },
  ),
  ...section(
    {
      path: 'settings/finance',
      name: 'finance-settings',
      component: () => import('./finance/AccountsPage.vue'),
      meta: {
        menu: { group: 'settings', order: 5, label: ['Финансы', 'Finance'], icon: 'finance' },
        name: 'Настройки финансов',
        cafePermissions: ['cafe_settings_finance'],
      },
    },
    {
      path: 'settings/account/add',
      name: 'account-add',
      component: () => import('./finance/AccountPage.vue'),
      meta: { name: 'Добавить счет', cafePermissions: ['cafe_settings_finance'] },
    },
    {
      path: 'settings/account/edit/:accId',
      name: 'account-edit',
      // The edit segment before accId keeps this path apart from settings/account/add, so the word
      // add can't be taken for an id.
      component: () => import('./finance/AccountPage.vue'),
      meta: { name: 'Редактирование счета', cafePermissions: ['cafe_settings_finance'] },
    },
  ),
  {
    path: 'settings/nfc',
    name: 'nfc-settings',
    // The label here is a single string for both languages, where the other menu entries hold a
    // Russian and an English one.
    component: () => import('./NfcPage.vue'),
    meta: {
      menu: { group: 'settings', order: 6, label: 'NFC', icon: 'nfc' },
      name: 'NFC',
      cafePermissions: ['cafe_settings_nfc'],
    },
  },
  ...section(
    {
      path: 'settings/services/yolvi',
      name: 'yolvi-services-settings',
      component: () => import('./partner/PartnerServicePage.vue'),
      meta: {
        menu: { group: 'settings', order: 7, label: ['Услуги', 'Services'], icon: 'service' },
        name: 'Services Yolvi',
        cafePermissions: ['cafe_settings_services'],
      },
    },
    {
      path: 'settings/services/yolvi/request',
      name: 'yolvi-request-services-settings',
      // A path is matched as a whole, so this one doesn't fall to the shorter
      // settings/services/yolvi above.
      component: () => import('./partner/PartnerRequestPage.vue'),
      meta: { name: 'Request Yolvi', cafePermissions: ['cafe_settings_services'] },
    },
  ),
  {
    path: 'settings/moderation',
    name: 'moderation',
    component: () => import('./moderation/ModerationPage.vue'),
    meta: {
      menu: {
        group: 'settings',
        order: 8,
        label: ['Премодерация', 'Moderation'],
        icon: 'checkbox-checked-outline',
      },
      name: 'Moderation',
      cafePermissions: ['cafe_settings_moderation'],
    },
  },
  {
    path: 'settings/stock',
    name: 'stock-settings',
    component: () => import('./StockOptionsPage.vue'),
    meta: {
      menu: { group: 'settings', order: 9, label: ['Склад', 'Stock'], icon: 'stock' },
      name: 'Stock',
      cafePermissions: ['cafe_settings_stock'],
    },
  },
]
