/*
 * Holds the texts of the price list by key: a pair is Russian, then English, and a single string
 * serves both languages. They are grouped as the cards are: folders first, then positions with
 * their departments and legal entity, barcodes, prices by unit or by time, the write-off from
 * stock, and last the texts for an empty folder or price list. Braces mark what is filled in:
 * `freeTime` with steps 2, unit "h" and price 0 reads "The price of 2 h is 0." A place renamed in
 * one language has to be renamed in the other and wherever the values are given.
 */
import type { Catalogue } from '@/core/i18n/translator'

/**
 * Many of these texts promise a behaviour and have to stay in step with it. Parameters of a folder
 * reach only what is created later, while removing a folder takes everything inside along.
 * Changing the legal entity deletes the write-offs, because a position and its stock items must
 * share one entity. Time ranges are read from the top: with 10 to 14 above and 12 to 14 below, the
 * lower prices never apply, which `sameTime` reports. Without any range, the schedule of the
 * current shift counts, as `priceInfo` says.
 */
export const menuMessages = {
  newFolder: ['Папка', 'Folder'],
  newPosition: ['Позиция', 'Position'],
  name: ['Название', 'Name'],
  unitPrice: ['Цена за единицу', 'Unit price'],
  purchasePrice: ['Закупочная цена', 'Purchase price'],

  mainBlock: ['Общее', 'Main'],
  priceBlock: ['Цена', 'Price'],
  additionalBlock: ['Дополнительно', 'Additional'],
  stockBlock: ['Списание со склада', 'Stock write off'],

  newFolderCreate: ['Новая папка', 'New folder'],
  folderName: ['Название папки', 'Folder name'],
  folderLocation: ['Расположение папки', 'Folder location'],
  positionLocationDescription: [
    'Выберите расположение папки и нажмите на галочку справа',
    'Choose folder location',
  ],
  paramsExtends: [
    'Эти параметры получат новые папки и позиции. У тех, что уже есть, ничего не изменится.',
    'New folders and positions get these parameters. Those that exist keep their own.',
  ],
  requiredPhoto: [
    'Для видимости в клиентском приложении нужно добавить фото',
    'For visibility in the client application, you need to add a photo',
  ],
  removeFolder: ['Удалить папку', 'Remove folder'],
  removeFolderText: [
    'Удаление папки делается перманентно, отменить это будет невозможно. Все содержащиеся внутри папки и позиции также будут удалены. Продолжить?',
    'Deleting a folder is done permanently, it will be impossible to undo it. All contained folders and positions will also be deleted. Proceed?',
  ],

  newPositionCreate: ['Новая позиция', 'New position'],
  positionName: ['Название позиции', 'Position name'],
  positionDescription: ['Описание позиции', 'Description'],
  positionLocation: ['Расположение позиции', 'Position location'],
  notRootFolder: [
    'Позиции склада можно разместить только в созданных папках',
    'Stock items can only be placed in created folders',
  ],
  removePosition: ['Удалить позицию', 'Remove position'],
  removePositionText: [
    'После удаления позиции отмена этого действия будет невозможна. Вы уверены, что хотите удалить?',
    'After deleting a position, the cancellation of this action will not be possible. Are you sure you want to delete?',
  ],
  positionDeleted: ['Позиция успешно удалена', 'Position successfully deleted'],

  visibilityForClients: [
    'Видимость для клиентов в приложении',
    'Visibility to customers in the app',
  ],
  percentInPrice: ['Возможность указывать проценты для позиции', 'Show percents for price'],
  departament: 'Отдел',
  departaments: ['Отделы', 'Departments'],
  chooseGuild: 'Выберите отдел',
  addGuild: 'Добавить отдел',
  defaultDuration: ['Длительность по умолчанию', 'Default duration'],
  visibleInBooking: [
    'для отображения в разделе “Бронирования”',
    'to be displayed in the "Reservations" section',
  ],
  duration: 'Диапазон',
  foreignEntity: [
    'Это юр. лицо не работает в этой организации: чек с позицией нельзя будет оплатить',
    'This legal entity doesn’t trade in this organisation: receipts with the position can’t be paid',
  ],
  changeEntity: ['Смена юридического лица', 'Change entity'],
  changeEntityText: [
    'Списание товаров со склада прикреплено к предыдущему ЮЛ. После смены ЮЛ, оно будет удалено. Настройте новые списания.',
    'The write-off of goods from the warehouse is attached to the previous LE. After changing the legal entity, it will be deleted. Set up new charges.',
  ],

  shtrihCodeText: [
    'Штрих-коды автоматически добавляются при заполнении списания со склада. Вы можете добавлять / редактировать / удалять штрих-коды',
    'Barcodes are automatically added when filling out a write-off from the warehouse. You can add / edit / delete barcodes',
  ],
  scanText: ['Отсканируйте товар или заполните вручную', 'Scan the item on or fill in manually'],
  addBarcode: ['ДОБАВИТЬ ШТРИХ-КОД', 'Add barcode'],
  barcodeType: ['Тип штрих-кода', 'Barcode type'],
  barcodeNumber: ['Номер штрих-кода', 'Barcode number'],

  priceFixed: ['Фиксированная', 'Fixed'],
  priceCustom: ['За время', 'Customizable'],
  freeQuestion: ['Продавать бесплатно?', 'Sell it for free?'],
  freePosition: ['Цена позиции — {price}.', 'The price of the position is {price}.'],
  freeTime: ['Цена за {steps} {unit} — {price}.', 'The price of {steps} {unit} is {price}.'],
  setPrice: ['Указать цену', 'Set a price'],
  sameTime: [
    'Это время уже занято диапазоном выше: цены отсюда не сработают',
    'A range above holds this time already: the prices here would never apply',
  ],
  stopBill: ['Стоп-чек', 'Stop-bill'],
  durationUnit: ['Единица длительности', 'Duration unit'],
  forUnit: ['За единицу', 'For a unit'],
  addDuration: ['Добавить переход', 'Add duration'],
  addTime: 'Задайте временной диапазон',
  addGroup: 'Добавить временной диапазон с переходами',
  deleteGroup: 'Удалить группу',
  priceInfo: [
    'Если диапазоны не указаны, то по умолчанию они  равны графику текущей смены!',
    'If the ranges are not specified, then by default they are equal to the schedule of the current shift!',
  ],
  mobileDescription: 'Диапазоны доступны в десктопной версии',

  wrightOffDesc: 'Позиция прайса и склада должны иметь одно юр. лицо',
  chooseStockItems: ['Выберите позиции склада', 'Choose stock items'],
  writtenOff: 'Списывается со склада',
  goodsOnDesktop: [
    'Позиции склада выбираются в десктопной версии',
    'Stock items are chosen in the desktop version',
  ],
  writeOffDepartment: ['Отдел списания', 'Writeoff department'],
  stock: 'Склад',
  bareFolder: ['В папке пока пусто', 'The folder is empty'],
  bareFolderText: [
    'Добавьте позицию: название и цена, и её можно продавать.',
    'Add a position: a name and a price, and it can be sold.',
  ],
  addPosition: ['Добавить позицию', 'Add a position'],
  addFolder: ['Создать папку', 'Create a folder'],
  noPrices: ['В прайсе пока ничего нет', 'The price list is empty'],
  noPricesText: [
    'Отсюда терминал берёт всё, что вы продаёте. Начните с папки, например «Напитки»: в ней позиции получат отдел, юр. лицо и налог.',
    'The terminal sells what stands here. Begin with a folder, such as "Drinks": it gives its positions their department, legal entity and tax.',
  ],
} satisfies Catalogue
