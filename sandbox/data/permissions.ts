/*
 * Turns a compact table of rights into a flat catalogue when the module loads, and answers
 * questions about it. Each record points to its parent by id, which makes the list a tree: rights
 * climbs it from the wanted slugs to the top, slugsBelow goes down from one slug to its last
 * descendants. Ids are places in the catalogue, so a line inserted into the table renumbers
 * everything after it. Code that refers to a right should therefore use its slug.
 */
import type { Permission } from '../state.ts'

/** By parent; a slug that begins with "_" goes on behind the parent's own. */
const groups: Record<string, string[]> = {
  '': [
    'terminal Терминал',
    'menu Прайс',
    'stock Склад',
    'finance Финансы',
    'marketing Маркетинг',
    'schedule График',
    'employees Сотрудники',
    'cafe_settings Настройки заведения',
  ],
  terminal: [
    'terminal_operation Операции зала',
    '_booking_view Бронь: просмотр',
    '_booking_update Бронь: изменение',
    '_booking_confirm Бронь: подтверждение',
    '_booking_delete Бронь: удаление',
    '_tab_clients_view Клиенты: просмотр',
    '_tab_clients_create Клиенты: создание',
    '_tab_clients_update_delete Клиенты: изменение и удаление',
    '_tab_clients_deposit_update Клиенты: депозит',
    '_tab_clients_bonus_update Клиенты: бонусы',
    '_tab_statistics_report Отчёт по смене',
    '_tab_statistics_receipts Чеки смены',
    '_tab_statistics_sales Продажи смены',
    '_tab_statistics_clients Клиенты смены',
    '_tab_statistics_deposits Депозиты смены',
  ],
  terminal_operation: [
    '_client_add Добавление гостя',
    '_price_add Добавление позиции',
    '_price_stock_amount Остатки в прайсе',
    '_sale_move Перенос позиций',
    '_sale_time_replace Время: замена',
    '_sale_time_pause Время: пауза',
    '_sale_time_update Время: изменение',
    '_receipt_pay Расчёт чека',
    '_customer_move Перемещение гостя',
    '_customer_move_to_reception Перемещение на ресепшн',
    '_customer_identification_nfc Привязка браслета',
    '_customer_unidentification_nfc Отвязка браслета',
    '_coupons_view Купоны: просмотр',
    '_coupons_withdraw Купоны: списание',
    'terminal_operation_dangerous Опасные операции',
  ],
  terminal_operation_dangerous: [
    '_receipt_delete Удаление чека',
    '_receipt_delete_comment Удаление чека: комментарий обязателен',
    '_receipt_sale_delete Удаление позиции',
    '_receipt_sale_delete_comment Удаление позиции: комментарий обязателен',
    '_receipt_customer_delete Удаление гостя',
    '_receipt_customer_delete_comment Удаление гостя: комментарий обязателен',
    '_receipt_close_without_pay Закрытие без оплаты',
    '_receipt_close_without_pay_comment Закрытие без оплаты: комментарий обязателен',
    '_receipt_self_discount Своя скидка',
    '_receipt_self_discount_comment Своя скидка: комментарий обязателен',
  ],
  menu: ['_view Просмотр', '_update Изменение'],
  stock: [
    '_view Просмотр',
    '_balances Складские остатки',
    '_update Изменение',
    'suppliers Поставщики',
    'inventory Инвентаризация',
    'receipt_of_goods Движение товара',
  ],
  suppliers: ['_view Просмотр', '_update Изменение'],
  inventory: ['_view Просмотр', '_update Проведение'],
  receipt_of_goods: [
    '_view Просмотр',
    '_update Поставка: создание',
    '_edit Поставка: изменение',
    '_edit24 Поставка: изменение в течение суток',
    '_delete Поставка: удаление',
    '_movement Перемещение',
    '_writeoff Списание',
  ],
  finance: ['_view Смены', '_odds_view ОДДС', '_odds_export ОДДС: выгрузка', 'budget Бюджет'],
  budget: [
    '_transfer Перемещение денег',
    '_expenses Расход',
    '_income Приход',
    '_transfer_history История перемещений',
    '_exp_inc_history История операций',
    '_exp_inc_delete Удаление операций',
  ],
  marketing: [
    'marketing_clients Клиенты',
    'marketing_loyalty Лояльность и акции',
    'marketing_nfc Браслеты',
    'analyze_abc ABC/XYZ-анализ',
    'analyze_rfm RFM-анализ',
    'analyze_cohort Когорты',
    'analyze_cohort_create Когорты: новая кампания',
  ],
  marketing_clients: [
    '_view Просмотр',
    '_create Создание',
    '_update_delete Изменение и удаление',
    '_merge Объединение',
    '_export Выгрузка',
    '_bonus_update Бонусы',
    '_deposit_replenishment Депозит: пополнение',
    '_deposit_withdraw Депозит: списание',
  ],
  marketing_loyalty: [
    '_view Программы: просмотр',
    '_update Программы: изменение',
    '_select_default Программа по умолчанию',
    'marketing_promotions_view Акции: просмотр',
    'marketing_promotions_update Акции: изменение',
    'marketing_promotions_activate Акции: включение',
    'marketing_promotions_coupon_view Купоны: просмотр',
    'marketing_promotions_coupon_withdraw Купоны: списание',
  ],
  marketing_nfc: ['_view Просмотр', '_update Изменение'],
  schedule: ['_view Просмотр', '_update Изменение', '_export Выгрузка'],
  employees: [
    '_list Список',
    '_invite Приглашение',
    '_update Изменение',
    '_delete Удаление',
    'employees_roles Должности',
    '_salary_payment Зарплата: выплата',
    '_salary_reward Зарплата: премия и штраф',
  ],
  employees_roles: ['_create Создание', '_update Изменение', '_delete Удаление'],
  cafe_settings: [
    '_info Общие сведения',
    '_employees Сотрудники',
    '_terminal Терминал',
    '_receipts Чеки',
    '_finance Финансы',
    '_nfc NFC',
    '_services Сервисы',
    '_moderation Модерация',
    '_stock Склад',
  ],
}

