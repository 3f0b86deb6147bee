/*
 * Declares the pages for goods documents: the journal, the pages that show one document, and the
 * wizards inside their common frame. Other code reaches them by name: `pageOf` and `editPageOf`
 * build their targets from these names and the `supplyId` parameter, so both must be renamed on
 * either side together. Each page is loaded by a dynamic import at its first visit, which can
 * fail, and callers such as `useFinish` reckon with that.
 */
import { section } from '@/core/router/routes'

/**
 * Shared by the journal and the three detail pages: a change here reaches all four.
 */
const view = ['receipt_of_goods', 'receipt_of_goods_view']

export const goodsRoutes = section(
  {
    path: 'moving',
    name: 'moving',
    // The only entry with a `menu`; the others are reached from within the screens or by their
    // address.
    component: () => import('./JournalPage.vue'),
    meta: {
      menu: {
        group: 'stock',
        order: 4,
        label: ['Движение товара', 'Movement of goods'],
      },
      cafePermissions: view,
    },
  },
  {
    path: 'moving/detail/:supplyId',
    name: 'moving-detail',
    // `pageOf` leads here for every kind that has no page of its own. `supplyId` then holds the id
    // of a movement, not of a supply.
    component: () => import('./MovementDetailPage.vue'),
    meta: { name: 'Прием товара', cafePermissions: view },
  },
  {
    path: 'supply/detail/:supplyId',
    name: 'supply-detail',
    component: () => import('./SupplyDetailPage.vue'),
    meta: { name: 'Прием товара', cafePermissions: view },
  },
  {
    path: 'writeoff/detail/:supplyId',
    name: 'writeoff-detail',
    // The same page as for `moving-detail`, under another name, address and title.
    component: () => import('./MovementDetailPage.vue'),
    meta: { name: 'Списание', cafePermissions: view },
  },
  {
    path: '',
    // The empty path adds nothing to the address, so `supply/new` stands beside `moving`, while
    // the frame is drawn around each wizard below.
    component: () => import('./WizardFrame.vue'),
    children: [
      {
        path: 'supply/new',
        name: 'supply-new',
        component: () => import('./SupplyWizard.vue'),
        meta: {
          name: 'Новая поставка',
          cafePermissions: ['receipt_of_goods', 'receipt_of_goods_update'],
        },
      },
      {
        path: 'supply/edit/:supplyId',
        name: 'supply-edit',
        // `editPageOf` asks `canOpen` about this route's name before it offers editing, so the
        // right to change a supply is decided here, with one permission more than for a new one.
        component: () => import('./SupplyEditPage.vue'),
        meta: {
          name: 'Редактирование поставки',
          cafePermissions: ['receipt_of_goods', 'receipt_of_goods_update', 'receipt_of_goods_edit'],
        },
      },
      {
        path: 'displacement/new',
        name: 'displacement-new',
        // `posting-new` opens this wizard too: a change to it touches both.
        component: () => import('./MovementWizard.vue'),
        meta: {
          name: 'Перемещение',
          cafePermissions: ['receipt_of_goods', 'receipt_of_goods_update'],
        },
      },
      {
        path: 'displacement-department',
        name: 'displacement-department',
        component: () => import('./DepartmentDisplacementWizard.vue'),
        meta: {
          name: 'Перемещение',
          cafePermissions: ['receipt_of_goods', 'receipt_of_goods_movement'],
        },
      },
      {
        path: 'posting/new',
        name: 'posting-new',
        component: () => import('./MovementWizard.vue'),
        meta: {
          name: 'Оприходование',
          cafePermissions: ['receipt_of_goods', 'receipt_of_goods_update'],
        },
      },
      {
        path: 'wrightoff/new',
        name: 'wrightoff-new',
        component: () => import('./WriteOffWizard.vue'),
        meta: {
          name: 'Новое списание',
          cafePermissions: ['receipt_of_goods', 'receipt_of_goods_writeoff'],
        },
      },
    ],
  },
)
