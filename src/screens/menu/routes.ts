/*
 * Places the price list under `menu`, inside one frame: the list of a folder, and a card page each
 * for folders and positions, used for new and existing ones alike.
 */
import type { RouteRecordRaw } from 'vue-router'
import { section } from '@/core/router/routes'

/**
 * The edit pages carry this too, not only the list; `update` stands on the pages for new records.
 */
const view = ['menu', 'menu_view']
const update = ['menu', 'menu_update']
const folderCard = () => import('./FolderCardPage.vue')
const positionCard = () => import('./PositionCardPage.vue')

/**
 * `useMenuCard` builds names and params from the kind of record: `cafe-menu-folder-new` tells it
 * that a card is new, and `folderId` finds the record to edit. Renaming either here breaks the
 * card.
 */
export const menuRoutes: RouteRecordRaw[] = [
  {
    path: 'menu',
    component: () => import('./MenuFrame.vue'),
    children: section(
      {
        path: 'list/:menuFolderId?',
        name: 'cafe-menu-folder',
        // `useMenuCard` comes back here with the folder in the query, not in this optional part of
        // the path.
        component: () => import('./MenuListPage.vue'),
        meta: {
          menu: { group: 'cafe', order: 4, label: ['Прайс', 'Price'], icon: 'price' },
          name: 'Прайс',
          cafePermissions: view,
        },
      },
      {
        path: 'folder/new/:parentFolderId',
        name: 'cafe-menu-folder-new',
        component: folderCard,
        meta: { name: 'Новая папка', cafePermissions: update },
      },
      {
        path: 'folder/edit/:folderId',
        name: 'cafe-menu-folder-edit',
        component: folderCard,
        meta: { name: 'Редактирование папки', cafePermissions: view },
      },
      {
        path: 'position/new/:parentFolderId',
        name: 'cafe-menu-position-new',
        component: positionCard,
        meta: { name: 'Новая позиция', cafePermissions: update },
      },
      {
        path: 'position/edit/:positionId',
        name: 'cafe-menu-position-edit',
        component: positionCard,
        meta: { name: 'Редактирование позиции', cafePermissions: view },
      },
    ),
  },
]