/** Every right there is, each parent before its children. */
export const permissionCatalogue: Permission[] = []

// String keys like these are visited in the order written, so a group must stand after the one
// that lists it as a child. terminal_operation is added as a child of terminal before its own key
// comes up; the other way round its children would find no parent and land at the top.
for (const [parent, children] of Object.entries(groups)) {
  // No record has an empty slug, so the first group gets parent 0, which marks the top level.
  const parentId = permissionCatalogue.find(({ slug }) => slug === parent)?.id ?? 0
  for (const child of children) {
    // Only the first space separates slug and name; the name may contain more of them.
    const space = child.indexOf(' ')
    // Counts from 1 without gaps, which leaves 0 free to mean no parent. The eight top groups take
    // 1 to 8, and terminal_operation follows as 9.
    const id = permissionCatalogue.length + 1
    // Under terminal, "_booking_view" becomes terminal_booking_view, while "suppliers" under stock
    // stays as it is, so a slug alone does not always show its parent.
    const slug = (child.startsWith('_') ? parent : '') + child.slice(0, space)
    const name = child.slice(space + 1)
    permissionCatalogue.push({ id, parentId, name, slug, description: '', sort: id })
  }
}

/**
 * Climbs until a parentId matches no record, which happens at 0. For terminal_operation_client_add
 * it gives that right, then terminal_operation, then terminal.
 */
function withParents(permission: Permission): Permission[] {
  const parent = permissionCatalogue.find(({ id }) => id === permission.parentId)
  return parent ? [permission, ...withParents(parent)] : [permission]
}

/** The rights with these slugs and the groups above them, as records of their own. */
export function rights(slugs: string[]): Permission[] {
  // The set holds the catalogue's own records, so a parent shared by several slugs is kept once. A
  // slug the catalogue does not know is passed over without an error.
  const wanted = new Set(
    permissionCatalogue.filter(({ slug }) => slugs.includes(slug)).flatMap(withParents),
  )
  // Filtering the catalogue puts the result in its order, parents first, however the slugs were
  // given. The copies let a caller change a record without changing the catalogue.
  return permissionCatalogue.filter((one) => wanted.has(one)).map((one) => ({ ...one }))
}

/** The slug and everything below it. */
export function slugsBelow(slug: string): string[] {
  // An unknown slug finds no start and so no children, and comes back alone in the list. The empty
  // string is such a slug too: it does not give the whole catalogue.
  const start = permissionCatalogue.find((one) => one.slug === slug)
  const children = permissionCatalogue.filter(({ parentId }) => parentId === start?.id)
  // Goes depth first: each child is followed by its own descendants before the next child, and a
  // right without children gives just itself.
  return [slug, ...children.flatMap((child) => slugsBelow(child.slug))]
}
