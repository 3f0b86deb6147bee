/*
 * Declares the stock pages as children of one frame, with the list as the page that appears in the
 * menu. Folders and positions each have a single page component that serves making, editing and
 * viewing, and useStockCard tells these apart by the route's name and parameters. It also builds
 * names such as 'cafe-stock-folder-edit' from the kind of record, so route names and parameter
 * names must change together with it.
 */
import type { RouteRecordRaw } from 'vue-router'
import { section } from '@/core/router/routes'

/**
 * One array is shared by the pages that only show things. The list spreads it into a new array to
 * add 'stock_balances', which leaves the shared one as it is.
 */
const view = ['stock', 'stock_view']
const update = ['stock', 'stock_update']
/**
 * Used by three routes. 'folder/new/7' fills stockFolderId and leaves folderId undefined, which is
 * how useStockCard recognises a new record; under the other two addresses folderId is set.
 */
const folderPage = () => import('./StockFolderPage.vue')
const positionPage = () => import('./StockPositionPage.vue')

export const stockRoutes: RouteRecordRaw[] = [
  {
    path: 'stock',
    component: () => import('./StockFrame.vue'),
    children: section(
      {
        path: 'list/:stockFolderId?',
        name: 'cafe-stock',
        // The folder in the path is optional. The links that useStockCard makes leave it out and
        // name the folder in the query instead.
        component: () => import('./StockListPage.vue'),
        meta: {
          menu: { group: 'stock', order: 1, label: ['Складские остатки', 'Stock balance'] },
          name: 'Складские остатки',
          cafePermissions: [...view, 'stock_balances'],
        },
      },
      {
        path: 'settings',
        name: 'cafe-stock-settings',
        component: () => import('./StockSettingsPage.vue'),
        meta: { name: 'Настройки', cafePermissions: view },
      },
      {
        path: 'settings/unit/:unit',
        name: 'cafe-stock-unit',
        component: () => import('./StockUnitPage.vue'),
        meta: { name: 'Единица измерения', cafePermissions: view },
      },
      {
        path: 'conversion',
        name: 'cafe-stock-conversion',
        component: () => import('./ConversionPage.vue'),
        meta: { name: 'Конвертация', cafePermissions: view },
      },
      {
        path: 'conversion/history',
        name: 'cafe-stock-conversion-history',
        // A route has to match the whole path, so 'conversion' does not catch this longer address.
        component: () => import('./ConversionHistoryPage.vue'),
        meta: { name: 'Конвертация', cafePermissions: view },
      },
      {
        path: 'folder/new/:stockFolderId',
        name: 'cafe-stock-folder-new',
        component: folderPage,
        meta: { name: 'Новая папка', cafePermissions: update },
      },
      {
        path: 'folder/edit/:folderId',
        name: 'cafe-stock-folder-edit',
        component: folderPage,
        meta: { name: 'Редактировать папку', cafePermissions: update },
      },
      {
        path: 'folder/info/:folderId',
        name: 'cafe-stock-folder-info',
        component: folderPage,
        meta: { name: 'Информация о папке', cafePermissions: view },
      },
      {
        path: 'position/new/:stockFolderId',
        name: 'cafe-stock-position-new',
        component: positionPage,
        meta: { name: 'Новая позиция', cafePermissions: update },
      },
      {
        path: 'position/edit/:positionId',
        name: 'cafe-stock-position-edit',
        component: positionPage,
        meta: { name: 'Редактировать позицию', cafePermissions: update },
      },
      {
        path: 'position/info/:positionId',
        name: 'cafe-stock-position-info',
        component: positionPage,
        meta: { name: 'Информация о позиции', cafePermissions: view },
      },
    ),
  },
]
