/*
 * Holds the texts of the account screens by key, for lookups such as t('workers') in
 * accountMenu.ts. A pair gives the Russian text first and the English second, while a lone string
 * gives Russian only. The side menu's page labels come from the route records instead, so the
 * wording of `infopanel` also stands in routes.ts and a rename has to touch both.
 */
import type { Catalogue } from '@/core/i18n/translator'

/**
 * `satisfies` checks the shape against Catalogue but keeps the exact keys in the type. Keys with
 * equal Russian text can't be merged blindly: `organisations` and `cafes` both read "Организации"
 * but differ in English. Some texts are parts of a sentence: `inviteText` starts in lower case and
 * ends with a colon, and `ownerFooterInfo` and `employFooter` start with a space, to follow a
 * lead-in such as `important`.
 */
export const accountMessages = {
  infopanel: ['Инфопанель', 'Infopanel'],
  organisations: ['Организации', 'Organisations'],
  workers: ['Сотрудники', 'Workers'],

  notif: ['Уведомления', 'Notifications'],
  news: ['Новости системы', 'System news'],
  mark: ['Пометить прочитанным', 'Mark as read'],
  marked: ['Прочитано', 'Read'],
  marketingTexts: ['Статьи по маркетингу', 'Marketing articles'],
  nothingNew: ['Нового нет', 'Nothing new'],
  noneYet: ['Пока нет', 'None yet'],
  newNotif: [
    'На данный момент, у вас нету новых уведомлений.',
    'At the moment, you have no new notifications.',
  ],
  invite: ['Приглашение на работу', 'Job invitation'],
  inviteText: [
    'приглашает вас на работу. Вы можете принять или отклонить приглашение, а также уточнить детали по электронной почте:',
    'invites you to work. You can accept or decline the invitation, and you can clarify the details by email:',
  ],
  accept: ['Принять', 'Accept'],
  decline: ['Отклонить', 'Decline'],

  cafes: ['Организации', 'Entities'],
  noCafes: ['Создайте свою первую организацию', 'Create your first organization'],
  firstCafe: [
    'Понадобятся ИНН или название юр. лица, адрес и телефон. После этого добавите прайс и откроете терминал.',
    'You need the tax number or the name of the legal entity, the address and a phone. Then you add the price list and open the terminal.',
  ],
  createCafe: ['Создать организацию', 'Create organization'],
  owner: 'Если вы владелец организации',
  ownerBody1:
    '1. Получите верификацию вас как собственника организации. Для этого введите номер телефона и нажмите кнопку “Отправить запрос"',
  ownerBody2: '2. Добавляйте юридические лица и создавайте заведения в системе',
  important: 'Важно:',
  ownerFooterInfo:
    ' для того, чтобы сотрудник техподдержки имел возможность с вами связаться, проверьте, корректно ли указаны контактные данные в профиле. Мы работаем с 12:00 до 21:00 по Мск. Сотрудник свяжется с вами в течение рабочего дня',
  successSended: 'В ближайшее время, по указанному вами телефону, с вами свяжется наш сотрудник.',
  phoneNumber: 'Номер телефона',
  sendRequest: 'ОТПРАВИТЬ ЗАПРОС',
  employHeader: 'Если вы сотрудник организации',
  employBody:
    'Получите письмо с приглашением от своего работодателя, чтобы начать работу в организации.',
  employFooter:
    ' для того, чтобы получить приглашение, проверьте, корректно ли указаны контактные данные в профиле. ',
  openProfile: ['Открыть профиль', 'Open profile'],
} satisfies Catalogue
