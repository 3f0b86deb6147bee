import { section } from '@/core/router/routes'

export const stockRoutes = section(
  {
    path: 'stock/list/:stockFolderId?',
    name: 'cafe-stock',
    meta: {
      menu: { group: 'stock', order: 1, label: ['Складские остатки', 'Stock balance'] },
      name: 'Складские остатки',
      cafePermissions: ['stock', 'stock_view', 'stock_balances'],
    },
  },
  {
    path: 'stock/settings',
    name: 'cafe-stock-settings',
    meta: { name: 'Настройки', cafePermissions: ['stock', 'stock_view'] },
  },
  {
    path: 'stock/settings/unit/:unit',
    name: 'cafe-stock-unit',
    meta: { name: 'Единица измерения', cafePermissions: ['stock', 'stock_view'] },
  },
  {
    path: 'stock/conversion',
    name: 'cafe-stock-conversion',
    meta: { name: 'Конвертация', cafePermissions: ['stock', 'stock_view'] },
  },
  {
    path: 'stock/conversion/history',
    name: 'cafe-stock-conversion-history',
    meta: { name: 'Конвертация', cafePermissions: ['stock', 'stock_view'] },
  },
  {
    path: 'stock/folder/new/:stockFolderId',
    name: 'cafe-stock-folder-new',
    meta: { name: 'Новая папка', cafePermissions: ['stock', 'stock_update'] },
  },
  {
    path: 'stock/folder/edit/:folderId',
    name: 'cafe-stock-folder-edit',
    meta: { name: 'Редактировать папку', cafePermissions: ['stock', 'stock_update'] },
  },
  {
    path: 'stock/folder/info/:folderId',
    name: 'cafe-stock-folder-info',
    meta: { name: 'Информация о папке', cafePermissions: ['stock', 'stock_view'] },
  },
  {
    path: 'stock/position/new/:stockFolderId',
    name: 'cafe-stock-position-new',
    meta: { name: 'Новая позиция', cafePermissions: ['stock', 'stock_update'] },
  },
  {
    path: 'stock/position/edit/:positionId',
    name: 'cafe-stock-position-edit',
    meta: { name: 'Редактировать позицию', cafePermissions: ['stock', 'stock_update'] },
  },
  {
    path: 'stock/position/info/:positionId',
    name: 'cafe-stock-position-info',
    meta: { name: 'Информация о позиции', cafePermissions: ['stock', 'stock_view'] },
  },
)
