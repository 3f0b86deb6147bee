/*
 * Holds the texts of the client screens: the list, the editor, the merge and its history. An entry
 * is a pair, Russian first and English second, or a single string, as with systemClients and
 * fromAppClients, which have Russian wording only. Tests look for some of the words on the page:
 * the picker test waits for a part of searchForMore, so rewording that entry means changing the
 * test too.
 */
import type { Catalogue } from '@/core/i18n/translator'

/**
 * Checked against Catalogue by `satisfies`, which keeps the type of the object itself, with its
 * own keys. That way both forms of entry, pair and single string, are verified here, while code
 * that uses the object can still see exactly which keys exist.
 */
export const clientsMessages = {
  clients_guests: ['Клиенты', 'Guests'],
  onlyCustomers: ['Только посетители', 'Only customers'],
  whoseClients: ['Чьих клиентов показать', 'Whose guests to show'],
  searchForMore: [
    'Здесь не все: остальных найдёт поиск по имени или телефону',
    'Not everybody is here: search for the others by name or phone',
  ],
  clients_merge_guest: ['Объединить карточки клиента', 'Merge guest cards'],
  clients_add_guest: ['Добавить клиента', 'Add guest'],
  clients_combining_guest: ['Объединение карточек клиента', 'Merging guest cards'],
  clients_select_guest: ['Выберите клиента', 'Select a guest'],
  clients_info: ['Информация о клиенте', 'Guest information'],
  systemClients: 'Клиенты созданные в системе',
  fromAppClients: 'Клиенты с приложения',
  fromApp: ['Пользуется приложением', 'Uses the app'],
  cardStays: ['Эта карточка останется', 'This card stays'],
  cardGoes: ['Эта карточка исчезнет', 'This card goes'],
  cardGoesText: [
    'Посещения, бонусы, депозит и покупки перейдут в оставшуюся карточку. Отменить объединение нельзя.',
    'Visits, bonuses, deposit and purchases move to the card that stays. A merge cannot be undone.',
  ],
  clients_last_visit: ['Дата последнего посещения', 'Last visit'],
  clients_purchases_sum: ['Сумма покупок', 'Sum of purchases'],
  clients_loyalty_sum: [
    'Сумма закрытых чеков по программе лояльности',
    'Receipts closed within the loyalty program',
  ],
  clients_visits_count: ['Количество посещений', 'Number of visits'],
  clients_mobile1_text: [
    'В мобильной версии эта функция недоступна.',
    'This function is not available in the mobile version.',
  ],
  clients_mobile2_text: [
    'Вы можете настроить список вхождений в планшетной или десктопной версии системы.',
    'You can set up the list in the tablet or desktop version of the system.',
  ],
  clients_merged: ['Карточки объединены', 'Cards merged'],
  clients_history: ['История операций', 'History of surgery'],
  noMerges: ['Объединений пока не было', 'No merges yet'],
  noMergesText: [
    'Здесь останется, кто, когда и какие карточки клиентов объединил.',
    'Here stays who has merged which guest cards, and when.',
  ],
  clients_date: ['Дата', 'Date'],
  clients_time: ['Время', 'Time'],
  clients_employee: ['Сотрудник', 'Employee'],
  clients_card1: ['Карточка 1', 'Card 1'],
  clients_card2: ['Карточка 2', 'Card 2'],
  printContract: ['Печать договора', 'Print contract'],
} satisfies Catalogue
