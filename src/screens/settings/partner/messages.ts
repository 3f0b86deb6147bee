import type { Catalogue } from '@/core/i18n/translator'

/** Texts of the partner service and of the pre-moderation that it shares with the client app. */
export const partnerServiceMessages = {
  services: ['Услуги', 'Services'],
  yolviApp: ['Мобильное приложение Yolvi', 'Mobile application Yolvi'],
  tariffs: ['Тарифы', 'Tariffs'],
  serviceDesc: ['Описание тарифа', 'Tariff description'],
  operationHistory: ['История операций', 'Operations history'],

  statusTariff: ['Статус услуги', 'Service status'],
  serviceActive: ['Услуга активна', 'Service active'],
  serviceRequested: ['Подана заявка на активацию', 'Activation request sent'],
  serviceNotActive: ['Услуга не активна', 'Service not active'],
  indebtedness: ['Задолженность:', 'Indebtedness:'],
  statusModeration: ['Статус премодерации', 'Pre-moderation status'],
  usege: ['"Использование"', '"Usage"'],
  noPay: ['Без оплаты', 'Without payment'],
  noLimit: ['Бессрочно', 'Indefinitely'],
  toRequest: ['Подать заявку на активацию', 'Apply for activation'],
  changeData: ['Изменить данные', 'Change data'],
  textReques: ['Отправленная заявка', 'Sent request'],
  requesName: ['Контактное лицо', 'The contact person'],
  requesPhone: ['Телефон контактного лица', 'Contact person phone number'],
  bankRequisites: ['Банковские реквизиты', 'Bank details'],
  requesBankName: ['Название банка', 'Bank name'],
  requesBankBIC: ['БИК', 'BIC'],
  requesBankRS: ['Р/С', 'R/S'],

  accepted: ['Допущено', 'Accepted'],
  updated: ['На проверке', 'Under review'],
  declined: ['Не допущено', 'Declined'],
  new: ['На проверке', 'Under review'],
  new_declined: ['Не допущено', 'Declined'],

  conditionsPub: ['Условия публикации', 'Publication conditions'],
  conditionsPubText: [
    'Перед запуском организации в клиентском приложении необходимо ознакомиться с правилами размещения и санкциями за их нарушение.',
    'Before running your organization on a client application, you must be familiar with the posting rules and applicable sanctions for violating them.',
  ],
  rulesPub: ['Правила публикации', 'Publication rules'],
  rulesPubText: [
    'Недопущенные пункты и текущий статус публикации изменений показаны в разделе настроек «Премодерация». Если непонятно, почему пункт заблокирован, сверьтесь с правилами. Премодерация администрацией {siteName} может занять до одной недели.',
    'Items that were not allowed and the current publication status are shown on this page. If it is unclear why an item was blocked, check the rules. Pre-moderation by the {siteName} administration may take up to one week.',
  ],

  desc_header1: ['Мобильное приложение Yolvi', 'Mobile application Yolvi'],
  desc_text1: [
    'Приложение Yolvi – аналог клиентского приложения вашей организации для региона партнёра. В нём организация создаёт рекламные купоны с вознаграждением и делится ими с пользователями со статусом «Партнёр», а те передают купоны другим пользователям.',
    'The Yolvi app is a counterpart of your own client app for the partner\'s region. There your organization creates promotional coupons with rewards and shares them with users who have the status "Partner"; they pass the coupons on to other users.',
  ],
  desc_header2: ['Партнёрская программа и вознаграждения', 'Affiliate program and rewards'],
  desc_text2: [
    'В системе можно создавать акции с партнёрским вознаграждением. В приложении их видят пользователи со статусом «Партнёр», который присваивается при регистрации в партнёрской программе.',
    'Promotions with an affiliate reward are created in the system. In the app they are visible to users with the status "Partner", which they get by registering in the affiliate program.',
  ],
  desc_text3: [
    'Партнёр пользуется купонами сам или делится ими. Чтобы применить купон, гость показывает сотруднику организации его QR-код или уникальный UID, и система сама применяет условия акции.',
    "A Partner uses the coupons or shares them. To use one, the guest shows its QR code or unique UID to your employee, and the system applies the promotion's conditions by itself.",
  ],
  desc_text4: [
    'За каждое применение купона администрация Yolvi выплачивает Партнёру вознаграждение, частью которого он может поделиться с пользователем. Выплаченные вознаграждения показаны как задолженность организации на вкладке «Тарифы» и списываются с банковского счёта, указанного в заявке.',
    'Each time a coupon is applied, the Yolvi administration pays the Partner a reward, part of which may be shared with the user. Your organization finds the paid rewards as its debt in the tab "Tariffs"; they are charged to the bank account given in the request.',
  ],
  desc_header3: ['Возможности приложения', 'Application features'],
  ability_text1: [
    'Пользователи бронируют услуги в приложении, а брони появляются в системе.',
    'Users book services through the app, and the bookings show in the system.',
  ],
  ability_text2: [
    'Прайс-лист, который ведётся в системе, показан на странице организации в приложении.',
    "The price list kept in the system shows on your organization's page in the app.",
  ],
  ability_text3: [
    'Данные из настроек организации переносятся на её страницу в приложении.',
    "The data of your organization's settings is carried over to its page in the app.",
  ],
  ability_text4: [
    'У системы и приложения Yolvi общий профиль пользователя: гость видит свой чек в приложении.',
    'The system and the Yolvi app share one user profile, so guests see their receipt in the app.',
  ],

  time: ['Дата и время', 'Date and time'],
  coupon: ['Купон', 'Coupon'],
  yolviUser: ['Пользователь Yolvi', 'User Yolvi'],
  amount: ['Сумма', 'Summary'],

  requestDesc: [
    'Для подачи заявки заполните поля со звёздочками, с Вами свяжется менеджер проекта Yolvi.',
    'To apply, fill in the fields with asterisks, the Yolvi project manager will contact you.',
  ],
  requestRequisites: ['Платежные реквизиты', 'Billing details'],
  toRequestButton: ['Подать заявку', 'Apply'],
  successRequest: ['Ваша заявка отправлена', 'Your request has been sent'],
  succesUpdate: ['Данные вашей заявки изменены', 'Your request data has been changed'],

  moderation: ['Премодерация', 'Premoderation'],
  needModeration: ['Требуется премодерация', 'Premoderation required'],
  moderationText: [
    'Премодерация данных может занять до 1 недели',
    'Pre-moderation by the {siteName} administration may take up to 1 week',
  ],
  requiredFields: ['Обязательные пункты', 'Required Items'],
  cafeLogo: ['Логотип организации', 'Organization logo'],
  cafeDescription: ['Описание организации', 'Organization description'],
  changeWeek: ['График работы организации', 'Organization Schedule'],
  cafePhoto: [
    'Минимум 4 фото интерьера (не одинаковые)',
    'Minimum 4 interior photos (not the same)',
  ],
  done: ['Выполнено', 'Done'],
  notDone: ['Не выполнено', 'Not done'],
  ourInfo: [
    'Основная информация (название, описание, логотип)',
    'Basic information (Name, description, logo)',
  ],
  photos: ['Фото', 'Photos'],
  socials: ['Соцсети', 'Social networks'],
  next: ['Еще', 'Next'],
} satisfies Catalogue
