import { section } from '@/core/router/routes'

export const goodsRoutes = section(
  {
    path: 'moving',
    name: 'moving',
    meta: {
      menu: {
        group: 'stock',
        order: 4,
        label: ['Движение товара', 'Movement of goods'],
        rights: ['receipt_of_goods_view'],
      },
      cafePermissions: ['receipt_of_goods'],
    },
  },
  {
    path: 'moving/detail/:supplyId',
    name: 'moving-detail',
    meta: { name: 'Прием товара', cafePermissions: ['receipt_of_goods'] },
  },
  {
    path: 'supply/detail/:supplyId',
    name: 'supply-detail',
    meta: { name: 'Прием товара', cafePermissions: ['receipt_of_goods_view'] },
  },
  {
    path: 'supply/new',
    name: 'supply-new',
    meta: {
      name: 'Новая поставка',
      cafePermissions: ['receipt_of_goods', 'receipt_of_goods_update'],
    },
  },
  {
    path: 'supply/edit/:supplyId',
    name: 'supply-edit',
    meta: {
      name: 'Редактирование поставки',
      cafePermissions: ['receipt_of_goods', 'receipt_of_goods_update'],
    },
  },
  {
    path: 'displacement/new',
    name: 'displacement-new',
    meta: { name: 'Перемещение', cafePermissions: ['receipt_of_goods', 'receipt_of_goods_update'] },
  },
  {
    path: 'displacement-department',
    name: 'displacement-department',
    meta: {
      name: 'Перемещение',
      cafePermissions: ['receipt_of_goods', 'receipt_of_goods_movement'],
    },
  },
  {
    path: 'posting/new',
    name: 'posting-new',
    meta: {
      name: 'Оприходывание',
      cafePermissions: ['receipt_of_goods', 'receipt_of_goods_update'],
    },
  },
  {
    path: 'wrightoff/new',
    name: 'wrightoff-new',
    meta: {
      name: 'Новое списание',
      cafePermissions: ['receipt_of_goods', 'receipt_of_goods_writeoff'],
    },
  },
  {
    path: 'writeoff/detail/:supplyId',
    name: 'writeoff-detail',
    meta: { name: 'Списание', cafePermissions: ['receipt_of_goods'] },
  },
)
