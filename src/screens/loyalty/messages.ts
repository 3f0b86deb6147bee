import type { Catalogue } from '@/core/i18n/translator'

export const loyaltyMessages = {
  loyaltyProgs: ['Программы лояльности', 'Loyalty programs'],
  progType: ['Тип программы', 'Program type'],
  newProg: ['Новая программа', 'New program'],
  byDefault: ['По умолчанию', 'Default'],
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
  removeProg: ['Удалить программу', 'Remove programm'],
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
