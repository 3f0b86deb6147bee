import type { Catalogue } from '@/core/i18n/translator'

/** Texts of the cafe's profile and settings. */
export const cafeSettingsMessages = {
  settings_all: 'Настройки',

  orgProfile: 'Профиль заведения',
  description: ['Описание заведения', 'Description of the institution'],
  workTimeHeaderDashboard: 'График работы',
  workTimeRestDay: 'Выходной',
  workTimeTwentyFour: 'Круглосуточно',
  workTimeBreak: 'Перерыв',
  subs: ['Подписаться', 'Subscribe'],
  photo: ['Фото', 'Photo'],
  nextPhoto: ['Следующее фото', 'Next photo'],
  previousPhoto: ['Предыдущее фото', 'Previous photo'],

  // On the way to the first sale
  firstSteps: ['До первой продажи осталось', 'Before the first sale'],
  stepDone: ['Готово', 'Done'],
  stepPrices: ['Заполните прайс', 'Fill in the price list'],
  stepPricesText: [
    'Создайте папку и позиции с ценами. Налог папка возьмёт у юр. лица.',
    'Make a folder and positions with prices. The folder takes the tax of the legal entity.',
  ],
  stepRegister: ['Подключите кассу', 'Connect the cash register'],
  stepRegisterText: [
    'Выберите у юр. лица фискальный принтер и впишите кассира, чтобы пробивать чеки.',
    'Choose the fiscal printer of the legal entity and enter the cashier to print receipts.',
  ],
  stepTerminal: ['Откройте терминал', 'Open the terminal'],
  stepTerminalText: [
    'Откройте заведение, выберите отдел и стол, добавьте позиции и рассчитайте гостя.',
    'Open the venue, choose a department and a table, add positions and settle the bill.',
  ],

  // The blocks of the first page
  mainHeader: ['Общие сведения', 'General information'],
  entityes: ['Юридические лица', 'Entities'],
  workTime: ['График работы', 'Schedule'],
  mapPlaced: ['Расположение на картах', 'Location on maps'],
  social: ['Соцсети', 'Social networks'],
  booking: 'Бронирования',
  qr: ['QR-код', 'QR-codes'],

  dateCreating: ['Дата создания организации в системе', 'Organization creation date in the system'],
  publicName: ['Название (публичное)', 'Title (public)'],
  cafeType: ['Категория организации', 'Organization category'],
  phoneNumber: ['Номер телефона', 'Phone number'],
  timezone: ['Часовой пояс', 'Timezone'],
  currentDateTime: ['Текущая дата и время', 'Current date and time'],

  chooseEntityPH: ['Выберите юр. лицо', 'Select entity'],
  addEntity: ['Добавить юр. лицо', 'Add entity'],
  createEntity: ['Создать юр. лицо', 'Create entity'],
  entity: ['Юр. лицо', 'Entity'],

  workTimeHeaderWorkTime: 'Рабочие дни',
  workTimeHeaderBreak: 'Перерывы',
  opensAt: ['открытие', 'opens at'],
  closesAt: ['закрытие', 'closes at'],
  breakFrom: ['начало перерыва', 'break from'],
  breakTo: ['конец перерыва', 'break to'],
  weekHasMoved: [
    'Часы работы сдвинулись вместе с часовым поясом. Сохраните график',
    'The working hours have moved with the timezone. Save the schedule',
  ],

  logo: ['Логотип', 'Logo'],
  logoDesc: ['Изображение в формате JPG или PNG', 'Image in JPG or PNG format'],
  inter: ['Интерьер', 'Interior'],
  interDesc: [
    'Изображения в формате JPG или PNG, максимум 10 шт.',
    'Images in JPG or PNG format, maximum 10 pcs.',
  ],
  addPhoto: ['Добавить фото', 'Add photo'],
  removePhoto: ['Удалить фото', 'Remove photo'],

  googleMapsAddress: ['Адрес в Google Maps', 'Google Maps address'],
  yandexAddress: ['Адрес в Яндекс Картах', 'Address in Yandex Maps'],
  gisAddres: ['Адрес в 2ГИС', 'Address in 2GIS'],
  wrightAdress: ['Вставьте ссылку', 'Insert the link'],
  addressIncomplete: [
    'Точка и ссылки сохранятся, когда заполнены город, улица и дом',
    'The point and the links are saved once city, street and house are filled in',
  ],

  linkInstagram: ['Ссылка на Instagram', 'Link to Instagram'],
  linkTelegram: ['Ссылка на Telegram', 'Link to Telegram'],
  linkVK: ['Ссылка на VK', 'Link to VK'],
  soc_alert: 'Если блок соцсети не отображается, отключите AdBlock',

  booking_module: 'Модуль бронирований',
  booking_link: 'Ссылка на бронирование (по ней будет доступен модуль бронирования для клиентов)',
  booking_change_link: 'ИЗМЕНИТЬ ССЫЛКУ',
  bookingWithoutLink: [
    'Без ссылки гости не найдут страницу бронирования: придумайте её окончание',
    "Without a link guests can't find the booking page: think of its ending",
  ],
  link_copied: 'Ссылка скопирована',
  linkNotCopied: ['Не удалось скопировать ссылку', "The link couldn't be copied"],
  copyLink: ['Скопировать ссылку', 'Copy the link'],
  main_view: 'Упрощённый вид',
  main_view_body:
    'Если нужно минимум информации от клиента и о самом бронировании. Например, для бронирования столов.',
  calendar_view: 'Календарный вид',
  calendar_view_body:
    'Подходит для бронирования услуг и необходимости подробной информации о бронировании. Например, для салона красоты',
  tile_info_header: 'Информация о плитке, отображаемая клиентам при бронировании',
  tile: 'Плитка',
  tileNumber: 'Номер плитки',
  tileName: 'Название',
  seatsAmount: 'Кол-во мест',
  tileDepart: 'Отдел',
  employee: 'Сотрудник',
  employeeAvatar: 'Фотография сотрудника',
  employeeFirstName: 'Имя',
  employeeLastName: 'Фамилия',
  employeeRole: 'Должность',
  employeeDepart: 'Отдел',

  orgQR: ['QR-код организации', 'QR code of the organization'],
  downloadQr: ['Скачать QR-код', 'Download the QR code'],

  inviteWorker: ['Пригласить сотрудника', 'Invite worker'],

  // Payment accounts
  finSettings: ['Настройки финансов', 'Finance settings'],
  noAccounts: ['Счетов пока нет', 'There are no accounts yet'],
  accountsAreFor: [
    'На счета поступает оплата: наличные в кассу, карты на расчётный счёт. Без них в терминале нечем рассчитать гостя.',
    'Accounts take the payments: cash in the till, cards in a current account. Without one the terminal can settle no bill.',
  ],
  addAcc: ['Добавить счет', 'Add account'],
  currency: ['Валюта', 'Currency'],
  accName: ['Название счета', 'Account name'],
  startAmount: ['Начальная сумма', 'Starting amount'],
  currentBalance: ['Текущий баланс', 'Current balance'],
  balanceQuestion: ['Исправить баланс счёта?', 'Correct the balance of the account?'],
  balanceQuestionText: [
    'Было {before}, станет {after}. Так исправляют ошибку учёта; платежи и переводы проводят на странице «Бюджет».',
    'It was {before} and becomes {after}. This corrects the books; payments and transfers are made on the page “Budget”.',
  ],
  correct: ['Исправить', 'Correct'],
  closeDepositsQuestion: ['Закрыть депозиты на этом счёте?', 'Close the deposits on this account?'],
  closeDepositsText: [
    'Что гости держат на нём, нельзя будет ни потратить, ни вернуть. Сначала верните им деньги.',
    'What guests keep on it can then be neither spent nor paid back. Pay it back to them first.',
  ],
  noCashPay: ['Расчетный счет (для безналичной оплаты)', 'Current account (for non-cash payment)'],
  avPOS: ['Отображать в POS-терминале', 'Display in POS terminal'],
  useInDeposit: ['Использовать для работы с депозитами', 'Use for working with deposits'],
  namePOS: ['Название счета для POS-терминала', 'Account name for the POS terminal'],
  fiscal: ['Фискализация', 'Fiscalization'],
  create: ['Создать', 'Create'],
  succCreate: ['Вы успешно создали аккаунт', 'You have successfully created an account'],
  succUpdate: ['Информация обновлена', 'Information updated'],

  // Bracelet reader and stock
  nfcHeader: ['Настройки NFC', 'NFC settings'],
  nfcEnable: ['Интеграция с NFC', 'NFC integration'],
  nfcConnected: ['Подключен', 'Connection'],
  nfcDisconnected: ['Нет соединения', 'Disconnected'],
  percoInt: ['Интеграция с Perco', 'Perco integration'],
  IP: ['IP-адрес', 'IP-address'],
  port: ['Порт', 'Port'],
  stockMinus: [
    'Складские остатки могут списываться ниже нуля',
    'Inventory balances can be written off below zero ',
  ],
} satisfies Catalogue
