import type { Catalogue } from '@/core/i18n/translator'

export const accountMessages = {
  ru: {
    infopanel: 'Инфопанель',
    organisations: 'Организации',
    legals: 'Юридические лица',
    workers: 'Сотрудники',
    allWorkers: 'Все сотрудники',
    jobs: 'Должности',
    salary: 'Зарплата',

    notif: 'Уведомления',
    news: 'Новости системы',
    mark: 'Пометить прочитанным',
    marked: 'Прочитано',
    marketingTexts: 'Статьи по маркетингу',
    newNotif: 'На данный момент, у вас нету новых уведомлений.',
    invite: 'Приглашение на работу',
    inviteText:
      'приглашает вас на работу. Вы можете принять или отклонить приглашение, а также уточнить детали по электронной почте:',
    accept: 'Принять',
    decline: 'Отклонить',

    cafes: 'Организации',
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
  },
  en: {
    infopanel: 'Infopanel',
    organisations: 'Organisations',
    legals: 'Entities',
    workers: 'Workers',
    allWorkers: 'All workers',
    jobs: 'Jobs',
    salary: 'Salary',

    notif: 'Notifications',
    news: 'System news',
    mark: 'Mark as read',
    marked: 'Read',
    marketingTexts: 'Marketing articles',
    newNotif: 'At the moment, you have no new notifications.',
    invite: 'Job invitation',
    inviteText:
      'invites you to work. You can accept or decline the invitation, and you can clarify the details by email:',
    accept: 'Accept',
    decline: 'Decline',

    cafes: 'Entities',
  },
} satisfies Catalogue
