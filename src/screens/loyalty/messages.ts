/*
 * Holds the texts of the loyalty screens by key, Russian before English in a pair and one string
 * where both languages share it. They cover the list of programs, the card with its type, period,
 * percentages and transition conditions, and the messages after a program is created, updated or
 * removed. A group of texts belongs to the question `emptyProgram`: `noSteps`, `noDiscount`,
 * `noBonuses` and `noBonusPayment` each name a reason why guests would gain nothing or couldn't
 * spend their bonuses, and `goOnTyping` is the answer that leads back to the card.
 */
import type { Catalogue } from '@/core/i18n/translator'

/**
 * A transition condition begins at an amount, and that amount is the client's purchases of all
 * time within loyalty programs: with a condition from 10,000, a client who has bought for 9,000 so
 * far isn't there yet, whatever the present receipt comes to. No two conditions may begin at one
 * amount, and percentages lie above 0 and up to 100. The labels ending in `Read` drop the percent
 * sign of their counterparts, so they can't be swapped freely. `removeProgNamed` needs a `name`
 * for its braces, `removeProgText` asks the same without one.
 */
export const loyaltyMessages = {
  loyaltyProgs: ['Программы лояльности', 'Loyalty programs'],
  progType: ['Тип программы', 'Program type'],
  newProg: ['Новая программа', 'New program'],
  byDefault: ['По умолчанию', 'Default'],
  noPrograms: ['Программ лояльности пока нет', 'No loyalty programs yet'],
  noProgramsText: [
    'Программа даёт постоянным гостям скидку или бонусы, а терминал сам учитывает её при расчёте.',
    'A program gives regular guests a discount or bonuses, and the terminal reckons with it by itself.',
  ],
  excList: ['Список исключений', 'List of exclusions'],
  main: ['Общее', 'Main'],
  activityPeriod: ['Период активности', 'Activity period'],
  discountType: ['Тип скидки', 'Discount type'],
  regBonus: ['Бонус за регистрацию', 'Registration bonus'],
  conditions: ['Условия перехода', 'Transition conditions'],
  amountFrom: ['При сумме от', 'With an amount of'],
  discountAmouunt: ['Размер скидки, %', 'Amount of discount, %'],
  discountAmouunt2: 'Начисление, %',
  discountAmouuntRead: ['Размер скидки', 'Amount of discount'],
  bonusPercent: ['%, начисляемый бонусами', '%, accrued by bonuses'],
  maxByBonus: ['max % оплаты бонусами', 'max % of payment by bonuses'],
  maxByBonusRead: ['Max оплаты бонусами', 'Max of payment by bonuses'],
  unlimited: ['Бессрочная', 'Unlimited'],
  period: ['Период', 'Period'],
  byBonusesDiscaunt: ['начисление', 'accrual'],
  discountValue: ['скидка', 'discount'],
  addDisc: ['Добавить условие перехода', 'Add transition condition'],
  equalSteps: [
    'Два условия начинаются с одной суммы: измените или удалите одно из них.',
    'Two conditions begin at the same amount: change or remove one of them.',
  ],
  wholeSteps: [
    'Укажите у каждого условия сумму и проценты: больше нуля, но не больше 100.',
    'Give each condition an amount and percentages above zero, up to 100.',
  ],
  stepsExplained: [
    'Сумма — все покупки клиента по программам лояльности за всё время, а не текущий чек.',
    'The amount is all that a client has ever bought within loyalty programs, not the present receipt.',
  ],
  choosePeriod: ['Выберите период или отметьте «Бессрочная».', 'Choose a period, or “Unlimited”.'],
  emptyProgram: ['Сохранить программу так?', 'Save the program as it is?'],
  noSteps: [
    'Нет ни одного условия перехода: клиенты ничего не получат.',
    'There is no transition condition: clients will get nothing.',
  ],
  noDiscount: [
    'Размер скидки — 0 %: клиенты ничего не получат.',
    'The discount is 0 %: clients will get nothing.',
  ],
  noBonuses: [
    'Бонусы не начисляются ни за покупки, ни за регистрацию.',
    'Neither purchases nor the registration bring bonuses.',
  ],
  noBonusPayment: [
    'Max % оплаты бонусами — 0 %: бонусы будут копиться, но заплатить ими будет нельзя.',
    'The max % of payment by bonuses is 0 %: bonuses will add up, but pay for nothing.',
  ],
  goOnTyping: ['Заполнить', 'Fill in'],
  createProg: [
    'Вы успешно создали программу лояльности',
    'You have successfully created a loyalty program',
  ],
  updateProg: [
    'Программа лояльности успешно обновлена',
    'Loyalty program has been successfully updated',
  ],
  deleteProg: ['Программа лояльности удалена', 'Loyalty program removed'],
  chooseExc: ['Выберите исключения из Прайса', 'Select exclusions from the Price'],
  stock: ['Склад', 'Stock'],
  removeProgText: [
    'Вы действительно хотите удалить эту программу лояльности?',
    'You really want remove?',
  ],
  removedFromClients: [
    'Она пропадёт у всех клиентов, которым назначена: ни скидки, ни бонусов по ней больше не будет.',
    'All clients who have it will lose it, with its discount and bonuses.',
  ],
  removeProgNamed: ['Удалить программу «{name}»?', 'Remove the program “{name}”?'],
  removeProg: ['Удалить программу', 'Remove program'],
  accumulative: ['Накопительная', 'Accumulative'],
  discount: ['Скидочная', 'Discount'],
  // The first letter is a Latin C, as the server writes it.
  condition: ['C переходами', 'With transitions'],
  fixed: ['Фиксированная', 'Fixed'],
  notAvailableTop: [
    'В мобильной версии эта функция недоступна.',
    'This feature is not available on the mobile version',
  ],
  notAvailableBottom: [
    'Вы можете настроить список вхождений в меню в планшетной или десктопной версии системы.',
    'You can customize the list of entries in the menu in the tablet or desktop version of the system.',
  ],
} satisfies Catalogue
