import type { Catalogue } from '@/core/i18n/translator'

/** Texts of what happens on the floor beside any screen. */
export const floorMessages = {
  notSold: ['Не продано: {pieces}', 'Not sold: {pieces}'],
  checkSold: ['Проверьте, продано ли: {pieces}', 'Check whether this was sold: {pieces}'],
  soldTwice: [
    'Проверьте, не продано ли дважды: {pieces}',
    'Check whether this was sold twice: {pieces}',
  ],
  salesWait: [
    'Нет соединения. Проданное отправится, как только оно появится',
    'No connection. What was sold will be sent as soon as there is one',
  ],
  unsoldOfColleague: [
    'На этом устройстве не отправлено: {pieces}. Уйдёт, когда терминал откроет {name}',
    'Not sent from this device: {pieces}. It goes out when {name} opens the terminal',
  ],
  itsSeller: ['тот, кто это продал', 'whoever sold it'],
  tooLateToSell: ['Связи не было слишком долго', 'There was no connection for too long'],
  salesUnsent: ['Продажи ещё не отправлены', 'Sales are not sent yet'],
  salesStayHere: [
    '{pieces}. Они останутся на этом устройстве и уйдут, когда вы снова откроете терминал',
    '{pieces}. They stay on this device and go out when you open the terminal again',
  ],
  signOutAnyway: ['Оставить и выйти', 'Leave them and sign out'],
} satisfies Catalogue
