import { section } from '@/core/router/routes'

export const menuRoutes = section(
  {
    path: 'menu/list/:menuFolderId?',
    name: 'cafe-menu-folder',
    meta: {
      menu: { group: 'cafe', order: 4, label: ['Прайс', 'Price'], icon: 'price' },
      name: 'Прайс',
      cafePermissions: ['menu', 'menu_view'],
    },
  },
  {
    path: 'menu/folder/new/:parentFolderId',
    name: 'cafe-menu-folder-new',
    meta: { name: 'Новая папка', cafePermissions: ['menu', 'menu_update'] },
  },
  {
    path: 'menu/folder/edit/:folderId',
    name: 'cafe-menu-folder-edit',
    meta: { name: 'Редактирование папки', cafePermissions: ['menu', 'menu_view'] },
  },
  {
    path: 'menu/position/new/:parentFolderId',
    name: 'cafe-menu-position-new',
    meta: { name: 'Новая позиция', cafePermissions: ['menu', 'menu_update'] },
  },
  {
    path: 'menu/position/edit/:positionId',
    name: 'cafe-menu-position-edit',
    meta: { name: 'Редактирование позиции', cafePermissions: ['menu', 'menu_view'] },
  },
)
